#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace plorx {
class FrameQueue;
struct Platform;
}  // namespace plorx

namespace plorx::drive {

// Stands between a client and its servers. Its frames pass faster than a server works, so each one
// waits for all that the last has asked for: a road takes the same course on every machine.
class Outside {
 public:
  static constexpr int kAny = 0;       // as a message id
  static constexpr int kLost = -1;     // as a code: no answer at all
  static constexpr int kFitting = -2;  // and the codes in turn that fit what is asked
  using Distortion = std::function<void(int id, std::string& body)>;

  explicit Outside(Platform& platform);

  // Before each frame: hands the client what is due at this time of its own.
  void deliver(double now);
  // The server has sent something unasked, or may have.
  void expectPushes();
  // The connection breaks, and what is sent meanwhile is lost.
  void setServerAway(bool away);

  // The next answers of this id come so much later, and hold up those behind them.
  void delay(int id, double seconds, int times);
  // Lets so many requests pass; the next ones get this code and never reach the server. Code 0
  // takes that back. `turn` chooses the first of the codes that fit.
  void refuseAfter(int passing, int code, int times = 1, int turn = 0);
  // How many have got it.
  int refused() const;
  // After so many more packages from the server the connection breaks, and the rest is lost. The
  // next request opens another one. Nothing takes that back.
  void breakAfter(std::optional<int> packages);
  // What a server sends at once arrives in the opposite order from now on.
  void turnRound();
  // A code that answers no request, as when the server throws the player out.
  void pushCode(int code);
  // May change the body of every successful answer from now on.
  void distort(Distortion distortion);

  // Message ids of all requests so far.
  const std::vector<int>& sent() const;
  bool holdsAnswers() const;
  // An answer to what the player has asked, and not a timer, is on its way.
  bool owesPlayer() const;

 private:
  class WatchedSocket;
  class WatchedHttp;

  std::shared_ptr<FrameQueue> m_arrived;
  // One more holder for each request that goes on.
  std::shared_ptr<int> m_http = std::make_shared<int>();
  WatchedSocket* m_socket;  // the platform's
};

}  // namespace plorx::drive
