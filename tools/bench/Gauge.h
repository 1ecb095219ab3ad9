#pragma once

#include <functional>
#include <string>

namespace plorx::bench {

struct Reading {
  double value = 0;
  double before = 0;  // what it is compared with, if anything
  std::string note;
};

// A figure of the whole game. It takes seconds to read, and so is read only once in a run:
//
//   const Gauge kMemory("memory", Gauge::Unit::Bytes, 300e6, readMemory);
class Gauge {
 public:
  enum class Unit { Nanoseconds, Bytes };

  Gauge(const std::string& name, Unit unit, double goal, std::function<Reading()> read);
};

// Work that needs a process to itself: this program, started anew as `--alone NAME WORDS`.
class Alone {
 public:
  using Work = std::function<std::string(const std::string& words)>;

  Alone(std::string name, Work work);
  // Waits for the process, and gives what the work has returned there.
  std::string run(const std::string& words = {}) const;
  // The new process's side; gives its exit code.
  static int carryOut(const std::string& name, const std::string& words);

 private:
  std::string m_name;
};

}  // namespace plorx::bench
