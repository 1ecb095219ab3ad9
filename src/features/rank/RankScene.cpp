/*
 * Shows one leaderboard at a time and opens the details of a tapped row. Selecting a tab sets
 * m_board, empties what belonged to the former board and asks for the new one; the reply fills the
 * list and the own line through the board's functions. An answer may come after the player has
 * moved on, so the callbacks check m_board before they show anything.
 */
#include "features/rank/RankScene.h"

#include "features/fairyau/FairyauData.h"
#include "features/friends/Friends.h"
#include "features/rank/OtherInfoData.h"
#include "msgfairyau.pb.h"
#include "player/GameRole.h"
#include "tables/ModuleId.h"
#include "ui/ClearView.h"
#include "ui/ModulesManager.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/RoleIcon.h"

namespace plorx {

RankScene::RankScene(std::function<void()> closeBack)
    : SceneScreen("1rankscene/paiHangBang", MODULE_PHB),
      m_list(RankTableView<>::create(ui["ScrollView_2"], ui["Pnl_Root"])) {
  keepClear(*this);
  bindBack("Button_Close", "关闭按钮",
           [closeBack = std::move(closeBack)] { closeBack ? closeBack() : goToCity(); });
  ui.bindTabs({"Button_1", "Button_2", "Button_3", "Button_4"}, 1, "rank tab", [this](int tab) {
    selectTab(tab);
    return true;
  });
  m_list->setItemClickCallback([this](RankTableItem& item) { rowTapped(item); });
  selectTab(1);
}

void RankScene::selectTab(int position) {
  const RankBoard* board = &rankBoards()[static_cast<size_t>(position - 1)];
  // The exchange stores the new board and returns the former one. A second tap on the same tab
  // thus keeps the rows in view and only asks again.
  if (std::exchange(m_board, board) != board) {
    ui["Text_Title1"].setText(txt(board->whoTitle));
    ui["Text_Title2"].setText(txt(board->valueTitle));
    ui["Text_SelfNumTitle"].setText(txt(board->ownValueTitle));
    ui["own"].setVisible(false);
    ui["label_empty"].setVisible(false);
    m_list->showItems({});
  }
  board->ask(toShow([this, board] {
    // Comparing addresses is enough, because the boards are entries of one constant table.
    if (board == m_board) showRank();
  }));
}

void RankScene::showRank() {
  m_list->showItems(m_board->rows());
  m_list->jumpToTop();
  ui["label_empty"].setVisible(m_list->entries().empty());
  showOwn(m_board->own());
}

void RankScene::showOwn(const RankBoard::Own& own) {
  const bool guilds = m_board->type == RankType::XianMengZhanLi;
  // Place 0 on the guild board stands for a player without a guild: a text replaces the place, and
  // name, value and emblem stay empty. On the other boards a 0 is shown as it is.
  const bool homeless = guilds && own.place == 0;
  ui["own"].setVisible(true);
  ui["Text_SelfRank"].setText(homeless ? txt("txt_rankview_zwxm") : std::to_string(own.place));
  ui["Txt_SelfName"].setText(homeless ? "" : own.name);
  ui["Txt_SelfNum"].setText(homeless ? "" : std::to_string(own.value));
  const View head = ui["Pnl_Head"].clear();
  if (!guilds) {
    const GameRole& role = GameRole::getRole();
    head.put(RoleIcon::createRoleIcon(role.m_head_id, role.vip)).setScale(0.5f);
  } else if (!homeless) {
    const int emblem = FairyauData::getInstance().guild().fairyau_icon();
    head.put(HeadIcon::createFairyauHead(emblem)).setScale(0.55f);
  }
}

void RankScene::rowTapped(const RankTableItem& item) {
  // Row and position are copied now, since the list may have been filled anew by the time the
  // answer arrives.
  const RankRow row = item.entry();
  const Rect place = item.ui["Pnl_PlayerHead"]->worldBox();
  // The middle of the head's right edge: x 100, y 40, width 80 and height 80 give 180 and 80.
  const Vec2 head{place.x + place.width, place.y + place.height / 2};
  if (!m_board->askedTeam) return openDetails(row, head);
  const auto found = [this, row, head] {
    // The row's index counts within its own board, so after a change of tab it would pick a wrong
    // unit.
    if (row.ranktype == m_board->type) openDetails(row, head);
  };
  OtherInfoData::getInstance().reqOtherInfo(static_cast<int>(row.gid), *m_board->askedTeam,
                                            onAnswer(found, tellFriendRefusal));
}

void RankScene::openDetails(const RankRow& row, Vec2 head) {
  // Closes the former details first, so that two taps do not stack two views.
  if (m_details) m_details->close();
  m_details = PlayerInfoView::pop(m_board->details(row), head).get();
}

}  // namespace plorx
