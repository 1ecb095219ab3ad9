#include "widgets/lists/MyUIWidget.h"

#include <array>

#include "engine/controls/Text.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/Attributes.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

Text& label(const Node& parent, std::string_view name) { return QKUI::need<Text>(parent, name); }

// Icon, name and description. Gives the frame that is shown, of the two that the panel has.
Node& showHead(Node& panel, const Ref<ItemIcon>& icon, const char* shown, const char* hidden) {
  constexpr int kIconTag = 1;
  Node& place = QKUI::need(panel, "node_item_place");
  place.setVisible(true);
  if (Node* old = place.getChildByTag(kIconTag)) old->removeFromParent();
  icon->setTag(kIconTag);
  place.addChild(icon, 1);

  label(panel, "label_item_name").setText(icon->getItemName());
  QKUI::need(panel, hidden).setVisible(false);
  Node& frame = QKUI::need(panel, shown);
  frame.setVisible(true);
  const auto& items = GameData::getInstance().getDaoJuCSVFile();
  label(frame, "label_item_desc")
      .setText(items.getRowDataByKey(icon->getItemID()).text(DAOJU_TuCao));
  return frame;
}

bool isMainAttribute(int type) {
  return type == ENM_ATTR_HP || type == ENM_ATTR_PHY_ATK || type == ENM_ATTR_PHY_DEF ||
         type == ENM_ATTR_MAG_ATK || type == ENM_ATTR_MAG_DEF;
}

Ref<Node> mainRow(const Node& frame, const MsgEquipAttrUnit& attribute) {
  Ref<Node> row = QKUI::need(frame, "node_prop_1").clone();
  Text& main = label(*row, "label_main");
  main.setText(attributeName(attribute.type()) + "  " + std::to_string(attribute.mainpoint()));
  Text& add = label(*row, "label_add");
  add.setText(attribute.addpoint() > 0 ? " +" + std::to_string(attribute.addpoint()) : "");
  add.setPosition(main.position().x + main.contentSize().width, add.position().y);
  return row;
}

Ref<Node> randomRow(const Node& frame, const MsgEquipAttrUnit& attribute) {
  Ref<Node> row = QKUI::need(frame, "node_prop_2").clone();
  const bool amount =
      attribute.type() == ENM_ATTR_BLOOD_SUCKING || attribute.type() == ENM_ATTR_HURT_BACK;
  Text& text = label(*row, "label_1");
  text.setText(attributeName(attribute.type()) + "  " +
               (amount ? std::to_string(attribute.mainpoint())
                       : numberText(attribute.mainpoint() / 100.0) + "%"));
  static constexpr std::array kColours{Color::rgb(0xEDE2CC), Color::rgb(0x9CE409),
                                       Color::rgb(0x4ACCFE), Color::rgb(0xC35CED),
                                       Color::rgb(0xFCC515)};
  const auto colour = static_cast<size_t>(attribute.value_color() - 1);
  if (colour < kColours.size()) text.setColor(kColours[colour]);
  return row;
}

std::vector<Ref<Node>> attributeRows(const Node& frame, const MsgEquipUnit& unit) {
  std::vector<Ref<Node>> rows;
  for (const MsgEquipAttrUnit& attribute : unit.equip_point_list().equip_point_unit()) {
    if (isMainAttribute(attribute.type()) && attribute.mainpoint() + attribute.addpoint() != 0) {
      rows.push_back(mainRow(frame, attribute));
    }
  }
  for (const MsgEquipAttrUnit& attribute : unit.rand_equip_point_list().equip_point_unit()) {
    if (attribute.mainpoint() != 0) rows.push_back(randomRow(frame, attribute));
  }
  return rows;
}

void stackRows(const Node& frame, const std::vector<Ref<Node>>& rows) {
  Node& container = QKUI::need(frame, "node_prop_container");
  container.removeAllChildren();
  const float height = QKUI::need(frame, "node_prop_1").contentSize().height;
  float top = container.contentSize().height;
  for (const Ref<Node>& row : rows) {
    row->setVisible(true);
    row->setPosition(0, top -= height);
    container.addChild(row);
  }
}

std::string slotName(int category) {
  static constexpr const char* kNames[] = {"txt_weapon", "txt_hemet",  "txt_cloth",
                                           "txt_shoes",  "txt_jiezhi", "txt_necklace"};
  const auto slot = static_cast<size_t>(category - ITEM_TYPE_WEAPON);
  return slot < std::size(kNames) ? txt(kNames[slot]) : "";
}

}  // namespace

Node* MyUIWidget::getNodeByName(std::string_view name) const {
  const auto known = m_widgetNode_map.find(name);
  return known == m_widgetNode_map.end() ? nullptr : known->second.get();
}

void MyUIWidget::insertNode2Map(Ref<Node> node, std::string_view name) {
  m_widgetNode_map.try_emplace(std::string(name), std::move(node));
}

void MyUIWidget::exchangeNodeInMap(Ref<Node> node, std::string_view name) {
  if (Node* old = getNodeByName(name)) old->removeFromParent();
  m_widgetNode_map.insert_or_assign(std::string(name), std::move(node));
}

void MyUIWidget::createItemDetailNode1(Node& panel, const ItemDataUnit& item) {
  const Ref<ItemIcon> icon = ItemIcon::create(item.item_id);
  const Node& frame = showHead(panel, icon, "node_frame_1", "node_frame_2");
  const Row row = GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(item.item_id);
  label(frame, "label_desc").setText(txt("txt_shop_desc_2"));
  label(frame, "label_item_count").setText(std::to_string(item.item_num));
  label(frame, "label_item_attrbute").setText(row.text(DAOJU_XiaoGuoShuoMing));
  label(frame, "label_item_money").setText(row.text(DAOJU_ChuShouJiaGe));
}

void MyUIWidget::createItemDetailNode1(Node& panel, const EquipDataUnit& equipment) {
  const int level = equipment.unit().strenth_level();
  const Ref<ItemIcon> icon = ItemIcon::create(equipment.item_id);
  icon->showStrengthLevel(level);
  const Node& frame = showHead(panel, icon, "node_frame_2", "node_frame_1");
  if (level != 0) {
    label(panel, "label_item_name").setText(icon->getItemName() + " +" + std::to_string(level));
  }
  label(frame, "label_equip_level").setText(std::to_string(equipment.equip_level));
  label(frame, "label_equip_type").setText(slotName(icon->getItemType()));
  stackRows(frame, attributeRows(frame, equipment.unit()));
}

}  // namespace plorx
