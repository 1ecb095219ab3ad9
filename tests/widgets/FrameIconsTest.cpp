/*
 * Fills the various icon cells and checks the pictures, numbers and visible parts that result.
 * Cells are filled more than once on purpose, because each fill has to undo whatever the one
 * before had set. Copies made with clone() must look the same and then change on their own. The
 * last test feeds server answers into the connection by hand to see when the energy dialog reports
 * a purchase.
 */
#include "widgets/icons/FrameIcons.h"

#include <gmock/gmock.h>

#include "engine/controls/Panel.h"
#include "msgequip.pb.h"
#include "msghead.pb.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "player/EquipDataUnit.h"
#include "PlayerStage.h"
#include "records/HeroData.h"
#include "widgets/icons/CommonItemIcon.h"
#include "widgets/icons/PropIconView.h"
#include "widgets/popups/CommonBuyEnergyLayer.h"

namespace plorx {
namespace {

using FrameIconsTest = PlayerStage;

TEST_F(FrameIconsTest, ALaterFillLeavesNothingOfTheOneBefore) {
  const auto icon = createItemIcon();
  setItemData(*icon, {20002, 7});
  EXPECT_EQ(pictureOf(*icon, "Image_Color"), "ty_suipiankuang4.png");
  EXPECT_NE(pictureOf(*icon, "image_suipian"), "");
  EXPECT_EQ(pictureOf(*icon, "sign"), "");

  // The same cell goes from an item to a piece of equipment. The extra picture of the first must
  // disappear, and the strength label takes the place of the number.
  setItemData(*icon, EquipDataUnit(read<MsgEquipUnit>("cfg_id: 111103 strenth_level: 4")));
  EXPECT_EQ(pictureOf(*icon, "Image_Color"), "img_languaiwutouxiankuang.png");
  EXPECT_EQ(pictureOf(*icon, "image_suipian"), "");
  EXPECT_EQ(pictureOf(*icon, "sign"), "img_shuxing_1.png");
  EXPECT_EQ(textOf(*icon, "strengthLvl_lbl"), "+4");
  EXPECT_FALSE(QKUI::need(*icon, "Text_Num").visible());

  hold({{22002, 48}});
  // Only the id is given, so the number comes from what the player holds: 48 of this item and none
  // of the next.
  setItemId(*icon, 22002);
  EXPECT_EQ(getItemNum(*icon), 48);
  EXPECT_TRUE(QKUI::need(*icon, "Text_Num").visible());
  EXPECT_FALSE(QKUI::need(*icon, "strengthLvl_lbl").visible());
  setItemId(*icon, 22003);
  EXPECT_EQ(getItemNum(*icon), 0);
}

TEST_F(FrameIconsTest, ACardShowsItsStageAndASkillWhetherItIsLearnt) {
  const auto head = createCardIcon();
  const auto card = HeroData::create(9001);
  card->XianJie = 2;
  setCardData(*head, *card);
  EXPECT_EQ(pictureOf(*head, "Image_9"), "kp1_tx.png");
  EXPECT_EQ(pictureOf(*head, "border_img"), "ty_jintouxiangkuang_1.png");
  // A stage far outside the usual range must not leave the card without a frame; here it keeps the
  // one that stage 2 has.
  card->XianJie = 99;
  setCardData(*head, *card);
  EXPECT_EQ(pictureOf(*head, "border_img"), "ty_jintouxiangkuang_1.png");

  const auto skill = createSkillIcon();
  for (const int level : {0, 3}) {
    setSkillData(*skill, 90011, level);
    EXPECT_EQ(QKUI::need(*skill, "suo_img").visible(), level == 0);
    EXPECT_EQ(QKUI::need(*skill, "text_count").visible(), level == 3);
    // The same icon is filled twice, so a second child would mean that the earlier picture was not
    // removed.
    EXPECT_EQ(QKUI::need(*skill, "icon").children().size(), 1u);
  }
}

TEST_F(FrameIconsTest, BareCellsFrameAnItemOneStepUp) {
  const auto view = PropIconView::create();
  const auto attached = PropsIcon::create();
  const struct {
    int id;
    std::string picture, inView, attached;
  } cases[] = {
      {PropIconView::ID_RANDOM_ITEM, "ty_xiaowenhao.png", "img_jinguaiwutouxiangkuang.png",
       "img_lvguaiwutouxiangkuang.png"},
      {PropIconView::ID_EMPTY_SUIPIAN, "", "img_dawupinkuang_1.png", "ty_suipiankuang1.png"},
      {20002, "kp2_tx.png", "img_dawupinkuang_4.png", "ty_suipiankuang4.png"},
      {22002, "item_22002.png", "img_ziguaiwutouxiangkuang.png", "img_ziguaiwutouxiangkuang.png"},
  };
  // Both cells are used for all cases in turn. The second case expects no picture at all, so it
  // also fails if the one from the first case is left behind. The frames of the two cells differ
  // for the same id, except in the last case.
  for (const auto& expected : cases) {
    view->setData(expected.id, 1);
    attached->setData(expected.id, 1, "name");
    EXPECT_EQ(pictureOf(*view, "Image_Icon"), expected.picture);
    EXPECT_EQ(pictureOf(*view, "Image_Color"), expected.inView);
    EXPECT_EQ(pictureOf(*attached, "Image_Color"), expected.attached);
  }
}

TEST_F(FrameIconsTest, ACopiedCellShowsTheSameAndIsFilledOnItsOwn) {
  const auto cell = PropsIcon::create();
  cell->setData(22002, 7, "中级经验丹");
  const auto copy = cell->clone<PropsIcon>();
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->getId(), 22002);
  // A copy that built its own parts and then took over those of the original as well would have
  // too many children.
  EXPECT_EQ(copy->children().size(), cell->children().size());
  copy->setCount(3);
  EXPECT_EQ(textOf(*copy, "Text_Name"), "中级经验丹");
  EXPECT_EQ(pictureOf(*copy, "Image_Icon"), "item_22002.png");
  // Both numbers are joined to check them at once: 7 in the original and 3 in the copy.
  EXPECT_EQ(textOf(*cell, "Text_Num") + textOf(*copy, "Text_Num"), "73");

