/*
 * Puts the ranking button and the note about award days on an activity's page, and opens the list
 * of ranked players. kRankings holds what differs between the rankings: the activity type, the
 * heading, the constant for the days and the function that reads the rows. The button opens an
 * ActivityRankListLayer, which asks the server and then fills its table from the answer held in
 * ActivityData.
 */
#include "features/activity/tabs/ActivityRankListLayer.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/controls/Panel.h"
#include "features/activity/RewardEvent.h"
#include "msgchargerank.pb.h"
#include "msgconsumerank.pb.h"
#include "msgfightrank.pb.h"
#include "tables/GameData.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/lists/RankTable.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// The entries are different message types with like-named fields, so the getter of the answer and
// that of the ranked value are template arguments. Each instance is then a plain function that
// fits into kRankings.
template <auto answer, auto value>
std::vector<RankRow> heldRows() {
  std::vector<RankRow> rows;
  for (const auto& entry : (ActivityData::getInstance().*answer)().rank_list()) {
    RankRow& row = rows.emplace_back();
    row.rank = entry.index();
    row.name = entry.role_name();
    row.rankVal = (entry.*value)();
    row.headId = entry.head();
    row.vipLvl = entry.vip_level();
    row.lvl = entry.team_level();
  }
  return rows;
}

constexpr struct Ranking {
  int type;
  const char* column;  // a text's name
  int awardDays;       // the id of its constant
  std::vector<RankRow> (*rows)();
} kRankings[] = {
    {ACTIVITY_TYPE_ARCHARGE_RANK, "txt_total_recharge", 113,
     heldRows<&ActivityData::getActivityRechargeRankMsg, &MsgChargeRankInfo::charge_num>},
    {ACTIVITY_TYPE_CUSTOM_RANK, "txt_total_spent", 114,
     heldRows<&ActivityData::getActivityConsumeRankMsg, &MsgConsumeRankInfo::consume_num>},
    {ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK, "txt_arena_power", 115,
     heldRows<&ActivityData::getFightRankMsg, &MsgFightRankInfo::total_fight>},
};

struct PlayerRow : TableItem<RankRow> {
  using TableItem::TableItem;

  void setData(const RankRow& row) override {
    RankBadge{ui["badge"]}.show(row.rank, RankBadge::Unranked::Zero);
    // The level is dereferenced unchecked, so whoever fills a RankRow for this table must set it,
    // as heldRows() does.
    const Ref<RoleIcon> head = RoleIcon::createRoleIcon(row.headId, row.vipLvl, *row.lvl);
    head->setLeftTxt(*row.lvl);
    head->getRoot().setTouches(Widget::Touches::Off);
    ui["node_place"].put(head);
    ui["label_name"].setText(row.name);
    ui["label_value"].setText(row.rankVal);
  }
};

// The back key is left to the screen below it.
class ActivityRankListLayer : public Screen {
 public:
  explicit ActivityRankListLayer(const Ranking& ranking) : Screen("1activity2/zhanlipaiMing") {
    ui["button_close"].bindBTN("关闭排行榜", [this] { close(); });
    ui["label_fight"].setText(txt(ranking.column));
    // Both handlers show the rows that are held when they run, so the list is filled even if the
    // request fails. The ranking can be captured by reference because kRankings lives as long as
    // the program.
    askRewardEvent(ranking.type, ActivityData::RANK_LIST, {},
                   toShow([this, &ranking] { show(ranking.rows()); },
                          [this, &ranking](int) { show(ranking.rows()); }));
  }

 private:
  void show(std::vector<RankRow> rows) {
    // Either the note or the list is visible, never both; until a handler runs, neither is
    // touched.
    ui["label_no_info"].setVisible(rows.empty());
    m_list->setVisible(!rows.empty());
    m_list->showItems(std::move(rows));
  }

  const Ref<TableView<PlayerRow>> m_list =
      TableView<PlayerRow>::create(ui["layer_place"], ui["node_item"]);
};

}  // namespace

void bindRanking(const View& page, int activityType) {
  // This points into the static table, so the button's handler can keep it after the function has
  // returned.
  const Ranking* ranking = std::ranges::find(kRankings, activityType, &Ranking::type);
  if (ranking == std::end(kRankings)) {
    throw ScriptError(fill("activity %d has no ranking", activityType));
  }
  const auto days = GameData::getInstance().getActivityRankAwardDay(ranking->awardDays);
  // If the constant is missing, the text says 0 days.
  page["node_title"]["label_des"].setText(
      fill(txt("txt_rank_award_days_fmt"), static_cast<int>(days.value_or(0))));
  page["button_rank"].bindBTN("点击排行榜", [ranking] { popup<ActivityRankListLayer>(*ranking); });
}

}  // namespace plorx
