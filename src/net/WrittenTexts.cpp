/*
 * Shortens the texts written by players wherever they stand in an answer, however deep. limit()
 * walks a message by reflection and calls itself for the messages inside it. It visits just the
 * fields that fieldsOf() lists for that type, a list built once and then kept, so types without
 * such texts cost next to nothing. limitOf() decides by type and name which fields count.
 */
#include "net/WrittenTexts.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <string>
#include <utility>

#include "engine/base/Utf8.h"
#include "msgaccount.pb.h"

namespace plorx {
namespace {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Of what a server may have taken under other rules, or writes itself.
constexpr TextLimit kAnyName{16}, kAnyLetter{1000, 60}, kAnnouncement{300};

// By a field's name; one that means something else in a message comes before, with both names.
constexpr std::pair<std::string_view, TextLimit> kLimits[] = {
    {"MsgFairyauFightUnit.sign_word", kGuildNotice},
    {"name", kAnyName},
    {"nick_name", kAnyName},
    {"role_name", kAnyName},
    {"author_name", kAnyName},
    {"send_name", kAnyName},
    {"target_name", kAnyName},
    {"chief_name", kAnyName},
    {"fairyau_name", kAnyName},
    {"my_fairyau_name", kAnyName},
    {"attack_fairyau_name", kAnyName},
    {"sign", kSignature},
    {"sign_name", kSignature},
    {"sign_word", kSignature},
    {"content", kChatLine},
    {"mail_content", kAnyLetter},
    {"fairyau_notice", kGuildNotice},
    {"str_list", kAnnouncement},
};

// Null where no player writes the field.
const TextLimit* limitOf(const FieldDescriptor& field) {
  const bool byPlayers = field.containing_type() != MsgServerUnit::descriptor();
  if (field.type() != FieldDescriptor::TYPE_STRING || field.is_repeated() || !byPlayers) return {};
  // The first match wins, so an entry with a message's name must stand above the plain name it
  // overrides.
  const auto found = std::ranges::find_if(kLimits, [&field](const auto& one) {
    return one.first == field.full_name() || one.first == field.name();
  });
  return found == std::end(kLimits) ? nullptr : &found->second;
}

std::string cut(std::string_view text, TextLimit limit) {
  // One letter more than allowed is asked for, to tell a text that just fits from one that is too
  // long. With a limit of 16, 17 letters become 15 and the ellipsis.
  std::u32string letters = readable(text, {limit.letters + 1, limit.lines});
  if (letters.size() > limit.letters) {
    letters.resize(limit.letters);
    letters.back() = U'…';
  }
  return encodeUtf8(letters);
}

}  // namespace

void WrittenTexts::limit(Message& answer) {
  const google::protobuf::Reflection& reflection = *answer.GetReflection();
  for (const FieldDescriptor* field : fieldsOf(*answer.GetDescriptor())) {
    if (field->is_repeated()) {
      for (int i = 0; i < reflection.FieldSize(answer, field); ++i) {
        // A repeated field in the list is always one of messages, since limitOf() turns repeated
        // strings down.
        limit(*reflection.MutableRepeatedMessage(&answer, field, i));
      }
    } else if (!reflection.HasField(answer, field)) {
      // Changing an unset field would set it, and the answer would then hold something that the
      // server did not send.
      continue;
    } else if (const TextLimit* most = limitOf(*field)) {
      reflection.SetString(&answer, field, cut(reflection.GetString(answer, field), *most));
    } else {
      limit(*reflection.MutableMessage(&answer, field));
    }
  }
}

const WrittenTexts::Fields& WrittenTexts::fieldsOf(const Descriptor& kind) {
  // The empty entry goes in before the inner types are looked at, so a type that contains itself
  // ends the recursion. A map keeps its entries in place while others are added, so the references
  // held by callers up the stack stay good.
  const auto [entry, isNew] = m_fields.try_emplace(&kind);
  if (!isNew) return entry->second;
  Fields fields;
  for (int i = 0; i < kind.field_count(); ++i) {
    const FieldDescriptor* field = kind.field(i);
    const Descriptor* inner = field->message_type();
    if (inner ? !fieldsOf(*inner).empty() : limitOf(*field) != nullptr) fields.push_back(field);
  }
  return entry->second = std::move(fields);
}

}  // namespace plorx
