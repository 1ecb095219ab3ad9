// What only a process of its own can tell: the time from its start, and its memory.
#include <fmt/format.h>
#include <malloc.h>
#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "bench/Gauge.h"
#include "bench/Pair.h"
#include "bench/Player.h"
#include "bouts/MatchUps.h"
#include "drive/Driver.h"
#include "drive/Modules.h"
#include "engine/base/Guard.h"
#include "engine/draw/Easel.h"
#include "features/Features.h"
#include "platform/Drawing.h"
#include "platform/Files.h"
#include "platform/Folders.h"
#include "platform/FramePace.h"
#include "platform/MixerSound.h"
#include "runtime/Log.h"
#include "startup/AppStart.h"
#include "startup/Client.h"
#include "tables/ModuleId.h"

namespace plorx::bench {
namespace {

constexpr int kTries = 5;

// The frames follow one another at once: so logos, notice and taps cost only their work.
const Alone kComeBack("return", [](const std::string& words) {
  drive::Play::Options options{.mixes = true};
  std::getline(std::istringstream(words) >> options.server >> std::ws, options.data);
  Player veteran(options);
  veteran.play(R"(until btn_ok 40
                  tap btn_ok
                  tap button_cancle
                  tap m_enter_btn
                  tap button_enter
                  scene 9 20)");
  rusage used{};
  ::getrusage(RUSAGE_THREAD, &used);
  return fmt::format("{} {} {}", processorTime(), processorTime(CLOCK_PROCESS_CPUTIME_ID),
                     used.ru_minflt);
});

// At the pace of a display and by the real clock, as in a window. Tells the moments of the first
// frame, the login scene's notice, the last tap, the city, and the city with all its pictures.
const Alone kWatch("watch", [](const std::string& words) {
  std::string server, data;
  std::getline(std::istringstream(words) >> server >> std::ws, data);
  IdealCard card;
  Client client({.installed = installed(), .writable = data});
  client.platform.files->searchFirst(programFolder());
  client.platform.sound =
      std::make_unique<MixerSound>(*client.platform.files, *client.platform.clocks);
  const Drawing drawing(client.director, *client.platform.files, &card);
  client.scripts.keep<Log>(false);
  addFeatures();
  client.start("http://" + server);
  FramePace pace(*client.platform.clocks, client.director);
  drive::Driver player(client.director, [&] { pace.step(); });
  std::vector<double> moments{wallTime()};
  player.until("btn_ok");
  moments.push_back(wallTime());
  for (const char* button : {"btn_ok", "button_cancle", "m_enter_btn"}) player.tap(button);
  player.hold("button_enter");
  moments.push_back(wallTime());
  player.release();
  player.scene(MODULE_MAIN_SCENE);
  moments.push_back(wallTime());
  while (!client.director.easel()->isComplete()) player.frame();
  moments.push_back(wallTime());
  return fmt::format("{}", fmt::join(moments, " "));
});

// A server, and the files of a client that has been there before.
class Home {
 public:
  Home() { m_host.play("road veteran\nrestart other"); }
  std::string words() {
    return fmt::format("127.0.0.1:{} {}", m_host.road().server().port(), m_data);
  }

