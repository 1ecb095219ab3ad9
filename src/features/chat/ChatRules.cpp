/*
 * Decides how a chat line flies over the screen and how the history splits into days. Nothing here
 * keeps state: each answer comes from the arguments alone. The day groups point into the list they
 * were made from, so they must not outlive its lines.
 */
#include "features/chat/ChatRules.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "msgchat.pb.h"
#include "runtime/TimeTexts.h"

namespace plorx {

Color colorOfChannel(int channel) {
  return channel == ChatScriptData::WORLD ? Color{255, 255, 255} : Color{130, 253, 106};
}

bool passesFilter(const ChatScriptData::Filter& filter, int channel, int display) {
  const auto [top, scrolling, world, guild] = filter;
  // With both display switches on, a display value that is neither TOP nor SCROLLING passes too.
  const bool kind = (top && scrolling) || (top && display == ChatScriptData::TOP) ||
                    (scrolling && display == ChatScriptData::SCROLLING);
  return kind && ((world && channel == ChatScriptData::WORLD) ||
                  (guild && channel == ChatScriptData::GUILD));
}

size_t chooseLane(std::span<const size_t> loads) {
  // Loads of 2, 0 and 0 give lane 1. An empty span gives 0.
  return static_cast<size_t>(std::ranges::min_element(loads) - loads.begin());
}

std::vector<ChatDay> groupByDay(const ChatScriptData::Lines& lines) {
  std::map<std::tuple<int, int, int>, std::vector<const MsgCtTextUnit*>> byDate;
  for (const MsgCtTextUnit& line : lines) {
    // std::tm counts years from 1900 and months from 0.
    const std::tm date = getDateByGMT(line.mktime());
    byDate[{date.tm_year + 1900, date.tm_mon + 1, date.tm_mday}].push_back(&line);
  }
  std::vector<ChatDay> days;
  for (auto& [date, ofDay] : byDate) {
    const auto [year, month, day] = date;
    days.push_back({year, month, day, std::move(ofDay)});
  }
  return days;
}

}  // namespace plorx
