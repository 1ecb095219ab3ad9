/*
 * Follows windows from opening to their end and checks what remains of them: handlers, timers,
 * listeners and the nodes themselves. Box makes the protected calls of Window reachable and counts
 * how often it was closed. A View turns false once its node is gone, which is how the tests notice
 * that a screen is kept alive by mistake. Clicks wait for the next frame, so the frames run
 * between a tap and an expectation matter.
 */
#include "ui/Window.h"

#include <gtest/gtest.h>

#include "engine/controls/Image.h"
#include "support/ToolkitStage.h"
#include "tables/ServerClock.h"
#include "ui/ReturnKeys.h"

namespace plorx {
namespace {

struct Box : Window {
  Box() : Window("1commonresource/common_dialog") {}
  using Window::bindClose;
  using Window::on;
  void onClose() override { ++closings; }
  int closings = 0;
};

struct WindowTest : testing::Test, ToolkitStage {
  WindowTest() { ReturnKeys::getInstance(); }
  // The scene holds the window, and the caller gets a bare reference. A test that looks at the
  // window after closing it has to keep a Ref of its own.
  Box& open() {
    const auto box = make<Box>();
    stage.scene().addChild(box);
    return *box;
  }
  void tap(const View& view) {
    clocks.advance(1);
    stage.tap(view.node());
    stage.frames();
  }
};

TEST_F(WindowTest, ButtonAndBackKeyInOneFrameCloseOnce) {
  const Ref<Box> box = &open();
  box->bindClose("cancel_btn", "关闭");
  // Both inputs arrive before a frame has run, so two requests to close are under way for the same
  // window.
  stage.tap(box->ui["cancel_btn"].node());
  stage.back();
  stage.frames(2);
  EXPECT_EQ(box->closings, 1);
  EXPECT_EQ(box->parent(), nullptr);
}

TEST_F(WindowTest, AClickOnAListsRowEndsWithItsWindow) {
  Box& box = open();
  const Ref<Node> list = make<Node>();
  box.addChild(list);
  bool heard = false;
  // The listener is tied to the list and not to the window itself. Closing the window must end it
  // all the same, though the click has already been made.
  View(box.ui["confirm_btn"].node(), *list).bindBTN("a", [&] { heard = true; });
  stage.tap(box.ui["confirm_btn"].node());
  ASSERT_FALSE(heard) << "a click is handled in the next frame";
  box.close();
  stage.frames(2);
  EXPECT_FALSE(heard);
}

TEST_F(WindowTest, AControlThatIsBoundAgainServesItsNewListener) {
  Box& box = open();
  std::string heard;
  // The Ref to the second node is a temporary and ends with this statement. What remains of the
  // old binding must neither answer the tap nor stop the new one from doing so.
  View(box.ui["confirm_btn"].node(), *make<Node>()).bindBTN("a", [&] { heard += "old"; });
  stage.frames();
  box.ui["confirm_btn"].bindBTN("b", [&] { heard += "new"; });
  tap(box.ui["confirm_btn"]);
  EXPECT_EQ(heard, "new");
}

TEST_F(WindowTest, AHandlerThatHoldsItsOwnScreenDoesNotKeepIt) {
  const std::function<void(Box&)> ends[] = {
      [](Box& box) { box.close(); }, [&](Box&) { stage.director.replaceScene(make<Scene>()); }};
  for (const auto& end : ends) {
    Box& box = open();
    const View ui = box.ui;
    // The window owns the button, the button its handler, and the handler the window again.
    // Counting references alone would never free this ring, so the end of the window has to break
    // it.
    ui["confirm_btn"].bindBTN("ok", [kept = Ref<Node>(&box)] {});
    box.on("news", [] { ADD_FAILURE(); });
    end(box);
    // Sent before any frame runs: the listener must already be silent when the window ends, not
    // just when it is destroyed.
    dispatchEvent("news");
    stage.frames();
    EXPECT_FALSE(ui);
    ui["Content_Txt"].setText("a view of what is gone does nothing");
  }
}

// Runs each of the six ways to store a handler against each of the four ways a page can end, 24
// pairs in all. The page sits inside a host window, so it also has to go when only the host is
// closed.
TEST_F(WindowTest, NoKindOfHandlerKeepsAScreenOrItsPage) {
  using Hold = std::function<void(Box&, View::Call)>;
  const Hold holds[] = {
      [](Box& box, View::Call call) { box.ui["confirm_btn"].bindBTN("ok", call); },
      [](Box& box, View::Call call) { box.ui["confirm_btn"].as<Widget>().setClickHandler(call); },
      [](Box& box, View::Call call) { box.ui["cancel_btn"].bindHold(call, {}); },
      [](Box& box, View::Call call) { box.ui["Content_Txt"].every("tick", 1, call); },
      [](Box& box, View::Call call) { box.ui.onFrameEvent("end", call); },
      [](Box& box, View::Call call) { box.on("news", call); }};
  const std::function<void(Box & host, Box & page)> ends[] = {
      [](Box&, Box& page) { page.close(); }, [](Box& host, Box&) { host.close(); },
      [&](Box&, Box&) { stage.director.replaceScene(make<Scene>()); },
      [&](Box&, Box& page) {
        // Once detached, the page is no longer among the nodes of the scene that is replaced next,
        // yet it must be freed as well.
        page.removeFromParent();
        stage.director.replaceScene(make<Scene>());
      }};
  for (size_t hold = 0; hold < std::size(holds); ++hold) {
    for (size_t end = 0; end < std::size(ends); ++end) {
      Box &host = open(), &page = *make<Box>();
      host.addChild(&page);
      const View ui = page.ui;
      holds[hold](page, [kept = Ref<Node>(&page)] {});
      ends[end](host, page);
      stage.frames(4);
      EXPECT_FALSE(ui) << "handler " << hold << ", end " << end;
    }
  }
}

TEST_F(WindowTest, AConstructorThatFailsLeavesNothingBehind) {
  struct Broken : Node {
    explicit Broken(Node* parent) {
      const Ref<Node> self(this);
      // In the second case the scene already holds the node when the constructor throws, and its
      // entry must be gone afterwards.
      if (parent) parent->addChild(self);
      throw ScriptError("no such layout");
    }
  };
  EXPECT_THROW(make<Broken>(nullptr), ScriptError);
  EXPECT_THROW(make<Broken>(&stage.scene()), ScriptError);
  stage.frames();
  EXPECT_TRUE(stage.scene().children().empty());
}

TEST_F(WindowTest, APlaceShowsOnlyWhatItWasGivenLast) {
  const View place = open().ui["Content_Txt"];
  place.put(make<Image>());
  Image& image = place.put(make<Image>());
  EXPECT_EQ(place->children().size(), 1u);
  EXPECT_EQ(image.worldBox().center(), place->worldBox().center());
  View(image).setPicture("img_ty_VIP1.png");
  EXPECT_TRUE(image.picture());
  // A name that has no picture clears the old one instead of leaving it in place.
  View(image).setPicture("nobody/has/this.xyz");
  EXPECT_FALSE(image.picture());

  // Each call returns the view, so calls can be chained, and each replaces what the one before had
  // put there. Plain text also removes the child that the rich text had added.
  place.clear().setRichText("<size=20,content=one>").setRichText("<size=20,content=two>");
  EXPECT_EQ(place->children().size(), 1u);
  EXPECT_EQ(place.setText(12).text(), "12");
  EXPECT_TRUE(place->children().empty());
}

TEST_F(WindowTest, ACountdownGoesOnWhenItsPageComesBack) {
  const Ref<Box> page = &open();
  const View label = page->ui["Content_Txt"];
  int ended = 0;
  // The end is a point in time and not a number of ticks. After 30 seconds off the screen the
  // label shows 90 - 30 = 60 left, and far past the end it stays at zero and reports only once in
  // three frames.
  label.countdown(ServerClock::getInstance().getNowTime() + 90, [&] { ++ended; });
  EXPECT_EQ(label.text(), "00:01:30");
  page->removeFromParent();
  clocks.advance(30);
  stage.frames();
  stage.scene().addChild(page);
  stage.frames();
  EXPECT_EQ(label.text(), "00:01:00");
  clocks.advance(500);
  stage.frames(3);
  EXPECT_EQ(label.text(), "00:00:00");
  EXPECT_EQ(ended, 1);
}

}  // namespace
}  // namespace plorx
