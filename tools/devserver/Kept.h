#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

using google::protobuf::Message;

// What passes between a Player and his file: all that he had at his last commit, each thing under
// its name, and what of it the file lacks.
struct Kept {
  // Numbers whose names begin so are no change by themselves: they are written with the next one,
  // and when the server ends.
  static constexpr const char* kSeen = "seen.";

  struct Values {
    // Those that have changed, without what has only been seen. One that was not there was 0, or
    // empty.
    Values since(const Values& before) const;
    bool isEmpty() const { return numbers.empty() && lists.empty(); }

    std::map<std::string, int> numbers;
    std::map<std::string, std::vector<int>> lists;
  };

  // A message as text. It is parsed when somebody asks for it: the veteran's are half a megabyte.
  struct Text {
    static Text of(const Message& message);
    // Null when the text is none.
    std::unique_ptr<Message> parse(const Message& prototype) const;

    std::string type;  // its message's; older files do not name it
    std::string text;
    bool isWritten = true;  // else the file has an older one, or none
  };

  struct Answer {
    std::string request, packages;
    bool isWritten = true;
  };
  void remember(Answer answer);
  void forget(const std::string& request);

  Values values;
  std::map<std::string, Text> messages;
  std::deque<Answer> answers;  // the last ones, the newest at the end
};

}  // namespace plorx::devserver
