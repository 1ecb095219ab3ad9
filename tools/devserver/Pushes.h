#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

class Visit;

// In the order in which they are sent; what a rule adds with also() goes before the role.
enum class Push { bag, equipment, treasures, teamLevel, cards, role };

// What goes out with an answer. It follows from how the player differs from his last commit: each
// push at most once, and without the entries that the answer tells itself.
class Pushes {
 public:
  using Message = google::protobuf::Message;
  struct Said {
    int id;
    std::shared_ptr<Message> message;
    bool asked = false;  // the answer itself
  };

  void force(Push push) { m_forced.insert(push); }
  void advance(Push push) { m_first.insert(push); }
  void add(int id, const Message& answer);

  // All that is to be sent, in order. The answer's message is null where nobody has asked.
  std::vector<Said> around(Visit& visit, const Said& answer) const;

 private:
  std::set<Push> m_forced, m_first;
  std::vector<Said> m_added;
};

}  // namespace plorx::devserver
