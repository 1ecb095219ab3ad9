#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace plorx {

// Sends what `ask` requests. The player can go on tapping while the answers are on the way, and
// hears of no refusal.
void poll(const std::function<void()>& ask);

// The same for a timer:
//
//   ui.every("points", 5, polling([this] { askRedPoints(); }));
std::function<void()> polling(std::function<void()> ask);

// The same for what is asked once and for all clients at the same time, as at midnight: when the
// server is too busy for one of its requests, it asks again later, a few times.
std::function<void()> pollingAgain(const Owner& owner, std::function<void()> ask);

// Custom event: the server was too busy for a request of either. Its data is the poll's number.
inline constexpr const char* kPollPutOff = "poll_put_off";

}  // namespace plorx
