#include <fmt/format.h>

#include <algorithm>
#include <deque>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>

#include "drive/Play.h"

namespace {

constexpr const char* kUsage =
    "plorx-drive [--server HOST:PORT] [--player DIR] [--data DIR] [--log] ROAD\n"
    "  plays the client without a window, from a text file with a step in each line:\n"
    "    wait SECONDS           until NODE [SECONDS]   gone NODE [SECONDS]\n"
    "    tap NODE               drag NODE DX DY        type TEXT      key back\n"
    "    expect NODE TEXT       scene TAG\n"
    "    shot FILE.png          tree [FILE]            log FILE\n"
    "    road NAME              plays tests/roads/NAME.road; `road city` logs a new player in\n"
    "    restart [DEVICE]       refuse ID CODE [TIMES] ignore ID [TIMES]\n"
    "    server stop|start      gallery (opens every sample, each with a picture)\n"
    "  A NODE is a name or a path parent/child; NODE#2 is the second in reading order.\n";

// The log's last lines, each cut to what a terminal shows.
std::string lastLines(const std::string& log) {
  constexpr size_t kLines = 5, kLength = 150;
  std::deque<std::string> last;
  std::istringstream lines(log);
  for (std::string line; std::getline(lines, line);) {
    last.push_back(line);
    if (last.size() > kLines) last.pop_front();
  }
  std::string text;
  for (const std::string& line : last) {
    size_t end = std::min(line.size(), kLength);
    while (end < line.size() && end > 0 && (line[end] & 0xC0) == 0x80) --end;
    text += "  " + line.substr(0, end) + (end < line.size() ? "...\n" : "\n");
  }
  return text;
}

}  // namespace

int main(int count, char** arguments) {
  namespace fs = std::filesystem;
  plorx::drive::Play::Options options;
  // Beside the program lies a link to res/.
  const fs::path home = fs::canonical("/proc/self/exe").parent_path();
  options.source = fs::canonical(home / "res").parent_path().string();
  std::string road;
  bool log = false;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    std::string* value = name == "--server"   ? &options.server
                         : name == "--player" ? &options.players
                         : name == "--data"   ? &options.data
                                              : nullptr;
    if (value && i + 1 < count) {
      *value = arguments[++i];
    } else if (name == "--log") {
      log = true;
    } else if (!value && road.empty() && name[0] != '-') {
      road = name;
    } else {
      std::cerr << kUsage;
      return 2;
    }
  }
  std::ifstream file(road, std::ios::binary);
  if (!file) {
    std::cerr << (road.empty() ? kUsage : "cannot read " + road + "\n");
    return 2;
  }
  std::ostringstream text;
  text << file.rdbuf();
  try {
    plorx::drive::Play play(options);
    try {
      play.play(text.str(), road);
    } catch (const std::exception& error) {
      if (log) std::cerr << play.log();
      std::cerr << error.what() << "\n";
      if (!log) std::cerr << "logged last (--log tells all):\n" << lastLines(play.log());
      std::cerr << "shown then:\n" << play.tree();
      return 1;
    }
    if (log) std::cerr << play.log();
  } catch (const std::exception& error) {
    std::cerr << "plorx-drive: " << error.what() << "\n";
    return 1;
  }
  return 0;
}
