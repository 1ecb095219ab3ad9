#include "ui/dialogs/DayLog.h"

#include <fmt/format.h>

#include <algorithm>

#include "runtime/Texts.h"
#include "runtime/TimeTexts.h"

namespace plorx {

void DayLog::add(int64_t time, std::string text) {
  const std::tm date = getDateByGMT(time);
  std::string day = std::to_string(date.tm_mon + 1) + txt("txt_copy_yue") +
                    std::to_string(date.tm_mday) + txt("txt_copy_ri");
  if (std::ranges::find(days, day, &Day::name) == days.end()) days.push_back({std::move(day), {}});
  days.back().lines.push_back(
      {fmt::format("{:02}:{:02}", date.tm_hour, date.tm_min), std::move(text)});
}

}  // namespace plorx
