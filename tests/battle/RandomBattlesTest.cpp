#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "bouts/Reach.h"

namespace plorx::bouts {
namespace {

// Short battles of every type that together show every mechanism. When rows or cards have changed
// so that they no longer do, some more follow; `plorx-battle --many 600 --fewest` picks anew.
constexpr int kSeeds[] = {5,   10,  14,  25,  62,  98,  148, 159, 165, 180, 202, 207, 240, 308,
                          322, 324, 367, 386, 392, 434, 447, 461, 505, 559, 570, 580, 591};
constexpr int kMostBattles = 60;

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
