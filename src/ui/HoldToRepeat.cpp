#include "ui/HoldToRepeat.h"

#include "engine/controls/Widget.h"
#include "runtime/AppReport.h"
#include "ui/View.h"

namespace plorx {

void HoldToRepeat::bind(const View& control, std::function<bool()> step, std::string opname) const {
  static constexpr const char* kTimer = "repeat";
  auto& widget = control.as<Widget>();
  widget.setTouches(Widget::Touches::On);
  widget.setTouchHandler([*this, control, step = std::move(step), opname = std::move(opname)](
                             Widget::TouchEvent event, Touch&) {
    using enum Widget::TouchEvent;
    if (!opname.empty()) userop(opname);
    if (event == Began) {
      if (counts == OnPress && !step()) return;
      return control.every(kTimer, period, [control, step] {
        if (!step()) control.stop(kTimer);
      });
    }
    if (event == Moved && counts == OnPress && control.as<Widget>().pressed()) return;
    control.stop(kTimer);
    if (event == Ended && counts == OnRelease) step();
  });
}

}  // namespace plorx
