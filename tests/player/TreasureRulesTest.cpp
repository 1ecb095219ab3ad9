/*
 * Covers treasures: the price and kind of each growth step, level limits, the order of the list,
 * attribute texts and replies to requests. TreasureRules works from the tables and an id, while
 * OwnTreasure reads what trump answers have stored. A test of owned treasures therefore sends its
 * list first.
 */
#include "player/TreasureRules.h"

#include <gmock/gmock.h>

#include "msgtrump.pb.h"
#include "net/MsgType.h"
#include "player/AnsDataManager.h"
#include "player/TreasureData.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

struct TreasureRulesTest : PlayerTest {
  // Each unit is the text of one trump_list entry. With opt 1 the list is complete, so a second
  // call drops whatever it does not repeat.
  void own(const std::vector<std::string>& units) {
    std::string list;
    for (const std::string& unit : units) list += " trump_list { " + unit + " }";
    answer<MsgAnsTrump>(msgType_Trump, "opt: 1 trump_info {" + list + "}");
  }
  static TreasureRules rulesOf(int id) { return {GameData::getInstance(), id}; }
};

TEST_F(TreasureRulesTest, TheNextStepDependsOnGrowthAndType) {
  using enum TreasureRules::Step::Kind;
  // Four steps of growth fill the bar, so growth 3 shows 75 percent, and at 4 the full bar calls
  // for a break-through. For the same fragments, 40002 costs four times the resource and jade of
  // 40001, as with 2400 against 600. At 50 the items are still named, but with counts of 0.
  const struct {
    int id, growth;
    std::vector<int> step;  // kind; fragment and count; resource and count; jade; chance
    double bar;
  } cases[] = {
      {40001, 0, {Growth, 30001, 5, 8, 600, 0, 1000}, 0},
      {40001, 3, {Growth, 30001, 5, 8, 3000, 0, 1000}, 75},
      {40001, 4, {BreakThrough, 30001, 10, 45, 9900, 1000, 900}, 100},
      {40001, 49, {BreakThrough, 30001, 60, 45, 178200, 15000, 600}, 100},
      {40001, 50, {AtTop, 30001, 0, 45, 0, 0, 0}, 100},
      {40002, 0, {Growth, 30000, 5, 8, 2400, 0, 1000}, 0},
      {40002, 3, {Growth, 30000, 5, 8, 12000, 0, 1000}, 75},
      {40002, 4, {BreakThrough, 30000, 10, 45, 39600, 4000, 900}, 100},
      {40002, 49, {BreakThrough, 30000, 60, 45, 712800, 60000, 600}, 100},
      {40002, 50, {AtTop, 30000, 0, 45, 0, 0, 0}, 100},
  };
  for (const auto& each : cases) {
    const auto [kind, fragments, resource, jade, chance] = rulesOf(each.id).stepFrom(each.growth);
    // Flattened to plain ints, so that one comparison shows the whole step when it fails.
    EXPECT_EQ((std::vector<int>{kind, fragments.item_id, fragments.item_num, resource.item_id,
                                resource.item_num, jade, chance}),
              each.step)
        << each.id << " at " << each.growth;
    EXPECT_EQ(rulesOf(each.id).barPercent(each.growth), each.bar);
  }
  EXPECT_EQ(TreasureRules::growthText(35) + " " + TreasureRules::growthText(30), "3.5 3");
}

TEST_F(TreasureRulesTest, ColoursChangeWithBreakThroughsAlone) {
  const TreasureRules rules = rulesOf(40001);
  // Growth 50 is the top, so 49 is the last value with a step to the next.
  for (int growth = 0; growth < 50; ++growth) {
    const bool breaks = rules.stepFrom(growth).kind == TreasureRules::Step::BreakThrough;
    EXPECT_EQ(rules.colourAt(growth + 1) - rules.colourAt(growth), breaks ? 1 : 0) << growth;
  }
}

