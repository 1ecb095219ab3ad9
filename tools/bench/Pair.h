#pragma once

#include <benchmark/benchmark.h>

#include <functional>
#include <string>

namespace plorx::bench {

// How fast our work has to be. Name one of the two.
struct Goal {
  double nanoseconds = 0;  // each
  double ratio = 0;        // to the bare work
};

// A hot road of the client beside the bare work that it cannot avoid. A file of benchmarks defines
// one constant for each; that is all it takes to have it run:
//
//   const Pair kLookup("lookup by id", ours, bare, {.nanoseconds = 30});
class Pair {
 public:
  using Work = std::function<void(benchmark::State&)>;
  // Own: the work runs once for each repetition and tells its time by SetIterationTime().
  enum class Timing { Clock, Own };

  Pair(const std::string& name, Work ours, Work bare, Goal goal, Timing timing = Timing::Clock);
};

// The folder that holds the client's res/.
std::string installed();

}  // namespace plorx::bench
