#pragma once

#include "ui/TableView.h"
#include "widgets/Screen.h"

namespace plorx {

struct ExploreTableItem;

// The six difficulties as cards: an unfinished one is opened, a finished one reset.
class ExploreSelectLayer : public Screen {
 public:
  // `prepared`: the board of that difficulty is in the stored answer.
  explicit ExploreSelectLayer(Callback<int> prepared);
  ~ExploreSelectLayer() override;

  // From the board of that difficulty.
  void comeBack(int difficulty);
  // After a finished board: leads a player out who is here for the tutorial alone.
  void scheduleQuite();

 private:
  void sendExploreReq();
  void refreshView();
  Vec2 placeOfChosen() const;
  void showArrows();
  void exploreBtnCB(int difficulty);
  void resetExploreCB(int difficulty);
  void guide();

  Callback<int> m_prepared;
  Ref<TableView<ExploreTableItem>> m_cards;
  View m_back;
  int m_chosen = 0;
};

}  // namespace plorx
