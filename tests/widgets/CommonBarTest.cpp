/*
 * Shows a CommonBarLayer for a player with known amounts and reads back what its slots, notes and
 * buttons display. The tests change the fields of GameRole directly and then let time pass, since
 * the bar picks new values up by itself. Notes appear as the last child of the scene while a slot
 * is held, and fade after the release. The waiting times matter, as rising amounts are counted up
 * and fading notes stay for a while.
 */
#include "engine/art/Art.h"
#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "platform/Files.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "widgets/bar/CommonBarLayer.h"

namespace plorx {
namespace {

struct CommonBarTest : PlayerTest {
  CommonBarTest() : role(GameRole::getRole()) {
    Art::get().setFiles(client.platform.files.get());
    role.jinqian = 100;
    role.tili = 90;
    role.maxTili = 100;
    role.energy = 29;
    role.energyLimit = 30;
  }
  Ref<CommonBarLayer> show(Bar shown = Bar::City) {
    const Ref<CommonBarLayer> bar = CommonBarLayer::create(CommonBarLayer::STYLE_NORMAL, shown);
    stage.scene().addChild(bar);
    return bar;
  }
  static Text& amount(const Node& bar, int slot) {
    return QKUI::need<Text>(QKUI::need(bar, "img_f" + std::to_string(slot)), "Text");
  }
  // The lines of the note that is shown.
  std::string note() const {
    std::string lines;
    for (const char* line : {"Text_1", "Text_1_0", "Text_1_0_1", "Text_1_0_1_0"}) {
      // A new note is expected on top of everything else, so only the last child is looked at. The
      // scene must have at least one child when this is called.
      const Node* layer = stage.scene().children().back().get();
      if (!dynamic_cast<const DetailInfoLayer*>(layer)) return "";
      lines += QKUI::need<Text>(*layer, line).text() + "|";
    }
    return lines;
  }
  void hold(const Node& node) { stage.press(node.worldBox().center()); }
  void letGo() {
    // Released in the corner of the screen, away from the slot, which must end the hold just the
    // same.
    stage.release({0, 0});
    stage.frames();
  }

  GameRole& role;
};

TEST_F(CommonBarTest, ShowsTheCurrenciesOfItsScreen) {
  // Each digit stands for one frame from img_f1 to img_f4, with 1 for visible. The arena leaves
  // out the first.
  for (const auto& [shown, slots] : {std::pair{Bar::City, "1111"}, {Bar::Arena, "0111"}}) {
    const Ref<CommonBarLayer> bar = show(shown);
    std::string frames;
    for (const char* frame : {"img_f1", "img_f2", "img_f3", "img_f4"}) {
      frames += QKUI::need(*bar, frame).visible() ? "1" : "0";
    }
    EXPECT_EQ(frames, slots);
    bar->removeFromParent();
  }
}

TEST_F(CommonBarTest, CountsUpAndFallsAtOnce) {
  const Ref<CommonBarLayer> bar = show();
  role.jinqian = 118;
  stage.seconds(0.1);
  stage.seconds(0.15);
  // A quarter of a second after the change the number is still on its way from 100 to 118. Another
  // 0.3 seconds complete it, while the fall to 20 below is there after 0.15.
  const int halfway = std::stoi(amount(*bar, 1).text());
  EXPECT_GT(halfway, 100);
  EXPECT_LT(halfway, 118);
  stage.seconds(0.3);
  EXPECT_EQ(amount(*bar, 1).text(), "118");
  role.jinqian = 20;
  stage.seconds(0.15);
  EXPECT_EQ(amount(*bar, 1).text(), "20");
  role.jinqian = 1'234'567;
  stage.seconds(0.15);
  // Shown in units of ten thousand and cut, not rounded: 1234567 is 123.4567 units, which rounding
  // would turn into 123.5.
  EXPECT_EQ(amount(*bar, 1).text(), "123.4万");
}

TEST_F(CommonBarTest, TheStaminaTellsByItsColourHowFullItIs) {
  const Ref<CommonBarLayer> bar = show();
  const std::pair<int, Color> cases[] = {
      {50, Color::rgb(0xFFFFFF)}, {0, Color::rgb(0xFF0000)}, {100, Color::rgb(0xD1DD22)}};
  for (const auto& [points, color] : cases) {
    role.tili = points;
    // Long enough for a rising amount to be counted up to its end.
    stage.seconds(0.6);
    EXPECT_EQ(amount(*bar, 4).color(), color) << points;
  }
  auto& cap = QKUI::need<Text>(QKUI::need(*bar, "img_f4"), "Text_1");
  role.maxTili = 110;
  stage.seconds(0.2);
  EXPECT_EQ(cap.text(), "/110");
  role.maxTili = 90;
  stage.seconds(0.2);
  EXPECT_EQ(cap.text(), "/110") << "a lower one is not shown";
}

TEST_F(CommonBarTest, AHeldSlotTellsWhatItIsFor) {
  const Ref<CommonBarLayer> bar = show();
  const Node &stamina = QKUI::need(*bar, "img_f4"), &silver = QKUI::need(*bar, "img_f1");
  hold(stamina);
  // Ten points are missing from 100 at 6 minutes each, which makes 60 minutes or 01:00.
  EXPECT_EQ(note(), "当前体力： 90|恢复1点需要：6分钟|距离回满：01:00|今日已购买：0/0次|");
  letGo();
  stage.seconds(0.8);
  // The first note is still fading here. Its end must not take the new note along, which the 1.5
  // seconds of holding would reveal.
  hold(stamina);  // once more before it goes
  stage.seconds(1.5);
  EXPECT_NE(note(), "");
  letGo();
  hold(silver);
  EXPECT_EQ(note().substr(0, note().find('|')), "当前金钱：100");
  letGo();
  stage.seconds(1.1);
  EXPECT_EQ(note(), "");

  role.tili = 0;
  role.maxTili = 250;
  hold(stamina);
  // All 250 points at 6 minutes are 1500 minutes, and the hours run on past 24 instead of starting
  // again.
  EXPECT_NE(note().find("25:00"), std::string::npos) << "more than a day";

  letGo();
  bar->removeFromParent();  // the player goes back before the note has gone
  EXPECT_TRUE(stage.scene().children().empty());
}

TEST_F(CommonBarTest, FeaturesSayWhereTheyKeepTheirCurrencies) {
  int opened = 0;
  // The feature supplies a function for its count and not a fixed number, and the fourth slot of
  // this screen shows the 7 from it.
  CommonBar::getInstance().provide(BAR_LINGBAOLING, {.count = [] { return BarCount{7, 20}; },
                                                     .value = {},
                                                     .purchases = {},
                                                     .open = [&](CommonBarLayer&) { ++opened; }});
  const Ref<CommonBarLayer> bar = show(Bar::Cave);
  EXPECT_EQ(amount(*bar, 4).text(), "7");
  // This mark lies inside the button that would call open(). It takes the press for itself, so a
  // note appears and the button stays unpressed.
  Node& how = QKUI::need(QKUI::need(*bar, "btn_4"), "Text_1");
  hold(how);
  EXPECT_EQ(note().substr(0, note().find('|')), "获取途径：");
  letGo();
  EXPECT_EQ(opened, 0) << "the mark has a press of its own";

  int left = 0;
  bar->setQuitBtnCallback([&] { ++left; });
  // Two taps before a frame runs must leave the screen only once.
  stage.tap(bar->getQuitButton());
  stage.tap(bar->getQuitButton());
  stage.frames(2);
  EXPECT_EQ(left, 1);
}

}  // namespace
}  // namespace plorx
