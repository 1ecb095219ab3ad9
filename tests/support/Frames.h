#pragma once

#include <chrono>
#include <memory>
#include <thread>

#include "engine/base/FrameQueue.h"

namespace plorx {

// Runs frames, as the director would, until `done` holds or the other side has had long enough.
template <class Done>
bool runFramesUntil(FrameQueue& queue, Done&& done) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
  while (true) {
    queue.run();
    if (done()) return true;
    if (std::chrono::steady_clock::now() > end) return false;
    std::this_thread::yield();
  }
}

}  // namespace plorx
