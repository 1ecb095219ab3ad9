#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "devserver/DevServer.h"

namespace plorx::drive {

struct Step;

// A player with a client without a window, and everything that a road needs around them. Besides
// the driver's steps a road can say:
//   road NAME               plays tests/roads/NAME.road here
//   restart [DEVICE]        closes the client and starts it again, here or on another device
//   refuse ID CODE [TIMES]  the server's answer to the next requests of this message id
//   ignore ID [TIMES]       they get no answer
//   server stop|start       the server goes away, and comes back with the players that it knew
//   gallery                 opens every sample of the gallery, each with a picture of it
class Play {
 public:
  struct Options {
    std::string source;       // the folder with res/ and the development server's answers
    std::string server;       // "host:port"; empty: a development server of its own
    std::string players;      // what that one knows of its players; empty: a new one
    std::string data;         // the client's own files; empty: a client that was just installed
    std::string output = {};  // where a road's pictures and texts go; empty: the current folder
  };

  explicit Play(Options options);
  ~Play();

  // Throws ScriptError with the number and text of the line that fails.
  void play(std::string_view road, const std::string& name);
  // Names, kinds, texts and places of what is shown.
  std::string tree() const;
  const std::string& log() const { return m_log; }
  // All that a server of the road's own has been asked.
  std::vector<devserver::DevServer::Request> requests() const;

 private:
  class Folder;
  class Phone;
  void play(const Step& step);
  void playOther(const std::string& name);
  void restart(const std::string& device);
  void openGallery();
  void startServer();
  void stopServer();
  devserver::DevServer& ownServer();

  Options m_options;
  std::string m_log, m_url;
  std::unique_ptr<Folder> m_folder, m_players;
  int m_port = 0;  // the server's, also after it has stopped
  std::unique_ptr<devserver::DevServer> m_server;
  std::vector<devserver::DevServer::Request> m_earlierRequests;  // to servers that have stopped
  std::unique_ptr<Phone> m_phone;
};

}  // namespace plorx::drive
