#pragma once

#include <string>
#include <vector>

#include "ui/dialogs/Dialog.h"

namespace plorx {

// Where an item is to be had: the stages that drop it and the screens that give it, each with a
// button that leads there.
class PopupWindow : public Dialog {
 public:
  // Where a way leads: a module id, a stage id plus 10000 (elite 20000), or one of these.
  enum : int { NO_TARGET = 0, NOT_YET = -1, CAMPAIGN = 10000 };
  struct Way {
    int target;
    std::string text;
  };

  PopupWindow(int itemId, int count);
  // Opens it over everything.
  static Ref<PopupWindow> open(int itemId, int count = 0);

  static std::vector<Way> obtainWaysArr(int itemId);

  // Closes and opens that screen, open to the player or not; in the city, if it belongs there.
  void leaveFor(int module);
  // Runs when the player closes it without taking a way.
  void setCloseCallback(Callback<> closed) { m_closed = std::move(closed); }
  // Runs when he takes one, before it opens.
  void setLeaveCallback(Callback<> leaves) { m_leaves = std::move(leaves); }

 private:
  void showItem(int count);
  void addRow(const Way& way);
  void go(int target);
  void goToStage(int target);
  void goToModule(int target);

  int m_itemId;
  Callback<> m_closed, m_leaves;
};

}  // namespace plorx
