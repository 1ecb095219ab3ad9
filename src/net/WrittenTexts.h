#pragma once

#include <map>
#include <vector>

#include "engine/base/TextLimit.h"

namespace google::protobuf {
class Descriptor;
class FieldDescriptor;
class Message;
}  // namespace google::protobuf

namespace plorx {

// What players write for others to read. The client's fields keep to it, and so does the server.
inline constexpr TextLimit kRoleName{7}, kGuildName{10}, kSignature{25}, kChatLine{34};
inline constexpr TextLimit kLetter{200, 20}, kGuildNotice{60, 4};
inline constexpr size_t kShortestRoleName = 2;

// Cuts the texts of others in answers, whatever the server lets through: a player must be able to
// go on after each.
class WrittenTexts {
 public:
  void limit(google::protobuf::Message& answer);

 private:
  using Fields = std::vector<const google::protobuf::FieldDescriptor*>;
  // Those that are such texts, or messages with some.
  const Fields& fieldsOf(const google::protobuf::Descriptor& kind);

  std::map<const google::protobuf::Descriptor*, Fields> m_fields;
};

}  // namespace plorx
