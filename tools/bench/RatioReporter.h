#pragma once

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

namespace plorx::bench {

// One line for each pair: what ours took on the wall and of its thread's processor time, what the
// bare work took (medians), their ratio and the goal. Below them one for each gauge.
class RatioReporter : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context& context) override;
  void ReportRuns(const std::vector<Run>& runs) override;
  void Finalize() override;

 private:
  struct Line {
    std::string name;
    double ours = 0, bare = 0;  // ns
    double processor = 0;       // of ours; 0 for work that tells its own time
    double goalTime = 0, goalRatio = 0;
  };

  Line& lineOf(const std::string& name);

  std::vector<Line> m_lines;
  std::vector<std::string> m_gauges;
};

}  // namespace plorx::bench
