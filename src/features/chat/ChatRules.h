#pragma once

#include <span>
#include <vector>

#include "engine/base/Color.h"
#include "features/chat/ChatScriptData.h"

namespace plorx {

// White for the world, green for the guild.
Color colorOfChannel(int channel);

// Whether the player wants to see such a line fly.
bool passesFilter(const ChatScriptData::Filter& filter, int channel, int display);
// Of lanes that hold so many lines: the emptiest, and of those the first.
size_t chooseLane(std::span<const size_t> loads);

struct ChatDay {
  int year, month, day;
  std::vector<const MsgCtTextUnit*> lines;
};
// By the device's calendar, the earliest day first. Within a day the lines keep their order.
std::vector<ChatDay> groupByDay(const ChatScriptData::Lines& lines);

}  // namespace plorx
