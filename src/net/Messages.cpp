/*
 * Merges protobuf answers into held messages by reflection, and reads and prints messages without
 * knowing their class. takeFields, takePresent and takeAllBut first insist on equal types, then
 * collect the fields that are to change and leave the replacing to take(). What a field needs to
 * be taken is told by its MergeRule. Printing works on a copy in which named strings are masked.
 */
#include "net/Messages.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/base/Guard.h"
#include "runtime/Log.h"

namespace plorx {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;

// Compared with the whole field name, so a new field of this sort must be added here to be masked.
constexpr std::string_view kSecrets[] = {"account",    "pass_word",  "password",
                                         "token",      "role_token", "platform_token",
                                         "user_token", "only_token", "device_code"};

const FieldDescriptor* findField(const Message& message, std::string_view name) {
  return message.GetDescriptor()->FindFieldByName(std::string(name));
}

const FieldDescriptor& field(const Message& message, int number) {
  const FieldDescriptor* found = message.GetDescriptor()->FindFieldByNumber(number);
  if (!found) {
    throw ScriptError(message.GetTypeName() + " has no field " + std::to_string(number));
  }
  return *found;
}

// A repeated field has no presence of its own, and HasField may not be asked about it; here an
// empty one counts as absent.
bool isPresent(const Message& message, const FieldDescriptor& field) {
  const Reflection& values = *message.GetReflection();
  return field.is_repeated() ? values.FieldSize(message, &field) > 0
                             : values.HasField(message, &field);
}

// Whether a number above 0 stands at the end of the path of field numbers, which 0 ends.
bool isAbove0(const Message& message, const int* path) {
  const FieldDescriptor& next = field(message, *path);
  const Reflection& values = *message.GetReflection();
  if (next.cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
    // GetInt32 accepts int32 fields only, so a path must end at one.
    return values.GetInt32(message, &next) > 0;
  }
  // A path that ends too early, at a message, reaches the closing 0 here, and field() throws
  // because no field has that number.
  if (!next.is_repeated()) return isAbove0(values.GetMessage(message, &next), path + 1);
  for (int i = 0; i < values.FieldSize(message, &next); ++i) {
    if (isAbove0(values.GetRepeatedMessage(message, &next, i), path + 1)) return true;
  }
  return false;
}

// The listed fields are replaced, not merged: a repeated field loses its old elements, and a field
// absent from the answer is cleared. SwapFields changes both sides, hence the copy of the constant
// answer.
void take(Message& held, const Message& answer, const std::vector<const FieldDescriptor*>& fields) {
  if (fields.empty()) return;
  const std::unique_ptr<Message> copy(answer.New());
  copy->CopyFrom(answer);
  held.GetReflection()->SwapFields(&held, copy.get(), fields);
}

void needSameType(const Message& held, const Message& answer) {
  if (held.GetDescriptor() == answer.GetDescriptor()) return;
  throw ScriptError(answer.GetTypeName() + " cannot be taken into " + held.GetTypeName());
}

void maskSecrets(Message& message) {
  const Reflection& values = *message.GetReflection();
  std::vector<const FieldDescriptor*> set;
  // Lists set fields only, so the Mutable calls below don't create submessages that weren't there.
  values.ListFields(message, &set);
  for (const FieldDescriptor* field : set) {
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING) {
      const bool secret = std::ranges::find(kSecrets, field->name()) != std::end(kSecrets);
      if (secret && !field->is_repeated()) values.SetString(&message, field, "***");
    } else if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
      continue;
    } else if (!field->is_repeated()) {
      maskSecrets(*values.MutableMessage(&message, field));
    } else {
      for (int i = 0; i < values.FieldSize(message, field); ++i) {
        maskSecrets(*values.MutableRepeatedMessage(&message, field, i));
      }
    }
  }
}

}  // namespace

bool pbhas(const Message* message, std::string_view name) {
  const FieldDescriptor* found = message ? findField(*message, name) : nullptr;
  return found && isPresent(*message, *found);
}

