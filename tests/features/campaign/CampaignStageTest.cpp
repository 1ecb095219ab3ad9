/*
 * Checks which campaign stage a map opens on, what keeps a stage from being entered, how its
 * enemies are listed and which prize stages are on offer. The fixture reads the level table and
 * then tells one answer with normal, elite and prize stages, which all the tests start from.
 */
#include "features/campaign/CampaignStage.h"

#include <gmock/gmock.h>

#include "features/campaign/Campaign.h"
#include "msginstance.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

struct CampaignStageTest : PlayerTest {
  CampaignStageTest() {
    GameData::getInstance().readlevel();
    tell(R"(opt: 1
        chapter_info { chapter_list { chapter_id: 1
          section_list { id: 101 status: 3 } section_list { id: 102 status: 3 }
          section_list { id: 103 status: 1 } section_list { id: 104 status: 0 } } }
        elite_info { chapter_list { chapter_id: 1 section_list { id: 101 status: 1 } } }
        section_data { had_data: 1 box_section { id: 9201 } money_section { id: 9101 }
          money_section { id: 9102 } money_section { id: 9102 } money_section { id: 9199 } })");
  }
  void tell(const std::string& text) { answer<MsgAnsInstance>(msgType_Instance, text); }
};

TEST_F(CampaignStageTest, AMapOpensOnTheCurrentStageOnlyWhereThatIsOpen) {
  // Normal stages 101 to 103 are open and 104 is not, so a current stage of 104, 0 or a money
  // stage falls back to 103. Elite has its own list: 102 is open as normal but still gives 101
  // there.
  const struct {
    int kind, current, shown;
  } cases[] = {{plot_normal, 102, 102},  {plot_normal, 104, 103}, {plot_normal, 0, 103},
               {plot_normal, 9101, 103}, {plot_elite, 102, 101},  {plot_elite, 115, 101}};
  for (const auto& [kind, current, shown] : cases) {
    GameData::getInstance().curlevelId = current;
    EXPECT_EQ(CampaignStage::toShow(kind).id, shown) << current;
  }
}

TEST_F(CampaignStageTest, StaminaIsMissedBeforeAttempts) {
  using enum CampaignStage::Lack;
  // Six stamina are enough and five are not. When both are lacking, Stamina is named, and a limit
  // of 0 means attempts are not counted.
  const struct {
    int stamina, left, limit;
    CampaignStage::Lack lack;
  } cases[] = {{6, 1, 10, Nothing},
               {5, 1, 10, Stamina},
               {5, 0, 10, Stamina},
               {6, 0, 10, Attempts},
               {6, 0, 0, Nothing}};
  const CampaignStage stage{plot_normal, 101};
  for (const auto& c : cases) {
    GameRole::getRole().tili = c.stamina;
    // The record is changed through the stage, and lack() has to read that same record.
    stage.record().lessTimes = c.left;
    stage.record().timesLimit = c.limit;
    EXPECT_EQ(stage.lack(), c.lack) << &c - cases;
  }
}

TEST_F(CampaignStageTest, TheBossIsShownFirstAndNobodyTwice) {
  const CampaignStage stage{plot_normal, 101};
  // The last id is the boss and moves to the front; the others keep the order in which they first
  // appear.
  stage.record().enemyIDs = {1, 2, 3, 2, 1, 9};
  EXPECT_THAT(stage.enemies(), testing::ElementsAre(9, 1, 2, 3));
}

TEST_F(CampaignStageTest, EqualOffersCountTogetherTheHighestFirstAndUnknownOnesAreNone) {
  std::vector<std::pair<int, int>> offers;
  for (const auto& [stage, count] : prizeOffers(plot_money)) offers.emplace_back(stage.id, count);
  // 9102 was told twice and counts 2, while 9199 is dropped as unknown.
  EXPECT_EQ(offers, (std::vector<std::pair<int, int>>{{9102, 2}, {9101, 1}}));

  tell("opt: 3 section_info { id: 9201 }");
  EXPECT_EQ(foundPrize(), (CampaignStage{plot_box, 9201}));
  // 9202 replaces the prize found before, so there is nothing to open; 9201 isn't kept as a
  // fallback.
  tell("opt: 3 section_info { id: 9202 }");
  EXPECT_FALSE(openPrizeLevel({}));
}

}  // namespace
}  // namespace plorx