 private:
  static std::string emptied(const std::string& folder) {
    std::filesystem::remove_all(folder);
    return folder;
  }
  const std::string m_data = emptied(std::filesystem::temp_directory_path() / "plorx-bench-return");
  Player m_host{{.data = m_data}};
};

// All the time in which the player can do nothing, but for the seconds of logos and notice.
Reading waitForCity() {
  constexpr double kFixed = AppStart::kFixedSeconds * 1e9;
  Home home;
  Reading best{.value = INFINITY};
  for (int i = 0; i < kTries; ++i) {
    const double begun = wallTime();
    double first = 0, login = 0, tap = 0, city = 0, whole = 0;
    std::istringstream(kWatch.run(home.words())) >> first >> login >> tap >> city >> whole;
    const double waited = login - begun - kFixed + whole - tap;
    if (waited >= best.value) continue;
    best = {.value = waited,
            .note = fmt::format(
                "first frame {:.0f}, login scene {:.0f}, city {:.0f}, its last picture {:.0f}",
                (first - begun) / 1e6, (login - first - kFixed) / 1e6, (city - tap) / 1e6,
                (whole - city) / 1e6)};
  }
  return best;
}

Reading workForCity() {
  Home home;
  double game = INFINITY, all = INFINITY, wall = INFINITY;
  int faults = 0;  // a virtual machine may take a hundred times as long for each
  for (int i = 0; i < kTries; ++i) {
    const double begun = wallTime();
    double ofGame = 0, ofAll = 0;
    std::istringstream(kComeBack.run(home.words())) >> ofGame >> ofAll >> faults;
    game = std::min(game, ofGame);
    all = std::min(all, ofAll);
    wall = std::min(wall, wallTime() - begun);
  }
  return {.value = game,
          .note = fmt::format("{} page faults; all threads {:.0f}, on the wall {:.0f}", faults,
                              all / 1e6, wall / 1e6)};
}

double residentBytes() {
  double pages = 0;
  std::ifstream("/proc/self/statm") >> pages >> pages;
  return pages * static_cast<double>(::sysconf(_SC_PAGESIZE));
}

// What is in use tells a leak from a heap that has holes.
size_t heapBytes() {
  const struct mallinfo2 heap = ::mallinfo2();
  return heap.uordblks + heap.hblkhd;
}

// The development server is part of it. Tells for each round what is resident and in use at its
// end, and the most that was resident and on the card together.
const Alone kRounds("rounds", [](const std::string& words) {
  constexpr int kBattles = 20;
  Player veteran;
  const Loudspeaker& loudspeaker = veteran.listen();
  veteran.play("road veteran");
  double most = 0;
  const auto visit = [&](const std::string& road, const char* then) {
    veteran.play(road);
    veteran.showAll();
    most = std::max(most, residentBytes() + veteran.card().bytesHeld());
    veteran.play(fmt::format("{}\nroad parts/toCity", then));
  };
  std::string told;
  for (int round = 0; round < std::stoi(words); ++round, most = 0) {
    for (const std::string& module : drive::moduleOpenings(installed())) {
      visit(fmt::format("open {}\nwait 0.5", module), "key back");
    }
    for (int seed = 1; seed <= kBattles; ++seed) {
      visit(fmt::format("battle {} {}\nwait 4", int{bouts::typeOfSeed(seed)}, seed), "fight lose");
    }
    told += fmt::format("{} {} {}\n", residentBytes(), heapBytes(), most);
  }
  if (!loudspeaker.hasSounded()) throw ScriptError("the game was silent: are its sounds built?");
  return told;
});

struct Round {
  double resident = 0, inUse = 0, withCard = 0;
};

// Played once for both lines.
const std::vector<Round>& tenRounds() {
  static const std::vector<Round> rounds = [] {
    std::istringstream told(kRounds.run("10"));
    std::vector<Round> all;
    for (Round one; told >> one.resident >> one.inUse >> one.withCard;) all.push_back(one);
    return all;
  }();
  return rounds;
}

std::string megabytesOf(double Round::* figure) {
  std::string text;
  for (const Round& round : tenRounds()) text += fmt::format(" {:.0f}", round.*figure / 1e6);
  return text;
}

Reading mostMemory() {
  return {.value = std::ranges::max(tenRounds(), {}, &Round::withCard).withCard,
          .note = "in each round:" + megabytesOf(&Round::withCard)};
}

Reading memoryGrowth() {
  return {.value = tenRounds().back().resident - tenRounds().front().resident,
          .note = "resident:" + megabytesOf(&Round::resident) +
                  "; in use:" + megabytesOf(&Round::inUse)};
}

const Gauge kWait("game: start to the city, waiting", Gauge::Unit::Nanoseconds, 300e6, waitForCity);
const Gauge kWork("game: start to the city, work", Gauge::Unit::Nanoseconds, 300e6, workForCity);
const Gauge kMemory("game: memory with the card's", Gauge::Unit::Bytes, 300e6, mostMemory);
// Whether one more background is in the painters' hands at some moment is chance.
const Gauge kGrowth("game: memory, round 10 over 1", Gauge::Unit::Bytes, 7e6, memoryGrowth);

}  // namespace
}  // namespace plorx::bench
