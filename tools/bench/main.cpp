/*
 * Runs the registered benchmarks, or one piece of work alone. With "--alone" and two more
 * arguments control goes straight to Alone::carryOut, whose return value becomes the exit code.
 * Otherwise the arguments are copied and rewritten before the library parses them, and "--ratios"
 * picks the reporter.
 */
#include <benchmark/benchmark.h>
#include <stdlib.h>

#include <algorithm>
#include <cstdio>
#include <string_view>
#include <vector>

#include "bench/Gauge.h"
#include "bench/RatioReporter.h"
#include "platform/Heap.h"

namespace {

void tellHelp() {
  std::puts(
      "plorx-bench [--ratios] [OPTION ...]\nMeasures the hot roads, with --ratios beside the bare "
      "work that they cannot avoid. The options are those of the library:");
  benchmark::PrintDefaultHelp();
}

}  // namespace

int main(int argc, char** argv) {
  plorx::prepareHeap();
  ::setenv("SDL_AUDIODRIVER", "dummy", 1);  // takes its time as a real device does
  if (argc == 4 && std::string_view(argv[1]) == "--alone") {
    return plorx::bench::Alone::carryOut(argv[2], argv[3]);
  }
  std::vector<char*> args(argv, argv + argc);
  char help[] = "--help";
  for (char*& arg : args) {
    if (std::string_view(arg) == "-h") arg = help;
  }
  // Taken out here, since the library would report it as unrecognized.
  const bool ratios =
      std::erase_if(args, [](const char* arg) { return std::string_view(arg) == "--ratios"; }) > 0;
  // Both halves of a pair take turns, so that a busy machine slows both.
  char options[][60] = {"--benchmark_repetitions=9", "--benchmark_min_time=0.05",
                        "--benchmark_enable_random_interleaving=true"};
  if (ratios) {
    // They go in right behind the program's name, so the same option given by the user comes later
    // and wins.
    for (auto& option : options) args.insert(args.begin() + 1, option);
  }
  int count = static_cast<int>(args.size());
  benchmark::Initialize(&count, args.data(), tellHelp);
  if (benchmark::ReportUnrecognizedArguments(count, args.data())) return 1;
  if (ratios) {
    plorx::bench::RatioReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
  } else {
    benchmark::RunSpecifiedBenchmarks();
  }
  return 0;
}
