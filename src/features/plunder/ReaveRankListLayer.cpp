/*
 * Shows the ranking of the plunder mode, with the player's own row apart from the table. The
 * constructor asks for the ranks, and showRanks() fills the table from the stored answer; both
 * kinds of row are drawn by the same function.
 */
#include "features/plunder/ReaveRankListLayer.h"

#include "engine/controls/Panel.h"
#include "features/plunder/ReaveScriptData.h"
#include "msgreave.pb.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/lists/RankTable.h"

namespace plorx {

class ReaveRankTableItem : public TableItem<MsgReaveRankUnit> {
 public:
  using TableItem::TableItem;

  void setData(const MsgReaveRankUnit& player) override { show(ui, player); }

  // Static, because the player's own row is no item of the table.
  static void show(const View& row, const MsgReaveRankUnit& player) {
    RankBadge{row}.show(player.rank_no(), RankBadge::Unranked::Zero);
    row["name"].setText(player.name());
    row["score"].setText(player.score());
    const std::string camp = ReaveScriptData::groupsName(player.group_id());
    row["camp_caption"].setVisible(!camp.empty());
    // Both labels get the text but at most one is visible; another group id leaves both hidden.
    for (const int id : {ReaveScriptData::GROUPID_JIE, ReaveScriptData::GROUPID_CHAN}) {
      row.at("camp_", id).setText(camp).setVisible(player.group_id() == id);
    }
    RoleIcon& head = row["head"].put(
        RoleIcon::createRoleIcon(player.head(), player.vip_level(), player.level()));
    head.setLeftTxt(player.level());
    head.getRoot().setTouches(Widget::Touches::Off);
  }
};

ReaveRankListLayer::ReaveRankListLayer()
    : Screen("1reave/paiMing"),
      m_table(RankTableView<ReaveRankTableItem>::create(ui["ranks"], ui["sample"]["Pnl_Root"])) {
  bindClose("btn_close", "夺宝大会排行榜关闭按钮");
  // showRanks() serves as both callbacks, so either one draws what is stored.
  ReaveScriptData::getInstance().reqReave(
      ReaveScriptData::GETRankList, toShow([this] { showRanks(); }, [this](int) { showRanks(); }));
}

// Defined here, where ReaveRankTableItem is a complete type.
ReaveRankListLayer::~ReaveRankListLayer() = default;

void ReaveRankListLayer::showRanks() {
  const ReaveScriptData& plunder = ReaveScriptData::getInstance();
  const auto& players = plunder.parts().rank_info().rank_list();
  ui["nobody"].setVisible(players.empty());
  m_table->showItems({players.begin(), players.end()});

  const View own = ui["own_row"].setVisible(true);
  own["Image_Bg"].setVisible(false);
  ReaveRankTableItem::show(own, plunder.getMyRankInfo());
}

}  // namespace plorx
