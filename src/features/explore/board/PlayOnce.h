#pragma once

#include <string_view>

#include "ui/QKUI.h"
#include "ui/View.h"

namespace plorx {

// A layout plays once in the middle of `place`, goes at its event "end", and calls.
inline void playOnce(const View& place, std::string_view layout, View::Call then = {},
                     QKUI::Events others = {}) {
  others.emplace_back("end", [place, then = std::move(then)](int) {
    place.clear();
    if (then) then();
  });
  place.put(QKUI::createEffectPathWithEvent(layout, {}, false, std::move(others)));
}

}  // namespace plorx
