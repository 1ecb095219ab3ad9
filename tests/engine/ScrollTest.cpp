/*
 * Drives scroll views, lists, page views and cell tables with simulated touches, wheel turns and
 * frames, and reads back offsets, clicks and visible cells. The fixture is also the stage, so
 * tests call its gestures directly, and show() puts a view of 200 x 300 at (100, 100). Content is
 * measured from its bottom: the offset at the top is view height minus content height, for example
 * 300 - 1000 = -700, and 0 shows the end. Scrolling down therefore raises y. A gesture can leave a
 * view coasting, so tests let time pass or jump to the top before they go on.
 */
#include <gmock/gmock.h>

#include "engine/controls/CellTable.h"
#include "engine/controls/ListView.h"
#include "engine/controls/PageView.h"
#include "support/Allocations.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using testing::ElementsAre;

constexpr Size kView{200, 300};

struct ScrollTest : testing::Test, Stage {
  // At (100, 100) on the stage.
  template <class View>
  Ref<View> show() {
    Ref<View> view = make<View>();
    view->setContentSize(kView);
    view->setPosition(100, 100);
    scene().addChild(view);
    return view;
  }
  static Ref<Widget> box(Size size) {
    Ref<Widget> box = make<Widget>();
    box->setContentSize(size);
    return box;
  }
  // The middle of a shown view on the stage: 100 + 200 / 2 and 100 + 300 / 2.
  static constexpr Vec2 kMiddle{200, 250};
};

TEST_F(ScrollTest, BeginsAtTheTopAndKeepsItsDistanceFromIt) {
  const Ref<ScrollView> view = show<ScrollView>();
  view->setInnerSize({50, 50});
  // Content smaller than the view is widened to the view's size.
  EXPECT_EQ(view->inner().contentSize(), kView);
  view->setInnerSize({200, 1000});
  EXPECT_EQ(view->offset(), (Vec2{0, -700}));
  // This is 100 below the top at -700. With a height of 1500 the top is at -1200, so the same
  // distance gives -1100. With 320 the top is at -20 and the distance would lead to 80, past the
  // end, so the offset stops at 0.
  view->setOffset({0, -600});
  view->setInnerSize({200, 1500});
  EXPECT_EQ(view->offset(), (Vec2{0, -1100}));
  view->setInnerSize({200, 320});
  EXPECT_EQ(view->offset(), (Vec2{0, 0})) << "a shorter content ends with the view";
}

TEST_F(ScrollTest, APressOnAControlThatMovesBecomesAScroll) {
  const Ref<ScrollView> view = show<ScrollView>();
  view->setInnerSize({200, 1000});
  const Ref<Widget> button = box({200, 1000});
  button->setTouches(Widget::Touches::On);
  int clicks = 0;
  std::vector<Widget::TouchEvent> heard;
  button->setClickHandler([&] { ++clicks; });
  button->setTouchHandler([&](Widget::TouchEvent event, Touch&) { heard.push_back(event); });
  view->inner().addChild(button);

  // Eight points still count as a tap and move nothing. With 100 the control is cancelled and the
  // view follows, losing less than 20 points before it starts.
  drag(kMiddle, {0, 8});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(view->offset(), (Vec2{0, -700}));
  drag(kMiddle, {0, 100});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(heard.back(), Widget::TouchEvent::Cancelled);
  EXPECT_GT(view->offset().y, -700 + 80);

  view->jumpToTop();
  // This drag leaves the view coasting, which the next tap needs in order to be swallowed.
  drag(kMiddle, {0, 100});
  tap(kMiddle);
  EXPECT_EQ(clicks, 1) << "a tap on a moving list only stops it";
  tap(kMiddle);
  EXPECT_EQ(clicks, 2);
}

TEST_F(ScrollTest, CoastsAfterAFlickAndSpringsBackFromAnEnd) {
  const Ref<ScrollView> view = show<ScrollView>();
  view->setInnerSize({200, 3000});
  drag(kMiddle, {0, 120});
  const float released = view->offset().y;
  seconds(3);
  EXPECT_GT(view->offset().y, released + 100);
  EXPECT_FALSE(view->moving());

  view->jumpToTop();
  press(kMiddle);
  // The finger moves down while the view is at its top, so the content is pulled past minOffset()
  // and has to spring back exactly onto it.
  moveTo(kMiddle - Vec2{0, 15});
  moveTo(kMiddle - Vec2{0, 115});
  EXPECT_LT(view->offset().y, view->minOffset().y - 20) << "it can be pulled a little";
  release(kMiddle - Vec2{0, 115});
  seconds(1);
  EXPECT_EQ(view->offset(), view->minOffset());
  EXPECT_FALSE(view->moving());
}

