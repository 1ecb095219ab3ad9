/*
 * Shows the players' damage ranking for one castle, with the own row filled by the same function
 * as the list rows. The constructor draws what the last answer holds and then asks for this
 * castle's ranking, which is drawn by show() again. A tap on a row opens a player card over its
 * avatar, and the card is closed together with this popup.
 */
#include "features/fairyau/territory/PersonalHurtRank.h"

#include "msgcastle.pb.h"
#include "net/Poll.h"
#include "ui/ClearView.h"
#include "widgets/lists/PlayerInfoView.h"
#include "widgets/lists/RankTable.h"

namespace plorx {
namespace {

void showPlayer(const View& row, const MsgHarmRoleUnit& player) {
  RankBadge{row}.show(player.rank_no(), RankBadge::Unranked::Zero);
  row["Txt_Name"].setText(player.nick_name());
  row["Txt_QianMing"].setText(player.sign_word());
  row["Txt_Val"].setText(player.harm_count());
  putRowAvatar(row["Image_Icon"], player.head(), player.vip_level(), player.level());
}

}  // namespace

struct PersonalHurtRank::PlayerRow : TableItem<MsgHarmRoleUnit> {
  using TableItem::TableItem;
  void setData(const MsgHarmRoleUnit& player) override { showPlayer(ui, player); }
};

PersonalHurtRank::PersonalHurtRank(int castle)
    : CastlePopup("1fairyauTerritory/shanghaipaiMing"),
      m_list(TableView<PlayerRow>::create(ui["ScrollView_Root"], ui["sample"]["Panel_Root"])) {
  keepClear(*this);
  ui["PnL_myself"]["Image_1"].setVisible(false);
  m_list->clickItemCallback_ = [this](PlayerRow& row) {
    const MsgHarmRoleUnit& player = row.entry();
    // Kept so that onClose() can find the card; the reference is weak, as the player may have
    // closed it already.
    m_card =
        PlayerInfoView::pop({player.head(), player.vip_level(), player.nick_name(),
                             player.fairyau_name(), PlayerInfoView::teamOf(player.history_team())},
                            row.ui["Image_Icon"]->worldBox().center())
            .get();
  };
  show();
  poll([this, castle] {
    castles().reqCastle(FairyauCastleData::GetPersonalRank, onAnswer([this] { show(); }), castle);
  });
}

// Defined here because PlayerRow is complete only in this file.
PersonalHurtRank::~PersonalHurtRank() = default;

void PersonalHurtRank::onClose() {
  if (m_card) m_card->close();
}

void PersonalHurtRank::show() {
  const MsgHarmRoleInfo& ranking = answer().harm_role_info();
  // The own row is filled even if the list is empty, and the hint below depends on the list alone.
  showPlayer(ui["PnL_myself"].setVisible(true), ranking.mine_info());
  ui["Text_No_List"].setVisible(ranking.harm_list().empty());
  // The entries are copied into a vector, so the rows do not hang on the answer, which a later one
  // may replace.
  m_list->showItems({ranking.harm_list().begin(), ranking.harm_list().end()});
}

}  // namespace plorx
