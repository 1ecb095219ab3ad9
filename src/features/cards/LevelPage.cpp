/*
 * Lets the player pile up experience potions for one card and see the level they would lead to
 * before anything is sent. Presses only change the counts in m_chosen; refresh() cuts those counts
 * to what is owned and redraws tiles and forecast, so a change of a count is followed by it. use()
 * turns the counts into one request, and the callback it passes along empties them again. lead()
 * sends the guide down the same choose() path that a finger takes.
 */
#include <algorithm>

#include "engine/controls/Button.h"
#include "features/cards/CardPages.h"
#include "msgcard.pb.h"
#include "player/CardGrowth.h"
#include "player/Holdings.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "tables/GameData.h"
#include "ui/HoldToRepeat.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr double kRepeat = 0.25;

// Potions are chosen first, and drunk with one request.
class LevelPage : public CardPage {
 public:
  explicit LevelPage(int cardId)
      : CardPage("card/level", cardId), m_tiles(ui.all("potion_", kPotions.size())) {
    for (size_t i = 0; i < kPotions.size(); ++i) {
      const View tile = m_tiles[i];
      ItemIcon& icon = tile["node_icon"].put(ItemIcon::create(kPotions[i]));
      tile["label_name"].setText(icon.getItemName());
      tile["label_gain"].setText(fill(txt("txt_card_exp_fmt"), experienceOf(i)));
      HoldToRepeat{kRepeat, HoldToRepeat::OnPress}.bind(
          tile["panel_pick"], [this, i](int repeat) { return choose(i, repeat); });
      const auto subtract = [this, i] {
        m_chosen[i] = std::max(0, m_chosen[i] - 1);
        refresh();
      };
      bindBtn(tile["button_minus"].as<Button>(), subtract, "减少");
    }
    ui["button_use"].bindBTN("使用", [this] { use(); });
  }

  void refresh() override {
    for (size_t i = 0; i < kPotions.size(); ++i) {
      const int held = ownedAmount(kPotions[i]);
      // Holdings can fall below an earlier choice, so the choice is cut before anything is drawn
      // or predicted from it: with 5 chosen and 3 held, 3 remain.
      m_chosen[i] = std::min(m_chosen[i], held);
      m_tiles[i]["label_count"]
          .setText(fill("%d/%d", m_chosen[i], held))
          .setColor(Color::rgb(held == 0         ? 0xFF6A4D
                               : m_chosen[i] > 0 ? 0x8FD6A0
                                                 : 0xF1E6CF));
      m_tiles[i]["button_minus"].setVisible(m_chosen[i] > 0);
      m_tiles[i]["image_chosen"].setVisible(m_chosen[i] > 0);
    }
    const HeroData& now = card();
    const LevelState then = anyChosen()
                                ? predicted()
                                : LevelState{now.heroLevel, now.JingYan, now.JingYanShenJi, false};
    ui["label_level_now"].setText(fill("Lv.%d", now.heroLevel));
    ui["label_level_then"].setText(fill("Lv.%d", then.level));
    ui["bar_exp"].setProgress(then.exp, then.need);
    ui["label_exp"].setText(fill("%d/%d", then.exp, then.need));
    ui["label_cap"].setText(fill(txt("txt_card_cap_fmt"), GameRole::getRole().teamLevel));
  }

  void lead() override {
    const auto held = std::ranges::find_if(kPotions, [](int id) { return ownedAmount(id) > 0; });
    // Without a potion in hand, or with a forecast that is already full, there is nothing to point
    // at, so the guide step is reported at once.
    if (held == kPotions.end() || predicted().full) return reportIfCurrent(ForceType_cardgrow);
    const auto first = static_cast<size_t>(held - kPotions.begin());
    const auto take = [this, first] {
      choose(first);
      pointAt(ui["button_use"]);
    };
    GuideTip::addGuideTipWithGuideId(
        {this, [=, this] { pointAt(m_tiles[first]["panel_pick"], {this, take}); }});
  }

 private:
  static int experienceOf(size_t potion) {
    return experienceOfPotion(GameData::getInstance(), kPotions[potion]);
  }

  bool anyChosen() const { return std::ranges::max(m_chosen) > 0; }

  LevelState predicted() const {
    int64_t added = 0;
    // Widened before multiplying, so that a large stack does not overflow an int. 3 potions of 100
    // and 2 of 500 add 1300.
    for (size_t i = 0; i < kPotions.size(); ++i) added += int64_t{m_chosen[i]} * experienceOf(i);
    return predictLevel(GameData::getInstance(), card().heroLevel, card().JingYan, added,
                        GameRole::getRole().teamLevel);
  }

  // A finger that stays takes ever more at once, up to what fills a level.
  int handful(size_t potion, int repeat) const {
    constexpr int kSingle = 4, kMostDoublings = 10;
    // The first presses, repeat 0 to 3, take one potion each, so a short tap stays exact.
    if (repeat < kSingle) return 1;
    const LevelState reached = predicted();
    const int left = reached.need - reached.exp, each = experienceOf(potion);
    // The handful doubles with each second repeat: 2 at repeat 4 and 5, 4 at 6 and 7, up to 1024
    // from 22 on. The upper bound is the rounded-up number of potions that fills the level: 250
    // missing at 100 each gives (250 + 99) / 100 = 3. It is kept at 1 or more because clamp needs
    // a bound no lower than its minimum. The division relies on a potion giving more than 0.
    return std::clamp(1 << std::min((repeat - kSingle) / 2 + 1, kMostDoublings), 1,
                      std::max(1, (left + each - 1) / each));
  }

  bool choose(size_t potion, int repeat = 0) {
    const int held = ownedAmount(kPotions[potion]);
    // With none held the next check holds as well, so this press shows the ways to obtain the
    // potion and still ends with false.
    if (held == 0) showObtainWays(kPotions[potion]);
    if (m_chosen[potion] >= held) return false;
    // Judged by the forecast with the chosen potions counted in, not by the card as it stands, so
    // choosing stops once the pile is enough.
    if (predicted().full) {
      tell("txt_jing_yan_yi_man");
      return false;
    }
    m_chosen[potion] = std::min(m_chosen[potion] + handful(potion, repeat), held);
    refresh();
    return true;
  }

  void use() {
    if (!anyChosen()) return tell("txt_card_choose_potions");
    MsgReqCard message = roleRequest<MsgReqCard>(CardData::LEVEL_UP);
    message.set_card_id(m_cardId);
    MsgCardLevelUp& meal = *message.add_level_list();
    meal.set_card_id(m_cardId);
    for (size_t i = 0; i < kPotions.size(); ++i) {
      if (m_chosen[i] == 0) continue;
      MsgItemUnit& potion = *meal.add_item_list();
      potion.set_item_id(kPotions[i]);
      potion.set_item_num(m_chosen[i]);
    }
    CardData::getInstance().sendReq(message, endingGuide(*this, ForceType_cardgrow, [this] {
                                      m_chosen = {};
                                      refresh();
                                    }));
  }

  std::vector<View> m_tiles;
  std::array<int, kPotions.size()> m_chosen{};
};

}  // namespace

Ref<CardPage> makeLevelPage(int cardId) { return make<LevelPage>(cardId); }

}  // namespace plorx
