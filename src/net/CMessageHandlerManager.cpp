/*
 * Matches arriving answers to the callbacks registered for them. One-shot handlers lose their
 * conditions answer by answer and are called when none is left or when one fails; persistent
 * handlers go by the set of arrived tags and get their turn only if no one-shot handler was ready.
 * Callbacks may register or remove handlers, so they are called from copies of the lists. After
 * each answer, good or bad, checkWaitLogo tells QKMessage whether the player must go on waiting.
 */
#include "net/CMessageHandlerManager.h"

#include <algorithm>
#include <string>
#include <utility>

#include "engine/base/Guard.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "runtime/AppReport.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

// conditions stays whole for the handler's lifetime, since failures and checkForeverRequest
// compare against it; only unmet shrinks as answers arrive.
struct CMessageHandlerManager::Handler {
  const Owner* listener;
  std::weak_ptr<const void> life;
  std::function<void()> callback;
  std::vector<Condition> conditions;
  std::vector<Condition> unmet;
  int asker = 0;        // his number; 0 for who has no request of his own
  bool polled = false;  // he waits for what a timer has asked

  void fire() const {
    if (life.expired() || !callback) return;
    userop("MessageHandler:activeHandler()");
    guarded(callback);
  }
};

namespace {

// Upper bound, itself excluded, for the opts kept in m_bMessageTag, so the set can't grow without
// limit.
constexpr int kMostOpts = 1000;

bool isId(int id) { return id > 0 && id < msgType_ToTal; }

// For example {5, 2, 3} is met by id 5 with opt 2 or 3 but not 4, while {5} is met by id 5 with
// any opt.
bool meets(const Condition& condition, int id, int opt) {
  if (condition.id != id) return false;
  return condition.opt == 0 || condition.opt == opt ||
         (condition.orOpt != 0 && condition.orOpt == opt);
}

// The copy shares ownership, so a handler erased from its list during a callback stays alive until
// the loop is done.
template <class Handlers, class Predicate>
Handlers select(const Handlers& handlers, Predicate predicate) {
  Handlers selected;
  std::ranges::copy_if(handlers, std::back_inserter(selected), predicate);
  return selected;
}

}  // namespace

CMessageHandlerManager::CMessageHandlerManager() = default;
CMessageHandlerManager::~CMessageHandlerManager() = default;

CMessageHandlerManager& CMessageHandlerManager::getInstance() {
  return ScriptMgr::current().get<CMessageHandlerManager>();
}

void CMessageHandlerManager::addAnHandler(const Owner& listener, std::function<void()> callback,
                                          std::vector<Condition> conditions, bool isForeverListen) {
  add(isForeverListen ? m_requreForeverArray : m_requreArray,
      {&listener, listener.life(), std::move(callback), conditions, conditions});
}

// The number is raised before use, so the first asker is 1 and 0 stays free for handlers without a
// request.
int CMessageHandlerManager::addAsker(const Owner& listener, std::function<void()> callback,
                                     std::vector<Condition> conditions) {
  add(m_requreArray, {&listener, listener.life(), std::move(callback), conditions, conditions,
                      ++m_askers, QKMessage::sharedMessage().isPolling()});
  return m_askers;
}

// All ids are checked before anything changes, so a bad one leaves tags and list as they were.
// Erasing {id, 0} makes a persistent handler without an opt wait for a fresh answer. A handler
// with no conditions counts as met at the next answer of whatever id.
void CMessageHandlerManager::add(Handlers& list, Handler handler) {
  for (const Condition& condition : handler.conditions) {
    if (!isId(condition.id)) throw ScriptError("msgType Errornot ");
  }
  for (const Condition& condition : handler.conditions) m_bMessageTag.erase({condition.id, 0});
  list.push_back(std::make_shared<Handler>(std::move(handler)));
}

void CMessageHandlerManager::removeHandlerByListener(const Owner& listener) {
  for (Handlers* list : {&m_requreArray, &m_requreForeverArray}) {
    std::erase_if(*list, [&](const auto& handler) { return handler->listener == &listener; });
  }
}

void CMessageHandlerManager::removeTempAllHandlers() { m_requreArray.clear(); }

std::vector<int> CMessageHandlerManager::awaited() const {
  std::vector<int> ids;
  for (const auto& handler : m_requreArray) {
    if (handler->life.expired()) continue;
    for (const Condition& condition : handler->unmet) ids.push_back(condition.id);
  }
  return ids;
}

