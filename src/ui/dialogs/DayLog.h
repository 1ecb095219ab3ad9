#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace plorx {

// What has happened to the player, as the log popup shows it: lines under the day they belong to.
struct DayLog {
  struct Line {
    std::string time, text;
  };
  struct Day {
    std::string name;
    std::vector<Line> lines;
  };

  // The log popup reads "<" as markup: prepare names from outside with markupText().
  // A line of a day that was begun before another one stays with the day begun last.
  void add(int64_t time, std::string text);

  std::vector<Day> days;
};

}  // namespace plorx
