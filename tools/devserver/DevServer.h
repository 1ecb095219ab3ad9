#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

namespace plorx::devserver {

// The small stand-in for the account server, the game server, the configuration server and the
// update server, all on one port of the loopback. For development and tests only.
class DevServer {
 public:
  struct Options {
    int port = 0;           // 0 takes a free one
    std::string installed;  // the folder that holds the client's res/
    std::string answers;    // text files, see AnswerFiles
    std::string players;    // one JSON file per device code; "" forgets them at the end
    std::string updates;    // versionlist.json and kits; "" has none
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

  // Everything asked so far, HTTP requests with id 0.
  std::vector<Request> log() const;

  // For tests: the next `times` requests of an id get this result code, or no answer at all.
  void refuse(int id, int code, int times = 1);
  void ignore(int id, int times = 1);

 private:
  class Server;
  std::unique_ptr<Server> m_server;
};

}  // namespace plorx::devserver
