/*
 * Checks the chat rules that need no screen: which lines a filter lets through, which lane a line
 * takes, and how lines are grouped into days.
 */
#include "features/chat/ChatRules.h"

#include <gtest/gtest.h>

#include "msgchat.pb.h"

namespace plorx {
namespace {

TEST(ChatRules, ALinePassesByItsKindAndItsChannel) {
  // The first flag rules display 0 and the second display 1, while the third rules channel 0 and
  // the fourth channel 1. An unknown display such as 7 is treated like 0, but an unknown channel
  // such as 2 is refused even with all flags set.
  constexpr struct {
    ChatScriptData::Filter filter;
    int channel, display;
    bool passes;
  } kCases[] = {{{true, false, true, true}, 0, 1, false},  {{true, false, true, true}, 1, 0, true},
                {{false, true, true, true}, 0, 0, false},  {{false, true, true, true}, 0, 1, true},
                {{false, false, true, true}, 0, 1, false}, {{true, true, false, true}, 0, 1, false},
                {{true, true, true, false}, 1, 1, false},  {{true, true, true, true}, 0, 7, true},
                {{false, true, true, true}, 0, 7, false},  {{true, true, true, true}, 2, 1, false}};
  for (const auto& line : kCases) {
    EXPECT_EQ(passesFilter(line.filter, line.channel, line.display), line.passes) << &line - kCases;
  }
}

TEST(ChatRules, TheEmptiestLaneIsTakenAndOfThoseTheFirst) {
  const std::pair<std::vector<size_t>, size_t> cases[] = {
      {{1, 1, 1}, 0}, {{1, 0, 0}, 1}, {{2, 2, 1}, 2}};
  for (const auto& [loads, lane] : cases) EXPECT_EQ(chooseLane(loads), lane);
}

TEST(ChatRules, DaysFollowTheCalendarAcrossNewYear) {
  constexpr int kNoonOfNewYearsEve = 1'735'646'400, kDay = 86'400;
  ChatScriptData::Lines lines;
  // Lines come in newest first, but the days come out oldest first, so December precedes January.
  // Within a day the order of arrival stays. The days point into the list, which has to outlive
  // them.
  for (const int later : {2 * kDay, -kDay + 60, -kDay}) {
    lines.emplace_back().set_mktime(kNoonOfNewYearsEve + later);
  }
  const std::vector<ChatDay> days = groupByDay(lines);
  ASSERT_EQ(days.size(), 2u);
  EXPECT_EQ(days[0].month, 12);
  EXPECT_EQ(days[0].lines, (std::vector<const MsgCtTextUnit*>{&*++lines.begin(), &lines.back()}));
  EXPECT_EQ(days[1].month, 1);
}

}  // namespace
}  // namespace plorx
