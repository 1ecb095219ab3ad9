#pragma once

#include <memory>
#include <utility>
#include <vector>

namespace plorx {

// What others keep with an object that knows nothing of them, one of each type. It ends with it.
class Attachments {
 public:
  // Made from the arguments when it is first asked for.
  template <class T, class... Args>
  T& get(Args&&... args) {
    if (T* known = find<T>()) return *known;
    const auto made = std::make_shared<T>(std::forward<Args>(args)...);
    m_objects.emplace_back(&tag<T>, made);
    return *made;
  }

  template <class T>
  T* find() const {
    for (const auto& [kind, object] : m_objects) {
      if (kind == &tag<T>) return static_cast<T*>(object.get());
    }
    return nullptr;
  }

 private:
  template <class T>
  inline static char tag = 0;

  std::vector<std::pair<const void*, std::shared_ptr<void>>> m_objects;
};

}  // namespace plorx
