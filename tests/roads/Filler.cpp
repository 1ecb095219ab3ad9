/*
 * Draws random contents for protobuf messages through reflection, so it needs no knowledge of
 * their types. One path fills a message field by field and descends into submessages; the other
 * walks a message that is there already and refills single fields by that same path. Each choice
 * draws from one seeded generator, so one draw more or less shifts all that follow.
 */
#include "Filler.h"

#include <google/protobuf/message.h>

namespace plorx {

using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;

void Filler::fill(Message& message) {
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    fill(message, message.GetDescriptor()->field(i));
  }
}

void Filler::fill(Message& message, const FieldDescriptor* field) {
  const Reflection& values = *message.GetReflection();
  // Up to three entries for a repeated field, one value or none for another.
  for (unsigned times = below(field->is_repeated() ? 4 : 2); times > 0; --times) {
    if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
      fill(field->is_repeated() ? *values.AddMessage(&message, field)
                                : *values.MutableMessage(&message, field));
    } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING) {
      field->is_repeated() ? values.AddString(&message, field, text())
                           : values.SetString(&message, field, text());
    } else {
      // Reflection demands the exact type, so a field that is neither message nor string must be
      // an int32.
      field->is_repeated() ? values.AddInt32(&message, field, number())
                           : values.SetInt32(&message, field, number());
    }
  }
}

void Filler::spoil(Message& message, unsigned rarity) {
  const Reflection& values = *message.GetReflection();
  for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
    const FieldDescriptor* field = message.GetDescriptor()->field(i);
    // The inner fill makes no such exception: an opt within a refilled submessage is drawn like
    // the rest.
    if (field->name() == "opt") continue;
    // A rarity of 1 hits each field that gets here, as below(1) is 0; a rarity of 0 would divide
    // by zero.
    if (below(rarity) == 0) {
      // One repeated field in three keeps its old entries, and the new ones come behind them.
      if (!field->is_repeated() || below(3) > 0) values.ClearField(&message, field);
      fill(message, field);
    } else if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) {
      continue;
    } else if (field->is_repeated()) {
      for (int entry = 0; entry < values.FieldSize(message, field); ++entry) {
        spoil(*values.MutableRepeatedMessage(&message, field, entry), rarity);
      }
    } else if (values.HasField(message, field)) {
      // Asked for without the check above, an absent submessage would be created.
      spoil(*values.MutableMessage(&message, field), rarity);
    }
  }
}

int Filler::number() {
  if (m_extremes && below(3) == 0) return below(2) ? INT32_MAX : INT32_MIN;
  constexpr int kNumbers[] = {101,    102,   1015,  9001, 9002,          22001,
                              111101, 40001, 40003, -1,   1'000'000'000, -1'000'000'000};
  return below(3) ? static_cast<int>(below(22)) : kNumbers[below(std::size(kNumbers))];
}

std::string Filler::text() {
  if (m_extremes && below(4) == 0) {
    std::string text = "<br><color=FF0000,size=99999,stroke_size=999,content=甲>";
    for (unsigned letters = below(2) * 3000; letters > 0; --letters) text += "长";
    return text;
  }
  if (m_extremes && below(2) == 0) {
    constexpr const char* kNumbers[] = {
        "2147483647", "-2147483648", "9223372036854775807", "-9223372036854775808", "1e999", "nan"};
    std::string text = kNumbers[below(std::size(kNumbers))];
    // One time in three, 1 to 128 more numbers follow, as 1 << 7 is 128.
    for (unsigned more = below(3) ? 0 : 1u << below(8); more > 0; --more) {
      (text += ",;|"[below(3)]) += kNumbers[below(std::size(kNumbers))];
    }
    return text;
  }
  constexpr const char* kTexts[] = {"%s甲",      "", "%d%n%", "a,b>c=d;|", "<font=,color=>甲</>",
                                    "\"'&\\\n🙂"};
  return kTexts[below(std::size(kTexts))];
}

}  // namespace plorx
