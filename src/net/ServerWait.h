#pragma once

#include <functional>
#include <memory>

#include "engine/base/Ref.h"

namespace plorx {

class NetDialogs;
class Node;

// The wait for the server's answers. It measures the silence, has all that got no answer sent
// again, and owns what the player sees of it: the waiting layer, which takes his taps, and the
// dialog of a lost connection.
class ServerWait : public Owner {
 public:
  enum class State {
    Idle,
    Waiting,  // for answers
    Asking,   // the player, whether to try again
  };

  explicit ServerWait(std::function<void()> sendAgain);
  ~ServerWait() override;

  State state() const { return m_state; }

  // A request has gone out. One that a timer sends does not hold the player up.
  void sent(bool polled);
  // The player may go on, though answers are still awaited.
  void letGo();
  // No answer is awaited any more.
  void end();
  // Each frame: a silent server is asked so often again before the player is.
  void check(int silentTries);

  void setDialogs(std::unique_ptr<NetDialogs> dialogs);
  NetDialogs& dialogs() const { return *m_dialogs; }

 private:
  void show() const;
  void tryAgain();
  void askPlayer();
  void closeDialog();
  Node* layer() const;

  std::function<void()> m_sendAgain;
  std::unique_ptr<NetDialogs> m_dialogs;
  State m_state = State::Idle;
  Weak<Node> m_dialog;
  bool m_holdsPlayer = false;
  int m_timeOuts = 0;  // in a row
  double m_started = 0, m_lastSent = 0;
};

}  // namespace plorx
