#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

// The one registry of objects that exist once. A manager's getInstance() asks the living ScriptMgr:
//
//   static ArenaData& getInstance() { return ScriptMgr::current().get<ArenaData>(); }
//
// What get() makes is forgotten by a logout, what keep() makes lives as long as the process. A test
// begins with a registry of its own and so with nothing.
class ScriptMgr {
 public:
  ScriptMgr();
  ~ScriptMgr();
  ScriptMgr(const ScriptMgr&) = delete;
  ScriptMgr& operator=(const ScriptMgr&) = delete;

  // The newest living registry; an error when there is none.
  static ScriptMgr& current();
  static ScriptMgr* living() { return s_current; }

  // The one T, made on first use.
  template <class T>
  T& get() {
    if (T* object = find<T>()) return *object;
    const Making making(*this, typeid(T));
    return add<T>(m_forgotten);
  }

  // The one T, or null while nobody has made it.
  template <class T>
  T* find() const {
    const auto found = m_objects.find(&tag<T>);
    return found == m_objects.end() ? nullptr : static_cast<T*>(found->second);
  }

  // Ends the T; the next get() makes a new one.
  template <class T>
  void release() {
    drop(m_forgotten, &tag<T>);
  }

  // Makes the one T of the process, in place of an earlier one.
  template <class T, class... Args>
  T& keep(Args&&... args) {
    drop(m_kept, &tag<T>);
    return add<T>(m_kept, std::forward<Args>(args)...);
  }

  // The T that keep() made; an error when start-up has not made it.
  template <class T>
  T& kept() const {
    if (T* object = find<T>()) return *object;
    missing(typeid(T));
  }

  // What get() makes from now on belongs to the role that logs in.
  void beginLogin() { m_loggingIn = true; }
  // Forgets all that, newest first, for another try or another role. Call it as resetscript().
  void forgetLogin();

  // Work that qk_require runs once between two resets. Definitions survive a reset.
  void define(std::string module, std::function<void()> body);
  // A name without work does nothing. Work that fails counts as not done.
  void qk_require(std::string_view module);

  // Forgets all that get() made, newest first, and does the start modules again. Call it from a
  // fresh tick, never from inside an object that it ends.
  void resetscript();

 private:
  using Key = const void*;
  struct Entry {
    Key key;
    std::shared_ptr<void> object;
    bool ofLogin = false;
  };
  // Finds a constructor that asks for the very object it is making.
  struct Making {
    Making(ScriptMgr& scripts, const std::type_info& type);
    ~Making();
    ScriptMgr& scripts;
  };

  template <class T>
  inline static char tag = 0;

  static ScriptMgr* s_current;

  template <class T, class... Args>
  T& add(std::vector<Entry>& shelf, Args&&... args) {
    std::shared_ptr<T> object;
    if constexpr (std::is_base_of_v<Counted, T>) {
      Ref<T> made = make<T>(std::forward<Args>(args)...);
      object = std::shared_ptr<T>(made.get(), [](T* counted) { counted->release(); });
      made->retain();
    } else {
      object = std::make_shared<T>(std::forward<Args>(args)...);
    }
    shelf.push_back({&tag<T>, object, m_loggingIn});
    m_objects[&tag<T>] = object.get();
    return *object;
  }

  void drop(std::vector<Entry>& shelf, Key key);
  void dropAll(std::vector<Entry>& shelf);
  [[noreturn]] static void missing(const std::type_info& type);

  ScriptMgr* m_outer;
  bool m_loggingIn = false;  // a login has begun
  std::unordered_map<Key, void*> m_objects;
  std::vector<Entry> m_kept, m_forgotten;
  std::vector<const std::type_info*> m_making;
  std::map<std::string, std::function<void()>, std::less<>> m_modules;
  std::set<std::string, std::less<>> m_done;
};

}  // namespace plorx
