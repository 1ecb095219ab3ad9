/*
 * Sorts log entries under headings of month and day, and starts a new day at the end when its
 * heading is not there yet.
 */
#include "ui/dialogs/DayLog.h"

#include <fmt/format.h>

#include <algorithm>

#include "runtime/Texts.h"
#include "runtime/TimeTexts.h"

namespace plorx {

void DayLog::add(int64_t time, std::string text) {
  const std::tm date = getDateByGMT(time);
  // tm_mon counts from 0, so March comes as 2 and is written as 3.
  std::string name = std::to_string(date.tm_mon + 1) + txt("txt_copy_yue") +
                     std::to_string(date.tm_mday) + txt("txt_copy_ri");
  auto day = std::ranges::find(days, name, &Day::name);
  if (day == days.end()) day = days.insert(day, {std::move(name), {}});
  day->lines.push_back({fmt::format("{:02}:{:02}", date.tm_hour, date.tm_min), std::move(text)});
}

}  // namespace plorx
