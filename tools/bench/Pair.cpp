#include "bench/Pair.h"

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

}  // namespace plorx::bench
