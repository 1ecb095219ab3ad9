#pragma once

#include <ctime>
#include <map>
#include <string>

namespace plorx {

// Processor time of named pieces of work. Counts only while the log is on.
class Profiler {
 public:
  static Profiler& getInstance();

  void script_profiler_begin(const std::string& name);
  // An error for a name that did not begin.
  void script_profiler_end(const std::string& name);
  // Writes all values to the log, or to profiler.txt in the writable directory.
  void script_profiler_all() const;
  void script_profiler_logfile() const;

  template <class Work>
  void script_profiler_func(const std::string& name, Work&& work) {
    script_profiler_begin(name);
    work();
    script_profiler_end(name);
  }

 private:
  struct Entry {
    std::clock_t start;
    double seconds;  // after the end
  };
  std::map<std::string, Entry> m_entries;
};

}  // namespace plorx
