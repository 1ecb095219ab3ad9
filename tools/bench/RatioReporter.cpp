/*
 * Turns benchmark runs into a table that shows whether each goal is met. The library calls
 * ReportContext first, ReportRuns as results come in, and Finalize last. ReportRuns joins the two
 * halves of a pair by the name before the last slash and prints only why a run failed; the
 * finished lines wait for Finalize, which sorts them.
 */
#include "bench/RatioReporter.h"

#include <fmt/format.h>

#include <algorithm>

namespace plorx::bench {

namespace {

std::string timeText(double ns) {
  if (ns >= 1e6) return fmt::format("{:.2f} ms", ns / 1e6);
  if (ns >= 1e3) return fmt::format("{:.2f} us", ns / 1e3);
  return fmt::format("{:.2f} ns", ns);
}

// "" for one that ran. Newer versions of the library have another name for it.
template <class Run>
std::string whyNotRun(const Run& run) {
  if constexpr (requires { run.skip_message; }) {
    return run.skip_message;
  } else {
    return run.error_message;
  }
}

std::string gaugeLine(const benchmark::BenchmarkReporter::Run& run) {
  // The counter that holds the goal also tells the unit, and with it the column: bytes go under
  // "ours", times under "processor".
  const bool bytes = run.counters.contains("goal_bytes");
  const auto text = [bytes](double figure) {
    return bytes ? fmt::format("{:.0f} MB", figure / 1e6) : timeText(figure);
  };
  const double value = run.counters.at("value"), before = run.counters.at("before");
  const double goal = run.counters.at(bytes ? "goal_bytes" : "goal_ns");
  // A before of 0 leaves its column and the ratio blank. The larger of the two figures must stay
  // under the goal: 290 ms now and 310 ms before miss one of 300 ms.
  return fmt::format("{:<34}{:>12}{:>12}{:>12}{:>9}  under {}{}  ({})\n",
                     run.run_name.function_name, bytes ? text(value) : "", bytes ? "" : text(value),
                     before > 0 ? text(before) : "",
                     before > 0 ? fmt::format("{:.2f}", value / before) : "", text(goal),
                     std::max(value, before) < goal ? "" : "  MISSED", run.report_label);
}

}  // namespace

bool RatioReporter::ReportContext(const Context&) {
  fmt::print("{:<34}{:>12}{:>12}{:>12}{:>9}  {}\n", "name", "ours", "processor", "bare", "ratio",
             "goal");
  return true;
}

RatioReporter::Line& RatioReporter::lineOf(const std::string& name) {
  // A new line may move the others in memory, so the reference holds only until the next call.
  const auto found = std::ranges::find(m_lines, name, &Line::name);
  return found == m_lines.end() ? m_lines.emplace_back(Line{name}) : *found;
}

void RatioReporter::ReportRuns(const std::vector<Run>& runs) {
  for (const Run& run : runs) {
    if (const std::string why = whyNotRun(run); !why.empty()) {
      fmt::print("{}: {}\n", run.run_name.function_name, why);
      continue;
    }
    if (run.counters.contains("value")) m_gauges.push_back(gaugeLine(run));
    // Medians exist only for repeated benchmarks; single runs and other aggregates are passed
    // over.
    if (run.run_type != Run::RT_Aggregate || run.aggregate_name != "median") continue;
    const std::string& name = run.run_name.function_name;
    // The name must hold a slash: "x/bare" gives the line "x" and the half "/bare".
    const size_t end = name.rfind('/');
    Line& line = lineOf(name.substr(0, end));
    // Nanoseconds in one unit of the run: for microseconds the multiplier is 1e6, which gives
    // 1000.
    const double unit = 1e9 / benchmark::GetTimeUnitMultiplier(run.time_unit);
    const double ns = run.GetAdjustedRealTime() * unit;
    if (name.substr(end) == "/bare") {
      line.bare = ns;
    } else {
      line.ours = ns;
      if (run.run_name.time_type.empty()) line.processor = run.GetAdjustedCPUTime() * unit;
      line.goalTime = run.counters.at("goal_ns");
      line.goalRatio = run.counters.at("goal_ratio");
    }
  }
}

void RatioReporter::Finalize() {
  std::ranges::sort(m_lines, {}, &Line::name);  // they ran in random order
  for (const Line& line : m_lines) {
    const double ratio = line.ours / line.bare;
    // A goal in time goes before one in ratio, and reaching the goal exactly is a miss.
    const bool met = line.goalTime > 0 ? line.ours < line.goalTime : ratio < line.goalRatio;
    const std::string goal =
        line.goalTime > 0 ? timeText(line.goalTime) : fmt::format("{:.1f} x", line.goalRatio);
    fmt::print("{:<34}{:>12}{:>12}{:>12}{:>9.2f}  under {}{}\n", line.name, timeText(line.ours),
               line.processor > 0 ? timeText(line.processor) : "", timeText(line.bare), ratio, goal,
               met ? "" : "  MISSED");
  }
  std::ranges::sort(m_gauges);
  for (const std::string& line : m_gauges) fmt::print("{}", line);
}

}  // namespace plorx::bench