TEST_F(ScrollTest, TheWheelScrollsWhatLiesUnderThePointer) {
  // One second passes after each turn, so the glide has ended before the offset or page is read.
  const auto turn = [this](Vec2 at, Vec2 by) {
    director.queueInput({InputEvent::Wheel, at, {}, by});
    seconds(1);
  };
  const auto addPages = [](Node& parent, Vec2 at) {
    const Ref<PageView> pages = make<PageView>();
    pages->setContentSize({200, 100});
    pages->setPosition(at.x, at.y);
    for (int page = 0; page < 3; ++page) pages->addPage(box({}));
    parent.addChild(pages);
    return pages;
  };
  const Ref<ScrollView> list = show<ScrollView>();
  list->setInnerSize({200, 1000});
  const Ref<Widget> button = box({200, 1000});
  button->setTouches(Widget::Touches::On);
  list->inner().addChild(button);
  // At the top offset of -700 the inner pages, 800 to 900 in the content, stand at 200 to 300 on
  // the stage. kMiddle therefore points at them, while (200, 350) points at the list above them.
  const Ref<PageView> inside = addPages(list->inner(), {0, 800}),
                      alone = addPages(scene(), {500, 0});

  turn({50, 50}, {0, 80});
  EXPECT_EQ(list->offset().y, -700) << "the pointer is beside it";
  turn({200, 350}, {0, 80});
  EXPECT_EQ(list->offset().y, -620);
  // Far more than the 80 points left, so it stops at the top.
  turn({200, 350}, {0, -500});
  EXPECT_EQ(list->offset().y, -700);
  turn(kMiddle, {-80, 0});
  EXPECT_EQ(inside->current(), 1);
  turn(kMiddle, {0, 80});
  EXPECT_EQ(inside->current(), 1) << "what lies across leaves this way to the list";
  EXPECT_EQ(list->offset().y, -620);
  // With no list around them, pages that run across also turn by a vertical wheel.
  turn({600, 50}, {0, 80});
  EXPECT_EQ(alone->current(), 1);

  // The popup lies over everything and takes touches, so the wheel must not reach the list beneath
  // it.
  const Ref<Widget> popup = box(kWorldSize);
  popup->setTouches(Widget::Touches::On);
  scene().addChild(popup);
  turn(kMiddle, {0, 80});
  EXPECT_EQ(list->offset().y, -620);
}

TEST_F(ScrollTest, AListArrangesItsItems) {
  const Ref<ListView> list = show<ListView>();
  list->setGap(10);
  const Ref<Widget> centred = box({100, 50});
  centred->setAnchor({0.5f, 0.5f});
  list->addItem(box({200, 100}));
  list->addItem(centred);
  list->insertItem(0, box({200, 300}));
  // The heights and two gaps make 300 + 10 + 100 + 10 + 50 = 470. The centred item is last, so it
  // ends at y = 0, and its x is (200 - 100) / 2 = 50 whatever its anchor.
  EXPECT_EQ(list->inner().contentSize(), (Size{200, 470}));
  EXPECT_EQ(centred->getBoundingBox(), (Rect{50, 0, 100, 50}));
  const Ref<ListView> copy = list->clone<ListView>();
  EXPECT_EQ(copy->items(), 0) << "what code has added stays behind";
}

TEST_F(ScrollTest, AListThatIsFilledAnewStaysWhereItWas) {
  const Ref<ListView> list = show<ListView>();
  const auto fill = [&](int items) {
    list->removeAllItems();
    for (int i = 0; i < items; ++i) list->addItem(box({200, 100}));
  };
  fill(10);
  // No frame passes between emptying and refilling, so the distance of 400 from the top is kept.
  // Five items are 500 high with the top at -200, and 400 below that would be past the end, so the
  // offset becomes 0.
  list->setOffset(list->minOffset() + Vec2{0, 400});
  fill(9);
  EXPECT_EQ(list->offset(), list->minOffset() + Vec2(0, 400));
  fill(5);
  EXPECT_EQ(list->offset(), Vec2()) << "a shorter one shows its end";

  frames();
  list->removeAllItems();
  frames();
  fill(10);
  EXPECT_EQ(list->offset(), list->minOffset()) << "it has been empty: these are other things";
}

