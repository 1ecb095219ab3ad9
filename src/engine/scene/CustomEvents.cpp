/*
 * Keeps listeners by event name, sorted by priority, each tied to the life of its owner without
 * prolonging it. dispatch calls those of one name from a copy of their list and skips any that
 * have ended. The removing methods and prune share removeIf, which marks a listener before taking
 * it out, so that a dispatch under way passes over it too.
 */
#include "engine/scene/CustomEvents.h"

#include <algorithm>

#include "engine/base/Guard.h"

namespace plorx {

CustomEvents::Id CustomEvents::listen(std::string_view name, const Owner& owner, Call call,
                                      int priority) {
  auto& listeners = m_listeners[std::string(name)];
  // The first place after equal priorities: with 0, 0 and 5 in the list, a new 0 goes between the
  // second 0 and the 5.
  const auto place =
      std::upper_bound(listeners.begin(), listeners.end(), priority,
                       [](int value, const auto& listener) { return value < listener->priority; });
  listeners.insert(place, std::make_shared<Listener>(Listener{++m_lastId, priority, std::move(call),
                                                              &owner, owner.life()}));
  return m_lastId;
}

template <class Match>
void CustomEvents::removeIf(Match match) {
  // They end after they have left the lists: what their calls hold may remove other listeners.
  std::vector<std::shared_ptr<Listener>> dropped;
  for (auto& [name, listeners] : m_listeners) {
    std::erase_if(listeners, [&](const auto& listener) {
      listener->removed |= match(*listener);
      if (listener->ended()) dropped.push_back(listener);
      return listener->ended();
    });
  }
}

void CustomEvents::prune() {
  // Matches nobody, so what goes is just the listeners that have ended by themselves.
  removeIf([](const Listener&) { return false; });
}

void CustomEvents::remove(Id id) {
  removeIf([id](const Listener& listener) { return listener.id == id; });
}

void CustomEvents::removeOwner(const Owner& owner) {
  removeIf([&owner](const Listener& listener) { return listener.ownerId == &owner; });
}

void CustomEvents::dispatch(std::string_view name, const std::any& data) {
  const auto it = m_listeners.find(name);
  if (it == m_listeners.end()) return;
  const auto listeners = it->second;  // a copy: calls may add and remove
  for (const auto& listener : listeners) {
    if (!listener->ended()) guarded([&] { listener->call(data); });
  }
}

int CustomEvents::count() const {
  int result = 0;
  for (const auto& [name, listeners] : m_listeners) {
    result +=
        static_cast<int>(std::count_if(listeners.begin(), listeners.end(),
                                       [](const auto& listener) { return !listener->ended(); }));
  }
  return result;
}

}  // namespace plorx
