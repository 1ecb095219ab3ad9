#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace plorx {

using google::protobuf::Message;

// Whether a single value was set, or a list has entries. False for no message and for a field that
// the message does not know.
bool pbhas(const Message* message, std::string_view field);

// The value of a whole-number field by name; 0 when the message has no such field.
int pbnumber(const Message& message, std::string_view field);

// Makes `to` a copy. An empty `from` leaves `to` as it was.
void CopyFrom(Message& to, const Message& from);

// How a data manager takes one field of an answer into what it holds. A plain field number is the
// usual rule: a value when it is present, a list when it has entries.
class MergeRule {
 public:
  MergeRule(int field) : m_field(field) {}

  // Also when the answer leaves it out, which then empties it.
  static MergeRule always(int field) { return {field, Kind::Always, {}}; }
  // A record, only when the number at the end of the path is above 0; through a list, in any entry.
  static MergeRule whenAbove0(int field, std::initializer_list<int> path) {
    return {field, Kind::WhenAbove0, path};
  }

 private:
  friend void takePresent(Message&, const Message&, std::initializer_list<MergeRule>);
  enum class Kind { Present, Always, WhenAbove0 };
  MergeRule(int field, Kind kind, std::initializer_list<int> path);

  int m_field;
  Kind m_kind = Kind::Present;
  int m_path[3] = {};  // field numbers, ended by 0
};

// Takes fields of an answer into a held message of the same type. The others stay as they are.
void takePresent(Message& held, const Message& answer, std::initializer_list<MergeRule> fields);
// Every field by the usual rule.
void takePresent(Message& held, const Message& answer);

// The set fields on one line, without passwords, tokens and device codes.
std::string describe(const Message& message);
// The same, with the type's name, into the log; nothing while the log is off.
void printProtobuf(const Message& message);

}  // namespace plorx
