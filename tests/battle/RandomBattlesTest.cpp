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
constexpr int kSeeds[] = {10,  25,  26,  35,  48,  125, 150, 151, 165, 180,
                          186, 202, 234, 240, 324, 350, 367, 383, 404, 440,
                          451, 461, 508, 518, 525, 555, 559, 570, 591, 721};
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
