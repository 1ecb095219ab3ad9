/*
 * Drives TableView with two kinds of rows: one reports its control directly through touched(), the
 * other binds a button and names a subject for it. The fixture offers a placeholder and a sample
 * row, create() turns them into a list, and showItems() fills it with numbered entries. Clicks of
 * a bound button are handled a frame after the release, so many tests change the entries at some
 * point between press, release and frame. Expected positions follow from rows of 200 by 50 in a
 * list of 200 by 250.
 */
#include "ui/TableView.h"

#include <gmock/gmock.h>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"
#include "support/FreshClient.h"
#include "support/Stage.h"
#include "ui/MaskLayer.h"

namespace plorx {
namespace {

using testing::ElementsAre;

struct NameRow : TableItem<std::string> {
  using TableItem::TableItem;
  void setData(const std::string& name) override {
    getRoot().getChildByName<Text>("name")->setText(name);
    // An item is filled again for every further entry it shows, so the button is made on the first
    // call only. A second one would lie over the first.
    if (!button) {
      button = make<Widget>();
      button->setContentSize({40, 40});
      button->setTouches(Widget::Touches::On);
      button->setClickHandler([this] { touched(3); });
      getRoot().addChild(button);
    }
  }
  std::string text() const { return getRoot().getChildByName<Text>("name")->text(); }
  Ref<Widget> button;
};

// A frame that stands at (300, 100) on the screen, with a list of five rows in sight.
struct TableViewTest : testing::Test, Stage {
  TableViewTest() {
    frame->setPosition(300, 100);
    scene().addChild(frame);
    placeholder->setContentSize({200, 250});
    frame->addChild(placeholder);
    // Added after the placeholder and before the sample, so that a test can see whether the list
    // takes the placeholder's position among the children and whether the sample is taken out.
    frame->addChild(above);
    sample->setContentSize({200, 50});
    const Ref<Text> name = make<Text>("sample");
    name->setName("name");
    name->setMadeByLayout();
    sample->addChild(name);
    frame->addChild(sample);
  }
  Ref<TableView<NameRow>> create(ScrollView::Direction direction = ScrollView::Direction::Vertical,
                                 bool mask = false) {
    return TableView<NameRow>::create(*placeholder, *sample, direction, mask);
  }
  static std::vector<std::string> names(int count) {
    std::vector<std::string> names;
    for (int i = 1; i <= count; ++i) names.push_back("entry " + std::to_string(i));
    return names;
  }

