/*
 * Builds a small stage and plays written roads on it through a Driver, checking both the clicks
 * that arrive and the exact complaints. The fixture's play() hands each step to playStep and turns
 * a ScriptError into its text, so an empty string means that the road ran to its end. The buttons
 * report through the shared field clicked, which holds the parent's name of the last one clicked.
 */
#include "drive/Driver.h"

#include <gtest/gtest.h>

#include "drive/Road.h"
#include "drive/Steps.h"
#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "support/Stage.h"

namespace plorx::drive {
namespace {

// A screen with a list of rows, a name field and a notice that comes up a little later.
struct DriverTest : testing::Test, Stage {
  DriverTest() {
    scene().setTag(7);
    const Ref<ListView> list = make<ListView>();
    list->setName("rows");
    list->setContentSize({200, 200});
    // Five rows of height 100 in a list of height 200: two fit, so row3 needs a drag first and
    // row4 starts out of sight.
    for (int i = 0; i < 5; ++i) {
      const Ref<Node> row = make<Node>();
      row->setName("row" + std::to_string(i));
      row->setContentSize({200, 100});
      row->addChild(button("buy", {100, 50}));
      list->addItem(row);
    }
    scene().addChild(list);
    const Ref<TextInput> field = make<TextInput>();
    field->setName("name");
    field->setContentSize({200, 40});
    field->setPosition(600, 300);
    scene().addChild(field);
  }
  Ref<Button> button(const std::string& name, Vec2 at) {
    const Ref<Button> made = make<Button>();
    made->setName(name);
    made->setContentSize({80, 40});
    made->setAnchor({0.5f, 0.5f});
    made->setPosition(at);
    // The handler holds a plain pointer, since a Ref to the button inside its own handler would
    // keep it alive for good. The parent's name tells apart buttons that are all called "buy".
    made->setClickHandler([this, made = made.get()] { clicked = made->parent()->name(); });
    return made;
  }
  // What the road complains of.
  std::string play(const std::string& road) {
    // Other exceptions pass through and fail the test.
    try {
      playRoad(road, "road",
               [this](const std::string& step, Words& words) { playStep(driver, step, words); });
    } catch (const ScriptError& error) {
      return error.what();
    }
    return "";
  }

  std::string clicked;
  Driver driver{director, [this] { frames(); }};
};

TEST_F(DriverTest, PlaysAsAPlayerWould) {
  scene().scheduleOnce(
      [this] {
        const Ref<Text> notice = make<Text>("Welcome, traveller");
        notice->setName("notice");
        notice->setPosition(500, 500);
        scene().addChild(notice);
      },
      4);
  EXPECT_EQ(play("scene 7\n"
                 "tap buy#2  # the second from the top\n"),
            "");
  EXPECT_EQ(clicked, "row1");
  // Tapping the field gives it the focus that typing needs. The notice reads "Welcome, traveller",
  // so expect is content with a part of the text.
  EXPECT_EQ(play("drag rows 0 150\nwait 2\ntap row3/buy\n"
                 "tap name\ntype Mulan\nexpect name Mulan\n"
                 "until notice\nexpect notice traveller\nkey back"),
            "");
  EXPECT_EQ(clicked, "row3");
}

TEST_F(DriverTest, SaysWhyAPlayerCannotReachANode) {
  const Ref<Button> hidden = button("secret", {600, 100}), off = button("off", {600, 160});
  hidden->setVisible(false);
  off->setEnabled(false);
  scene().addChild(hidden);
  scene().addChild(off);
  // Blank lines count, hence road:3 for the first case. With five rows, buy#6 is one too many.
  const std::pair<std::string, std::string> cases[] = {
      {"\n\ntap boss", "road:3: tap boss: is not there"},
      {"tap secret", "road:1: tap secret: is hidden"},
      {"tap off", "road:1: tap off: is disabled"},
      {"tap row4/buy", "road:1: tap row4/buy: is out of sight"},
      {"tap buy#6", "road:1: tap buy#6: is there fewer times"},
      {"expect name Mulan", "road:1: expect name Mulan: says ''"},
      {"type Mulan", "road:1: type Mulan: no field has the focus"},
      {"gone name 1", "road:1: gone name 1: is still there"},
      {"wait soon", "road:1: wait soon: 'soon' is no time"},
      {"until name 1 2", "road:1: until name 1 2: '2' is too much"},
      {"jump", "road:1: jump: no such step"},
  };
  for (const auto& [road, complaint] : cases) EXPECT_EQ(play(road), complaint);

  // Added last and as large as the world, the mask lies over row0's button, which is otherwise in
  // reach. It must follow the loop, whose cases expect other reasons.
  const Ref<Widget> mask = make<Widget>();
  mask->setName("mask");
  mask->setContentSize(kWorldSize);
  mask->setTouches(Widget::Touches::On);
  scene().addChild(mask);
  EXPECT_EQ(play("tap row0/buy"), "road:1: tap row0/buy: is covered by 'mask' (Widget)");
  // No refused tap may have reached a handler.
  EXPECT_EQ(clicked, "");
}

}  // namespace
}  // namespace plorx::drive
