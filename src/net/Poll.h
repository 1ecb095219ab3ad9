#pragma once

#include <functional>

namespace plorx {

// For requests that a timer sends: the player can go on tapping while their answers are on the way.
//
//   ui.every("points", 5, polling([this] { askRedPoints(); }));
std::function<void()> polling(std::function<void()> ask);

}  // namespace plorx
