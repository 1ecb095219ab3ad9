// The three events that raise what the campaign gives: for how long, by how much, and the way
// there.
#include "features/activity/ActivityData.h"
#include "features/activity/tabs/Pages.h"
#include "features/campaign/Campaign.h"
#include "msgincreasedrop.pb.h"
#include "msgincreaseexp.pb.h"
#include "msgincreaseratio.pb.h"
#include "runtime/TimeTexts.h"
#include "tables/ServerClock.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

using Data = ActivityData;

// What the page needs of an answer, copied out of it, so that the page need not know which message
// it came from.
struct Held {
  int secondsLeft;
  std::vector<int> entries;  // where the boost holds
};

// Makes a plain function out of a getter of ActivityData. The getters return messages of their own
// types, but each held<...> is a Held (*)(), so one field of Boost can point to any of them.
template <auto answer>
Held held() {
  const auto& boost = (Data::getInstance().*answer)();
  return {boost.remain_second(), {boost.item_list().begin(), boost.item_list().end()}};
}

struct Boost {
  const char *layout, *countdown, *button;
  void (Data::*ask)(int, Data::Tier, const Reply&);
  Held (*answer)();
  // Of those that show their rate and their entries.
  const char* rate = nullptr;
  // show calls it when rate is set, so a row with a rate must give this too.
  int (Data::*percent)() const = nullptr;
};

// clang-format off
constexpr Boost kBoosts[] = {
  {"1activity2/shuangbeidiaoluo", "label_timeStart", "button_buy", &Data::reqIncreaseDropMsg,
   held<&Data::getIncreaseDropMsg>, "label_des2", &Data::dropBoostPercent},
  {"1activity2/shuangbeijingyan", "Txt_CD_Time", "Btn_Enter", &Data::reqIncreaseXpMsg,
   held<&Data::getIncreaseXpMsg>},
  {"1activity2/saodangdiaolv", "Txt_CD_Time", "Btn_Enter", &Data::reqIncreaseRatiotMsg,
   held<&Data::getIncreaseRatioMsg>, "Txt_Content_1", &Data::sweepBoostPercent},
};
// clang-format on

std::string namesOf(const std::vector<int>& entries) {
  // An entry without a text is left out together with its separator: if the second of three has
  // none, the first and third are joined by one mark.
  std::string names;
  for (const int entry : entries) {
    const auto name = findText("txt_act_double_" + std::to_string(entry));
    if (name) names += (names.empty() ? "" : "、") + *name;
  }
  return names;
}

class BoostTab : public Screen {
 public:
  // The callbacks keep a reference to boost, so it must outlive the page. The rows of kBoosts do.
  explicit BoostTab(const Boost& boost) : Screen(boost.layout) {
    ui[boost.button].bindBTN("点击进入", enterCampaign);
    // After a refusal it shows what is held.
    askDaily([this, &boost] {
      (Data::getInstance().*boost.ask)(
          Data::QUERY, {},
          toShow([this, &boost] { show(boost); }, [this, &boost](int) { show(boost); }));
    });
  }

 private:
  void show(const Boost& boost) {
    const Held state = boost.answer();
    if (boost.rate) {
      const std::string rate = std::to_string((Data::getInstance().*boost.percent)()) + "%";
      ui[boost.rate].setText(fill(txt("txt_act_diaolv"), rate));
      ui["Txt_Content_2"].setText(namesOf(state.entries));
    }
    // The answer tells a span and the countdown wants the moment of its end: with 90 seconds left
    // that is now + 90.
    ui[boost.countdown].countdown(ServerClock::getInstance().getNowTime() + state.secondsLeft, {},
                                  getCDString);
  }
};

}  // namespace

// The type is turned into an index, so the rows of kBoosts must stand in the order of the type
// numbers, starting at ACTIVITY_TYPE_DOUBLE_DROP, and the type must be one of those three.
Ref<Window> boostPage(int type) {
  return make<BoostTab>(kBoosts[type - ACTIVITY_TYPE_DOUBLE_DROP]);
}

}  // namespace plorx