  const auto icon = CommonItemIcon::create();
  icon->setItemImgAndFrame("item_22002.png", 32, 3, 0);
  icon->setItemNum(5);
  const auto second = icon->clone<CommonItemIcon>();
  ASSERT_TRUE(second);
  second->setItemNum(6);
  EXPECT_EQ(textOf(*icon, "number_lbl") + textOf(*second, "number_lbl"), "56");
  EXPECT_EQ(pictureOf(*second, "item_img"), "item_22002.png");
}

TEST_F(FrameIconsTest, ASecondPressReplacesAFadingNote) {
  const auto icon = show(CommonItemIcon::create());
  icon->setItemImgAndFrame("item_22002.png", 32, 3, 0);
  icon->setItemClickCB("中级经验丹", "使用后卡牌获得300点经验");
  const size_t before = icon->children().size();
  stage.tap(*icon);
  stage.seconds(0.5);
  // Half a second after the tap its note is still fading. The new press has to replace that note,
  // so there is one child more than before and not two.
  stage.press(icon->position());
  EXPECT_EQ(icon->children().size(), before + 1);
  // With the button still held, the new note must outlast the end of the first one's fade. It goes
  // only after the release below.
  stage.seconds(1);  // the first one's fade would have ended
  EXPECT_EQ(icon->children().size(), before + 1);
  stage.release(icon->position());
  stage.seconds(1.1);
  EXPECT_EQ(icon->children().size(), before);
}

TEST_F(FrameIconsTest, EnergyIsBoughtOnlyWhenTheServerAgrees) {
  auto& connection = QKMessage::sharedMessage();
  connection.setDialogs(std::make_unique<NetDialogs>());
  connection.addRoute<MsgAnsIncome>(msgType_Income, [](MsgAnsIncome&) {});
  // Passes an answer to the connection as serialized head and body. The body is the same whatever
  // the code is, so only the code decides what the dialog does. A frame follows to let it take
  // effect.
  const auto answer = [&](int code) {
    PBMsgHead head;
    head.set_msgid(msgType_Income);
    head.set_msgret(code);
    connection.decodeChar(
        head.SerializeAsString(),
        read<MsgAnsIncome>("opt: 7 income_info { energy_info { gold: 20 energy: 5 "
                           "less_times: 2 times_limit: 3 } }")
            .SerializeAsString());
    stage.frames();
  };
  // Comes before the dialog is created, which takes its price of 20 and the remaining 2 of 3
  // purchases from this answer.
  answer(0);
  const auto dialog = show(CommonBuyEnergyLayer::create(), {0, 0});
  EXPECT_EQ(textOf(*dialog, "number_lbl"), "20仙玉");
  EXPECT_EQ(textOf(*dialog, "remainnumber_lbl"), "2/3");
  int bought = 0;
  dialog->setBuySuccessCBHandle({dialog.get(), [&] { ++bought; }});
  // Success comes last because it closes the dialog, which has to survive both refusals. Code 306
  // alone brings up a second dialog with a cancel button.
  for (const int code : {-3, 306, 0}) {
    EXPECT_TRUE(dialog->parent());
    clocks.advance(1);
    tap(*dialog, "sure_btn");
    answer(code);
    ASSERT_EQ(QKUI::getChildByName(scene(), "cancel_btn") != nullptr, code == 306);
    if (code == 306) tap(scene(), "cancel_btn");  // no recharge now
    // The counter is never reset. Comparing it with 0 or 1 works because the only successful code
    // is the last one.
    EXPECT_EQ(bought, code == 0);
  }
  EXPECT_FALSE(dialog->parent());
}

}  // namespace
}  // namespace plorx
