/*
 * Puts off deleting counted objects until the innermost pool drains, so one that is held again by
 * then survives.
 */
#include "engine/ReleasePool.h"

#include "engine/Ref.h"

namespace plorx {

ReleasePool* ReleasePool::s_current = nullptr;

ReleasePool::ReleasePool() : m_outer(std::exchange(s_current, this)) {}

ReleasePool::~ReleasePool() {
  drain();
  s_current = m_outer;
}

void ReleasePool::drain() {
  while (!m_objects.empty()) {
    // Deleting may let go of further objects; they land in the emptied list and the loop takes
    // them next.
    const std::vector<const Counted*> objects = std::exchange(m_objects, {});
    for (const Counted* object : objects) {
      object->m_pooled = false;
      if (object->m_holders == 0) delete object;
    }
  }
}

void Counted::letGo(const Counted* object) {
  if (object->m_pooled) return;
  if (!ReleasePool::s_current) {
    delete object;
    return;
  }
  object->m_pooled = true;
  ReleasePool::s_current->m_objects.push_back(object);
}

}  // namespace plorx
