#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace plorx::devserver {
class DevServer;
}

namespace plorx::drive {

struct Step;

// A player with a client without a window, and everything that a road needs around them. Besides
// the driver's steps a road can say:
//   restart [DEVICE]        closes the client and starts it again, here or on another device
//   refuse ID CODE [TIMES]  the server's answer to the next requests of this message id
//   ignore ID [TIMES]       they get no answer
class Play {
 public:
  struct Options {
    std::string source;   // the folder with res/ and the development server's answers
    std::string server;   // "host:port"; empty: a development server of its own
    std::string players;  // what that one knows of its players; empty: a new one
    std::string data;     // the client's own files; empty: a client that was just installed
  };

  explicit Play(Options options);
  ~Play();

  // Throws ScriptError with the number and text of the line that fails.
  void play(std::string_view road, const std::string& name);
  // Names, kinds, texts and places of what is shown.
  std::string tree() const;
  const std::string& log() const { return m_log; }

 private:
  class Folder;
  class Phone;
  void play(const Step& step);
  void restart(const std::string& device);
  devserver::DevServer& ownServer();

  Options m_options;
  std::string m_log;
  std::unique_ptr<Folder> m_folder;
  std::unique_ptr<devserver::DevServer> m_server;
  std::unique_ptr<Phone> m_phone;
};

}  // namespace plorx::drive