// 0 can mean an unknown name, a repeated field, a type other than int32, or a real 0; pbhas tells
// whether the field is set.
int pbnumber(const Message& message, std::string_view name) {
  const FieldDescriptor* found = findField(message, name);
  if (!found || found->is_repeated() || found->cpp_type() != FieldDescriptor::CPPTYPE_INT32) {
    return 0;
  }
  return message.GetReflection()->GetInt32(message, found);
}

// A source with nothing set leaves the target as it was, where protobuf's own CopyFrom would clear
// it.
void CopyFrom(Message& to, const Message& from) {
  if (from.ByteSizeLong() > 0) to.CopyFrom(from);
}

MergeRule::MergeRule(int field, Kind kind, std::initializer_list<int> path)
    : m_field(field), m_kind(kind) {
  // A path as long as m_path is refused too, since a slot must remain for the 0 that ends it.
  if (path.size() >= std::size(m_path)) throw ScriptError("a merge rule's path is too long");
  std::ranges::copy(path, m_path);
}

void takeFields(Message& held, const Message& answer, std::initializer_list<MergeRule> fields) {
  needSameType(held, answer);
  std::vector<const FieldDescriptor*> taken;
  for (const MergeRule& rule : fields) {
    const FieldDescriptor& into = field(answer, rule.m_field);
    switch (rule.m_kind) {
      case MergeRule::Kind::Present:
        if (isPresent(answer, into)) taken.push_back(&into);
        break;
      case MergeRule::Kind::Always:
        // Taken even when absent from the answer, which clears the held value.
        taken.push_back(&into);
        break;
      case MergeRule::Kind::WhenAbove0: {
        // The rule's own field goes in front: field 4 with path {2} is followed as 4, 2, 0.
        int path[1 + std::extent_v<decltype(rule.m_path)>] = {rule.m_field};
        std::ranges::copy(rule.m_path, path + 1);
        if (isPresent(answer, into) && isAbove0(answer, path)) taken.push_back(&into);
        break;
      }
      case MergeRule::Kind::Inside:
        if (!isPresent(answer, into)) break;
        // Merges one level down: what the answer's submessage leaves out keeps its held value.
        takePresent(*held.GetReflection()->MutableMessage(&held, &into),
                    answer.GetReflection()->GetMessage(answer, &into));
        break;
    }
  }
  take(held, answer, taken);
}

void takePresent(Message& held, const Message& answer) {
  needSameType(held, answer);
  std::vector<const FieldDescriptor*> present;
  answer.GetReflection()->ListFields(answer, &present);
  take(held, answer, present);
}

// Exceptions of kind Present are not taken at all; those of other kinds follow their own rule
// afterwards. With 4 as Present and 5 as Always, field 4 keeps its held value and 5 is replaced
// even if absent.
void takeAllBut(Message& held, const Message& answer, std::initializer_list<MergeRule> exceptions) {
  needSameType(held, answer);
  std::vector<const FieldDescriptor*> present;
  answer.GetReflection()->ListFields(answer, &present);
  std::erase_if(present, [&](const FieldDescriptor* field) {
    return std::ranges::find(exceptions, field->number(), &MergeRule::m_field) != exceptions.end();
  });
  take(held, answer, present);
  for (const MergeRule& rule : exceptions) {
    if (rule.m_kind != MergeRule::Kind::Present) takeFields(held, answer, {rule});
  }
}

std::string describe(const Message& message) {
  const std::unique_ptr<Message> shown(message.New());
  shown->CopyFrom(message);
  maskSecrets(*shown);
  return shown->ShortDebugString();
}

void printProtobuf(const Message& message) {
  if (!Log::enabled()) return;
  // Nobody reads a line of a hundred pages, and writing it takes longer than the answer's work.
  constexpr size_t kLongest = 8000;
  // Measured before describe(), which would copy the whole message; 8000 bytes are still printed
  // in full, 8001 give only the size.
  const size_t bytes = message.ByteSizeLong();
  cclog(message.GetTypeName() +
        " == " + (bytes > kLongest ? std::to_string(bytes) + " bytes" : describe(message)));
}

}  // namespace plorx
