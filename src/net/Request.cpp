/*
 * Sends requests and registers who waits for the answer; a question marked to ask again is also
 * kept and put anew while the server is too busy for it. request() picks the way. For such a
 * question, put() sends it with a callback of its own, which reads the error code, tells the
 * listener and, after a busy refusal, sets a timer that polls with put() again. The list of open
 * questions ties the rounds together: a timer whose question has left the list does nothing.
 */
#include "net/Request.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/scene/Director.h"
#include "net/Messages.h"
#include "net/QKMessage.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

using google::protobuf::Message;

// With a new reply for each time that it is put.
struct Question {
  int id, opt;
  std::shared_ptr<const Message> body;
  Reply reply;
  std::vector<Condition> alsoWaitFor;
  Weak<const Owner> listener = reply.listener;
  int refusals = 0;
  bool repeated = false;  // and not yet answered: the player can ask for something else meanwhile
  bool crossed = false;   // such a one is answered first, under the same opt
};

// Those that have no answer yet. Whoever asks anew has turned to another page.
struct OpenQuestions {
  std::vector<std::shared_ptr<const Question>> list;

  static OpenQuestions& getInstance() { return ScriptMgr::current().get<OpenQuestions>(); }
  void add(const std::shared_ptr<Question>& question) {
    // Keeps at most one question for each listener and id, and drops those whose listener has
    // gone.
    std::erase_if(list, [&](const auto& other) {
      const bool former =
          other->listener.get() == question->listener.get() && other->id == question->id;
      if (former) question->crossed = other->repeated && other->opt == question->opt;
      return former || !other->listener;
    });
    list.push_back(question);
  }
};

void send(int id, const Message& body, const Reply& reply, std::vector<Condition> alsoWaitFor) {
  // A caller's own condition for this id stands in for the one made from the body's opt.
  if (std::ranges::find(alsoWaitFor, id, &Condition::id) == alsoWaitFor.end()) {
    alsoWaitFor.insert(alsoWaitFor.begin(), Condition{id, pbnumber(body, "opt")});
  }
  const int asker = CMessageHandlerManager::getInstance().addAsker(*reply.listener, reply.callback,
                                                                   std::move(alsoWaitFor));
  QKMessage::sharedMessage().sendMsgTypeAndMessage(id, body, asker);
}

void put(const std::shared_ptr<Question>& question) {
  const auto answered = [question] {
    constexpr int kFirstPause = 3, kLongestPause = 30;  // seconds
    const int code = QKMessage::sharedMessage().getErrorCode();
    const bool busy = mayPassLater(code);
    question->repeated = false;
    // This success may belong to the repeated copy of the question that was replaced, so the
    // listener is not told and the new one is put once more. The exchange clears the mark, so this
    // happens once.
    if (std::exchange(question->crossed, false) && code == 0) return put(question);
    auto& open = OpenQuestions::getInstance().list;
    if (!busy) std::erase(open, question);
    const int refusals = question->refusals;
    if (!busy || refusals == 0) question->reply.callback();
    // The callback may have ended its own listener, so he is looked at again before a timer is
    // set.
    if (!busy || !question->listener) return;
    question->refusals = refusals + 1;
    const auto again = [question] {
      if (!contains(OpenQuestions::getInstance().list, question)) return;
      question->repeated = true;
      QKMessage::sharedMessage().poll([&] { put(question); });
    };
    // The pauses are 3, 6, 12, 24 and from then on 30 seconds: 3 << 4 gives 48, which is cut to
    // 30. The bound on the shift keeps it from overflowing after many refusals.
    Director::get().scheduler().addOnce(
        question->reply.listener, std::min(kFirstPause << std::min(refusals, 4), kLongestPause),
        again, TimeBase::Real);
  };
  send(question->id, *question->body, {question->reply.listener, answered}, question->alsoWaitFor);
}

}  // namespace

void request(int id, const Message& body, const Reply& reply, std::vector<Condition> alsoWaitFor) {
  QKMessage& connection = QKMessage::sharedMessage();
  if (!reply) return connection.sendMsgTypeAndMessage(id, body);
  // A timer asks again by itself.
  if (!reply.asksAgain || connection.isPolling()) {
    return send(id, body, reply, std::move(alsoWaitFor));
  }
  // The caller's body need not outlive this call, but a timer may send it much later.
  const std::shared_ptr<Message> copy(body.New());
  copy->CopyFrom(body);
  const auto question = std::make_shared<Question>(
      Question{id, pbnumber(body, "opt"), copy, reply, std::move(alsoWaitFor)});
  OpenQuestions::getInstance().add(question);
  put(question);
}

}  // namespace plorx
