/*
 * Tests the popup that lists where an item can be had, and the messages, refusals and power
 * counter laid over the scene. The fixture puts recording handlers behind some modules, so a test
 * taps a button found by name and then compares the ids in opened. Texts are searched for in the
 * node tree, and stage.seconds() moves time on, so that fades and counting are checked at fixed
 * moments.
 */
#include <gmock/gmock.h>

#include "engine/controls/ListView.h"
#include "msghead.pb.h"
#include "msginstance.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "player/LevelDataManager.h"
#include "PlayerStage.h"
#include "records/LevelData.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/MessageErrno.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Reactions.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr int kPotion = 22002;     // stages from 401 on and the daily tasks
constexpr int kSpiritPower = 8;    // a screen, a way to come, the bag
constexpr int kSoulShard = 20002;  // elite stages and screens
constexpr int kLastPlan = 21008;   // the campaign's last chapters alone

class WaysTest : public PlayerStage {
 protected:
  WaysTest() {
    GameData::getInstance().readlevel();
    auto& modules = client.scripts.keep<ModulesManager>();
    // Unary plus turns the enumerators into integers, because a braced list in a range-for needs
    // one element type and 10401 and 10402 are plain ints.
    for (const int id : {+MODULE_LYH, +MODULE_RW, +MODULE_MAIN_SCENE, +MODULE_CC, 10401, 10402}) {
      modules.add(id, [this, id](const ModuleRequest& request) {
        opened.push_back(id);
        EXPECT_TRUE(!request.parent || request.parent->onStage());
      });
    }
    unlock(401);
  }
  static void unlock(int stage) {
    MsgSectionUnit section;
    section.set_id(stage);
    section.set_status(LevelData::STATUS_UN_LOCKED);
    LevelDataManager::getInstance().getLevelDataByID(stage, plot_normal)->setSectionUnit(section);
  }
  Node* shown(std::string_view text) {
    // Searches depth first for the first label whose text matches exactly, or gives null. A
    // std::function, because the lambda calls itself by name. The pointer owns nothing, so a
    // caller that may outlast the node needs a Ref.
    const std::function<Node*(Node&)> look = [&](Node& node) -> Node* {
      const auto* label = dynamic_cast<Text*>(&node);
      if (label && label->text() == text) return &node;
      for (const auto& child : node.children()) {
        if (Node* found = look(*child)) return found;
      }
      return nullptr;
    };
    return look(scene());
  }

  std::vector<int> opened;
};

TEST_F(WaysTest, TheCampaignStandsForTheStagesThatDropTheItem) {
  const auto targets = [](int item) {
    std::vector<int> found;
    for (const auto& way : PopupWindow::obtainWaysArr(item)) found.push_back(way.target);
    return found;
  };
  EXPECT_THAT(targets(kPotion), ElementsAre(10401, 10402, 10403, MODULE_RW_MR));
  GameRole::getRole().teamLevel = 5;  // below the first stage
  EXPECT_THAT(targets(kPotion), ElementsAre(MODULE_RW_MR));
  EXPECT_THAT(targets(kSpiritPower), ElementsAre(MODULE_LYH, PopupWindow::NOT_YET, MODULE_BB));
  EXPECT_THAT(targets(1), IsEmpty());
  EXPECT_THAT(targets(kLastPlan), ElementsAre(testing::Gt(+PopupWindow::CAMPAIGN)));
}

