/*
 * Turns the touch events of a widget into calls of `step`: one for the tap itself, at the press or
 * at the release, and further ones from a timer in between.
 */
#include "ui/HoldToRepeat.h"

#include "engine/controls/Widget.h"
#include "runtime/AppReport.h"
#include "ui/View.h"

namespace plorx {

void HoldToRepeat::bind(const View& control, Step step, std::string opname) const {
  static constexpr const char* kTimer = "repeat";
  auto& widget = control.as<Widget>();
  widget.setTouches(Widget::Touches::On);
  widget.setTouchHandler([*this, control, step = std::move(step), opname = std::move(opname)](
                             Widget::TouchEvent event, Touch&) {
    using enum Widget::TouchEvent;
    if (!opname.empty()) userop(opname);
    if (event == Began) {
      if (counts == OnPress && !step(0)) return;
      return control.every(kTimer, period, [control, step, repeat = 0]() mutable {
        if (!step(++repeat)) control.stop(kTimer);
      });
    }
    // A finger that slides off the control falls through and stops the timer; only Ended goes on
    // to count a release.
    if (event == Moved && control.as<Widget>().pressed()) return;
    control.stop(kTimer);
    if (event == Ended && counts == OnRelease) step(0);
  });
}

}  // namespace plorx
