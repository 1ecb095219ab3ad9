#include "net/Poll.h"

#include <memory>
#include <utility>

#include "engine/scene/Director.h"
#include "net/QKMessage.h"

namespace plorx {
namespace {

// Seconds: so long a refusal may belong to a question, and so long later it is repeated.
constexpr double kOpen = 10, kLater = 30;
constexpr int kMostRepeats = 3;

struct Question : std::enable_shared_from_this<Question> {
  const Owner& owner;
  std::function<void()> ask;
  int repeats = 0;
  bool open = false;

  Question(const Owner& owner, std::function<void()> ask) : owner(owner), ask(std::move(ask)) {}

  void put() {
    open = true;
    after(kOpen, [this] { open = false; });
    ask();
  }
  void putOff() {
    if (!std::exchange(open, false) || repeats++ == kMostRepeats) return;
    after(kLater, [this] { put(); });
  }
  void after(double seconds, std::function<void()> call) {
    Director::get().scheduler().addOnce(
        &owner, seconds, [self = shared_from_this(), call = std::move(call)] { call(); },
        TimeBase::Real);
  }
};

}  // namespace

std::function<void()> polling(std::function<void()> ask) {
  return [ask = std::move(ask)] { QKMessage::sharedMessage().poll(ask); };
}

std::function<void()> pollingAgain(const Owner& owner, std::function<void()> ask) {
  const auto question = std::make_shared<Question>(owner, polling(std::move(ask)));
  Director::get().events().listen(kPollPutOff, owner,
                                  [question](const std::any&) { question->putOff(); });
  return [question] {
    question->repeats = 0;
    question->put();
  };
}

}  // namespace plorx
