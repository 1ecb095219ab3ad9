#include "engine/base/ReleasePool.h"

#include "engine/base/Ref.h"

namespace plorx {

ReleasePool* ReleasePool::s_current = nullptr;

ReleasePool::ReleasePool() : m_outer(std::exchange(s_current, this)) {}

ReleasePool::~ReleasePool() {
  drain();
  s_current = m_outer;
}

void ReleasePool::drain() {
  while (!m_objects.empty()) {
    const std::vector<const Counted*> objects = std::exchange(m_objects, {});
    for (const Counted* object : objects) {
      object->m_pooled = false;
      if (object->m_holders == 0) {
        Counted::end(object);
      } else {
        object->m_leaving = false;
      }
    }
  }
}

void Counted::letGo(const Counted* object) {
  if (std::exchange(object->m_leaving, true)) return;
  if (!ReleasePool::s_current) return end(object);
  object->m_pooled = true;
  ReleasePool::s_current->m_objects.push_back(object);
}

// Only what was held for a moment by a constructor that then failed ends while it is in the pool.
Counted::~Counted() {
  if (m_pooled && ReleasePool::s_current) std::erase(ReleasePool::s_current->m_objects, this);
}

void Counted::end(const Counted* object) {
  object->endLife();
  delete object;
}

}  // namespace plorx
