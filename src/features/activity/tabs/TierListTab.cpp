// The nine activities that are a list of tiers, each with a button.
#include <algorithm>

#include "engine/base/Guard.h"
#include "features/activity/tabs/ActivityRankListLayer.h"
#include "features/activity/tabs/ActivityTab.h"
#include "features/activity/tabs/Pages.h"
#include "features/vip/VipData.h"
#include "msgsumconsume.pb.h"
#include "player/GameRole.h"
#include "runtime/TimeTexts.h"
#include "tables/columns/Activities.h"
#include "tables/ServerClock.h"
#include "ui/QKTool.h"

namespace plorx {
namespace {

// The button of a tier that is not reached.
enum class Waiting { TopUp, TopUpDuringEvent, Dead, Grey };

// The list, the node copied for each row, and the mark that a tier is claimed. Layouts name them
// differently.
struct RowNames {
  const char *list, *sample, *claimed;
};
constexpr RowNames kSortedRows{"lv_content", "node_item", "image_haved"},
    kServerWideRows{"lv_list", "node_cell", "image_status"},
    kRankingRows{"lv_content", "node_item", "image_status"};

// Describes one page as data, so that TierListTab needs no branches by type for its rows and
// buttons. A new list needs a type, a layout, fillRow and claimOpname; the other fields have
// defaults.
struct TierList {
  int type;
  const char* layout;
  RowNames names = kSortedRows;
  // May be null: the page then shows no counter.
  void (*showCounter)(const View& title, int reached) = nullptr;
  // Has no check for null where it is called, so each entry must give one.
  void (*fillRow)(const View& row, const RewardTier& tier, int reached);
  bool sorted = false;           // claimable tiers first; else in the table's order
  bool countedOnly = false;      // rewards with a count of 0 are left out
  bool titleAfterClaim = false;  // it is drawn anew, too
  bool closesButtons = false;    // all are grey while the event is not open
  Waiting waiting = Waiting::Grey;
  // If null, the page does not ask again at an event.
  const char* refreshEvent = nullptr;
  // For the operation log, with the tier in place of %d.
  const char *claimOpname, *topUpOpname = claimOpname;
};

// --- titles ---

void showToppedUp(const View& title, int reached) {
  title["label_totalMoney"].setText(std::to_string(reached) + txt("txt_select_equip_forge") + "!");
}

void showSpent(const View& title, int reached) { title["label_xianyu"].setText(reached); }

void showToppedUpToday(const View& title, int reached) {
  title["label_totalMoney"].setText(std::to_string(reached) + txt("txt_activity_desc_23"));
}

void showToppedUpByAll(const View& title, int reached) { title["label_count"].setText(reached); }

// Serves two places: as the counter of the whole page with the buyers so far, and through
// fillBuyers for a row with the number that its tier needs.
void showBuyers(const View& parent, int buyers) {
  parent["label_people_count"].setText(std::to_string(buyers) + txt("txt_activity_desc_16"));
}

// --- rows ---

void fillAmount(const View& row, const RewardTier& tier, int reached) {
  // The text is set while the list of nodes is built, so lineUp gets the label with its final
  // text.
  lineUp({row["label_money"].setText(tier.need), row["label_money_0"]});
  // With 30 reached of 100 it reads 30/100. It is hidden once the tier can be claimed.
  row["label_progress"]
      .setText(fill("%d/%d", reached, tier.need))
      .setVisible(tier.status == REWARD_WAITING);
}

void fillServerAmount(const View& row, const RewardTier& tier, int) {
  lineUp({row["label_money"].setText(tier.need), row["image_xianyu"]});
}

void fillBuyers(const View& row, const RewardTier& tier, int) {
  showBuyers(row, tier.need);
  // The amount comes from the first item column of the table row, not from the rewards of the
  // tier.
  row["label_award_count"].setText(tier.row.whole(PEOPLE_WELFACE_item_num_1));
}

void fillGift(const View& row, const RewardTier& tier, int) {
  lineUp({row["label_money"].setText(tier.need), row["label_title_0"]});
  // Here count is a number of times, set beside the limit from the table: 1 and /3 for one of
  // three.
  row["label_buy_times"].setText(tier.count);
  row["label_buy_total"].setText(fill("/%d", tier.row.whole(GIFT_CHARGE_CONF_get_times)));
}

void fillPlace(const View& row, const RewardTier& tier, int) {
  // For a ranking, need is the place.
  lineUp({row["label_rank"].setText(tier.need), row["label_unit"]});
}

void fillLevel(const View& row, const RewardTier& tier, int) {
  lineUp({row["label_money"].setText(tier.need), row["label_unit"]});
  // The tier with id 1 shows words in place of a number, whatever its count.
  row["label_progress_0"].setText(tier.id == 1 ? txt("txt_change_wuxianzhi")
                                               : std::to_string(tier.count));
}

// clang-format off
constexpr TierList kLists[] = {
  {.type = ACTIVITY_TYPE_TOTAL_COST, .layout = "1activity/leijixiaohao",
   .showCounter = showSpent, .fillRow = fillAmount, .sorted = true, .countedOnly = true,
   .refreshEvent = kGoldSpentEvent, .claimOpname = "领取累计消耗"},
  {.type = ACTIVITY_TYPE_PEOPLE_WELFACE, .layout = "1activity/peopleWelface", .names = kServerWideRows,
   .showCounter = showBuyers, .fillRow = fillBuyers, .titleAfterClaim = true,
   .claimOpname = "%d全民福利按钮点击"},
  {.type = ACTIVITY_TYPE_RECHARGE, .layout = "1activity/leiji",
   .showCounter = showToppedUp, .fillRow = fillAmount, .sorted = true, .countedOnly = true,
   .waiting = Waiting::TopUp, .refreshEvent = kRechargeEvent, .claimOpname = "领取%d"},
  {.type = ACTIVITY_TYPE_DAILY_RECHARGE, .layout = "1activity/meirichonzhi",
   .showCounter = showToppedUpToday, .fillRow = fillAmount, .sorted = true,
   .waiting = Waiting::Dead, .refreshEvent = kRechargeEvent, .claimOpname = "领取%d"},
  {.type = ACTIVITY_TYPE_PEOPLE_RECHARGE, .layout = "1activity/quanminchonzhi", .names = kServerWideRows,
   .showCounter = showToppedUpByAll, .fillRow = fillServerAmount, .titleAfterClaim = true,
   .closesButtons = true, .waiting = Waiting::TopUp, .refreshEvent = kRechargeEvent,
   .claimOpname = "%d领取按钮点击", .topUpOpname = "%d充值按钮点击"},
  {.type = ACTIVITY_TYPE_GIFT_RECHARGE, .layout = "1activity/shouchonhaoli",
   .fillRow = fillGift, .sorted = true, .countedOnly = true,
   .waiting = Waiting::TopUp, .refreshEvent = kRechargeEvent, .claimOpname = "领取%d"},
  {.type = ACTIVITY_TYPE_ARCHARGE_RANK, .layout = "1activity2/chonzhipaihang", .names = kRankingRows,
   .fillRow = fillPlace, .titleAfterClaim = true, .closesButtons = true,
   .waiting = Waiting::TopUpDuringEvent, .refreshEvent = kRechargeEvent,
   .claimOpname = "%d领取按钮点击", .topUpOpname = "%d充值按钮点击"},
  {.type = ACTIVITY_TYPE_CUSTOM_RANK, .layout = "1activity2/xiaofeipaihang", .names = kRankingRows,
   .fillRow = fillPlace, .titleAfterClaim = true, .closesButtons = true,
   .refreshEvent = kRechargeEvent, .claimOpname = "%d领取按钮点击"},
  {.type = ACTIVITY_TYPE_FAST_LEVEL_UP, .layout = "1activity2/chonJiHuoDon",
   .fillRow = fillLevel, .claimOpname = "%d冲级奖励领取按钮点击"},
};
// clang-format on

std::string opnameOf(std::string_view name, const RewardTier& tier) {
  // A name without %d is taken as it stands. Otherwise the id goes in: for tier 5, 领取%d becomes
  // 领取5.
  return name.find("%d") == name.npos ? std::string(name) : fill(name, tier.id);
}

// Draws any entry of kLists. The base calls showTitle and showTiers after an answer; each
// showTiers empties the list and builds its rows anew, so a row keeps no button state from the
// time before.
class TierListTab : public ActivityTab {
 public:
  // Keeps a reference to list, which must therefore outlive the page, as the entries of kLists do.
  // The page for levelling stays as laid out if its question is refused; the others show what is
  // held.
  explicit TierListTab(const TierList& list)
      : ActivityTab(list.layout, list.type,
                    list.type == ACTIVITY_TYPE_FAST_LEVEL_UP ? IfRefused::ShowNothing
                                                             : IfRefused::ShowHeld),
        m_list(list) {
    if (list.refreshEvent) refreshOn(list.refreshEvent);
  }

