#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "devserver/DevServer.h"
#include "drive/Follow.h"

namespace plorx {
class Renderer;
}

namespace plorx::drive {

class Driver;
class Outside;
class Sheet;

// A player with a client without a window, and everything that a road needs around them. What a
// road can say stands in Steps.cpp.
class Play {
 public:
  // Every road begins on Wednesday, 4 June 2025, at 10:00 of the server's day.
  static constexpr int64_t kStart = 1'749'002'400;

  struct Options {
    std::string source;    // the folder with res/ and the development server's answers
    std::string server;    // "host:port"; empty: a development server of its own
    std::string players;   // what that one knows of its players; empty: a new one
    std::string data;      // the client's own files; empty: a client that was just installed
    std::string output;    // where a road's pictures and texts go; empty: the current folder
    std::string sound;     // a WAV file for what is heard; the road then takes its real time
    bool pictures = true;  // without them a shot only checks
    bool sheet = false;
    bool logs = true;
    // For measuring, without pictures: sounds are mixed as for a player, though nobody hears them;
    // draws every frame; runs each one by calling `step`.
    bool mixes = false;
    Renderer* renderer = nullptr;
    std::function<void(const std::function<void()>& step)> stopwatch;
    // Runs what the player's own client has no part in, like the server's work.
    std::function<void(const std::function<void()>& work)> aside = [](auto& work) { work(); };
  };

  explicit Play(Options options);
  ~Play();

  // Throws ScriptError with the number and text of the line that fails. So does an error that the
  // client reports, and a request that is still waiting at the end, unless its server is away.
  void play(std::string_view road, const std::string& name);
  // Both may leave a request waiting.
  void playSteps(std::string_view road, const std::string& name);
  void playOther(const std::string& name);
  void checkNothingWaits();

  // The running client's; a restart brings new ones.
  Driver& driver();
  Outside& outside();
  void restart(const std::string& device);
  // As if the phone had slept: no frame runs meanwhile.
  void skipTime(double seconds);
  // So many seconds ahead of the server's; a restart sets it right.
  void setDeviceClock(int64_t ahead);

  // The road's own; an error when there is none or it has stopped.
  devserver::DevServer& server();
  // Between two things that the player does; what the server sends then has its effect.
  void tellServer(const std::function<void(devserver::DevServer&)>& tell);
  void startServer();
  void stopServer();
  // All that it has been asked.
  std::vector<devserver::DevServer::Request> requests() const;

  // Throws Blemish, after the picture has been taken.
  void shot(const std::string& file);
  void takePicture(const std::string& file);
  void excuse(const std::string& place) { m_excused.push_back(place); }

  const std::string& source() const { return m_options.source; }
  std::string outputPath(const std::string& file) const;
  const std::string& log() const { return m_log; }

  std::map<int, int> amountsSeen;                // by item, at the last look
  std::map<std::string, std::string> textsSeen;  // by the name that `same` gave them
  std::map<std::string, int> presses;            // the monkey's, by control
  std::atomic<bool> withTutorial = false;        // for roles that are made from now on
  Following following;

 private:
  class Folder;
  class Phone;

  Options m_options;
  std::string m_log, m_url;
  std::atomic<int64_t> m_now = kStart;  // the server's thread reads it
  std::vector<std::string> m_excused;
  std::unique_ptr<Sheet> m_sheet;
  std::unique_ptr<Folder> m_folder, m_players;
  int m_port = 0;  // the server's, also after it has stopped
  std::unique_ptr<devserver::DevServer> m_server;
  std::vector<devserver::DevServer::Request> m_earlierRequests;  // to servers that have stopped
  std::unique_ptr<Phone> m_phone;
};

}  // namespace plorx::drive
