/*
 * Checks small building blocks that screens share: costs and prices, reward slots, grids, ranking
 * lists and the handling of refused requests. The fixture puts a layout of its own in place of a
 * file and opens it as ui, so each test finds a list, a cell, a ranking row and two slots there.
 * Money is set on GameRole and items go into the bag through hold; several tests then let time
 * pass, because the widgets notice such changes by themselves.
 */
#include <gmock/gmock.h>

#include "player/Holdings.h"
#include "PlayerStage.h"
#include "ui/Grid.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/lists/RankTable.h"
#include "widgets/Outdated.h"
#include "widgets/Price.h"
#include "widgets/Purchase.h"
#include "widgets/Rewards.h"

namespace plorx {
namespace {

constexpr int kSilver = 17, kPotion = 22002;

class PiecesTest : public PlayerStage {
 protected:
  PiecesTest() {
    // The repeat yields slot_1 and slot_2. The cell is hidden since it only serves as the pattern
    // that the grid copies.
    files.instead["res/layout/pieces.xml"] = R"(<layout size="screen">
      <scroll name="list" size="760 200"/>
      <panel name="cell" size="90 92" hidden="1"><text name="number"/></panel>
      <include src="1rankscene/wanJiaXinXi"/>
      <repeat n="2"><node name="slot_{i}"/></repeat></layout>)";
    ui = View(scene()).addLayout("pieces");
  }
  View ui;
};

TEST_F(PiecesTest, CostsOfOneItemAddUp) {
  GameRole::getRole().jinqian = 100;
  hold({{kPotion, 5}});
  EXPECT_FALSE(firstShort(std::vector<ItemCost>{{kSilver, 100}, {kPotion, 5}}));
  EXPECT_EQ(firstShort(std::vector<ItemCost>{{kSilver, 101}, {kPotion, 6}})->item_id, kSilver);
  // Each cost of 3 is covered by the 5 held, but together they ask for 6.
  EXPECT_EQ(firstShort(std::vector<ItemCost>{{kPotion, 3}, {kPotion, 3}})->item_id, kPotion);
}

TEST_F(PiecesTest, ACostFollowsTheBagWithoutBeingTold) {
  const auto slot = show(CostSlot::create({kPotion, 5}));
  EXPECT_EQ(textOf(*slot, "amount"), "0/5");
  hold({{kPotion, 7}});
  // Nobody tells the slot about the new bag; a few frames are enough for it to look again.
  stage.frames(10);
  EXPECT_EQ(textOf(*slot, "amount"), "7/5");
}

TEST_F(PiecesTest, APriceIsRedForAsLongAsHeHasLess) {
  GameRole& role = GameRole::getRole();
  const View label = ui["cell"]["number"];
  const Color enough = label->color();
  role.jinqian = 99;
  EXPECT_EQ(showPrice(label, kSilver, 100)->color(), kShortColor);
  role.jinqian = 100;
  // The label regains its first colour without another call to showPrice.
  stage.seconds(0.5);
  EXPECT_EQ(label->color(), enough);

  // Within a question, in jade or in what else it asks for.
  role.xianyu = 30;
  const auto asked = [](int price, std::optional<int64_t> held) {
    // Entry 1 is the price with its unit, the part that turns red. Without a held amount the price
    // is compared with the 30 jade; having exactly the price is enough.
    return priceWords("%s币？", price, "币", held)[1].color == kShortColor;
  };
  EXPECT_TRUE(asked(31, {}));
  EXPECT_FALSE(asked(30, {}));
  EXPECT_TRUE(asked(30, 29));
  EXPECT_FALSE(asked(31, 31));
}

TEST_F(PiecesTest, SlotsThatAreFilledAgainKeepNothingOfBefore) {
  const RewardSlots slots{"slot_"};
  // Three rewards meet two slots: the third is left out, and the size tells how many were shown.
  EXPECT_EQ(slots.show(ui, Awards{{kSilver, 1}, {kPotion, 2}, {kPotion, 3}}).size(), 2u);
  slots.show(ui, Awards{{kPotion, 9}});
  EXPECT_EQ(ui["slot_1"]->children().size(), 1u);
  EXPECT_TRUE(ui["slot_2"]->children().empty());
}

TEST_F(PiecesTest, NoRewardOpensNothingAndGoesOn) {
  int closed = 0;
  // A reward with item id 0 counts as none. The callback still runs, so that whatever waits for
  // the closing goes on.
  EXPECT_FALSE(showAward({{0, 5}}, {nullptr, [&] { ++closed; }}));
  EXPECT_EQ(closed, 1);
}

TEST_F(PiecesTest, AGridScrollsToAnEntryAndHidesTheCellsBeyondTheLast) {
  const auto grid = GridView::create(ui["list"], ui["cell"], 4);
  grid->show(std::vector<int>(1001),
             [](const View& cell, int, int index) { cell["number"].setText(index); });
  // Cells exist only near the visible part, so the last entry has none before the grid scrolls
  // there.
  EXPECT_FALSE(grid->cellOfEntry(1000));
  for (const int entry : {1000, 501, 0}) {
    grid->scrollToEntry(entry);
    const View cell = grid->cellOfEntry(entry);
    EXPECT_EQ(cell["number"].text(), std::to_string(entry));
    EXPECT_TRUE(grid->worldBox().contains(cell->worldBox().center()));
    // Rows hold 4 cells. Entry 1000 is the 1001st and stands alone in its row, so the fourth cell
    // there is hidden; the rows of 501 and 0 are full.
    EXPECT_EQ(cell->parent()->children()[3]->visible(), entry != 1000);
  }
}

TEST_F(PiecesTest, TheMarkOfARankingStaysWithItsEntry) {
  const auto list = RankTableView<>::create(ui["list"], ui["Pnl_Root"]);
  list->showItems(std::vector<RankRow>(50, {.rank = 4, .headId = 1}));
  const auto marked = [&](int row) { return list->itemOf(row)->ui["Image_Select"]->visible(); };
  stage.tap(*list->cellOf(0));
  stage.tap(*list->cellOf(1));
  EXPECT_FALSE(marked(0));
  list->jumpToBottom();
  // Cells are used again for other entries while scrolling, and the mark must not travel with them
  // to the end of the list.
  EXPECT_FALSE(marked(48) || marked(49));
  list->jumpToTop();
  EXPECT_TRUE(marked(1));
}

TEST(OutdatedTest, WhatMayHaveChangedIsAskedAnew) {
  std::vector<int> asked;
  for (const int code : {4, 9, 30, 190, 942}) {
    outdated([&] { asked.push_back(code); }, [](int) {})(code);
  }
  EXPECT_THAT(asked, testing::ElementsAre(4, 30, 942))
      << "9 is a busy server, 190 another device that has logged in";
}

}  // namespace
}  // namespace plorx
