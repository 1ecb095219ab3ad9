/*
 * Takes the command line apart, plays one road through a Play and turns the outcome into an exit
 * code: 0 when the road went through, 1 when an exception was caught. The inner try block reports
 * a road that failed, for which the Play must still be alive to give its log, its tree and a
 * picture. The outer one catches what goes wrong before the road starts or during that report.
 */
#include <algorithm>
#include <deque>
#include <filesystem>
#include <iostream>
#include <sstream>

#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "drive/Steps.h"
#include "engine/base/Usage.h"

namespace {

std::string usage() {
  return "plorx-drive [--out DIR [--sheet]] [--no-pictures] [--log] [--server HOST:PORT]\n"
         "            [--player DIR] [--data DIR] [--sound FILE.wav] ROAD\n"
         "plays the client without a window, from a file (- is the input) with a step in each "
         "line:\n" +
         plorx::drive::listSteps() +
         "A NODE is a name or a path parent/child; NODE#2 is the second in reading order.\n";
}

// The log's last lines, each cut to what a terminal shows.
std::string lastLines(const std::string& log) {
  constexpr size_t kLines = 5, kLength = 150;
  std::deque<std::string> last;
  std::istringstream lines(log);
  for (std::string line; std::getline(lines, line);) {
    last.push_back(line);
    // A sixth line pushes out the oldest, so of seven lines the third to the seventh remain.
    if (last.size() > kLines) last.pop_front();
  }
  std::string text;
  for (const std::string& line : last) {
    // Counted in bytes. The loop steps back while the first byte left out continues a UTF-8
    // character, so none is split: with a character on bytes 149 to 151 the cut moves from 150 to
    // 149.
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
  // Following the link gives the real res/, whose parent may lie far from the program.
  options.source = fs::canonical(home / "res").parent_path().string();
  std::string road;
  bool log = false;
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    std::string* value = name == "--server"   ? &options.server
                         : name == "--player" ? &options.players
                         : name == "--out"    ? &options.output
                         : name == "--data"   ? &options.data
                         : name == "--sound"  ? &options.sound
                                              : nullptr;
    // An option that stands last without its value falls through to the usage, for its dash keeps
    // it from being taken as the road.
    if (value && i + 1 < count) {
      *value = arguments[++i];
    } else if (name == "--log") {
      log = true;
    } else if (name == "--sheet") {
      options.sheet = true;
    } else if (name == "--no-pictures") {
      options.pictures = false;
    } else if (road.empty() && (name == "-" || !name.starts_with("-"))) {
      // Taken once: a second road finds this filled and ends at the usage.
      road = name;
    } else {
      return plorx::tellUsage(name, usage().c_str());
    }
  }
  if (road.empty()) return plorx::tellUsage("", usage().c_str());
  try {
    const std::string text = plorx::drive::readFile(road == "-" ? "/dev/stdin" : road);
    if (!options.output.empty()) fs::create_directories(options.output);
    plorx::drive::Play play(options);
    int result = 0;
    try {
      play.play(text, road);
    } catch (const plorx::drive::Blemish& blemishes) {
      std::cerr << blemishes.what() << "\n";
      result = 1;
    } catch (const std::exception& error) {
      std::cerr << error.what() << "\n";
      if (!log) std::cerr << "logged last (--log tells all):\n" << lastLines(play.log());
      if (options.output.empty()) {
        std::cerr << "shown then:\n" << play.driver().tree();
      } else {
        plorx::drive::writeFile(play.outputPath("failed.txt"), play.driver().tree());
        play.takePicture("failed.png");
        std::cerr << "shown then: " << play.outputPath("failed.png") << " and failed.txt\n";
      }
      result = 1;
    }
    // Printed after success and failure alike, which is why the handler above leaves out the last
    // lines when --log is given.
    if (log) std::cerr << play.log();
    return result;
  } catch (const std::exception& error) {
    std::cerr << "plorx-drive: " << error.what() << "\n";
    return 1;
  }
}
