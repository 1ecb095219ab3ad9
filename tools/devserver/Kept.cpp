/*
 * Finds what has changed between two sets of a player's values, turns messages into text and back,
 * and keeps a list of his last answers without duplicates.
 */
#include "devserver/Kept.h"

#include <google/protobuf/message.h>
#include <google/protobuf/text_format.h>

#include <utility>

namespace plorx::devserver {

using google::protobuf::TextFormat;

Kept::Values Kept::Values::since(const Values& before) const {
  Values changes;
  // Walks the new numbers only, so a name that was erased goes unnoticed. With 5 before and 7 now
  // the 7 is returned; a new name at 0 is left out.
  for (const auto& [name, value] : numbers) {
    const auto was = before.numbers.find(name);
    if (name.starts_with(kSeen) || value == (was == before.numbers.end() ? 0 : was->second))
      continue;
    changes.numbers[name] = value;
  }
  for (const auto& [name, values] : lists) {
    const auto was = before.lists.find(name);
    if (was == before.lists.end() ? values.empty() : values == was->second) continue;
    changes.lists[name] = values;
  }
  return changes;
}

Kept::Text Kept::Text::of(const Message& message) {
  TextFormat::Printer printer;
  printer.SetUseUtf8StringEscaping(true);
  printer.SetUseShortRepeatedPrimitives(true);
  std::string text;
  printer.PrintToString(message, &text);
  return {message.GetTypeName(), std::move(text), false};
}

std::unique_ptr<Message> Kept::Text::parse(const Message& prototype) const {
  std::unique_ptr<Message> message(prototype.New());
  TextFormat::Parser parser;
  // A field that the message type does not know is skipped, and the rest of the text still loads.
  parser.AllowUnknownField(true);
  return parser.ParseFromString(text, message.get()) ? std::move(message) : nullptr;
}

void Kept::remember(Answer answer) {
  constexpr size_t kMost = 10;
  forget(answer.request);
  answers.push_back(std::move(answer));
  // The eleventh answer pushes out the oldest.
  if (answers.size() > kMost) answers.pop_front();
}

void Kept::forget(const std::string& request) {
  std::erase_if(answers, [&](const Answer& answer) { return answer.request == request; });
}

}  // namespace plorx::devserver