 protected:
  void showTitle(const RewardEvent& event) override {
    ActivityTab::showTitle(event);
    // The counter gets the whole page as its title, so its label is looked for from the root.
    if (m_list.showCounter) m_list.showCounter(ui, event.reached);
  }

  void showTiers(const RewardEvent& event) override {
    std::vector<RewardTier> tiers = event.tiers;
    // Sorts the copy. Without it the rows keep the order of the event.
    if (m_list.sorted) sortForClaim(tiers);
    const View list = ui[m_list.names.list].clear();
    for (const RewardTier& tier : tiers) {
      const View row = list.addItem(ui[m_list.names.sample]);
      m_list.fillRow(row, tier, event.reached);
      // Chooses between two functions with the same parameter and calls the chosen one on the
      // tier's rewards.
      showRowRewards(row, (m_list.countedOnly ? countedAwards : awardsFrom)(tier.rewards));
      showButton(row, event, tier);
    }
  }

  // Also runs after a refused claim, since showChanged leads here. The title comes first, as in
  // refresh.
  void showClaimed(const RewardEvent& event) override {
    if (m_list.titleAfterClaim) showTitle(event);
    showTiers(event);
  }

 private:
  // Settles TopUpDuringEvent by the server's clock, both ends included: for 100 to 200, it is
  // TopUp at 200 and Grey at 201. It is judged when the row is drawn and does not change until the
  // next drawing.
  Waiting waitingLook(const RewardEvent& event) const {
    if (m_list.waiting != Waiting::TopUpDuringEvent) return m_list.waiting;
    const int64_t now = ServerClock::getInstance().curServerTime();
    return now >= event.start && now <= event.end ? Waiting::TopUp : Waiting::Grey;
  }

