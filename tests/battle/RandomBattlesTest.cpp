#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "bouts/Reach.h"

namespace plorx::bouts {
namespace {

// Short battles of every type that together show every mechanism. When rows or cards have changed
// so that they no longer do, more battles follow, and the test only takes longer.
constexpr int kSeeds[] = {11,  26,  27,  75,  81,  98,  116, 139, 150, 152, 156, 162,
                          165, 168, 177, 180, 234, 259, 272, 300, 316, 324, 356};
constexpr int kMostBattles = 300;

TEST(RandomBattles, ShowEveryMechanismAndPleaseTheReferee) {
  Field field(PLORX_SOURCE_DIR);
  Reach reach;
  const auto fightWith = [&](int seed) {
    const FightType type = typeOfSeed(seed);
    EXPECT_EQ(fight(field, randomBattle(type, seed), {.reach = &reach}).fault, "")
        << "plorx-battle --type " << type << " --seed " << seed;
  };
  for (const int seed : kSeeds) fightWith(seed);
  for (int seed = 1; seed <= kMostBattles && !reach.missing().empty(); ++seed) fightWith(seed);
  EXPECT_THAT(reach.missing(), testing::IsEmpty());
}

}  // namespace
}  // namespace plorx::bouts
