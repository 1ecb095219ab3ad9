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

namespace plorx::bench {
namespace {

// The frames follow one another at once: so logos, notice and taps cost only their work.
const Alone kComeBack("return", [](const std::string& words) {
  drive::Play::Options options;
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

Reading startToCity() {
  constexpr int kTries = 5;
  const std::string data = std::filesystem::temp_directory_path() / "plorx-bench-return";
  std::filesystem::remove_all(data);
  Player host({.data = data});
  host.play("road veteran\nrestart other");
  const std::string words = fmt::format("127.0.0.1:{} {}", host.road().server().port(), data);
  double game = INFINITY, all = INFINITY, wall = INFINITY;
  int faults = 0;  // a virtual machine may take a hundred times as long for each
  for (int i = 0; i < kTries; ++i) {
    const auto begun = std::chrono::steady_clock::now();
    double ofGame = 0, ofAll = 0;
    std::istringstream(kComeBack.run(words)) >> ofGame >> ofAll >> faults;
    const std::chrono::duration<double, std::nano> took = std::chrono::steady_clock::now() - begun;
    game = std::min(game, ofGame);
    all = std::min(all, ofAll);
    wall = std::min(wall, took.count());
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

// The development server is part of it.
const Alone kRounds("rounds", [](const std::string& words) {
  constexpr int kBattles = 20;
  Player veteran;
  veteran.play("road veteran");
  const auto visit = [&](const std::string& road, const char* then) {
    veteran.play(road);
    veteran.showAll();
    veteran.play(fmt::format("{}\nroad parts/toCity", then));
  };
  std::string told;
  for (int round = 0; round < std::stoi(words); ++round) {
    for (const std::string& module : drive::moduleOpenings(installed())) {
      visit(fmt::format("open {}\nwait 0.5", module), "key back");
    }
    for (int seed = 1; seed <= kBattles; ++seed) {
      visit(fmt::format("battle {} {}\nwait 4", int{bouts::typeOfSeed(seed)}, seed), "fight lose");
    }
    told += fmt::format("{} {} {}\n", residentBytes(), heapBytes(), veteran.card().bytesHeld());
  }
  return told;
});

Reading memory() {
  std::istringstream told(kRounds.run("10"));
  Reading reading{.note = "resident/in use:"};
  double mostOnCard = 0;
  for (double bytes = 0, heap = 0, onCard = 0; told >> bytes >> heap >> onCard;
       reading.value = bytes) {
    if (reading.before == 0) reading.before = bytes;
    reading.note += fmt::format(" {:.0f}/{:.0f}", bytes / 1e6, heap / 1e6);
    mostOnCard = std::max(mostOnCard, onCard);
  }
  reading.note += fmt::format("; up to {:.0f} on the card", mostOnCard / 1e6);
  return reading;
}

const Gauge kStart("game: process start to the city", Gauge::Unit::Nanoseconds, 300e6, startToCity);
const Gauge kMemory("game: memory, round 10 to round 1", Gauge::Unit::Bytes, 300e6, memory);

}  // namespace
}  // namespace plorx::bench
