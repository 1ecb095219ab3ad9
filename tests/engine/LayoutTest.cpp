/*
 * Builds layouts from XML held in memory and checks where nodes land, what their texts say, how
 * mistakes are reported, how touches fall and how timelines play. The fixture is itself the file
 * source: put() stores a text under res/layout, and load() rewrites the name "screen", clears the
 * loader and builds it. Loader and art are reached through get(), so the constructor hands them
 * the files and texts of the running test. The timeline tests load one layout, put its root on the
 * stage and drive it by director steps counted in frames.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/controls/Button.h"
#include "engine/controls/ListView.h"
#include "engine/controls/Text.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/layout/Timeline.h"
#include "engine/layout/TimelineData.h"
#include "support/Stage.h"

namespace plorx {
namespace {

class LayoutTest : public testing::Test, protected FileSource {
 protected:
  LayoutTest() {
    // A button that states no size or font takes 100 x 40 and 22 from here, and the boxes expected
    // below rest on these numbers.
    m_files["res/layout/theme.xml"] =
        R"(<theme><skin id="button" size="100 40" font="22"/><skin id="panel" size="9 9"/></theme>)";
    Art::get().setFiles(this);
    // Names other than txt_ok have no text, which the txt_no case among the mistakes relies on.
    layouts().setTexts([](std::string_view name) -> std::optional<std::string> {
      if (name == "txt_ok") return "OK";
      return {};
    });
  }
  LayoutLoader& layouts() { return LayoutLoader::get(); }
  void put(const std::string& name, const std::string& xml) {
    m_files["res/layout/" + name + ".xml"] = xml;
  }
  Ref<Node> load(const std::string& xml) {
    put("screen", xml);
    // The same name gets a new text with each load, so whatever the loader keeps of the former one
    // has to go before it builds.
    layouts().clear();
    return layouts().build("screen");
  }
  // Gives the message of a ScriptError, or an empty string when the layout builds. The messages
  // looked for are not empty, so a layout that loads in spite of its mistake fails the check.
  // Other exceptions pass through.
  std::string errorOf(const std::string& xml) {
    try {
      load(xml);
    } catch (const ScriptError& error) {
      return error.what();
    }
    return "";
  }

  Stage stage;

 private:
  std::string fullPath(std::string_view name) const override {
    return m_files.contains(name) ? std::string(name) : "";
  }
  std::optional<std::string> read(std::string_view name) const override {
    const auto file = m_files.find(name);
    if (file == m_files.end()) return {};
    return file->second;
  }
  // The transparent comparison std::less<> lets contains() and find() take a string_view without
  // making a string first.
  std::map<std::string, std::string, std::less<>> m_files;
};

TEST_F(LayoutTest, PlacesByPointsEdgesAndRows) {
  // The boxes are in the root's coordinates with y upwards. An edge letter places the element
  // against that edge and the two numbers then shift it: "e -10 5" with 50 x 20 gives x = 400 - 10
  // - 50 = 340 and y = 100 - 10 + 5 = 95.
  const auto root = load(R"(<layout size="400 200">
    <node name="at" at="30 40"/>
    <panel name="right" at="e -10 5" size="50 20"/>
    <input name="field" at="n" size="80 30"/>
    <row at="s 0 10" gap="20">
      <button name="a"/>
      <button name="b" at="c 0 3"/>
    </row>
    <column at="nw" size="10 90"><panel name="c" size="10 10"/><panel name="d" size="10 10"/></column>
    <grid at="ne" cols="2" gap="2 4"><repeat n="3"><panel name="cell{i}" size="10 10"/></repeat></grid>
  </layout>)");
  const auto box = [&](const char* name) { return root->getChildByName(name)->getBoundingBox(); };
  EXPECT_EQ(box("at"), (Rect{30, 40, 0, 0}));
  EXPECT_EQ(box("right"), (Rect{340, 95, 50, 20}));
  EXPECT_EQ(box("field"), (Rect{160, 170, 80, 30}));
  // The row is as wide as its buttons and the gap, 100 + 20 + 100 = 220, so centred it begins at
  // (400 - 220) / 2 = 90. The second button follows at 90 + 100 + 20 = 210, and its own "c 0 3"
  // lifts it from 10 to 13.
  EXPECT_EQ(box("a"), (Rect{90, 10, 100, 40}));
  EXPECT_EQ(box("b"), (Rect{210, 13, 100, 40}));
  // The column has a height of 90 but no gap, so its two panels go to its ends: 190 at the top and
  // 200 - 90 = 110 at the bottom.
  EXPECT_EQ(box("c"), (Rect{0, 190, 10, 10}));
  EXPECT_EQ(box("d"), (Rect{0, 110, 10, 10}));
  // Two columns and a gap make 10 + 2 + 10 = 22, so the grid begins at 400 - 22 = 378. The third
  // cell wraps to the next line, at 190 - 4 - 10 = 176.
  EXPECT_EQ(box("cell1"), (Rect{378, 190, 10, 10}));
  EXPECT_EQ(box("cell2"), (Rect{390, 190, 10, 10}));
  EXPECT_EQ(box("cell3"), (Rect{378, 176, 10, 10}));
}

TEST_F(LayoutTest, TextsComeByNameInTheLookOfWhatTheyStandOn) {
  const auto root = load(R"(<layout><button name="go"><text name="caption" t="txt_ok"/></button>
    <text name="small" text="x" font="14"/></layout>)");
  const auto* caption = root->getChildByName("go")->getChildByName<Text>("caption");
  EXPECT_EQ(caption->text(), "OK");
  EXPECT_EQ(caption->style().size, 22);
  // Without a place of its own the caption stands in the middle of the 100 x 40 button.
  EXPECT_EQ(caption->position(), (Vec2{50, 20}));
  EXPECT_EQ(root->getChildByName<Text>("small")->style().size, 14);
}

TEST_F(LayoutTest, ATextGrowsAwayFromItsEdge) {
  const auto root = load(R"(<layout size="400 200"><text name="w" at="w 10 0"/>
    <text name="e" at="e -10 0"/><text name="c"/><text name="p" at="50 20" align="e"/></layout>)");
  const auto box = [&](const char* name) {
    auto* text = root->getChildByName<Text>(name);
    // The texts are empty when the layout is built and get their width only here, so this shows
    // which side stays fixed while the box grows: the left at 10, the right at 400 - 10 = 390, the
    // middle at 200. For "p" it is align, not the place, that makes 50 the right end.
    text->setText("成员");
    return text->getBoundingBox();
  };
  EXPECT_FLOAT_EQ(box("w").x, 10);
  EXPECT_FLOAT_EQ(box("e").maxX(), 390);
  EXPECT_FLOAT_EQ(box("c").center().x, 200);
  EXPECT_FLOAT_EQ(box("p").maxX(), 50);
}

TEST_F(LayoutTest, MistakesAreToldWithFileAndLine) {
  // Nesting of this depth has to end in an error with a line and not in an exhausted stack. The
  // string must outlive the cases, which hold a bare pointer into it.
  std::string deep = "<layout>";
  for (int i = 0; i < 100'000; ++i) deep += "<node>";
  for (int i = 0; i < 100'000; ++i) deep += "</node>";
  deep += "</layout>";
  const std::pair<const char*, const char*> cases[] = {
      {"<layout>\n<button colour='1'/></layout>",
       "screen.xml:2: <button> has no attribute 'colour'"},
      {"<layout>\n\n<knob/></layout>", "screen.xml:3: <knob> is no element of a layout"},
      {"<layout><text t='txt_no'/></layout>", "screen.xml:1: no text 'txt_no'"},
      {"<layout>\n<include src='gone'/></layout>",
       "screen.xml:2: there is no layout res/layout/gone.xml"},
      {"<layout>\n<include src='screen'/></layout>", "screen.xml:2: 'screen' holds itself"},
      {"<layout><image src='no.png'/></layout>", "screen.xml:1: no picture 'no.png'"},
      {"<layout><node at='x 1 2'/></layout>", "screen.xml:1: <node> 'x' is no edge"},
      {"<layout>\n<timeline>\n<keys prop='sise' v='0:1'/></timeline></layout>",
       "screen.xml:3: <keys> has an unknown prop 'sise'"},
      {"<layout><node>\n<timeline/></node></layout>", "screen.xml:2: <timeline> belongs directly"},
      {"<layout>\n<text font='1e8' size='9 9'/></layout>",
       "screen.xml:2: <text> 100000000 is not between 1 and 200"},
      {"<layout><panel size='9 1e8'/></layout>", "screen.xml:1: <panel> 100000000 is not between"},
      {"<layout><panel size='9 nan'/></layout>", "screen.xml:1: <panel> nan is not between"},
      {"<layout><panel size='9 x'/></layout>", "screen.xml:1: <panel> 'x' is no number"},
      {deep.c_str(), "screen.xml:1: nested too deeply"},
      {"<layout>\n<node", "screen.xml:2: "}};
  for (const auto& [xml, message] : cases) {
    // The expected texts are beginnings or parts of messages. For the element that is cut off,
    // only file and line are compared.
    EXPECT_THAT(errorOf(xml), testing::HasSubstr(message)) << xml;
  }
}

TEST_F(LayoutTest, AnExistingNodeBecomesTheRootAndTakesEveryTouch) {
  put("dialog", R"(<layout size="screen" block="1" dim="1"><button name="ok"/></layout>)");
  int below = 0, clicks = 0;
  // This button covers the whole world and is added first, so it lies under the dialog and would
  // count a touch that the dialog lets through.
  const auto under = make<Button>();
  under->setContentSize(kWorldSize);
  under->setAnchor({0, 0});
  under->setClickHandler([&] { ++below; });
  const auto screen = make<Layer>();
  layouts().buildInto(*screen, "dialog");
  stage.scene().addChild(under);
  stage.scene().addChild(screen);
  screen->getChildByName<Button>("ok")->setClickHandler([&] { ++clicks; });
  // The first tap meets no control and has to be stopped by block="1". The second hits the button,
  // which stands in the middle of the 1136 x 640 world.
  stage.tap(Vec2{10, 10});
  stage.tap(Vec2{568, 320});
  EXPECT_EQ(below, 0);
  EXPECT_EQ(clicks, 1);
}

TEST_F(LayoutTest, ADragThatBeginsOnARowsButtonScrollsAndDoesNotClick) {
  const auto root = load(R"(<layout size="400 300"><list name="rows" size="400 300" gap="5">
    <repeat n="9"><panel size="400 100"><button name="go"/></panel></repeat></list></layout>)");
  stage.scene().addChild(root);
  auto* list = root->getChildByName<ListView>("rows");
  auto* button = list->item(1)->getChildByName<Button>("go");
  int clicks = 0;
  button->setClickHandler([&] { ++clicks; });
  const float before = list->offset().y;
  stage.drag(button->worldBox().center(), {0, 60});
  EXPECT_EQ(clicks, 0);
  // Less than the full 60 points is asked for, because part of the drag goes by before the list
  // follows.
  EXPECT_GT(list->offset().y, before + 30);
  // The list coasts after the drag, and a tap on a moving list merely stops it. So it comes to
  // rest first, then goes to the top where the second row is in sight.
  stage.seconds(2);
  list->jumpToTop();
  stage.tap(*button);
  EXPECT_EQ(clicks, 1);
}

// --- timelines ---

class TimelineTest : public LayoutTest {
 protected:
  TimelineTest() {
    root = load(R"(<layout><node name="ring"/><timeline frames="20" fps="30">
      <keys node="ring" prop="x" v="0:0 10:100"/>
      <part name="back" from="10" to="20"/>
      <event at="0" name="begin"/><event at="10" name="hit"/><event at="20" name="end"/>
    </timeline></layout>)");
    stage.scene().addChild(root);
    timeline = make<Timeline>(layouts().timeline("screen"));
    timeline->setEventHandler([this](const std::string& name, int frame) {
      heard += name + std::to_string(frame) + " ";
    });
    root->runAction(timeline);
  }
  // Makes one step of this many frames at the layout's 30 per second: run(5) is a single step of
  // 1/6 s, not five small ones.
  void run(int frames) { stage.director.step(frames / 30.0); }

  Ref<Node> root;
  Ref<Timeline> timeline;
  std::string heard;
};

TEST_F(TimelineTest, ASingleRunHoldsItsLastFrame) {
  // Frame 5 lies halfway between the keys 0:0 and 10:100, hence x = 50. The event on the starting
  // frame is heard too.
  run(5);
  EXPECT_FLOAT_EQ(root->getChildByName("ring")->position().x, 50);
  EXPECT_EQ(heard, "begin0 ");
  run(100);
  run(100);
  EXPECT_EQ(heard, "begin0 hit10 end20 ");
  EXPECT_FLOAT_EQ(root->getChildByName("ring")->position().x, 100);
  heard.clear();
  // The part begins on frame 10, so the event there is heard again, while the one on frame 0 lies
  // outside.
  timeline->play("back");
  run(30);
  EXPECT_EQ(heard, "hit10 end20 ");
}

TEST_F(TimelineTest, ALongStepOverALoopsEndHearsBothPasses) {
  timeline->play(5, 20, true);
  // From frame 5 the step reaches 22, past the end at 20. The loop is 15 frames long, so it goes
  // on at 22 - 15 = 7. The next 4 frames lead to 11 and pass the event on 10 a second time.
  run(17);
  EXPECT_EQ(heard, "hit10 end20 ");
  EXPECT_FLOAT_EQ(timeline->frame(), 7);
  run(4);
  EXPECT_EQ(heard, "hit10 end20 hit10 ");
}

TEST_F(TimelineTest, NothingIsHeardAfterAnEventHasRemovedTheNode) {
  timeline->setEventHandler([this](const std::string& name, int) {
    heard += name;
    root->removeFromParent();
  });
  // The step would pass the events on 0, 10 and 20, but the first removes the node. The fixture's
  // own reference keeps the node alive meanwhile.
  run(30);
  EXPECT_EQ(heard, "begin");
}

}  // namespace
}  // namespace plorx
