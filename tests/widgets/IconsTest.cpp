/*
 * Checks the icons for items, treasures, heads and players, and the notes that open beside them.
 * Most tests set an icon and compare the file names of its pictures, read by pictureOf, with a
 * table of expected ones. The notes come from InfoLayerManager, a singleton that keeps one at a
 * time, so these tests count the scene's children or look a note up by name. Positions are checked
 * against a screen of 1136 by 640.
 */
#include <gmock/gmock.h>

#include "msgcomm.pb.h"
#include "PlayerStage.h"
#include "records/MagicKeyData.h"
#include "runtime/Fill.h"
#include "tables/GameData.h"
#include "tables/ModuleTable.h"
#include "tables/StageMaps.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/PrizeItemIcon.h"
#include "widgets/icons/RoleIcon.h"
#include "widgets/icons/TreasureIcon.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {
namespace {

using IconsTest = PlayerStage;

TEST_F(IconsTest, AnItemIsFramedByKindAndQuality) {
  const struct {
    int id;
    std::string picture, frame, element, fragment;
  } cases[] = {
      {111103, "zb_10_4.png", "img_languaiwutouxiankuang.png", "img_shuxing_1.png", ""},
      {22002, "item_22002.png", "img_languaiwutouxiankuang.png", "", ""},
      {22115, "item_22115.png", "ty_hongtouxiangkuang.png", "", ""},
      {20002, "kp2_tx.png", "ty_suipiankuang4.png", "", "img_ty_suipian_1.png"},
      {30003, "fb40003.png", "ty_suipiankuang3.png", "", "img_ty_suipian.png"},
      {30000, "item_30000.png", "ty_suipiankuang5.png", "", "img_ty_suipian.png"},
  };
  // One icon for all: nothing of the item before may stay.
  const auto icon = ItemIcon::create(cases[3].id);
  for (const auto& [id, picture, frame, element, fragment] : cases) {
    icon->setItemID(id, 3);
    EXPECT_EQ(pictureOf(*icon, "image_icon"), picture);
    EXPECT_EQ(pictureOf(*icon, "image_frame"), frame);
    EXPECT_EQ(pictureOf(*icon, "image_wuxing"), element);
    EXPECT_EQ(pictureOf(*icon, "image_suipian"), fragment);
    // The ground belongs to fragments alone: it is expected just where the case names a fragment
    // picture.
    EXPECT_EQ(pictureOf(*icon, "image_bg"), fragment.empty() ? "" : "ty_suipianheidi.png");
  }
  // The two setters differ at zero: setItemCount hides the label, setCount shows it.
  icon->setItemCount(0);
  EXPECT_FALSE(QKUI::need(*icon, "label_count").visible());
  icon->setCount(0);
  EXPECT_TRUE(QKUI::need(*icon, "label_count").visible());
}

TEST_F(IconsTest, ATreasureIsFramedByItsGrowth) {
  MsgTrumpUnit unit;
  unit.set_id(40001);
  // The last is more than the table knows: an opponent's, from a newer server.
  for (const auto& [growth, frame] :
       {std::pair{0, 1}, {4, 1}, {5, 2}, {15, 3}, {49, 4}, {50, 5}, {60, 5}}) {
    unit.set_grow_up(growth);
    EXPECT_EQ(treasureFrame(MagicKeyData(unit)), fill("img_ty_diban_%d.png", frame)) << growth;
  }
}

TEST_F(IconsTest, ANoteStandsBesideTheHeldIconAndInsideTheScreen) {
  // Looks the note up each time, because it exists only while the icon is held.
  const auto noteOf = [&]() -> Node* { return QKUI::getChildByName(scene(), "Image_1"); };
  // Equipment and a plain item are both tried, at four places near the corners and in the middle
  // of the screen.
  for (const int id : {111103, 22002}) {
    for (const Vec2 corner : {Vec2{60, 60}, {1076, 60}, {60, 580}, {1076, 580}, {568, 320}}) {
      const auto icon = show(ItemIcon::create(id), corner);
      stage.press(corner);
      ASSERT_TRUE(noteOf());
      const Rect note = noteOf()->worldBox(), pressed = icon->worldBox();
      EXPECT_GE(std::min(note.x, note.y), 0);
      EXPECT_LE(note.maxX(), kWorldSize.width);
      EXPECT_LE(note.maxY(), kWorldSize.height);
      // An area of 0 lets the note touch the icon's edge but not cover any of it, where the finger
      // would hide it.
      EXPECT_EQ(note.intersection(pressed).width * note.intersection(pressed).height, 0);
      stage.release(corner);
      stage.frames();
      EXPECT_FALSE(noteOf());
      icon->removeFromParent();
    }
  }
}

TEST_F(IconsTest, ThereIsOneNoteAtATime) {
  auto& notes = InfoLayerManager::getInstance();
  // The scene may hold children already, so the test compares with this count and not with 0.
  const size_t before = scene().children().size();
  notes.createItemInfoLayer(22002, {{300, 300}, {80, 80}});
  notes.createPrizeItemTip(plot_box, 12, {{300, 300}, {80, 80}});
  // Two notes were asked for and one child was added: the second took the place of the first.
  EXPECT_EQ(scene().children().size(), before + 1);
  EXPECT_EQ(textOf(scene(), "Text_1_0_0_0"), "等级Lv12");
  notes.removeLayer();
  notes.createCardInfoLayer(12, {500, 300});
  notes.removeLayer();
  // Counted after a frame, so that a removed note has had time to leave the scene.
  stage.frames();
  EXPECT_EQ(scene().children().size(), before);
  // An id of 0 or -1 names nothing, so no note opens and the count stays as it was.
  notes.createItemInfoLayer(0, {});
  notes.createCardInfoLayer(-1, {});
  EXPECT_EQ(scene().children().size(), before);
}

TEST_F(IconsTest, ANodeOpensToTheUpperRightInsideTheScreen) {
  const auto node = make<Node>();
  node->setContentSize({200, 100});
  // The result is the place of the node's middle: half of 200 by 100 is added to the point, giving
  // {110, 70}. Near the upper right corner it is held back to 1136 - 100 and 640 - 50.
  EXPECT_EQ(InfoLayerManager::adjustPos(*node, {10, 20}), (Vec2{110, 70}));
  EXPECT_EQ(InfoLayerManager::adjustPos(*node, {1100, 630}), (Vec2{1036, 590}));
}

TEST_F(IconsTest, AGuildsEmblemStandsInACardsFrame) {
  const auto head = HeadIcon::createIconWithModel(1, HeadIcon::FAIRYAU_ICON);
  EXPECT_EQ(pictureOf(*head, "Image_9"), "btn_xm_biaozhi.png");
  EXPECT_EQ(pictureOf(*head, "border_img"), "ty_jintouxiangkuang.png");
  // The same icon is changed in place and must swap the emblem's picture.
  head->setHeadID(2);
  EXPECT_EQ(pictureOf(*head, "Image_9"), "btn_xm_biaozhi_2.png");
}

TEST_F(IconsTest, AHeadsFrameTellsItsStage) {
  // Stages 4 and 5 lie on the two sides of the first change of frame; 29 has the same frame as 0.
  const std::map<int, std::string> frames{
      {0, "ty_jintouxiangkuang.png"},   {4, "ty_jintouxiangkuang.png"},
      {5, "ty_lvtouxiangkuang.png"},    {17, "ty_chengtouxiangkuang.png"},
      {21, "ty_hongtouxiangkuang.png"}, {29, "ty_jintouxiangkuang.png"}};
  for (const auto& [xianjie, frame] : frames) {
    const auto head = HeadIcon::createCardWithId(12, HeadIcon::frameOfStage(xianjie));
    EXPECT_EQ(pictureOf(*head, "border_img"), frame) << xianjie;
  }
  const auto head = HeadIcon::createCardWithHero(nullptr);
  // Set twice on one icon, made without a hero. The frame read afterwards is another than
  // frameOfStage gives for 17 in the table above.
  head->setXianjieLvl(16);
  head->setXianjieLvl(17);
  EXPECT_EQ(pictureOf(*head, "border_img"), "ty_zitouxiangkuang.png");
}

TEST_F(IconsTest, AnAvatarsFrameTellsTheVipLevel) {
  // Levels 1, 4, 9 and 15 each bring a new frame; 16 falls back to the frame of level 0.
  const std::map<int, std::string> frames{{0, "ty_yijikuang.png"},  {1, "ty_erjikuang.png"},
                                          {4, "ty_sanjikuang.png"}, {9, "ty_sijikuang.png"},
                                          {15, "ty_wujikuang.png"}, {16, "ty_yijikuang.png"}};
  const auto avatar = RoleIcon::createRoleIcon(0);
  EXPECT_EQ(pictureOf(*avatar, "head_img"), "");
  for (const auto& [vip, frame] : frames) {
    // OWN_LEVEL stands in for a number and makes the icon show the player's own level, the 30 that
    // PlayerStage sets.
    avatar->setRoleIcon(5, vip, RoleIcon::OWN_LEVEL);
    EXPECT_EQ(pictureOf(*avatar, "frame_img"), frame) << vip;
  }
  EXPECT_NE(pictureOf(*avatar, "head_img"), "");
  EXPECT_EQ(textOf(*avatar, "lvl_lbl"), "30");
  avatar->setRoleIcon(5, 0, 0);
  EXPECT_EQ(textOf(*avatar, "lvl_lbl"), "0") << "a stranger without a level is not the player";
  // The text on the left replaces the level, so its label has to disappear.
  avatar->setLeftTxt(7);
  EXPECT_FALSE(QKUI::need(*avatar, "lvl_lbl").visible());
  EXPECT_EQ(textOf(*avatar, "Text_1"), "7");
}

TEST_F(IconsTest, EachFunctionThatALevelOpensHasASignOfItsOwn) {
  const Theme& theme = Art::get().theme();
  for (int level = 1; level <= 110; ++level) {
    for (const ModuleNews& news : getModuleNews(GameData::getInstance().getUINumCSVFile(), level)) {
      // A sign that is drawn by the same rule as new_0.png counts as missing. The message names
      // the function that needs one.
      EXPECT_NE(theme.pictureRule(fill("new_%d.png", news.id)), theme.pictureRule("new_0.png"))
          << news.name;
    }
  }
}

}  // namespace
}  // namespace plorx
