#pragma once

#include <functional>

#include "features/rank/RankBoards.h"
#include "widgets/Screen.h"

namespace plorx {

// The four leaderboards, each with the player's own place below it.
class RankScene : public SceneScreen {
 public:
  explicit RankScene(std::function<void()> closeBack = {});

 private:
  void selectTab(int position);
  void showRank();
  void showOwn(const RankBoard::Own& own);
  void rowTapped(const RankTableItem& item);
  void openDetails(const RankRow& row, Vec2 head);

  const RankBoard* m_board = nullptr;
  Ref<RankTableView<>> m_list;
  Weak<PlayerInfoView> m_details;
};

}  // namespace plorx