struct TappedTable : CellTable {
  void cellTapped(Node&, int row) override { tapped.push_back(row); }
  std::vector<int> tapped;
};

// Sets up a table of 10000 rows, even ones 60 high and odd ones 40, so two rows take 100 and all
// of them 500000. A cell is made only if the table offers none for reuse, and made counts these. A
// test that changes rows has to call reload() before it looks at the table.
struct CellTableTest : ScrollTest {
  CellTableTest() {
    table->setSource({[this] { return rows; },
                      [](int row) { return Size{200, row % 2 ? 40.f : 60.f}; },
                      [this](int row, Node* reusable) {
                        Ref<Node> cell(reusable);
                        if (!cell) {
                          cell = make<Node>();
                          ++made;
                        }
                        cell->setTag(row);
                        return cell;
                      }});
  }
  std::vector<int> inSight() const {
    std::vector<int> tags;
    // Cells kept for reuse may be hidden children, and the order of children need not be that of
    // the rows, hence the filter and the sorting.
    for (const Ref<Node>& cell : table->inner().children()) {
      if (cell->visible()) tags.push_back(cell->tag());
    }
    std::ranges::sort(tags);
    return tags;
  }

  int rows = 10000, made = 0;
  Ref<TappedTable> table = show<TappedTable>();
};

TEST_F(CellTableTest, HasCellsOnlyForTheRowsInSight) {
  // Six rows fill the view exactly: 3 * 60 + 3 * 40 = 300.
  EXPECT_THAT(inSight(), ElementsAre(0, 1, 2, 3, 4, 5));
  EXPECT_EQ(table->cellOf(0)->position(), (Vec2{0, 500000 - 60}));
  // 250000 points are 2500 pairs of rows, so row 5000 comes to the top.
  table->setOffset(table->offset() + Vec2{0, 250000});
  EXPECT_THAT(inSight(), ElementsAre(5000, 5001, 5002, 5003, 5004, 5005));
  table->jumpToBottom();
  EXPECT_EQ(inSight().back(), 9999);
  EXPECT_LE(made, 8);

  rows = 2;
  table->reload();
  EXPECT_THAT(inSight(), ElementsAre(0, 1));
  EXPECT_EQ(table->cellOf(1)->worldBox().y, 100 + 300 - 100) << "few rows stand at the top";

  rows = 0;
  table->reload();
  table->scrollToRow(0);
  EXPECT_THAT(inSight(), ElementsAre());
}

TEST_F(CellTableTest, ATapReachesTheRowUnlessAControlTakesIt) {
  // The view's top is at 400 on the stage: row 0 covers 340 to 400 and row 1 covers 300 to 340.
  // The drag of 30 is too long for a tap.
  tap({150, 390});
  tap({150, 305});
  drag({150, 390}, {0, 30});
  const Ref<Widget> button = box({200, 60});
  button->setTouches(Widget::Touches::On);
  table->jumpToTop();
  table->cellOf(0)->addChild(button);
  tap({150, 390});
  EXPECT_THAT(table->tapped, ElementsAre(0, 1));

  rows = 2;
  table->reload();
  drag({150, 390}, {0, -70});
  EXPECT_THAT(table->tapped, ElementsAre(0, 1)) << "nor is it a tap where all rows are in sight";
}

TEST_F(CellTableTest, ScrollsWithoutAllocating) {
  press({150, 150});
  // The finger rises 12 points a move, so the table is still coasting when it is lifted.
  for (int i = 0; i < 20; ++i) moveTo({150.f, 150.f + 12 * static_cast<float>(i)});
  release({150, 390});
  ASSERT_TRUE(table->moving());
  const float before = table->offset().y;
  const int allocated = allocationsSoFar();
  ASSERT_GE(allocated, 0);
  frames(20);
  EXPECT_EQ(allocationsSoFar(), allocated);
  // Makes sure that the frames counted did scroll: 100 points are two rows, so new cells had to
  // come into sight.
  EXPECT_GT(table->offset().y, before + 100);
}

