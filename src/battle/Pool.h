#pragma once

#include <map>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

// Idle objects of one battle, by id. The one given back last is handed out first. How full a pool
// is must never show in a fight: whoever takes an object makes it as good as new.
template <class T>
class Pool {
 public:
  // Null when none is idle.
  Ref<T> take(int id) {
    const auto found = m_idle.find(id);
    if (found == m_idle.end() || found->second.empty()) return nullptr;
    Ref<T> object = std::move(found->second.back());
    found->second.pop_back();
    return object;
  }
  template <class Build>
  Ref<T> takeOr(int id, Build build) {
    if (Ref<T> object = take(id)) return object;
    return build();
  }

  void put(int id, Ref<T> object) {
    if (object) m_idle[id].push_back(std::move(object));
  }
  int idle(int id) const {
    const auto found = m_idle.find(id);
    return found == m_idle.end() ? 0 : static_cast<int>(found->second.size());
  }
  void clear() { m_idle.clear(); }

 private:
  std::map<int, std::vector<Ref<T>>> m_idle;
};

}  // namespace plorx
