#pragma once

#include <functional>

namespace plorx {

class View;

// A control that counts once for a tap, and again and again while it is held.
struct HoldToRepeat {
  enum Counts {
    OnPress,    // the repeat lasts while the finger is on the control
    OnRelease,  // in lists: any movement ends the repeat, and a touch that scrolls does not count
  };

  double period;
  Counts counts;

  // False from `step` ends the repeat, and so does the end of the control.
  void bind(const View& control, std::function<bool()> step) const;
};

}  // namespace plorx
