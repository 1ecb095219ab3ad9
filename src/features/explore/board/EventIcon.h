#pragma once

#include "runtime/Enums.h"
#include "ui/Window.h"

namespace plorx {

// One tile, on the board or in the panel of the ruyi die.
class EventIcon {
 public:
  // A new one that stands on the point.
  EventIcon(const View& parent, Vec2 place);

  void setEvent(int type) const;
  void showStep(int number) const;
  // The end mark stays whatever follows.
  void setState(EventState state) const;
  void setTouchCallback(View::Call tapped) const;

  View ui;
};

// What a type of event is about; any tap closes it.
class EventDescView : public Window {
 public:
  explicit EventDescView(int type);
};

}  // namespace plorx
