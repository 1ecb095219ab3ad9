/*
 * Registers figures that are read once, and runs named work in a fresh process of this same
 * program. The constructor of Alone files its work under a name; run() starts the program with
 * that name, and carryOut() there looks it up in the map its own constants have filled and prints
 * the result, which run() reads from the pipe.
 */
#include "bench/Gauge.h"

#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <cstdio>
#include <filesystem>
#include <map>

#include "engine/base/Guard.h"

namespace plorx::bench {
namespace {

// A static inside a function is built on first use, so constants of other files may register
// before this file's own globals are initialised.
std::map<std::string, Alone::Work>& works() {
  static std::map<std::string, Alone::Work> all;
  return all;
}

}  // namespace

Gauge::Gauge(const std::string& name, Unit unit, double goal, std::function<Reading()> read) {
  const auto once = [=](benchmark::State& state) {
    for (auto _ : state) {
      try {
        const Reading reading = read();
        state.counters[unit == Unit::Bytes ? "goal_bytes" : "goal_ns"] = goal;
        state.counters["value"] = reading.value;
        state.counters["before"] = reading.before;
        state.SetLabel(reading.note);
      } catch (const std::exception& error) {
        state.SkipWithError(error.what());
      }
    }
  };
  benchmark::RegisterBenchmark(name.c_str(), once)->Iterations(1)->Repetitions(1);
}

Alone::Alone(std::string name, Work work) : m_name(std::move(name)) {
  works()[m_name] = std::move(work);
}

std::string Alone::run(const std::string& words) const {
  const std::string program = std::filesystem::canonical("/proc/self/exe");
  FILE* process =
      ::popen(fmt::format("exec '{}' --alone {} '{}'", program, m_name, words).c_str(), "r");
  if (!process) throw ScriptError("no process for " + m_name);
  std::string told;
  for (int letter; (letter = std::fgetc(process)) != EOF;) told += static_cast<char>(letter);
  // The child prints its error to the same pipe, so on a failing exit code what was read is the
  // reason.
  if (::pclose(process) != 0) throw ScriptError(m_name + " has failed: " + told);
  return told;
}

int Alone::carryOut(const std::string& name, const std::string& words) {
  try {
    fmt::print("{}", works().at(name)(words));
    return 0;
  } catch (const std::exception& error) {
    fmt::print("{}", error.what());
    return 1;
  }
}

}  // namespace plorx::bench