TEST_F(TreasureRulesTest, LevelsEndTenAboveTheTeam) {
  using enum TreasureRules::LevelLimit;
  // The team is at 30, which makes 40 the limit. At 100 both limits apply, and the top is the one
  // reported.
  EXPECT_EQ(rulesOf(40001).levelLimit(39, 30), None);
  EXPECT_EQ(rulesOf(40001).levelLimit(40, 30), Team);
  EXPECT_EQ(rulesOf(40001).levelLimit(100, 30), Top);
  EXPECT_EQ(rulesOf(40001).levelPrice(10).spiritPower, 1860);
  EXPECT_EQ(rulesOf(40002).levelPrice(10).jade, 240);
}

TEST_F(TreasureRulesTest, TheListHasTheActiveFirstAndThenWhatCanBeActivated) {
  const auto ids = [](OwnTreasure::Section section) {
    std::vector<int> listed;
    for (const OwnTreasure& treasure : OwnTreasure::listed(section))
      listed.push_back(treasure.id());
    return listed;
  };
  own({"id: 40001 fragment: 100", "id: 40002", "id: 40003 fragment: 99", "id: 40014",
       "id: 40016 is_active: 1 grow_up: 35", "id: 40017 is_active: 1 grow_up: 30", "id: 40020"});
  // Growth does not order the active ones, as 40017 with 30 precedes 40016 with 35. Likewise 99
  // fragments do not lift 40003 above 40020, which has none.
  EXPECT_THAT(ids(OwnTreasure::Section::Regulars),
              testing::ElementsAre(40017, 40016, 40001, 40020, 40003));
  EXPECT_THAT(ids(OwnTreasure::Section::Combinations), testing::ElementsAre(40002, 40014));

  // A combination counts its grown children and not fragments: 40016 counts as one, 40001 is gone
  // from the list, and the 500 fragments do not help.
  own({"id: 40002 fragment: 500", "id: 40016 is_active: 1 grow_up: 35"});
  EXPECT_EQ(OwnTreasure(40002).progress().have, 1) << "a child that is not listed has not grown";
  EXPECT_FALSE(OwnTreasure(40002).canActivate());
}

TEST_F(TreasureRulesTest, AnAttributeShowsOnceItIsSentAndTheTreasureIsActive) {
  // The value is in hundredths of a percent, so 290 reads as 2.9%. Sending it is not enough: 40003
  // has it too but is inactive and shows as locked.
  const std::string crit = " attr_list { key_value { attr_key: 9 attr_value: 290 } }";
  own({"id: 40002 is_active: 1" + crit, "id: 40003" + crit});
  EXPECT_EQ(OwnTreasure(40002).attribute(0).text, "暴击 +2.9%");
  EXPECT_EQ(OwnTreasure(40002).attribute(0, 1).text, "暴击 +3%");
  EXPECT_FALSE(OwnTreasure(40002).attribute(1).unlocked);
  EXPECT_EQ(OwnTreasure(40003).attribute(0).text, "暴击 未解锁");
}

TEST_F(TreasureRulesTest, WhatComesUnaskedIsNotTheAnswerToARequest) {
  own({"id: 40003 is_active: 1 grow_up: 4"});
  std::vector<int> heard;
  // The callback reads the growth itself, so hearing 5 and not 4 proves that the data is updated
  // before it runs. The opt 2 answer in between must not use up the request.
  AnsDataManager::getInstance().reqMagic(
      TreasureData::GROW, 40003,
      {&TreasureData::getInstance(), [&] { heard.push_back(OwnTreasure(40003).growth); }});
  answer<MsgAnsTrump>(msgType_Trump, "opt: 2 trump_info { trump_list { id: 40020 } }");
  answer<MsgAnsTrump>(msgType_Trump, "opt: 5 trump_info { trump_list { id: 40003 grow_up: 5 } }");
  EXPECT_THAT(heard, testing::ElementsAre(5));
}

}  // namespace
}  // namespace plorx
