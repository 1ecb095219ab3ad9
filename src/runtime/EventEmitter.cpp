/*
 * Entries sit in one list in the order of registration: on() appends to it, emit() calls a copy of
 * the matching part, and the removing calls go through removeIf(). Because a running emit() holds
 * its own shared pointers, dropping an entry from the list is not enough to silence it; the
 * removed mark is what emit() checks before each call.
 */
#include "runtime/EventEmitter.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

EventEmitter::EventEmitter(std::string name) : m_emitter_name(std::move(name)) {}

EventEmitter& EventEmitter::getInstance() { return ScriptMgr::current().get<EventEmitter>(); }

int EventEmitter::on(std::string_view event, HandlerKey key, Handler handler,
                     const Owner* listener) {
  if (!handler) {
    throw ScriptError(m_emitter_name + "的" + std::string(event) + "对应的消息毁掉函数不能为空");
  }
  // Entries whose listener has died go first. Otherwise the search below could find one under the
  // same key and return its id, and the new handler would not be registered.
  removeIf([](const Entry& entry) { return entry.isOver(); });
  const auto known = std::ranges::find(m_listen_list, key, &Entry::m_key);
  if (known != m_listen_list.end()) return (*known)->m_id;
  m_listen_list.push_back(std::make_shared<Entry>(
      Entry{m_next_id, std::string(event), key, std::move(handler), listener,
            listener ? listener->life() : std::weak_ptr<const void>()}));
  return m_next_id++;
}

bool EventEmitter::emit(std::string_view event, const std::any& argument) {
  if (event.empty()) throw ScriptError("event_id不能为空");
  // The copy lets a handler register, remove or clear without disturbing this loop, and keeps the
  // function that is running alive even when it removes itself.
  std::vector<std::shared_ptr<Entry>> called;
  std::ranges::copy_if(m_listen_list, std::back_inserter(called),
                       [&](const auto& entry) { return entry->m_event_id == event; });
  for (const auto& entry : called) {
    if (!entry->isOver()) entry->m_call_back(argument);
  }
  return true;
}

bool EventEmitter::remove_by_id(int id) {
  return removeIf([&](const Entry& entry) { return entry.m_id == id; });
}

void EventEmitter::remove_by_listener(const Owner& listener) {
  removeIf([&](const Entry& entry) { return entry.m_listener == &listener; });
}

bool EventEmitter::clear() {
  removeIf([](const Entry&) { return true; });
  // Ids begin at 1 again, so an id kept from before clear() may later name a different entry.
  m_next_id = 1;
  return true;
}

template <class Predicate>
bool EventEmitter::removeIf(Predicate matches) {
  return std::erase_if(m_listen_list, [&](const std::shared_ptr<Entry>& entry) {
           if (!matches(*entry)) return false;
           entry->m_removed = true;
           return true;
         }) > 0;
}

}  // namespace plorx
