#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <utility>

namespace plorx {

// Somebody to whom callbacks belong. Whoever keeps a callback for later keeps the owner's life()
// with it and drops the call once the owner is gone.
class Owner {
 public:
  Owner() = default;
  Owner(const Owner&) {}
  Owner& operator=(const Owner&) { return *this; }
  virtual ~Owner() = default;

  std::weak_ptr<const void> life() const {
    if (!m_life) m_life = std::make_shared<char>();
    return m_life;
  }

 protected:
  void endLife() const { m_life = nullptr; }

 private:
  mutable std::shared_ptr<const void> m_life;  // made on first use: most objects never need one
};

// Points at an owner without holding it; null once he is gone.
template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  Weak(T* target)
      : m_target(target), m_life(target ? target->life() : std::weak_ptr<const void>()) {}

  T* get() const { return m_life.expired() ? nullptr : m_target; }
  T* operator->() const { return get(); }
  explicit operator bool() const { return get() != nullptr; }

 private:
  T* m_target = nullptr;
  std::weak_ptr<const void> m_life;
};

// Base of what several hold through Ref. One thread only. When the last holder lets go, the object
// lives on to the end of the frame, so a callback may remove the very thing that called it. From
// then on Weak pointers are null: no callback reaches an object that is half destroyed.
class Counted : public Owner {
 public:
  Counted() = default;
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;
  ~Counted() override;

  void retain() const { ++m_holders; }
  void release() const {
    if (--m_holders == 0) letGo(this);
  }
  int holders() const { return m_holders; }

 protected:
  // For a destructor that makes a holder let go: a constructor that fails ends what others hold.
  void beginEnd() const { m_leaving = true; }

 private:
  friend class ReleasePool;
  static void letGo(const Counted* object);
  static void end(const Counted* object);

  mutable int m_holders = 0;
  mutable bool m_leaving = false;  // in the pool, or in its destructor
  mutable bool m_pooled = false;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : m_object(object) {
    if (m_object) m_object->retain();
  }
  Ref(const Ref& other) : Ref(other.m_object) {}
  Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(other.get()) {}
  ~Ref() {
    if (m_object) m_object->release();
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(m_object, other.m_object);
    return *this;
  }

  T* get() const { return m_object; }
  T* operator->() const { return m_object; }
  T& operator*() const { return *m_object; }
  explicit operator bool() const { return m_object != nullptr; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.m_object == b.m_object; }
  friend bool operator==(const Ref& a, const T* b) { return a.m_object == b; }

 private:
  T* m_object = nullptr;
};

template <class T, class... Args>
Ref<T> make(Args&&... args) {
  return Ref<T>(new T(std::forward<Args>(args)...));
}

}  // namespace plorx
