/*
 * Checks how records are filled from a table row or a server message when parts are empty, absent
 * or out of range. LevelData is built from a row of cells and then from section messages,
 * MagicKeyData from a message alone.
 */
#include "records/LevelData.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "msginstance.pb.h"
#include "records/MagicKeyData.h"
#include "support/FreshClient.h"
#include "support/Stage.h"
#include "tables/columns/Stages.h"
#include "tables/Row.h"

namespace plorx {
namespace {

using testing::ElementsAre;

TEST(LevelData, ReadsItsListsFromARowWithGaps) {
  // The cells not set below hold "0", which the lists of enemies and items leave out.
  Row::Cells cells(CHAPTER_RecommondFightValue + 1, "0");
  cells[CHAPTER_CC1GuaiWu2Id] = "7";
  cells[CHAPTER_CC3GuaiWu10Id] = "8";
  cells[CHAPTER_WuPin10Id] = "45";
  // The neighbour of the last item column; 46 must not turn up among the items.
  cells[CHAPTER_WuPin10Id + 1] = "46";
  cells[CHAPTER_CC2JuQingId] = "12";
  cells[CHAPTER_CC1SHIJIANSHANGXIAN] = "90";
  // An empty cell is passed over, so 60 moves up to second place and the list is filled with zeros
  // to four.
  cells[CHAPTER_CC2SHIJIANSHANGXIAN] = "";
  cells[CHAPTER_CC3SHIJIANSHANGXIAN] = "60";
  const LevelData level(Row(std::make_shared<const Row::Cells>(cells)));
  EXPECT_THAT(level.enemyIDs, ElementsAre(7, 8));
  EXPECT_THAT(level.itemIDs, ElementsAre(45));
  EXPECT_THAT(level.timeLimits, ElementsAre(90, 60, 0, 0));
  // Plots are counted from 0: the CC2 cell answers to 1, while 3 gives -1.
  EXPECT_EQ(level.getPlotID(1), 12);
  EXPECT_EQ(level.getPlotID(3), -1);
}

TEST(LevelData, ASectionWithoutDropsKeepsThemButNotTheEnemies) {
  MsgSectionUnit section;
  section.add_monster_list()->add_card_list();
  for (const auto& [type, count] : {std::pair(7, 20), {12, 3}, {7, 50}}) {
    MsgItemUnit& item = *section.add_item_list();
    item.set_item_id(1);
    item.set_item_type(type);
    item.set_item_num(count);
  }
  LevelData level;
  level.setSectionUnit(section);
  EXPECT_EQ(level.getMonsterCount(3), 1);
  // An empty section takes the enemies away, but the three items stay, as the last check shows.
  level.setSectionUnit({});
  EXPECT_EQ(level.getMonsterCount(3), 0);

  // A copy, so that taking items from it must leave the three of `level` alone.
  LevelData fought = level;
  fought.takeExpItem();
  fought.takeExpItem();
  // The two calls remove both items of type 7, and the result is 50, not the sum of 70.
  EXPECT_EQ(fought.experience, 50);
  EXPECT_EQ(fought.item_list_.size(), 1u);
  EXPECT_EQ(level.item_list_.size(), 3u);
}

TEST(MagicKeyData, AMessageMayNameAnyTreasureAndAnyAttribute) {
  const Stage stage;
  const FreshClient client;
  MsgTrumpUnit message;
  message.set_id(1);
  message.set_level(4);
  // Keys -1 and 900 surround a usable one; they must neither stop the reading nor disturb the
  // value of key 3.
  for (const int key : {-1, 3, 900}) {
    MsgAttrUnit& attribute = *message.mutable_attr_list()->add_key_value();
    attribute.set_attr_key(key);
    attribute.set_attr_value(77);
  }
  const Ref<MagicKeyData> treasure = make<MagicKeyData>(message);
  EXPECT_EQ(treasure->mk_type, -1);
  EXPECT_EQ(treasure->mk_level, 4);
  EXPECT_EQ(treasure->getObjectAttr(3), 77);
}

}  // namespace
}  // namespace plorx
