/*
 * Plays the row of system buttons in the city with taps and module calls, and checks which system
 * is open, whether the row is in view and where its buttons stand. Bare layers stand in for the
 * screens, so the tests see the rules of the bar and not those of a screen. arrive() enters the
 * city anew and may name a module to open there. A trip remembers a system to come back to, and
 * its tests depend on the order of arrivals, openings and closings.
 */
#include <gtest/gtest.h>

#include "features/city/City.h"
#include "features/city/FunctionBarLayer.h"
#include "msgteamlevel.pb.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/ModuleId.h"
#include "tables/RoleStorage.h"
#include "ui/BarTrip.h"
#include "ui/ModulesManager.h"
#include "ui/ReturnKeys.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

using enum BarSystem;

struct FunctionBarTest : testing::Test, ToolkitStage {
  FunctionBarTest() {
    client.platform.socket = std::make_unique<FakeSocket>();
    // No server answers, and nobody tells of it.
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
    AnsDataManager::getInstance().guideTag = true;
    role.teamLevel = 3;
    addCity();
    // The friends are registered under two ids of one system, so that closing them can be tested
    // whichever id had opened them.
    for (const auto& [id, system] : {std::pair(MODULE_BB, KNASPACK),
                                     {MODULE_KP_LB, CARD},
                                     {MODULE_HY, FRIEND},
                                     {MODULE_HY_HY, FRIEND}}) {
      modules.addBarSystem<Layer>(id, system);
    }
    modules.addPopup<Layer>(MODULE_CC_TQ);
    arrive();
  }
  // Runs after each test, so an error reported on the stage fails a test whose own checks have
  // passed.
  ~FunctionBarTest() override { EXPECT_EQ(stage.errors, std::vector<std::string>()); }

  void arrive(int module = 0) {
    goToCity(module);
    stage.seconds(0.5);
  }
  FunctionBarLayer& bar() { return dynamic_cast<FunctionBarLayer&>(*FunctionBar::shown()); }
  void tap(const char* button) {
    clocks.advance(2);
    stage.tap(View(stage.scene())[button].node());
    stage.seconds(0.5);
  }
  bool isOpen(int module) { return modules.getLayerByID(module) != nullptr; }
  bool inView() { return bar().isInView(); }

  // Set before the body of the constructor runs, which already registers its layers here.
  ModulesManager& modules = client.scripts.keep<ModulesManager>();
  GameRole& role = GameRole::getRole();
};

TEST_F(FunctionBarTest, OneSystemIsOpenAndItsOwnButtonClosesIt) {
  tap("button_bag");
  EXPECT_TRUE(isOpen(MODULE_BB));
  EXPECT_FALSE(inView());
  // While a system is open the row is hidden, and this button brings it back over a grey mask. A
  // tap on the open system's own button then closes that system, and the mask stays until the row
  // is folded again.
  tap("button_change");
  EXPECT_TRUE(bar().ui["layer_gray_mask"]->visible());
  tap("button_bag");
  EXPECT_FALSE(isOpen(MODULE_BB));
  EXPECT_FALSE(inView());
  tap("button_change");
  EXPECT_FALSE(bar().ui["layer_gray_mask"]->visible());

  tap("button_bag");
  openModule(MODULE_HY_HY);
  EXPECT_FALSE(isOpen(MODULE_BB));
  openModule(MODULE_KP_LB);
  EXPECT_FALSE(isOpen(MODULE_HY_HY)) << "whichever id had opened the friends";
}

TEST_F(FunctionBarTest, TheRowComesBackHoweverAScreenGoes) {
  // A screen may close itself properly or just be taken out of the scene, and the row must notice
  // both.
  const std::function<void(Node&)> ways[] = {closeBarSystem,
                                             [](Node& screen) { screen.removeFromParent(); }};
  for (const auto& leave : ways) {
    tap("button_card");
    EXPECT_FALSE(inView());
    ASSERT_TRUE(isOpen(MODULE_KP_LB));
    leave(*modules.getLayerByID(MODULE_KP_LB));
    stage.seconds(0.5);
    EXPECT_TRUE(inView());
  }
}

