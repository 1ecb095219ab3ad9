#pragma once

#include <set>
#include <vector>

#include "widgets/Screen.h"

namespace plorx {

// The name book: the five points of one stage as a constellation, above a shelf of all stages.
// Points count through the whole book, from 1 to 100: point n is row n of the table.
class RosterLayer : public Screen {
 public:
  RosterLayer();

 private:
  void build();
  void refresh();
  void showStage(int stage);
  void showPoint(int stage, int place);
  void showReward(const View& point, int number);
  void showTotals();
  void train();
  void celebrate(int point);

  std::vector<View> m_books;
  std::set<int> m_trained;  // on this visit
};

}  // namespace plorx
