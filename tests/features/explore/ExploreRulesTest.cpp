/*
 * Explore rules that need no server are checked here as plain functions and objects: the board's
 * geometry, the jigsaw's taps, the odds of the tree and the inn, and the order of the change
 * cards. Where chance is involved, a Random is scripted with fractions chosen beforehand, so each
 * outcome is fixed. The script has to be set before the Random is handed to the rule.
 */
#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "features/explore/board/BoardPath.h"
#include "features/explore/ChangeCards.h"
#include "features/explore/events/Events.h"
#include "features/explore/events/Jigsaw.h"
#include "msgexplore.pb.h"
#include "support/PlayerFixture.h"
#include "tables/Random.h"

namespace plorx {
namespace {

// Its next whole number between `low` and `high` is `value`.
Random drawing(int value, int low, int high) {
  Random random;
  // The fraction is the middle of the value's share, which keeps it clear of rounding at the
  // borders: 50 out of 0 to 100 gives 50.5 / 101 = 0.5.
  random.script({(value - low + 0.5) / (high - low + 1)});
  return random;
}

TEST(BoardPath, ZigzagsAndScrollsFromTheFourthTileOn) {
  // The two points are the first two tiles. Each step adds 100 to x while y swings between 300 and
  // 200, so step 3.25 lies at 375, 225. Scrolling is x less 350 and not below zero: 25 there, 500
  // at step 8.
  const BoardPath path{{50, 300}, {150, 200}};
  const struct {
    float step;
    Vec2 place;
    float scroll;
  } cases[] = {{0, {50, 300}, 0},      {0.5, {100, 250}, 0}, {3, {350, 200}, 0},
               {3.25, {375, 225}, 25}, {8, {850, 300}, 500}, {100, {10050, 300}, 9700}};
  for (const auto& c : cases) {
    EXPECT_EQ(path.placeOf(c.step), c.place) << c.step;
    EXPECT_EQ(path.scrollAt(c.step), c.scroll) << c.step;
  }
}

// Every piece is swapped with itself.
Jigsaw unshuffled() {
  std::vector<double> draws;
  // Piece 9 gets 8.5 / 9 and piece 1 gets 0.5 / 9, each the middle of its own ninth. The draws run
  // downwards, in the order the shuffle uses them.
  for (int piece = 9; piece >= 1; --piece) draws.push_back((piece - 0.5) / 9);
  Random random;
  random.script(draws);
  return Jigsaw(random);
}

TEST(Jigsaw, TapsMoveAndSwap) {
  // Slots 0 to 8 are the left side, 9 is the first on the right, and 0 marks an empty slot. In
  // "left with right", piece 1 moves to slot 9, then piece 2 is selected and tapped onto it, so
  // they change places: 0, 1, 2, 0.
  const struct {
    const char* what;
    std::vector<int> taps;
    std::array<int, 4> held;  // by the first two slots of each side
    std::optional<int> selected;
  } cases[] = {
      {"an empty slot is not selected", {9}, {1, 2, 0, 0}, {}},
      {"two left slots do not swap", {0, 1}, {1, 2, 0, 0}, 1},
      {"to the right", {0, 10}, {0, 2, 0, 1}, {}},
      {"not to an empty left slot", {0, 9, 1, 0}, {0, 2, 1, 0}, 1},
      {"left with right", {0, 9, 1, 9}, {0, 1, 2, 0}, {}},
      {"right with left", {0, 9, 9, 1}, {0, 1, 2, 0}, {}},
      {"back to the left", {0, 9, 9, 0}, {1, 2, 0, 0}, {}},
      {"right with right", {0, 9, 1, 10, 9, 10}, {0, 0, 2, 1}, {}},
      {"on within the right", {0, 9, 9, 10}, {0, 2, 0, 1}, {}},
      {"the selected one again", {0, 9, 9, 9}, {0, 2, 1, 0}, 9},
  };
  for (const auto& c : cases) {
    Jigsaw jigsaw = unshuffled();
    for (const int slot : c.taps) jigsaw.tap(slot);
    const Jigsaw::Slots& slots = jigsaw.slots();
    // The extra parentheses keep the macro from splitting its argument at the commas inside the
    // braces.
    EXPECT_EQ((std::array{slots[0], slots[1], slots[9], slots[10]}), c.held) << c.what;
    EXPECT_EQ(jigsaw.selected(), c.selected) << c.what;
    EXPECT_FALSE(jigsaw.solved()) << c.what;
  }
}

TEST(ExploreOdds, OfTheTree) {
  // The rows fit a roll below the whole part of distance / 15: 750 gives 50, so 49 falls and 50
  // does not. Below 15 nothing falls, and from 1515 the limit is 101, above the highest roll.
  const struct {
    float distance;
    int roll;
    bool falls;
  } cases[] = {{14, 0, false},   {15, 0, true},      {750, 49, true},
               {750, 50, false}, {1514, 100, false}, {1515, 100, true}};
  for (const auto& c : cases) {
    Random random = drawing(c.roll, 0, 100);
    EXPECT_EQ(fruitFalls(c.distance, random), c.falls) << c.distance << ", " << c.roll;
  }
}

TEST(ExploreOdds, OfTheInn) {
  const struct {
    int first, second, lastDrawThatFights;
  } cases[] = {{2, 2, 19}, {1, 2, 59}, {1, 1, 99}};
  // Both sides of the border are tried: the last draw that still fights and the one after it. For
  // 1, 1 these are 99 and 100, so even that sum can end in rest.
  for (const auto& c : cases) {
    const int sum = provocationOf(0) + provocationOf(c.first) + provocationOf(c.second);
    Random fights = drawing(c.lastDrawThatFights, 1, 100);
    Random rests = drawing(c.lastDrawThatFights + 1, 1, 100);
    EXPECT_TRUE(endsInFight(sum, fights)) << sum;
    EXPECT_FALSE(endsInFight(sum, rests)) << sum;
  }
}

using ChangeCardsTest = PlayerTest;

TEST_F(ChangeCardsTest, StandInFiveGroups) {
  MsgAnsExplore held;
  ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(
      "change_current { change_id: 61007 change_num: 1 } "
      "change_unit { change_id: 61006 change_num: 2 } change_unit { change_id: 61009 change_num: 8 "
      "} "
      "change_unit { change_id: 61003 change_num: -1 } change_unit { change_id: 61000 change_num: "
      "-1 }",
      &held));
  std::vector<std::string> listed;
  // The current card leads, then the unlimited ones with -1, then counted ones with more uses
  // first, so 8 stands before 2. Cards not obtained follow, and the one with 0 uses is last.
  for (const ChangeCard& card : changeCards(held)) {
    listed.push_back(std::to_string(card.id % 100) + " " + card.usesText());
  }
  EXPECT_THAT(listed, testing::ElementsAre("7 1次", "0 无限制", "3 无限制", "9 8次", "6 2次",
                                           "1 未获得", "2 未获得", "4 未获得", "8 0次"));
}

}  // namespace
}  // namespace plorx