TEST_F(FunctionBarTest, AnArrivalOpensItsModuleOnce) {
  arrive(MODULE_CC_TQ);
  EXPECT_TRUE(isOpen(MODULE_CC_TQ));
  arrive(MODULE_BB);
  EXPECT_TRUE(isOpen(MODULE_BB));
}

// The bag here is a bare layer, which does not end the trip that it opens for.
TEST_F(FunctionBarTest, TheBagOpensForWhoComesBackFromItsWayAndForNobodyElse) {
  // Ends the previous case's trip and enters the city again, so that the tap finds the bag closed.
  // With a trip still on, the arrival would open the bag and the tap would close it. The new trip
  // begins only once the bag is open.
  const auto trip = [&] {
    arrive();
    BarTrip::getInstance().end();
    arrive();
    tap("button_bag");
    ASSERT_TRUE(isOpen(MODULE_BB));
    BarTrip::getInstance().begin(BarSystem::KNASPACK, MODULE_BB, 22002);
  };
  const auto close = [&](int module) {
    closeBarSystem(*modules.getLayerByID(module));
    stage.seconds(0.5);
  };
  trip();
  arrive();
  EXPECT_TRUE(isOpen(MODULE_BB)) << "back from another scene";

  trip();
  // Opening another system closes the bag but leaves the trip on, so closing that system leads
  // back to the bag.
  openModule(MODULE_KP_LB);
  close(MODULE_KP_LB);
  EXPECT_TRUE(isOpen(MODULE_BB)) << "back from a system";

  trip();
  close(MODULE_BB);
  EXPECT_FALSE(isOpen(MODULE_BB)) << "closed by himself";

  trip();
  openModule(MODULE_KP_LB);
  // The second change of system gives up the trip, so closing the friends brings nothing back.
  // Leaving for another scene from the cards does the same below.
  openModule(MODULE_HY);
  close(MODULE_HY);
  EXPECT_FALSE(isOpen(MODULE_BB)) << "gone on from there to another system";

  trip();
  openModule(MODULE_KP_LB);
  arrive();
  EXPECT_FALSE(isOpen(MODULE_BB)) << "gone on from there to another scene";
}

TEST_F(FunctionBarTest, ANewLevelIsCelebratedOnceAndBringsItsButton) {
  // Gives the name of the place a button stands in, or empty text while it is hidden.
  const auto slotOf = [&](BarSystem system) {
    const View button = bar().getFunctionCheckBox(system);
    return button->visible() ? button->parent()->name() : "";
  };
  EXPECT_EQ(role.old_level, 3) << "the level of the login is no news";
  EXPECT_EQ(slotOf(ZHULIAN), "");
  EXPECT_EQ(slotOf(TASK), "node_duanzao");

  role.teamlevel_info = std::make_unique<MsgTeamLevelInfo>();
  // At level 6 the new button takes the place where TASK stood, and TASK moves on to node_wuxing.
  role.setTeamLevel(6, true);
  int closed = 0;
  EXPECT_TRUE(showLevelUp({&bar(), [&] { ++closed; }}));
  // The first call used up the news, so a second one shows nothing and says so by returning false.
  EXPECT_FALSE(showLevelUp());
  const View scene(stage.scene());
  EXPECT_EQ(scene["Image_Bar1"]["Text_45_0"].text(), "3");
  EXPECT_EQ(scene["newOpenTitle1"].text(), "铸炼");
  EXPECT_EQ(getRoleUserDataIntByKey("module_tip120000"), 1);
  EXPECT_EQ(slotOf(ZHULIAN), "node_duanzao");
  EXPECT_EQ(slotOf(TASK), "node_wuxing");
  // The back key has to close the window in the same way as its button, and the callback must run
  // exactly once.
  stage.back();
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(scene.find("Button_OK"));
}

}  // namespace
}  // namespace plorx