  Ref<Node> frame = make<Node>(), above = make<Node>(), sample = make<Node>();
  Ref<ScrollView> placeholder = make<ScrollView>();
};

TEST_F(TableViewTest, ReusesItsItemsForTheRowsInSight) {
  const auto list = create();
  EXPECT_THAT(frame->children(), ElementsAre(list, above)) << "it stands where the mark stood";
  EXPECT_EQ(list->getTableItem(0), nullptr);

  int shown = 0;
  list->updateItemCallback_ = [&](NameRow&) { ++shown; };
  list->showItems(names(20));
  EXPECT_EQ(list->getTableItem(0)->text(), "entry 1");
  // The first row is the topmost: it starts 200 above the list's lower edge, and the frame adds
  // its own (300, 100), which gives y = 300.
  EXPECT_EQ(list->getTableItem(0)->getRoot().worldBox(), (Rect{300, 300, 200, 50}));
  list->scrollItemOffset(-3);
  seconds(1);
  // Twenty rows are 1000 high and 250 of that is in sight, so three rows of 50 move the offset up
  // by 150 from its minimum.
  EXPECT_EQ(list->offset().y, list->minOffset().y + 150);
  // Far more rows than there are; the offset stops at 0, where the last row is in sight.
  list->scrollItemOffset(-100);
  seconds(1);
  EXPECT_EQ(list->offset().y, 0);
  EXPECT_EQ(list->itemOf(19)->text(), "entry 20");
  EXPECT_EQ(list->itemOf(19)->getIdx(), 19);
  EXPECT_EQ(list->itemOf(0), nullptr);
  // getTableItem() counts the reused items, while itemOf() looks for a row and gives null when
  // that row is out of sight.
  EXPECT_EQ(list->getTableItem(6), nullptr) << "five rows, and one that comes into sight";
  EXPECT_EQ(shown, 20);
  // The list stands at its end when it shrinks to two rows, and both must be in sight again.
  list->showItems(names(2));
  EXPECT_EQ(list->itemOf(1)->text(), "entry 2");
}

TEST_F(TableViewTest, SpacingIsFreeBandOfARow) {
  const auto list = create(ScrollView::Direction::Horizontal);
  list->setAlignInverval({15, 0});
  list->showItems(names(9));
  list->scrollItemOffset(1);
  seconds(1);
  // One column takes 200 for the row and 15 for the gap, so a step is 215.
  EXPECT_EQ(list->offset().x, -215);
  EXPECT_EQ(list->itemOf(1)->getRoot().position(), (Vec2{215, 0}));
}

TEST_F(TableViewTest, TellsARowsTapFromATouchOfItsControls) {
  const auto list = create();
  std::vector<std::string> heard;
  list->clickItemCallback_ = [&](NameRow& row) { heard.push_back("row " + row.text()); };
  list->touchItemCallback_ = [&](NameRow& row, int control) {
    heard.push_back("control " + std::to_string(control) + " of " + row.text());
  };
  list->showItems(names(20));
  // The middle of the row is (100, 25) within it, clear of the 40 by 40 control at its corner.
  tap(list->itemOf(1)->getRoot());
  tap(*list->itemOf(2)->button);
  EXPECT_THAT(heard, ElementsAre("row entry 2", "control 3 of entry 3"));
}

struct ButtonRow : TableItem<std::string> {
  explicit ButtonRow(Ref<Node> root) : TableItem(std::move(root)) {
    const auto made = make<Button>();
    made->setContentSize({40, 40});
    button = View(ui.put(made));
    button.bindBTN("get", [this] { touched(); });
  }
  void setData(const std::string& name) override {
    // The last character tells entries apart: "entry 3" has the subject 3 and "entry 20" has 0. A
    // click that waits for its frame is dropped if the subject has changed by then.
    setSubject(name.back());
    // Only the address is kept, so reading it later relies on the list holding on to the entry.
    given = &name;
  }
  View button;
  const std::string* given = nullptr;
};

TEST_F(TableViewTest, AClickIsForTheRowThatWasPressed) {
  const FreshClient client;
  const auto list = TableView<ButtonRow>::create(*placeholder, *sample);
  std::vector<std::string> heard;
  list->touchItemCallback_ = [&](ButtonRow& row, int) {
    // Fills the list anew while the click is still being handled, before the row's entry is read.
    list->showItems(names(20));
    heard.push_back(*row.given);  // what setData() got is still there
  };
  list->showItems(names(20));
  const auto at = [&](int row) { return list->itemOf(row)->button->worldBox().center(); };
  press(at(0));
  list->showItems(names(20));
  release(at(0));
  list->showItems(names(20));
  frames();
  EXPECT_THAT(heard, ElementsAre("entry 1")) << "a refresh loses no tap and hands it to no other";

  // Another entry has come into the pressed cell, before the release or right after it.
  const std::vector<std::string> others(5, "entry 20");
  press(at(2));
  list->showItems(others);
  release(at(2));
  frames();
  list->showItems(names(20));
  tap(at(3));
  list->showItems(others);
  frames();
  EXPECT_THAT(heard, ElementsAre("entry 1"));
  list->showItems(names(20));

  // The entries in sight at the bottom are 16 to 20. None of them ends in 2, so whichever row the
  // pressed cell shows by then, its subject differs from that of "entry 2".
  tap(at(1));
  list->jumpToBottom();
  frames();
  EXPECT_THAT(heard, ElementsAre("entry 1")) << "its cell shows another row by now";
  list->showItems({});
  EXPECT_EQ(list->itemOf(19), nullptr);
}

TEST_F(TableViewTest, ATapOnARowIsForWhatItShowedUnderTheFinger) {
  const FreshClient client;
  const auto list = TableView<ButtonRow>::create(*placeholder, *sample);
  std::vector<std::string> heard;
  list->clickItemCallback_ = [&](ButtonRow& row) { heard.push_back(row.entry()); };
  list->showItems(names(5));
  // The middle of a row is 25 above its lower edge, so this point lies 1 inside it. The release 3
  // further down falls on the row below, yet the tap belongs to the entry that was pressed.
  const Vec2 edge = list->itemOf(1)->getRoot().worldBox().center() - Vec2{0, 24};
  press(edge);
  list->showItems(names(5));
  release(edge - Vec2{0, 3});
  EXPECT_THAT(heard, ElementsAre("entry 2")) << "though the finger has trembled";
  press(edge);
  // The same cell now shows another entry, so the second release must call nobody.
  list->showItems(std::vector<std::string>(5, "entry 9"));
  release(edge);
  EXPECT_THAT(heard, ElementsAre("entry 2"));
}

TEST_F(TableViewTest, AMaskHoldsTouchesOutsideTheListBack) {
  int below = 0, clicked = 0;
  const Ref<Widget> ground = make<Widget>();
  ground->setContentSize(kWorldSize);
  ground->setTouches(Widget::Touches::On);
  ground->setClickHandler([&] { ++below; });
  scene().addChild(ground, -1);
  const auto list = create(ScrollView::Direction::Vertical, true);
  list->clickItemCallback_ = [&](NameRow&) { ++clicked; };
  list->showItems(names(20));
  frame->setPosition(500, 200);  // the mask knows where its list is now

  // The moved list covers x 500 to 700 and y 200 to 450. The first point lies in its top row, the
  // second outside the list, where the mask keeps the tap from the ground.
  tap({600, 420});
  tap({100, 100});
  EXPECT_EQ(clicked, 1);
  EXPECT_EQ(below, 0);
  // This turns the mask round: it now swallows taps on the list and lets those outside through to
  // the ground.
  list->getMaskLayer()->setRectSwallowTouch(true);
  tap({600, 420});
  tap({100, 100});
  EXPECT_EQ(clicked, 1);
  EXPECT_EQ(below, 1);
  list->getMaskLayer()->setVisible(false);
  tap({600, 420});
  EXPECT_EQ(clicked, 2);
}

}  // namespace
}  // namespace plorx
