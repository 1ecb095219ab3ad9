#include <gtest/gtest.h>

#include "features/city/CastleState.h"
#include "features/city/SpiritPower.h"
#include "msgcastle.pb.h"

namespace plorx {
namespace {

TEST(SpiritStore, GathersWholeStepsUpToItsCap) {
  const struct {
    SpiritRate rate;
    int64_t elapsed;
    SpiritStore store;
  } cases[] = {
      {{60, 10, 100}, 59, {0, 541}},   {{60, 10, 100}, 300, {50, 300}},
      {{60, 10, 100}, 1500, {100, 0}}, {{30, 10, 100}, 60, {20, 240}},
      {{60, 30, 100}, 180, {90, 60}},  {{60, 30, 100}, 240, {100, 0}},
      {{60, 10, 100}, -500, {0, 600}}, {{60, 0, 100}, 300, {0, 0}},
      {{0, 10, 100}, 300, {0, 0}},
  };
  for (const auto& [rate, elapsed, store] : cases) {
    EXPECT_EQ(spiritStore(rate, elapsed), store)
        << rate.step << " every " << rate.interval << " after " << elapsed;
  }
}

TEST(CastleState, FollowsTheNextWarOfTheDay) {
  using enum CastleState::Phase;
  std::tm morning{.tm_hour = 10, .tm_mday = 4, .tm_mon = 5, .tm_year = 125, .tm_isdst = -1};
  const auto opens = static_cast<int>(std::mktime(&morning)), later = opens + 7200;
  MsgAnsCastle info;
  EXPECT_EQ(castleState(info, opens), CastleState());
  info.mutable_time_info()->set_reave_end_time(1800);
  info.mutable_time_info()->set_fairyau_end_time(600);
  info.add_castle_list()->set_act_open_time(later);
  info.mutable_castle_list(0)->set_act_open_type(1);
  info.add_castle_list()->set_act_open_time(opens);

  const std::pair<int, CastleState> cases[] = {
      {opens - 86400, {}},
      {opens + 4, {true, BEFORE}},
      {opens + 5, {true, OUTSIDE}},
      {opens + 6, {true, RUNNING, 1799}},
      {opens + 1805, {true, OUTSIDE}},
      {opens + 1806, {true, SETTLING}},
      {opens + 2105, {true, OUTSIDE}},
      {opens + 3600, {true, BEFORE}},
      {later + 6, {true, RUNNING, 599}},
      {later + 3600, {}},
  };
  for (const auto& [now, state] : cases) EXPECT_EQ(castleState(info, now), state) << now - opens;
}

}  // namespace
}  // namespace plorx
