/*
 * Runs the real city scene on a stage with a fake socket and checks how levels, guides and waiting
 * awards act on it. cityAtLevel() prepares the client, sets the level and only then enters the
 * city, so the scene is built for that level. Later changes go through GameRole or GuideManager,
 * and the tests read their effect from the buildings, the function bar or the requests left in the
 * socket.
 */
#include <gtest/gtest.h>

#include "features/city/City.h"
#include "features/city/CityScene.h"
#include "features/city/FunctionBarLayer.h"
#include "features/guide/Guide.h"
#include "msgguide.pb.h"
#include "msghead.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/guide/GuideData.h"
#include "player/guide/GuideManager.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/GuideTables.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

struct CityGuideTest : testing::Test, ToolkitStage {
  const CityScene& cityAtLevel(int level) {
    // The socket has to be in place before the city is entered, since requests may go out from
    // then on.
    client.platform.socket = std::make_unique<FakeSocket>();
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
    client.scripts.keep<ModulesManager>();
    AnsDataManager::getInstance().guideTag = true;
    GameRole::getRole().setTeamLevel(level, false);
    addCity();
    goToCity();
    stage.seconds(0.5);
    return *CityScene::shown();
  }
};

TEST_F(CityGuideTest, ABuildingThatOpensWithANewLevelLooksLikeTheOthers) {
  const CityScene& city = cityAtLevel(2);
  const auto colourOf = [&](int module) { return city.building(module)["label_name"]->color(); };
  // At level 2 one of the two buildings is still closed and its label has another colour. That
  // makes sure the equality at the end comes from the new level.
  EXPECT_NE(colourOf(MODULE_LGS), colourOf(MODULE_QXZL_PT));
  GameRole& role = GameRole::getRole();
  role.teamlevel_info = std::make_unique<MsgTeamLevelInfo>();
  role.setTeamLevel(60, true);
  stage.seconds(1.5);
  EXPECT_EQ(colourOf(MODULE_LGS), colourOf(MODULE_QXZL_PT));
}

// Ten sweeps over the city bring ten of them.
TEST_F(CityGuideTest, ExperienceWithoutANewLevelAsksForNoRedPoint) {
  cityAtLevel(60);
  auto& sent = static_cast<FakeSocket&>(*client.platform.socket).sent;
  // Forgets what entering the city has sent, so that only the level changes below are counted.
  sent.clear();
  GameRole::getRole().setTeamLevel(60, true);
  EXPECT_EQ(sent.size(), 0);
  GameRole::getRole().setTeamLevel(61, true);
  EXPECT_GT(sent.size(), 0);
}

TEST_F(CityGuideTest, EveryGuidePointsAtSomethingThatIsInViewAtItsOffset) {
  const CityScene& city = cityAtLevel(60);
  const GuideTables& tables = GuideManager::getInstance().tables();

  const auto expectInView = [](int guide, const View& target) {
    // A failed ASSERT leaves just this lambda, so the remaining guides are still checked.
    ASSERT_TRUE(target && target->shown()) << guide;
    const Rect box = target->worldBox();
    EXPECT_TRUE(box.x >= 0 && box.maxX() <= kWorldSize.width) << guide << " at " << box.x;
  };
  // With empty tables the loops below would pass without having checked a single guide.
  ASSERT_FALSE(tables.buildings().empty() || tables.functionButtons().empty());
  for (const auto& [guide, module] : tables.buildings()) {
    // The city has to be scrolled to the guide's offset first, as the box is measured in world
    // coordinates.
    city.resetViewPoint(tables.getMainSceneOffset(guide).x);
    expectInView(guide, city.building(module));
  }
  for (const auto& [guide, button] : tables.functionButtons()) {
    expectInView(guide, CityScene::bar().getFunctionCheckBox(static_cast<BarSystem>(button)));
  }
}

// A server may tell what an award holds, and not that the tip is over.
TEST_F(CityGuideTest, AnAwardThatWaitsIsClaimedOnce) {
  MsgGuideInfo progress;
  // The tip with status 0 is the one that overdueTip() must pick, not the one with status 1.
  for (const auto& [tip, status] : {std::pair{MODULE_RW_JQ, 1}, {MODULE_ZD_FLCL, 0}}) {
    MsgPromptUnit& prompt = *progress.add_prompt_list();
    prompt.set_id(tip);
    prompt.set_status(status);
  }
  cityAtLevel(5);
  GuideManager::getInstance().setGuideInfo(progress);
  ASSERT_EQ(GuideManager::getInstance().overdueTip(), MODULE_ZD_FLCL);
  QKMessage& connection = QKMessage::sharedMessage();
  addGuideRoutes(connection);
  stage.director.events().dispatch(kBarSystemClosedEvent);

  auto& socket = static_cast<FakeSocket&>(*client.platform.socket);
  int claims = 0;
  // Goes on long after the first answer, so that a claim repeated in a later frame is caught as
  // well.
  for (int frame = 0; frame < 300; ++frame) {
    // Takes the list out of the socket before walking it. Each request is then counted once, and
    // whatever the answer causes to be sent lands in a fresh list for the next frame.
    for (const FakeSocket::Sent& sent : std::exchange(socket.sent, {})) {
      PBMsgHead head;
      MsgReqGuide request;
      head.ParseFromString(sent.head);
      if (head.msgid() != msgType_Guide) continue;
      request.ParseFromString(sent.body);
      if (request.opt() != GuideData::GetAward) continue;
      ++claims;
      MsgAnsGuide answer;
      answer.set_opt(request.opt());
      for (int i = 0; i < 2; ++i) {
        MsgItemUnit& gain = *answer.add_gain_item();
        gain.set_item_id(22002);
        gain.set_item_num(2'000'000'000);  // more than can be counted together
      }
      // The request's head is sent back, so the answer has the msgid that leads it to the guide
      // route.
      connection.decodeChar(head.SerializeAsString(), answer.SerializeAsString());
    }
    stage.frames();
  }
  EXPECT_EQ(claims, 1);
}

}  // namespace
}  // namespace plorx
