/*
 * Holds the random numbers to one sequence per seed and the battle's draws to a fixed count.
 */
#include "tables/Random.h"

#include <gtest/gtest.h>

#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

// Recorded battles are played again from their seed: these numbers may never change.
TEST(Random, ASeedGivesItsSequenceForGood) {
  Random random;
  random.seed(int64_t{1});
  EXPECT_DOUBLE_EQ(random.draw(), 0.5665615751722809);
  EXPECT_DOUBLE_EQ(random.draw(), 0.7457817572627011);
  random.seed(0.5);
  const double half = random.draw();
  // Seeds cut to whole numbers would both be 0 and give equal draws.
  random.seed(0.25);
  EXPECT_NE(random.draw(), half);
  for (int i = 0; i < 1000; ++i) {
    const int die = random.between(1, 6);
    EXPECT_TRUE(die >= 1 && die <= 6);
  }
}

TEST(Random, ACertainOutcomeDrawsAsWell) {
  const ScriptMgr scripts;
  Random twin;
  twin.seed(int64_t{42});
  BattleRandom::getInstance().seed(int64_t{42});
  EXPECT_FALSE(probility(0));
  EXPECT_TRUE(probility(1));
  // A draw for looks must not move the battle's sequence on, so the twin draws just twice, once
  // for each call of probility.
  LooksRandom::getInstance().draw();
  twin.draw();
  twin.draw();
  EXPECT_EQ(BattleRandom::getInstance().draw(), twin.draw());
}

}  // namespace
}  // namespace plorx