// Looks at unmet, so a handler that already has this answer and waits for others doesn't count.
bool CMessageHandlerManager::awaits(int id, int opt) const {
  return std::ranges::any_of(m_requreArray, [&](const auto& handler) {
    return !handler->life.expired() &&
           std::ranges::any_of(handler->unmet, [&](const auto& c) { return meets(c, id, opt); });
  });
}

void CMessageHandlerManager::dropDead() {
  for (Handlers* list : {&m_requreArray, &m_requreForeverArray}) {
    std::erase_if(*list, [](const auto& handler) { return handler->life.expired(); });
  }
}

void CMessageHandlerManager::dealFinishMsg(int id, int opt) {
  // The numbers are the server's and may be anything; only those are kept that one can wait for.
  if (isId(id)) m_bMessageTag.emplace(id, 0);
  if (isId(id) && opt > 0 && opt < kMostOpts) m_bMessageTag.emplace(id, opt);
  userop("receve msg, type:" + std::to_string(id) + " opt: " + std::to_string(opt));

  dropDead();
  // All handlers are updated before the first callback runs, so one registered by a callback waits
  // for a later answer.
  for (const auto& handler : m_requreArray) {
    std::erase_if(handler->unmet, [&](const Condition& c) { return meets(c, id, opt); });
  }
  const Handlers ready =
      select(m_requreArray, [](const auto& handler) { return handler->unmet.empty(); });
  for (const auto& handler : ready) {
    handler->fire();
    std::erase(m_requreArray, handler);
  }
  checkWaitLogo(id);
  // The tags stay set here, so a persistent handler may be called for this answer when a later one
  // comes; isTold lets it see the difference.
  if (!ready.empty()) return;

  const Handlers called = select(m_requreForeverArray, [&](const auto& handler) {
    return std::ranges::all_of(handler->conditions, [&](const auto& c) { return isArrived(c); });
  });
  // Restored afterwards, because a callback may lead to another answer being dealt with inside
  // this one.
  const auto before = std::exchange(m_told, {id, opt});
  for (const auto& handler : called) handler->fire();
  m_told = before;
  if (!called.empty()) checkForeverRequest(id, opt);
}

// Compares with conditions rather than unmet: a handler that already had a good answer of this id
// and waits for another id fails too.
void CMessageHandlerManager::dealFailedMsg(int id) {
  fail(id, [&](const Handler& handler) {
    return std::ranges::find(handler.conditions, id, &Condition::id) != handler.conditions.end();
  });
}

void CMessageHandlerManager::dealFailedMsg(int id, int opt, const std::vector<int>& askers) {
  fail(id, [&](const Handler& handler) {
    if (handler.asker != 0) return std::ranges::count(askers, handler.asker) > 0;
    return std::ranges::any_of(handler.conditions,
                               [&](const auto& c) { return meets(c, id, opt); });
  });
}

void CMessageHandlerManager::fail(int id, const std::function<bool(const Handler&)>& concerns) {
  userop("dealFailedMsg:" + std::to_string(id));
  const Handlers failed =
      select(m_requreArray, [&](const auto& handler) { return concerns(*handler); });
  for (const auto& handler : failed) {
    // Erased before the call, so the callback already finds the list without it.
    std::erase(m_requreArray, handler);
    handler->fire();
  }
  checkWaitLogo(id);
}

bool CMessageHandlerManager::isTold(const Condition& condition) const {
  return meets(condition, m_told.first, m_told.second);
}

bool CMessageHandlerManager::isArrived(const Condition& condition) const {
  return m_bMessageTag.contains({condition.id, condition.opt});
}

void CMessageHandlerManager::checkWaitLogo(int id) {
  dropDead();
  if (m_requreArray.empty()) return QKMessage::sharedMessage().endWait(id);
  // The list isn't empty here, so this is true only if each remaining handler waits for a timer's
  // request.
  if (std::ranges::all_of(m_requreArray, [](const auto& handler) { return handler->polled; })) {
    QKMessage::sharedMessage().letPlayerGo();
  }
}

// Uses up the tags of the answer just told, unless a one-shot handler names it in its conditions.
// Only this id is cleared: a persistent handler for ids 5 and 6 that was called when 6 came is
// called again by the next 6, as the tag of 5 remains, but not by another 5.
void CMessageHandlerManager::checkForeverRequest(int id, int opt) {
  const bool awaited = std::ranges::any_of(m_requreArray, [&](const auto& handler) {
    return std::ranges::any_of(handler->conditions,
                               [&](const Condition& c) { return meets(c, id, opt); });
  });
  if (awaited) return;
  m_bMessageTag.erase({id, 0});
  m_bMessageTag.erase({id, opt});
}

}  // namespace plorx
