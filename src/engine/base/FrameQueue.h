#pragma once

#include <functional>
#include <mutex>
#include <vector>

namespace plorx {

// Finished outside work on its way to the game's thread. Workers keep it by shared_ptr, so a late
// one finds it even when the director has gone.
class FrameQueue {
 public:
  // From any thread.
  void post(std::function<void()> work);
  bool empty() const;
  // On the game's thread: does what has come so far, in the order in which it came.
  void run();

 private:
  mutable std::mutex m_lock;
  std::vector<std::function<void()>> m_work;
};

}  // namespace plorx
