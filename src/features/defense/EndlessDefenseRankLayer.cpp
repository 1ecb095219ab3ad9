/*
 * Turns both rankings of the answer into rows of its own, so later answers cannot change what an
 * open layer lists. The constructor fills both before the first show, and a tab then merely picks
 * one of them. Each visible line draws itself from the Defender it is given.
 */
#include "features/defense/EndlessDefenseRankLayer.h"

#include "features/defense/EndLessDefenseData.h"
#include "msginfdefend.pb.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/lists/RankTable.h"

namespace plorx {

EndlessDefenseRankLayer::EndlessDefenseRankLayer(const MsgDefendRank& rankings)
    : Screen("1eventDefense2/paihangbang"),
      m_list(TableView<Line>::create(ui["ScrollView_Content"], ui["Pnl_Root"])) {
  // Generic over the entry, since the two rankings have different message types with the same
  // fields for the player. Only the score has another name, so the caller passes it in.
  const auto add = [this](int kind, const auto& entry, int score) {
    // Kinds start at 1 and the array at 0, so RANK_INCOME, 2, fills element 1. Any kind but 1 and
    // 2 makes at() throw.
    m_rankings.at(kind - 1).push_back({entry.index(), entry.head(), entry.team_level(),
                                       entry.vip_level(), entry.area_index(), entry.role_name(),
                                       kind, score, awardsOf(entry.award().item_info())});
  };
  for (const MsgDefendKillRank& entry : rankings.kill_rank()) {
    add(EndLessDefenseData::RANK_KILLS, entry, entry.kill_num());
  }
  for (const MsgDefendGetRank& entry : rankings.get_rank()) {
    add(EndLessDefenseData::RANK_INCOME, entry, entry.get_num());
  }

  bindClose("Button_Close", "排行榜 关闭");
  m_list->setAlignInverval({0, 4});
  ui.bindTabs({"Button_kill", "Button_profit"}, 1, "守卫西岐排行榜选择", [this](int kind) {
    show(kind);
    return true;
  });
  show(EndLessDefenseData::RANK_KILLS);
}

void EndlessDefenseRankLayer::show(int kind) {
  const std::vector<Defender>& ranking = m_rankings.at(kind - 1);
  m_list->showItems(ranking);
  // Keeps the scroll position of the other ranking from carrying over.
  m_list->jumpToTop();
  ui["Text_No_List"].setVisible(ranking.empty());
}

void EndlessDefenseRankLayer::Line::setData(const Defender& defender) {
  RankBadge{ui}.show(defender.place, RankBadge::Unranked::Zero);
  RoleIcon& avatar = ui["Pnl_Playerpos"].put(RoleIcon::createRoleIcon(defender.head, defender.vip));
  avatar.setLeftTxt(defender.level);
  avatar.setScale(0.7f);
  ui["roleName"].setText(defender.name);
  ui["Text_areaName"].setText(EndLessDefenseData::areaName(defender.gate));
  ui["Text_numberTitle"].setText(EndLessDefenseData::rankTypeName(defender.kind));
  ui["Text_number"].setText(defender.score);
  RewardSlots{"jiangli", 0.8f}.show(ui, defender.rewards);
}

}  // namespace plorx
