#include "bench/Pair.h"

#include <filesystem>

namespace plorx::bench {

Pair::Pair(const std::string& name, Work ours, Work bare, Goal goal) {
  // The goal travels with the result, as a counter, to whoever prints it.
  benchmark::RegisterBenchmark((name + "/ours").c_str(), [=](benchmark::State& state) {
    ours(state);
    state.counters["goal_ns"] = goal.nanoseconds;
    state.counters["goal_ratio"] = goal.ratio;
  });
  benchmark::RegisterBenchmark((name + "/bare").c_str(), bare);
}

// Beside the program lies a link to it.
std::string installed() {
  namespace fs = std::filesystem;
  return fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res")
      .parent_path()
      .string();
}

}  // namespace plorx::bench
