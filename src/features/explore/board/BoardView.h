#pragma once

#include <vector>

#include "features/explore/board/BoardPath.h"
#include "features/explore/board/EventIcon.h"
#include "tables/Row.h"

namespace plorx {

// The landscape, its tiles and the hero on his cloud. It asks the server nothing.
class BoardView {
 public:
  // In the board's layout, with the tiles of the stored answer.
  BoardView(const View& ui, int difficulty);

  int tile() const { return m_tile; }
  void standOn(int tile);
  void walk(int steps, View::Call arrived);

  int getChangeId() const { return m_changeId; }
  void setChangeCard(int changeId);
  // A percentage: below 0 bad luck, above 0 good.
  int getBuffStatus() const { return m_luck; }
  void showLuck(int luck);

  // "+N" rises from the hero's head.
  void floatGain(ItemCount gain, View::Call then) const;
  void heroDisappearAnimal(View::Call then) const;
  // The board comes out of the dark, and then the hero.
  void heroShowAnimal() const;

 private:
  void addTile(int type);
  void showStep(float step);
  void select(int tile);

  View ui, m_ground, m_hero;
  BoardPath m_path;
  std::vector<EventIcon> m_tiles;  // by step
  int m_tile = 0, m_selected = 0, m_changeId = 0, m_luck = 0;
};

}  // namespace plorx
