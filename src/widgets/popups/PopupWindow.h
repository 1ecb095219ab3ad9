#pragma once

#include <string>
#include <vector>

#include "ui/dialogs/Dialog.h"

namespace plorx {

// Where an item is to be had: the stages that drop it and the screens that give it, each with a
// button that leads there.
class PopupWindow : public Dialog {
 public:
  enum class From { Anywhere, Bag };
  // Where a way leads: a module id, a stage id plus 10000 (elite 20000), or one of these.
  enum : int { NO_TARGET = 0, NOT_YET = -1, CAMPAIGN = 10000 };
  struct Way {
    int target;
    std::string text;
  };

  PopupWindow(int itemId, int count, From from);
  // Opens it over everything.
  static Ref<PopupWindow> open(int itemId, int count = 0, From from = From::Anywhere);

  static std::vector<Way> obtainWaysArr(int itemId);

  // Closes and opens that screen, open to the player or not; in the city, if it belongs there.
  void leaveFor(int module);
  // Runs when the player closes it without taking a way.
  void setCloseCallback(Callback<> closed) { m_closed = std::move(closed); }

  // The item for which the player left the bag, 0 for none: the bag opens on it when he comes back,
  // and forgets it.
  static int& obtainWayItemId();

 private:
  void showItem(int count);
  void addRow(const Way& way);
  void go(int target);
  void goToStage(int target);
  void goToModule(int target);
  void remember() const;

  int m_itemId;
  From m_from;
  Callback<> m_closed;
};

}  // namespace plorx