TEST_F(WaysTest, AWayIsTakenOrRefused) {
  const struct {
    // row is the index in the popup's list, opens the module that must be opened, or 0 for none,
    // and tip the text key of the refusal, or null where no refusal is shown.
    int item, row, opens;
    const char* tip;
  } cases[] = {
      {kPotion, 0, 10401, nullptr},
      {kPotion, 1, 0, "txt_wei_jiesuo_tip"},
      {kSpiritPower, 0, MODULE_LYH, nullptr},
      {kSpiritPower, 1, 0, nullptr},
      {kSpiritPower, 2, MODULE_MAIN_SCENE, nullptr},
      {kSoulShard, 3, 0, "txt_battle_desc_21"},
      {kLastPlan, 0, 0, "txt_wei_jiesuo_tip"},
  };
  for (const auto& [item, row, opens, tip] : cases) {
    opened.clear();
    int left = 0;
    const auto popup = PopupWindow::open(item, 3);
    // Adds 1 if nothing has opened yet and 2 otherwise, so a total of 1 proves a single call made
    // before the module opened; a late call or a second one gives at least 2.
    popup->setLeaveCallback({popup.get(), [&] { left += opened.empty() ? 1 : 2; }});
    stage.seconds(0.5);  // no double click
    Node& way = *QKUI::need<ListView>(*popup, "lv_way").item(row);
    const Node& go = QKUI::need(way, "button_go");
    EXPECT_EQ(go.visible() && go.grey(), tip != nullptr) << item << " " << row;
    tap(way, "button_go");
    EXPECT_EQ(opened, opens ? std::vector{opens} : std::vector<int>()) << item << " " << row;
    EXPECT_EQ(popup->onStage(), opens == 0);
    EXPECT_EQ(left, opens ? 1 : 0) << "told before anything opens";
    // Without a tip the && stops before txt() is given a null pointer, and both sides are false.
    EXPECT_EQ(tip && shown(txt(tip)), tip != nullptr);
    popup->removeFromParent();
    stage.seconds(2);
  }
}

TEST_F(WaysTest, WithoutAFunctionBarAWayToTheTasksOnlyCloses) {
  const auto popup = PopupWindow::open(kPotion, 3);
  popup->setLeaveCallback({popup.get(), [] { ADD_FAILURE() << "he has gone nowhere"; }});
  tap(*QKUI::need<ListView>(*popup, "lv_way").item(3), "button_go");
  EXPECT_FALSE(popup->onStage());
  EXPECT_THAT(opened, IsEmpty());
}

TEST_F(WaysTest, ClosingIsToldAndAShortcutIsNot) {
  int closed = 0;
  for (const bool shortcut : {false, true}) {
    const auto popup = PopupWindow::open(kPotion);
    popup->setCloseCallback({popup.get(), [&] { ++closed; }});
    if (shortcut) {
      popup->leaveFor(MODULE_LYH);
    } else {
      tap(*popup, "button_close");
    }
    EXPECT_FALSE(popup->onStage());
  }
  // Two popups have gone but one call is counted: button_close tells the callback, leaveFor() does
  // not.
  EXPECT_EQ(closed, 1);
  EXPECT_THAT(opened, ElementsAre(MODULE_LYH));
}

TEST_F(WaysTest, AMessageIsAsWideAsItsWordsAndFades) {
  const auto width = [](const std::string& text) {
    return QKUI::need(*createErrorDlg(text), "peiYangDi_img").contentSize().width;
  };
  EXPECT_GT(width("培养成功，全部属性提升"), width("失败"));
  const auto message = show(createErrorDlg("失败"));
  popAndFadeOutWidget(*message);
  stage.seconds(1.9);
  EXPECT_TRUE(message->onStage());
  stage.seconds(0.2);
  EXPECT_FALSE(message->onStage());
}

TEST_F(WaysTest, ARefusalOffersAWayOut) {
  GameRole::getRole().jinqian = 4321;
  dealErrorCode(303);
  EXPECT_TRUE(shown("4321"));
  EXPECT_TRUE(shown("金钱不足"));
  stage.seconds(2);
  dealErrorCode(306);
  EXPECT_FALSE(shown("仙玉不足"));
  // Held by a Ref, since onStage() is still asked after cancel has removed the question.
  const Ref<Node> question = shown(txt("txt_gold_not_enough"));
  ASSERT_TRUE(question);
  tap(scene(), "confirm_btn");
  EXPECT_THAT(opened, ElementsAre(MODULE_CC));
  EXPECT_TRUE(question->onStage());
  tap(scene(), "cancel_btn");
  EXPECT_FALSE(question->onStage());
  const size_t before = scene().children().size();
  dealErrorCode(987654);
  EXPECT_EQ(scene().children().size(), before);
}

