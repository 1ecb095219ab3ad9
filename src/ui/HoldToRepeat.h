#pragma once

#include <functional>
#include <string>

namespace plorx {

class View;

// A control that counts once for a tap, and again and again while the finger stays on it.
struct HoldToRepeat {
  enum Counts {
    OnPress,
    OnRelease,  // in lists, where a touch that scrolls does not count
  };

  double period;
  Counts counts;

  // Of a touch, from 1 on; 0 for what the tap itself counts.
  using Step = std::function<bool(int repeat)>;
  // A tap means one, however slow it is; a finger that stays goes on with the next.
  static bool isTap(int repeat) { return repeat < 3; }
  // False from `step` ends the repeat, and so does the end of the control. An `opname` goes into
  // the operation log with every event of a touch.
  void bind(const View& control, Step step, std::string opname = {}) const;
};

}  // namespace plorx
