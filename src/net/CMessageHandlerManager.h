#pragma once

#include <functional>
#include <memory>
#include <set>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {

// An answer that somebody waits for. Without an opt any sub-operation of the id will do.
struct Condition {
  int id;
  int opt = 0;
  int orOpt = 0;  // also met by this one
};

// Who waits for which answers. A one-shot handler is called once, when all its conditions have been
// met since it was registered, or as soon as one of them fails; it then reads the result code of
// QKMessage. A persistent one is called again and again, but only for answers that no one-shot
// handler took. All of them end with their listener.
class CMessageHandlerManager {
 public:
  CMessageHandlerManager();
  ~CMessageHandlerManager();
  static CMessageHandlerManager& getInstance();

  void addAnHandler(const Owner& listener, std::function<void()> callback,
                    std::vector<Condition> conditions, bool isForeverListen = false);
  // One-shot, for who sends a request of his own: of the refusals, only that request's is his.
  // Returns his number.
  int addAsker(const Owner& listener, std::function<void()> callback,
               std::vector<Condition> conditions);
  void removeHandlerByListener(const Owner& listener);
  void removeTempAllHandlers();
  // The ids that one-shot handlers still wait for.
  std::vector<int> awaited() const;
  // Whether one of them still waits for an answer of this id and opt.
  bool awaits(int id, int opt) const;

  // An answer with result 0.
  void dealFinishMsg(int id, int opt = 0);
  // One with any other, for all who wait for that id; or for those who sent the refused request,
  // and for who waits for its answer without having asked.
  void dealFailedMsg(int id);
  void dealFailedMsg(int id, int opt, const std::vector<int>& askers);
  // For a persistent handler, which is also called for answers that came earlier: whether the one
  // that it hears of now is such an answer.
  bool isTold(const Condition& condition) const;

 private:
  struct Handler;
  using Handlers = std::vector<std::shared_ptr<Handler>>;

  void add(Handlers& list, Handler handler);
  void fail(int id, const std::function<bool(const Handler&)>& concerns);
  void dropDead();
  bool isArrived(const Condition& condition) const;
  void checkWaitLogo(int id);
  void checkForeverRequest(int id, int opt);

  Handlers m_requreArray, m_requreForeverArray;  // in order of registration
  int m_askers = 0;                              // so far
  std::pair<int, int> m_told;                    // id and opt of what persistent ones hear of
  // Ids that have arrived, with their opt and with 0: what persistent handlers go by.
  std::set<std::pair<int, int>> m_bMessageTag;
};

}  // namespace plorx
