/*
 * Builds the reply to a request in layers: the file or the player's state first, then gid and opt,
 * then the function registered for the family, which sees all of that and may change it or refuse.
 */
#include "devserver/Answers.h"

#include <google/protobuf/message.h>

#include <memory>

#include "devserver/Player.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

// Does nothing for a message without such a field; one that exists must be a single int32.
void setNumber(Message& message, const char* name, int value) {
  const auto* field = message.GetDescriptor()->FindFieldByName(name);
  if (field) message.GetReflection()->SetInt32(&message, field, value);
}

}  // namespace

// Serialised at once, so the caller may change or drop the message afterwards.
void Visit::also(int otherId, const Message& answer) {
  further.emplace_back(otherId, answer.SerializeAsString());
}

std::string Answers::answer(Visit& visit, const Message& request) const {
  const MessageFamily* family = MessageFamily::find(visit.id);
  const std::unique_ptr<Message> answer(family->answer->New());
  const int gid = visit.player ? visit.player->gid : 0;
  const std::string file = std::string(family->name) + "." + std::to_string(visit.opt);
  if (!m_files.read(file, gid, *answer) && gid != 0) {
    answer->CopyFrom(visit.player->state(visit.id));
  }
  // Set after the copying, which would otherwise overwrite them.
  setNumber(*answer, "gid", gid);
  setNumber(*answer, "opt", visit.opt);
  const auto function = m_functions.find(visit.id);
  if (function != m_functions.end()) function->second(visit, request, *answer);
  return visit.code == 0 ? answer->SerializeAsString() : "";
}

}  // namespace plorx::devserver
