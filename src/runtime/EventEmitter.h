#pragma once

#include <any>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/HandlerKey.h"
#include "engine/base/Ref.h"

namespace plorx {

// A bus of named events. getInstance() is the global one, which carries the start-up chain and news
// of the connection; GlobalEvents.h names its events.
class EventEmitter {
 public:
  using Handler = std::function<void(const std::any& argument)>;

  explicit EventEmitter(std::string name = "全局事件分发器");
  static EventEmitter& getInstance();

  // Gives the entry's id. One function has one entry: registering it again, even for another event
  // or another listener, changes nothing and gives the id it has. An entry ends with its listener.
  int on(std::string_view event, HandlerKey key, Handler handler, const Owner* listener = nullptr);

  // For operations that take nothing or the event's argument.
  template <auto Operation, class T>
  int on(std::string_view event, T& listener) {
    Handler handler = [&listener](const std::any& argument) {
      if constexpr (std::is_invocable_v<decltype(Operation), T&>) {
        (listener.*Operation)();
      } else {
        (listener.*Operation)(argument);
      }
    };
    return on(event, keyOf<Operation>(), std::move(handler), &listener);
  }

  // Calls the event's handlers in the order of registration; those registered meanwhile wait for
  // the next time, those removed meanwhile are left out.
  bool emit(std::string_view event, const std::any& argument = {});

  bool remove_by_id(int id);
  void remove_by_listener(const Owner& listener);
  bool clear();

 private:
  struct Entry {
    int m_id;
    std::string m_event_id;
    HandlerKey m_key;
    Handler m_call_back;
    const Owner* m_listener;
    std::weak_ptr<const void> m_life;
    bool m_removed = false;

    bool isOver() const { return m_removed || (m_listener && m_life.expired()); }
  };

  template <class Predicate>
  bool removeIf(Predicate matches);

  std::string m_emitter_name;
  std::vector<std::shared_ptr<Entry>> m_listen_list;
  int m_next_id = 1;
};

}  // namespace plorx
