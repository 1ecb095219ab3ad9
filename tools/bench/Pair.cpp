#include "bench/Pair.h"

#include <filesystem>

namespace plorx::bench {

Pair::Pair(const std::string& name, Work ours, Work bare, Goal goal, Timing timing) {
  // The goal travels with the result, as a counter, to whoever prints it.
  auto* first =
      benchmark::RegisterBenchmark((name + "/ours").c_str(), [=](benchmark::State& state) {
        ours(state);
        state.counters["goal_ns"] = goal.nanoseconds;
        state.counters["goal_ratio"] = goal.ratio;
      });
  auto* second = benchmark::RegisterBenchmark((name + "/bare").c_str(), bare);
  if (timing != Timing::Own) return;
  for (auto* half : {first, second}) half->UseManualTime()->Iterations(1);
}

// Beside the program lies a link to it.
std::string installed() {
  namespace fs = std::filesystem;
  return fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res")
      .parent_path()
      .string();
}

}  // namespace plorx::bench
