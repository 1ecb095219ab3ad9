#pragma once

#include <memory>
#include <string>

#include "drive/Driver.h"
#include "drive/Outside.h"
#include "startup/Client.h"

namespace plorx {
class Drawing;
class HandClocks;
}  // namespace plorx

namespace plorx::devserver {
class DevServer;
}

namespace plorx::drive {

// A client without a window, with everything that a road needs around it.
class Play {
 public:
  struct Options {
    std::string source;   // the folder with res/ and the development server's answers
    std::string server;   // "host:port"; empty: a development server of its own
    std::string players;  // what that one knows of its players; empty: a new one
    std::string data;     // the client's own files; empty: a client that was just installed
  };

  explicit Play(const Options& options);
  ~Play();

  Driver& driver() { return m_driver; }
  const std::string& log() const { return m_log; }

 private:
  class Folder;
  void frame();

  std::string m_log;
  std::unique_ptr<Folder> m_folder;
  std::unique_ptr<devserver::DevServer> m_server;
  Client m_client;
  std::unique_ptr<Drawing> m_drawing;
  HandClocks* m_clocks;
  Outside m_outside;
  Driver m_driver;
};

}  // namespace plorx::drive
