/*
 * Tries out the two ways in which a road test finds fault. Small layouts are built onto a stage
 * and searched for visible blemishes, with cases that must be named and near misses that must not.
 * A Play is then driven into a request left waiting and into an error thrown by a timer, and both
 * must come out as a ScriptError.
 */
#include "drive/Checks.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Road.h"
#include "engine/art/Art.h"
#include "engine/layout/LayoutBuilder.h"
#include "engine/layout/LayoutFile.h"
#include "engine/layout/LayoutLoader.h"
#include "engine/scene/Scheduler.h"
#include "support/ToolkitStage.h"

namespace plorx::drive {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

struct ChecksTest : testing::Test, ToolkitStage {
  // Of a screen with these elements.
  std::string blemishesOf(const std::string& elements) {
    const auto screen = make<Node>();
    Art& art = Art::get();
    const LayoutFile file("<layout size='screen'>" + elements + "</layout>", "screen", art.theme());
    LayoutBuilder(LayoutLoader::get(), file).buildInto(*screen);
    // The screen of the previous case has to go first, or its blemishes would be counted again.
    stage.scene().removeAllChildren();
    stage.scene().addChild(screen);
    std::string all;
    // Two exemptions apply to all cases: what lies under a node called 'excused', and texts that
    // fit the typed pattern, where the name put in for %s may contain anything.
    for (const std::string& line :
         findBlemishes(stage.director, {.places = {"excused"}, .typed = {"甲%s乙"}})) {
      // One line for each blemish; the result is empty when there is none.
      all += (all.empty() ? "" : "\n") + line;
    }
    return all;
  }
};

TEST_F(ChecksTest, NamesWhatAPlayerWouldFrownAt) {
  const std::pair<std::string, std::string> cases[] = {
      {"<text name='a' text='txt_lost'/>", "'a' (Text) \"txt_lost\" shows a text's name"},
      {"<text text='还剩%02d秒'/>", "shows a placeholder"},
      {"<text at='e 30 0' text='一二三四'/>", "leaves the screen"},
      {"<panel name='p' size='80 40' skin='row'/><text text='一二三四五六七'/>", "leaves 'p'"},
      {"<list name='l' size='80 300'><text text='一二三四五六七'/></list>", "is cut off by 'l'"},
      {"<text size='60 30' text='一二三四五六七八九十'/>", "was shrunk to 12"},
      {"<text name='a' text='一二三'/><text at='c 30 6' text='四五六'/>", "overlaps 'a'"},
      {"<button name='b' at='e 200 0'/>", "'b' (Button) is off the screen"},
  };
  for (const auto& [elements, blemish] : cases) {
    // Looks only for a part of the result, since one layout may have further blemishes.
    EXPECT_THAT(blemishesOf(elements), HasSubstr(blemish)) << elements;
  }
}

TEST_F(ChecksTest, LeavesAloneWhatLooksRight) {
  // Each comes close to a blemish. A percent sign before a blank or a full stop is no placeholder;
  // equal texts may lie on one another; lines of size 22 set 22 apart do not overlap; wide boxes
  // may overlap while their letters keep to opposite ends; a panel may cover a text; and a list
  // may hold more than it shows.
  for (const char* elements : {
           "<text text='加成 50% 或 5%。'/>",
           "<text text='来自甲%s乙的信'/>",
           "<node name='excused'><text text='txt_lost'/></node>",
           "<text text='推荐'/><text color='FFFFFF' text='推荐'/>",
           "<text font='12' text='小字'/>",
           "<text at='c 0 11' font='22' text='一二三'/><text at='c 0 -11' font='22' text='四五'/>",
           "<text size='400 40' align='w' text='左'/><text size='400 40' align='e' text='右'/>",
           "<text text='下面'/><panel size='200 80' skin='dialog'/><text text='上面'/>",
           "<text text='下面'/><text hidden='1' text='藏着'/>",
           "<list size='300 100' at='s'><panel size='300 400'/><button/></list>",
       }) {
    EXPECT_EQ(blemishesOf(elements), "") << elements;
  }
}

TEST(PlayTest, ARoadFailsOnAnErrorAndOnARequestThatStillWaits) {
  Play play({.source = PLORX_SOURCE_DIR, .pictures = false});
  EXPECT_THAT(
      [&] {
        // The refused request ends in an error dialog and is over once that is closed. The ignored
        // one gets no answer, so the road fails only when its end is reached.
        play.play(
            "refuse 7001 9\nuntil errorcode 40\ntap btn_ok\nignore 7001\n"
            "tap background",
            "road");
      },
      ThrowsMessage<ScriptError>(HasSubstr("at its end: the client waits for answer 7001")));
  // Kept in a variable so that it lives through the wait below; its interval of 1 falls within the
  // 2 seconds.
  const Timer faulty(1, [](double) { throw ScriptError("out of order"); });
  EXPECT_THAT([&] { play.play("wait 2", "road"); },
              ThrowsMessage<ScriptError>(HasSubstr("out of order")));
}

}  // namespace
}  // namespace plorx::drive