TEST_F(WaysTest, SomeRefusalsNeedMoreThanTheirText) {
  const struct {
    int code;
    const char* tip;
  } cases[] = {{358, "灵力不足"},
               {513, "扫荡令不足"},
               {512, "体力不足"},
               {912, "该好友今日已助战"},
               {1314, "洞府已经积满，请先收取"}};
  for (const auto& [code, tip] : cases) {
    CCMessageBoxForErrno(code);
    EXPECT_TRUE(shown(tip)) << code;
    stage.seconds(2);
  }
  // The fixture has no handler for MODULE_GMTL. Code 514 has to open that module in place of
  // showing its text.
  client.scripts.kept<ModulesManager>().add(
      MODULE_GMTL, [this](const ModuleRequest&) { opened.push_back(MODULE_GMTL); });
  CCMessageBoxForErrno(514);
  EXPECT_THAT(opened, ElementsAre(MODULE_GMTL));
  EXPECT_FALSE(shown("体力不足，不能探索"));
}

TEST_F(WaysTest, SkillPointsAreOfferedAndRefusedForWantOfGold) {
  QKMessage& connection = QKMessage::sharedMessage();
  connection.setDialogs(std::make_unique<NetDialogs>());
  CCMessageBoxForErrno(509);
  tap(scene(), "button_sure");
  ASSERT_EQ(static_cast<FakeSocket&>(*client.platform.socket).sent.size(), 1u);
  // Plays the server's refusal of the request just sent: a head with msgret 306 and an empty body,
  // which has to raise the same question as dealErrorCode(306).
  PBMsgHead refused;
  refused.set_msgid(msgType_Income);
  refused.set_msgret(306);
  connection.decodeChar(refused.SerializeAsString(), "");
  EXPECT_TRUE(shown(txt("txt_gold_not_enough")));
  tap(scene(), "confirm_btn");
  EXPECT_THAT(opened, ElementsAre(MODULE_CC));
  // Confirming also closes the question here, whereas in the test of dealErrorCode() it stays
  // until cancelled.
  EXPECT_FALSE(shown(txt("txt_gold_not_enough")));
}

TEST_F(WaysTest, BattlePowerCountsForASecondAndCanBeginAnew) {
  const auto number = [&] { return textOf(scene(), "zhanLiZhi_AtlasLabel"); };
  playFightUpAni(1000, 1200);
  stage.seconds(0.3);
  // The number runs evenly over one second: 1000 + 200 * 0.3 = 1060. The second call starts that
  // second anew, so after 0.95 it shows 1200 - 200 * 0.95 = 1010, and at 1.15 it has stopped at
  // 1000.
  EXPECT_EQ(number(), "1060");
  playFightUpAni(1200, 1000);
  stage.seconds(0.95);
  EXPECT_EQ(number(), "1010");
  stage.seconds(0.2);
  EXPECT_EQ(number(), "1000");
  stage.seconds(0.2);  // fading
  const Ref<Node> popup = make<Node>();
  scene().addChild(popup, 1000000);
  playFightUpAni(1000, 1020);
  const Ref<Node> effect = scene().getChildByName("zhanDouLiTiSheng");
  // The call came while the last effect was fading, so it has to be opaque again, and above a
  // popup added with a z of 1000000.
  EXPECT_EQ(effect->opacity(), 255);
  EXPECT_GT(effect->localZ(), popup->localZ());
  stage.seconds(1.7);
  EXPECT_FALSE(effect->onStage());
}

}  // namespace
}  // namespace plorx
