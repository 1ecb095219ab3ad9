#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "devserver/AnswerFiles.h"

namespace google::protobuf {
class Message;
}

namespace plorx::devserver {

class Player;
class World;
using google::protobuf::Message;

// One request on its way to its answer.
struct Visit {
  World& world;
  Player* player;  // null until the device code is known
  int id;
  int opt;
  int64_t now;  // seconds since 1970

  int code = 0;            // not 0: the request is refused, and only the code goes out
  std::string token = {};  // for the answer's head

  // Another answer that follows this one.
  void also(int otherId, const Message& answer);
  std::vector<std::pair<int, std::string>> further = {};
};

// What the server says. Every request gets an answer: from the function of its family, else from
// the text file of its sub-operation, else from what is known of the player, which begins as the
// file of the family, else an empty one. gid and opt are always filled in.
class Answers {
 public:
  explicit Answers(std::string folder) : m_files(std::move(folder)) {}

  // An answer that depends on the request. It starts out as the files give it; the function changes
  // it, or refuses through visit.code.
  template <class Request, class Answer>
  void on(int id, std::function<void(Visit&, const Request&, Answer&)> function) {
    m_functions[id] = [function = std::move(function)](Visit& visit, const Message& request,
                                                       Message& answer) {
      function(visit, static_cast<const Request&>(request), static_cast<Answer&>(answer));
    };
  }

  // The serialised answer; nothing to be sent when the request is refused.
  std::string answer(Visit& visit, const Message& request) const;
  AnswerFiles& files() { return m_files; }

 private:
  using Function = std::function<void(Visit&, const Message& request, Message& answer)>;

  AnswerFiles m_files;
  std::map<int, Function> m_functions;
};

}  // namespace plorx::devserver
