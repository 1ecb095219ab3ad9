#pragma once

#include <functional>
#include <map>

#include "ui/View.h"

namespace plorx {

// The treasures in two sections, three in a row. A treasure keeps its frame wherever it moves.
class TreasureList {
 public:
  TreasureList(View screen, std::function<void(int id)> tapped);

  // Follows the bag.
  void rebuild();
  void mark(int id) const;
  void scrollTo(int id) const;
  // What takes a treasure's taps; empty for one that is not listed.
  View buttonOf(int id) const;

 private:
  View makeFrame(int id) const;

  View m_screen, m_scroll;
  std::function<void(int id)> m_tapped;
  std::map<int, View> m_frames;
};

}  // namespace plorx
