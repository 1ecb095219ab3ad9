/*
 * Keeps waiting signs moving by an endless action and a named timer on the label.
 */
#include "ui/Waiting.h"

#include "engine/controls/Text.h"

namespace plorx {
namespace {
constexpr std::string_view kDots = "dots";
}

void spin(Node& node) { node.runAction(action::repeatForever(action::rotateBy(1, 360))); }

void showDots(Text& label, std::string base, std::vector<std::string> tails, double seconds) {
  label.scheduleReal(
      kDots,
      [&label, base = std::move(base), tails = std::move(tails), turn = size_t{0}](double) mutable {
        // `tails` must not be empty, as its size divides; with three, the fourth turn shows the
        // first.
        label.setText(base + tails[turn++ % tails.size()]);
      },
      seconds);
}

void stopDots(Text& label) { label.unschedule(kDots); }

}  // namespace plorx