TEST_F(CellTableTest, AFlickGoesOnWhileRowsCome) {
  table->setOffset(table->minOffset() + Vec2{0, 1000});
  drag(kMiddle, {0, 140});
  rows += 2;
  table->reload();
  // Measured from the top, because the two new rows move minOffset() by 100 and that growth must
  // not pass for scrolling.
  const float before = table->offset().y - table->minOffset().y;
  frames(20);
  EXPECT_GT(table->offset().y - table->minOffset().y, before + 100);
}

TEST_F(ScrollTest, WhatHasComeToItsEndIsTappedAtOnce) {
  const Ref<ScrollView> view = show<ScrollView>();
  view->setBounce(false);
  view->setInnerSize({200, 400});
  const Ref<Widget> button = box({200, 400});
  button->setTouches(Widget::Touches::On);
  int clicks = 0;
  button->setClickHandler([&] { ++clicks; });
  view->inner().addChild(button);
  // The content is only 100 higher than the view, so 140 points carry it to its end. With no
  // bounce nothing is left to move, and the tap has to click although the flick had speed.
  drag(kMiddle, {0, 140});
  frames(6);
  tap(kMiddle);
  EXPECT_EQ(clicks, 1);

  seconds(1);
  director.queueInput({InputEvent::Wheel, kMiddle, {}, {0, -80}});
  frames(15);
  tap(kMiddle);
  EXPECT_EQ(clicks, 2) << "only some points are left";
}

// The finger comes down again in the frame after it was lifted, while the list still glides.
TEST_F(ScrollTest, EachOfSomeQuickFlicksIsHeardInSlowFrames) {
  constexpr double kSlow = 1.0 / 15;
  constexpr int kFlicks = 5, kMoves = 4, kRows = 500;
  const Ref<ScrollView> view = show<ScrollView>();
  view->setInnerSize({200, 20 * kRows});
  int pressed = 0;
  for (int i = 0; i < kRows; ++i) {
    const Ref<Widget> row = box({200, 20});
    row->setPosition(0, 20 * static_cast<float>(i));
    row->setTouches(Widget::Touches::On);
    row->setTouchHandler(
        [&](Widget::TouchEvent event, Touch&) { pressed += event == Widget::TouchEvent::Began; });
    view->inner().addChild(row);
  }
  view->jumpToTop();
  for (int flick = 0; flick < kFlicks; ++flick) {
    Vec2 at = kMiddle;
    director.queueInput({InputEvent::TouchBegan, at});
    for (int i = 0; i < kMoves; ++i) {
      director.step(kSlow);
      at.y += 30;
      // The last move and the lift are handled in one step, and the next touch is queued right
      // after it, so no frame lies between two flicks.
      director.queueInput({InputEvent::TouchMoved, at});
    }
    director.queueInput({InputEvent::TouchEnded, at});
    director.step(kSlow);
  }
  // A touch that stops a gliding list still has to reach the row under it as a press, one for each
  // flick.
  EXPECT_EQ(pressed, kFlicks);
}

TEST_F(ScrollTest, AFlickTurnsThePage) {
  const Ref<PageView> view = show<PageView>();
  std::vector<int> turned;
  for (int i = 0; i < 3; ++i) view->addPage(box({10, 10}));
  view->setTurnHandler([&](int page) { turned.push_back(page); });
  // Sixty points are less than half a page, yet the flick turns to the next one, one page width of
  // 200 away.
  drag(kMiddle, {-60, 0});
  seconds(1);
  EXPECT_EQ(view->offset(), (Vec2{-200, 0}));
  drag(kMiddle, {0, 80});  // across the pages: nothing
  // There are three pages, so 7 leads to the last one, whose index is 2.
  view->scrollToPage(7);
  seconds(1);
  // The page was added as 10 x 10 and has taken the size of the view.
  EXPECT_EQ(view->page(2)->worldBox(), (Rect{100, 100, 200, 300}));
  EXPECT_THAT(turned, ElementsAre(1, 2));

  // He need not wait for the page that comes, and a tap on it does not bring the old one back.
  for (int flick = 0; flick < 2; ++flick) drag(kMiddle, {60, 0});
  press(kMiddle);
  release(kMiddle);
  seconds(1);
  EXPECT_THAT(turned, ElementsAre(1, 2, 1, 0));
}

}  // namespace
}  // namespace plorx
