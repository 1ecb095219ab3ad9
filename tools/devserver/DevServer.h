#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace plorx::devserver {

// The small stand-in for the account server, the game server, the configuration server and the
// update server, all on one port of the loopback. For development and tests only.
// A package with the id 0 comes back as it is, behind all that the server owes its sender.
class DevServer {
 public:
  struct Options {
    int port = 0;           // 0 takes a free one
    std::string installed;  // the folder that holds the client's res/
    std::string answers;    // text files, see AnswerFiles
    std::string players;    // one file per role; "" forgets them at the end
    std::string updates;    // versionlist.json and kits; "" has none
    // Seconds since 1970, asked on the server's thread; empty for the system's.
    std::function<int64_t()> clock;
    // Whether a role that is made now has the tutorial behind him; asked on the server's thread.
    std::function<bool()> skipsTutorial;
    bool lively = false;  // the crowd does things by itself
  };
  struct Request {
    int id, opt;
    int msgact;        // the number of a request that is sent again
    std::string text;  // the body without secrets
  };

  // Serves from the constructor to the destructor, on a thread of its own.
  explicit DevServer(Options options);
  ~DevServer();
  DevServer(const DevServer&) = delete;
  DevServer& operator=(const DevServer&) = delete;

  int port() const;
  // "http://127.0.0.1:<port>", the configuration server's address.
  std::string url() const;

  // What was asked last, some thousand requests, those by HTTP with id 0.
  std::vector<Request> log() const;

  // For tests: the next `times` requests of an id get this result code, or no answer at all.
  void refuse(int id, int code, int times = 1);
  void ignore(int id, int times = 1);

  // For tests, all about the player who was last heard of. Each returns when what follows from it
  // has been sent to him, and throws when it cannot be done.
  void order(int opt, const std::string& text);
  void roll(int value);
  // His next request of that id succeeds without its rule; he is told his team, cards and role.
  void accept(int id);
  // An answer that nobody has asked for: a family's name and a message in text format.
  void push(const std::string& family, const std::string& text);
  // The answer to a request that he has not sent, as somebody else's doings would bring it. When he
  // has not heard of it, another device of his has asked.
  void tell(const std::string& family, const std::string& request, bool heard = true);
  int amount(int item) { return amounts({item}).front(); }
  std::vector<int> amounts(const std::vector<int>& items);

 private:
  class Server;
  std::unique_ptr<Server> m_server;
};

}  // namespace plorx::devserver
