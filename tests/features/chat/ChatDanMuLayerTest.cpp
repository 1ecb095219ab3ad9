/*
 * Drives the layer of flying chat lines with world chat answers and looks at which lines hang in
 * its lanes. say() puts lines into ChatScriptData, whose queue the layer empties as time passes.
 * The player is author 1 and the other lines come from author 2, which is how the tests tell his
 * own words from a crowd's.
 */
#include "features/chat/ChatDanMuLayer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/scene/Director.h"
#include "msgchat.pb.h"
#include "player/GameRole.h"
#include "support/ToolkitStage.h"
#include "ui/QKUI.h"

namespace plorx {
namespace {

struct ChatDanMuLayerTest : testing::Test, ToolkitStage {
  ChatDanMuLayerTest() {
    GameRole::getRole().gid = 1;
    ChatDanMuLayer::create();
  }

  // The clocks and the stage move on together in small steps, so that neither runs far ahead of
  // the other. Rounding can add a step: pass(1) takes eleven, as ten subtractions of 0.1 leave a
  // tiny rest above zero.
  void pass(double seconds) {
    constexpr double kStep = 0.1;
    for (; seconds > 0; seconds -= kStep) {
      clocks.advance(kStep);
      stage.seconds(kStep);
    }
  }

  static void say(ChatScriptData::Display display, int author, const std::string& words,
                  int lines = 1) {
    MsgAnsChat answer;
    answer.set_opt(ChatScriptData::TYPE_loadWorldChat);
    for (int i = 0; i < lines; ++i) {
      MsgCtTextUnit& line = *answer.mutable_text_list()->add_text_info();
      line.set_msg_type(display);
      line.set_author_gid(author);
      line.set_content(words);
    }
    ChatScriptData::getInstance().setAnsMsg(answer);
  }

  // Lanes are found by the given name and their lines live in the overlay, not in the running
  // scene. The result lists the text label of each line.
  static std::vector<View> flying(const char* lanes) {
    std::vector<View> lines;
    for (const View& lane : View(Director::get().overlay()).all(lanes)) {
      for (const Ref<Node>& line : lane->children()) lines.push_back(View(*line)["label_content"]);
    }
    return lines;
  }
};

TEST_F(ChatDanMuLayerTest, WhatThePlayerSaysFliesAtOnceAndABusyChatIsNeverFarBehind) {
  say(ChatScriptData::SCROLLING, 2, std::string(40, 'w'), 60);
  pass(1);
  say(ChatScriptData::SCROLLING, 1, "mine");
  pass(0.3);
  // No author name is set, so the text begins with the colon. Sixty lines were queued earlier, yet
  // this one has to be out within about 0.3 seconds.
  EXPECT_TRUE(std::ranges::any_of(flying("node_roll_place_"),
                                  [](const View& line) { return line.text() == "：mine"; }));
  pass(9);
  EXPECT_TRUE(ChatScriptData::getInstance().getDanMuQueue().empty());
}

TEST_F(ChatDanMuLayerTest, LinesWaitBehindAQuestion) {
  say(ChatScriptData::SCROLLING, 2, "hello");
  const Ref<Node> question = QKUI::getUI("1commonresource/common_dialog");
  Director::get().runningScene()->addChild(question);
  pass(2);
  EXPECT_TRUE(flying("node_roll_place_").empty());
  question->removeFromParent();
  pass(0.5);
  EXPECT_EQ(flying("node_roll_place_").size(), 1u);
}

TEST_F(ChatDanMuLayerTest, ALineFliesAsLongWhenAFastBattleEndsMeanwhile) {
  // A line flies for about 5 seconds of unscaled time: it is there after 4.7 and gone after 5.3.
  // If the battle's speed counted, the first 2 seconds would already use up 2 * 2.5 = 5.
  stage.director.setTimeScale(2.5);
  say(ChatScriptData::SCROLLING, 2, "hello");
  pass(2);
  stage.director.setTimeScale(1);
  pass(2.7);
  EXPECT_EQ(flying("node_roll_place_").size(), 1u);
  pass(0.6);
  EXPECT_TRUE(flying("node_roll_place_").empty());
}

TEST_F(ChatDanMuLayerTest, LinesThatStandDoNotCoverOneAnother) {
  const float letter = static_cast<float>(ChatScriptData::getInstance().getDanMuFontSize().size);
  for (const int flyingBefore : {0, 25}) {
    say(ChatScriptData::SCROLLING, 2, std::string(40, 'w'), flyingBefore);
    say(ChatScriptData::TOP, 2, "one", 8);
    // Lines need not appear at once, so this waits for all eight, but gives up after 100 steps
    // instead of hanging.
    for (int i = 0; i < 100 && flying("node_top_place_").size() < 8; ++i) pass(0.1);
    std::vector<float> rows;
    for (const View& line : flying("node_top_place_")) rows.push_back(line->worldBox().center().y);
    ASSERT_EQ(rows.size(), 8u);
    std::ranges::sort(rows);
    for (size_t i = 1; i < rows.size(); ++i) EXPECT_GE(rows[i] - rows[i - 1], letter);
    // Gives the lines of this round time to leave before the next round counts its own.
    pass(10);
  }
}

}  // namespace
}  // namespace plorx
