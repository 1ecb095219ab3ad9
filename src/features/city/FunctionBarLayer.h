#pragma once

#include <vector>

#include "ui/BarSystem.h"
#include "widgets/Screen.h"

namespace plorx {

// The row of buttons in the city's lower right corner. It opens one system at a time, and slides
// away while that is open.
class FunctionBarLayer : public Screen, public FunctionBar {
 public:
  FunctionBarLayer();

  Node& openSystem(BarSystem system) override;
  void closeSystem() override;
  bool openFunctionBarModuleById(int module_id) override;
  // Soon after the city is shown: the module that the player comes for, unless a guide leads him,
  // or else the bag that he has left for an item.
  void openOnArrival(int module_id);
  // Something is about to open by itself.
  bool isArriving() const { return m_arriving; }
  // Shows the buttons that his level has opened, without gaps.
  void sortButton();

  // --- for the tutorial ---
  bool isInView() const { return m_state == STATE_SHOW; }
  void unfold();
  // Empty for NONE.
  View getFunctionCheckBox(BarSystem system) const;
  // Opens the system, or closes it when it is the current one.
  void functionBarInsistOpen(BarSystem system);

 private:
  enum State { STATE_SHOW, STATE_HIDE };

  void closeWindows();
  void slideIn();
  void slideAway();
  void setFunctionBarTouchEnable(bool blocked);
  void openSoon(int module_id);
  void showPoint(BarSystem system, bool shown) const;
  void updateTaskPoint() const;
  void updateCardTips() const;

  std::vector<View> m_buttons, m_slots;  // in the order of the systems
  State m_state = STATE_SHOW;
  BarSystem m_current = BarSystem::NONE;  // a refused press forgets it
  BarSystem m_open = BarSystem::NONE;     // whose screen stands
  bool m_arriving = false;
};

}  // namespace plorx
