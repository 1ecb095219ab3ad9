/*
 * Cuts icon panels for skills, cards and items out of their layouts and fills their named parts
 * from the data tables and the player's records. What an icon shows is kept in its nodes alone, so
 * a setter can be called again on a used icon, and a later setItemNum() or setItemColor()
 * overrides what setItemData() wrote. ItemFacts brings plain items and equipment to one form, in
 * which an absent element or colour sends setItemData() to the item table.
 */
#include "widgets/icons/FrameIcons.h"

#include <cstdlib>

#include "engine/controls/Panel.h"
#include "engine/controls/Text.h"
#include "engine/nodes/Sprite.h"
#include "msgequip.pb.h"
#include "player/CardDataManager.h"
#include "player/EquipDataUnit.h"
#include "records/HeroData.h"
#include "tables/columns/Items.h"
#include "tables/columns/Skills.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/QKUI.h"
#include "ui/View.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kAnyonesSoul = 20000;  // belongs to the player's own element, whichever that is

}  // namespace

Ref<Panel> cutOut(std::string_view layout, std::string_view panel) {
  const Ref<Node> ui = QKUI::getUI(layout);
  // The Ref is taken before the panel leaves its parent, whose reference may be the last one;
  // removal would then free the panel.
  Ref<Panel> icon = &QKUI::need<Panel>(*ui, panel);
  icon->removeFromParent();
  return icon;
}

Ref<Panel> createSkillIcon() { return cutOut("card/jiNeng", "Panel"); }

void setSkillData(Node& icon, int skillId, int level) {
  const View ui(icon);
  ui["suo_img"].setVisible(level <= 0);
  ui["text_count"].setVisible(level > 0);
  ui["text_count"].setText(level);
  const Row skill = GameData::getInstance().getJiNengCSVFile().getRowDataByKey(skillId);
  Node& holder = QKUI::need(icon, "icon");
  // The picture of an earlier call goes first, so that a refilled icon doesn't stack them. If the
  // new one can't be made, the holder stays empty.
  holder.removeAllChildren();
  const auto picture = Sprite::create(pathIn(kSkillFolder, skill.text(JNCSV_TuBiaoId)));
  if (!picture) return;
  const Size size = holder.contentSize();
  picture->setContentSize(size);
  picture->setPosition(size.width / 2, size.height / 2);
  holder.addChild(picture);
}

Ref<Panel> createCardIcon() { return cutOut("1commonresource/touxiangkuang", "Panel_Root"); }

void setCardData(Node& icon, const HeroData& card) {
  const View ui(icon);
  ui["Image_9"].setPicture(headPicture(card.getObjectId()));
  ui["level_lbl"].setText(card.heroLevel);
  ui["wuXing_img"].setPicture(pictureOf(ElementSprieteTable, card.wuXing));
  ui["wuXingLvl_lbl"].setText(card.wuXingDengJi);
  // An unknown rank gives "", and the icon keeps the frame it has.
  const std::string frame = rankFrame(card.XianJie);
  if (!frame.empty()) ui["border_img"].setPicture(frame);
}

void showCardWuXing(Node& icon, bool visible) {
  for (const char* part : {"wuXing_img", "wuXingLvl_lbl"}) {
    View(icon)[part].setVisible(visible);
  }
}

FoundCard getCardData(int cardId) {
  // Owned cards are asked first, so a card found in both places counts as owned.
  const auto& cards = CardDataManager::sharedManager();
  if (HeroData* card = cards.getKaPaiById(cardId)) return {card, true};
  for (const Ref<HeroData>& card : cards.getNotActive()) {
    if (card->getObjectId() == cardId) return {card.get(), false};
  }
  return {nullptr, false};
}

ItemFacts::ItemFacts(const ItemDataUnit& item)
    : item_id(item.item_id), item_num(item.item_num), item_element(item.item_element) {}

// The cast picks the constructor for ItemDataUnit; without it the call would choose this same
// constructor and delegate to itself.
ItemFacts::ItemFacts(const EquipDataUnit& equipment)
    : ItemFacts(static_cast<const ItemDataUnit&>(equipment)) {
  equip_color = equipment.equip_color;
  equip_strength_level = equipment.unit().strenth_level();
}

Ref<Panel> createItemIcon() { return cutOut("1commonresource/daojukuang", "Pnl_Root"); }

void setItemData(Node& icon, const ItemFacts& facts) {
  const View ui(icon);
  const Row item = itemRow(facts.item_id);
  const int quality = item.whole(DAOJU_PinZhi);
  const int element = facts.item_element.value_or(item.whole(DAOJU_WuXing));
  const bool fragment = isFragment(item.whole(DAOJU_LeiBie));

  ui["Text_Name"].setText(item.text(DAOJU_MingZi));
  setItemNum(icon, facts.item_num);
  // Asks whether a strength level is present, not how high it is: equipment at level 0 shows
  // neither count nor "+0", at level 5 it shows "+5", and an item without a level shows its count.
  showItemNum(icon, !facts.equip_strength_level);
  ui["Image_Icon"].setPicture(itemPicture(item));

  const int level = facts.equip_strength_level.value_or(0);
  ui["strengthLvl_lbl"].setText("+" + std::to_string(level));
  ui["strengthLvl_lbl"].setVisible(level != 0);

  const View sign = ui["sign"];
  sign.setPicture(pictureOf(ElementSprieteTable, element));
  sign.setVisible(element > 0 && !fragment && facts.item_id != kAnyonesSoul);
  ui["image_suipian"].setVisible(fragment);
  if (fragment) {
    ui["Image_Color"].setPicture(itemFrame(quality, true));
    ui["Image_Icon_0"].setPicture(kFragmentGround);
  } else {
    setItemColor(icon, facts.equip_color.value_or(quality));
    // Replaces the fragment ground that an earlier item may have left on this icon.
    ui["Image_Icon_0"].setSkin("mark");
  }
}

void setItemId(Node& icon, int itemId) {
  const ItemDataUnit* held = ItemData::getInstance().getItemByItemId(itemId);
  // An item that the bag lacks gets a count of 0. A held one goes in as a plain ItemDataUnit, so
  // no strength level is taken from it.
  setItemData(icon, held ? ItemFacts(*held) : ItemFacts(itemId, 0));
}

void setItemColor(Node& icon, int quality) {
  const std::string frame = itemFrame(quality);
  if (!frame.empty()) View(icon)["Image_Color"].setPicture(frame);
}

void setItemNum(Node& icon, int count) { View(icon)["Text_Num"].setText(count); }

// Reads the count back from the label, hidden or not; text that doesn't start with a number gives
// 0.
int getItemNum(const Node& icon) {
  return std::atoi(QKUI::need<Text>(icon, "Text_Num").text().c_str());
}

void showItemNum(Node& icon, bool visible) { View(icon)["Text_Num"].setVisible(visible); }
void showItemName(Node& icon, bool visible) { View(icon)["Text_Name"].setVisible(visible); }

}  // namespace plorx
