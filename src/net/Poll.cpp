/*
 * Sends requests as polls of QKMessage and, for pollingAgain, repeats them 30 seconds after a
 * refusal that may pass. QKMessage reports such a refusal as an event with the poll's number; a
 * question reacts only to the number of its own last poll. The returned function starts the count
 * of repeats afresh.
 */
#include "net/Poll.h"

#include <memory>
#include <utility>

#include "engine/scene/Director.h"
#include "net/QKMessage.h"

namespace plorx {
namespace {

constexpr double kLater = 30;  // seconds until it is asked again
constexpr int kMostRepeats = 3;

struct Question : std::enable_shared_from_this<Question> {
  const Owner& owner;
  std::function<void()> ask;
  int repeats = 0;
  int poll = 0;  // which one it was last

  Question(const Owner& owner, std::function<void()> ask) : owner(owner), ask(std::move(ask)) {}

  void put() { poll = QKMessage::sharedMessage().poll(ask); }
  // Once, also when several of its requests are refused.
  void putOff(int refused) {
    if (refused != poll || repeats++ == kMostRepeats) return;
    // Poll numbers start at 1, so 0 matches no further refusal: two refused requests of poll 7
    // lead to one repeat.
    poll = 0;
    Director::get().scheduler().addOnce(
        &owner, kLater, [self = shared_from_this()] { self->put(); }, TimeBase::Real);
  }
};

}  // namespace

void poll(const std::function<void()>& ask) { QKMessage::sharedMessage().poll(ask); }

std::function<void()> polling(std::function<void()> ask) {
  return [ask = std::move(ask)] { poll(ask); };
}

std::function<void()> pollingAgain(const Owner& owner, std::function<void()> ask) {
  const auto question = std::make_shared<Question>(owner, std::move(ask));
  Director::get().events().listen(kPollPutOff, owner, [question](const std::any& poll) {
    question->putOff(std::any_cast<int>(poll));
  });
  return [question] {
    question->repeats = 0;
    question->put();
  };
}

}  // namespace plorx
