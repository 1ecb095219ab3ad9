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
};

// Who waits for which answers. A one-shot handler is called once, when all its conditions have been
// met since it was registered, or as soon as one of its ids fails; it then reads the result code of
// QKMessage. A persistent one is called again and again, but only for answers that no one-shot
// handler took. All of them end with their listener.
class CMessageHandlerManager {
 public:
  CMessageHandlerManager();
  ~CMessageHandlerManager();
  static CMessageHandlerManager& getInstance();

  void addAnHandler(const Owner& listener, std::function<void()> callback,
                    std::vector<Condition> conditions, bool isForeverListen = false);
  void removeHandlerByListener(const Owner& listener);
  void removeTempAllHandlers();
  // The ids that one-shot handlers still wait for.
  std::vector<int> awaited() const;

  // An answer with result 0, or with any other.
  void dealFinishMsg(int id, int opt = 0);
  void dealFailedMsg(int id);

 private:
  struct Handler;
  using Handlers = std::vector<std::shared_ptr<Handler>>;

  void dropDead();
  bool isArrived(const Condition& condition) const;
  void checkWaitLogo(int id);
  void checkForeverRequest(int id, int opt);

  Handlers m_requreArray, m_requreForeverArray;  // in order of registration
  // Ids that have arrived, with their opt and with 0: what persistent handlers go by.
  std::set<std::pair<int, int>> m_bMessageTag;
};

}  // namespace plorx
