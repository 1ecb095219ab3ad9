/*
 * Carries work from any thread to the one that calls run().
 */
#include "engine/base/FrameQueue.h"

#include <utility>

#include "engine/base/Guard.h"

namespace plorx {

void FrameQueue::post(std::function<void()> work) {
  const std::lock_guard lock(m_lock);
  m_work.push_back(std::move(work));
}

bool FrameQueue::empty() const {
  const std::lock_guard lock(m_lock);
  return m_work.empty();
}

void FrameQueue::run() {
  std::vector<std::function<void()>> work;
  {
    const std::lock_guard lock(m_lock);
    // Swapped out so that the calls run unlocked: one may post more, which waits for the next
    // run().
    work.swap(m_work);
  }
  for (const auto& call : work) guarded(call);
}

}  // namespace plorx
