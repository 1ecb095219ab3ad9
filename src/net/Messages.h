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

// A data manager takes every field of an answer into what it holds: a value when it is present, a
// list when it has entries. So a new field is there at once.
void takePresent(Message& held, const Message& answer);

// How one field is taken where that is not enough. A field number alone is the usual rule.
class MergeRule {
 public:
  MergeRule(int field) : m_field(field) {}

  // Also when the answer leaves it out, which then empties it.
  static MergeRule always(int field) { return {field, Kind::Always, {}}; }
  // A record, only when the number at the end of the path is above 0; through a list, in any entry.
  static MergeRule whenAbove0(int field, std::initializer_list<int> path) {
    return {field, Kind::WhenAbove0, path};
  }
  // A record, field by field: what the answer's leaves out stays.
  static MergeRule inside(int field) { return {field, Kind::Inside, {}}; }

 private:
  friend void takeFields(Message&, const Message&, std::initializer_list<MergeRule>);
  friend void takeAllBut(Message&, const Message&, std::initializer_list<MergeRule>);
  enum class Kind { Present, Always, WhenAbove0, Inside };
  MergeRule(int field, Kind kind, std::initializer_list<int> path);

  int m_field;
  Kind m_kind = Kind::Present;
  int m_path[3] = {};  // field numbers, ended by 0
};

// Every field but those that a number alone names: the caller sees to them. The other exceptions
// are taken by their own rules.
void takeAllBut(Message& held, const Message& answer, std::initializer_list<MergeRule> exceptions);
// Only these, as for what just one operation tells.
void takeFields(Message& held, const Message& answer, std::initializer_list<MergeRule> fields);

// The set fields on one line, without passwords, tokens and device codes.
std::string describe(const Message& message);
// The same, with the type's name, into the log; nothing while the log is off.
void printProtobuf(const Message& message);

}  // namespace plorx
