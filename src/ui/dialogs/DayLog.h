#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace plorx {

// What has happened to the player, as the log popup shows it: lines under the day they belong to,
// days and lines in the order in which they come.
struct DayLog {
  struct Line {
    std::string time, text;
  };
  struct Day {
    std::string name;
    std::vector<Line> lines;
  };

  // The log popup reads "<" as markup: prepare names from outside with markupText().
  void add(int64_t time, std::string text);

  std::vector<Day> days;
};

}  // namespace plorx