  // Sets the claim state first and then, for a waiting tier whose look is not Grey, changes the
  // button on top of it. The order matters, as each later call has to win over the one before.
  void showButton(const View& row, const RewardEvent& event, const RewardTier& tier) {
    const View button = row["button_get"], mark = row[m_list.names.claimed];
    // Bound for each row; the top-up binding further down takes its place where it applies. The
    // tier is copied, as the list it comes from ends with showTiers.
    button.bindBTN(opnameOf(m_list.claimOpname, tier),
                   [this, tier] { claim(ActivityData::CLAIM, tier); });
    // Stands before the tests of the status, so even a claimable or claimed tier is shown as
    // waiting while the event is closed.
    if (m_list.closesButtons && !event.isOpen) return showClaimState(button, mark, REWARD_WAITING);
    if (tier.status != REWARD_WAITING) {
      // Any status besides waiting and claimable is shown as claimed.
      return showClaimState(button, mark,
                            tier.status == REWARD_CLAIMABLE ? REWARD_CLAIMABLE : REWARD_CLAIMED);
    }
    // For Grey this is the final look. For the other looks it is the base that the lines below
    // change.
    showClaimState(button, mark, REWARD_WAITING);
    const Waiting look = waitingLook(event);
    if (look == Waiting::Grey) return;
    const bool live = look == Waiting::TopUp;
    // Dead is enabled for its look yet takes no touch, so it does not open the top-up bound below.
    // TopUp is both enabled and touchable.
    button.setEnabled(true).setTouchable(live).setSkin("errand");
    button.bindBTN(opnameOf(m_list.topUpOpname, tier), openTopUp);
    button["label_title"].setVisible(false);
    // Takes the place of label_title, hidden above, and says either that he can top up or that the
    // tier is not reached.
    button["label_noGet"]
        .setText(txt(live ? "txt_activity_desc_22" : "txt_activity_not_reached"))
        .setVisible(true);
  }

  const TierList& m_list;
};

// It counts down to its end, or to its next day.
class SpendingTab : public TierListTab {
 public:
  using TierListTab::TierListTab;

 private:
  // Adds the countdown to the common title. The entry for total cost leaves titleAfterClaim false,
  // so a claim does not start the countdown anew.
  void showTitle(const RewardEvent& event) override {
    TierListTab::showTitle(event);
    const MsgAnsSumConsume& held = ActivityData::getInstance().getConsumeMsg();
    ui["Panel_shijian"]["label_des"].setText(
        txt(held.day_change() == 0 ? "txt_activity_desc_95" : "txt_activity_desc_1"));
    // Passes the span twice: added to the present time as the end, and as it is, so that the first
    // text can be told from those after it.
    countDownTo(ServerClock::getInstance().getNowTime() + held.remain_second(),
                held.remain_second());
  }

  // What the server has told stands for a second without the fields that are 0.
  void countDownTo(int64_t end, int64_t told = -1) {
    // When the end is reached it starts again for a day more, without asking the server. With 7200
    // seconds told, the first text is made by formatWorldTime(7200), and from 7199 on by sToTMS.
    // In the next round told is -1, a stand for no told span.
    ui["label_remain_second"].countdown(
        end, [this, end] { countDownTo(end + ServerClock::kDay); },
        [told](int64_t left) {
          return left == told ? formatWorldTime(left)
                              : QKTool::sToTMS(static_cast<double>(left), true);
        });
  }
};

}  // namespace

Ref<Window> tierListPage(int type) {
  // Finds the entry by its type. The result points into kLists itself, so the page may keep a
  // reference to it.
  const TierList* list = std::ranges::find(kLists, type, &TierList::type);
  // A type without an entry is a mistake of the caller, so it throws before list is read.
  if (list == std::end(kLists)) throw ScriptError(fill("activity %d is no list of tiers", type));
  if (type == ACTIVITY_TYPE_TOTAL_COST) return make<SpendingTab>(*list);
  const auto page = make<TierListTab>(*list);
  // Layouts with this button belong to a ranking. The others have nothing to bind and are returned
  // as they are.
  if (page->ui.find("button_rank")) bindRanking(page->ui, type);
  return page;
}

}  // namespace plorx
