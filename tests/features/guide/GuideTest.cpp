/*
 * Checks what GuideData keeps from one answer to the next and which requests it refuses to send.
 * Prizes are stored apart for forced guides and tips until they are shown, progress outlives
 * answers that omit it, and battle teams do not.
 */
#include "features/guide/Guide.h"

#include "engine/base/Guard.h"
#include "msgguide.pb.h"
#include "net/MsgType.h"
#include "player/guide/GuideData.h"
#include "support/PlayerFixture.h"
#include "tables/ModuleId.h"

namespace plorx {
namespace {

class GuideTest : public PlayerTest {
 protected:
  GuideTest() { addGuideRoutes(QKMessage::sharedMessage()); }
  void tell(const std::string& text) { answer<MsgAnsGuide>(msgType_Guide, text); }

  GuideData& guide = GuideData::getInstance();
};

TEST_F(GuideTest, PrizesWaitOnTheirTrackUntilTheyAreShown) {
  using Items = GuideData::Items;
  // The steps share one state. Opt 2 fills the forced track and opt 5 the tip track, while an
  // answer without gain_item leaves both as they are. Opt 4 only reports a tip as done, so its
  // item 19 lands on neither track.
  const struct {
    const char* answer;
    Items forced, tip;
  } steps[] = {
      {"opt: 2 gain_item { item_id: 17 item_num: 5 }", {{17, 5}}, {}},
      {"opt: 5 gain_item { item_id: 18 item_num: 1 }", {{17, 5}}, {{18, 1}}},
      {"opt: 2", {{17, 5}}, {{18, 1}}},
      {"opt: 4 gain_item { item_id: 19 item_num: 1 }", {{17, 5}}, {{18, 1}}},
  };
  for (const auto& step : steps) {
    tell(step.answer);
    EXPECT_EQ(guide.getForcetypeItem(), step.forced) << step.answer;
    EXPECT_EQ(guide.getTiptypeItem(), step.tip) << step.answer;
  }
  guide.clearPrizeItem();
  EXPECT_TRUE(guide.getForcetypeItem().empty());
}

TEST_F(GuideTest, ProgressStaysAndTeamsGoWithTheNextAnswer) {
  tell(
      "opt: 3 guide_info { guide_id: 1 guide_id: 2 } friend_team { card_list { id: 9001 } }"
      "enemy_team {} aux_card_list { id: 9002 }");
  EXPECT_EQ(guide.getMsgGuide().friend_team(0).card_list(0).id(), 9001);
  // This answer carries nothing but its opt. Friend and enemy teams are cleared by it, so a later
  // fight cannot pick up old ones, while the finished guides and the auxiliary cards remain.
  tell("opt: 4");
  EXPECT_EQ(guide.getMsgGuide().guide_info().guide_id_size(), 2);
  EXPECT_EQ(guide.getMsgGuide().friend_team_size(), 0);
  EXPECT_EQ(guide.getMsgGuide().enemy_team_size(), 0);
  EXPECT_EQ(guide.getMsgGuide().aux_card_list_size(), 1);
}

TEST_F(GuideTest, NoRequestIsSentForNoGuide) {
  // The exception comes before anything is sent, as the empty request below shows. Asking for the
  // progress is different: with opt 1 a guide_id of 0 is normal.
  EXPECT_THROW(guide.reqGuide(GuideData::FinishForce), ScriptError);
  EXPECT_THROW(guide.reqGuide(GuideData::FinishTipGuide, MODULE_ZD_ZDZD), ScriptError);
  EXPECT_EQ(newRequest(), "");
  guide.reqGuide();
  EXPECT_EQ(newRequest(), "1042 gid: 0 opt: 1 guide_id: 0");
}

}  // namespace
}  // namespace plorx
