/*
 * Keeps references to nodes in a map by name and, apart from that, fills an item detail panel.
 * Both versions of createItemDetailNode1() start with showHead(), which shows one of the panel's
 * two frames and hides the other. For equipment, attributeRows() then clones a sample row for each
 * attribute worth showing, and stackRows() places the clones. These static methods do not touch
 * the map.
 */
#include "widgets/lists/MyUIWidget.h"

#include <array>

#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "runtime/Bounded.h"
#include "runtime/Texts.h"
#include "runtime/Values.h"
#include "tables/Attributes.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

// Icon, name and description. Gives the frame that is shown, of the two that the panel has.
View showHead(const View& panel, const Ref<ItemIcon>& icon, const char* shown, const char* hidden) {
  // Icon and name belong to the panel itself and serve both frames; the description is looked up
  // inside the frame that is shown.
  panel["node_item_place"].setVisible(true).put(icon);
  panel["label_item_name"].setText(icon->getItemName());
  panel[hidden].setVisible(false);
  const View frame = panel[shown].setVisible(true);
  const auto& items = GameData::getInstance().getDaoJuCSVFile();
  frame["label_item_desc"].setText(items.getRowDataByKey(icon->getItemID()).text(DAOJU_TuCao));
  return frame;
}

bool isMainAttribute(int type) {
  return type == ENM_ATTR_HP || type == ENM_ATTR_PHY_ATK || type == ENM_ATTR_PHY_DEF ||
         type == ENM_ATTR_MAG_ATK || type == ENM_ATTR_MAG_DEF;
}

// Works on a clone, so the sample stays in the frame for further rows. 120 points with 15 added
// read "120" and " +15"; without an addition the second label is emptied.
Ref<Node> mainRow(const View& frame, const MsgEquipAttrUnit& attribute) {
  Ref<Node> row = frame["node_prop_1"]->clone();
  const View main = View(*row)["label_main"];
  main.setText(attributeName(attribute.type()) + "  " + std::to_string(attribute.mainpoint()));
  const View add = View(*row)["label_add"];
  add.setText(attribute.addpoint() > 0 ? " +" + std::to_string(attribute.addpoint()) : "");
  // Has to follow setText(), since the width is that of the new text. A main label at x 10 that is
  // 80 wide puts the addition at x 90.
  add->setPosition(main->position().x + main->contentSize().width, add->position().y);
  return row;
}

Ref<Node> randomRow(const View& frame, const MsgEquipAttrUnit& attribute) {
  Ref<Node> row = frame["node_prop_2"]->clone();
  // These two types are plain amounts. The others come in hundredths of a percent: 250 is shown as
  // 2.5 with a percent sign.
  const bool amount =
      attribute.type() == ENM_ATTR_BLOOD_SUCKING || attribute.type() == ENM_ATTR_HURT_BACK;
  const View text = View(*row)["label_1"];
  text.setText(attributeName(attribute.type()) + "  " +
               (amount ? std::to_string(attribute.mainpoint())
                       : numberText(attribute.mainpoint() / 100.0) + "%"));
  // Without a colour of its own the text keeps that of the sample.
  if (const auto colour = getNeedColor(attribute.value_color())) text.setColor(*colour);
  return row;
}

// Main attributes come before random ones, each group in the order of the message. A main one
// counts by both its parts, so 0 points with 15 added still get a row; a random one needs points
// of its own.
std::vector<Ref<Node>> attributeRows(const View& frame, const MsgEquipUnit& unit) {
  std::vector<Ref<Node>> rows;
  for (const MsgEquipAttrUnit& attribute : unit.equip_point_list().equip_point_unit()) {
    if (isMainAttribute(attribute.type()) &&
        boundedSum(attribute.mainpoint(), attribute.addpoint()) != 0) {
      rows.push_back(mainRow(frame, attribute));
    }
  }
  for (const MsgEquipAttrUnit& attribute : unit.rand_equip_point_list().equip_point_unit()) {
    if (attribute.mainpoint() != 0) rows.push_back(randomRow(frame, attribute));
  }
  return rows;
}

// Clears the rows of the previous call, then fills the container from its top down. In a container
// 200 high with rows of 30 the first row lies at y 170 and the second at 140. Random rows take the
// same step, the height of "node_prop_1".
void stackRows(const View& frame, const std::vector<Ref<Node>>& rows) {
  Node& container = frame["node_prop_container"].node();
  container.removeAllChildren();
  const float height = frame["node_prop_1"]->contentSize().height;
  float top = container.contentSize().height;
  for (const Ref<Node>& row : rows) {
    row->setVisible(true);
    row->setPosition(0, top -= height);
    container.addChild(row);
  }
}

}  // namespace

// The caller gets no reference of his own: the pointer can go stale once the map's entry is
// replaced.
Node* MyUIWidget::getNodeByName(std::string_view name) const {
  const auto known = m_widgetNode_map.find(name);
  return known == m_widgetNode_map.end() ? nullptr : known->second.get();
}

// If the name is taken, the map drops its claim to the new node, which then lives only by
// references held elsewhere.
void MyUIWidget::insertNode2Map(Ref<Node> node, std::string_view name) {
  m_widgetNode_map.try_emplace(std::string(name), std::move(node));
}

void MyUIWidget::exchangeNodeInMap(Ref<Node> node, std::string_view name) {
  // The new node does not take the old one's place in the scene; hanging it there is up to the
  // caller.
  if (Node* old = getNodeByName(name)) old->removeFromParent();
  m_widgetNode_map.insert_or_assign(std::string(name), std::move(node));
}

void MyUIWidget::createItemDetailNode1(Node& panel, const ItemDataUnit& item) {
  const Ref<ItemIcon> icon = ItemIcon::create(item.item_id);
  const View frame = showHead(View(panel), icon, "node_frame_1", "node_frame_2");
  const Row row = itemRow(item.item_id);
  frame["label_desc"].setText(txt("txt_shop_desc_2"));
  frame["label_item_count"].setText(item.item_num);
  frame["label_item_attrbute"].setText(row.text(DAOJU_XiaoGuoShuoMing));
  // Hides the description from showHead() where it would only repeat the effect text.
  frame["label_item_desc"].setVisible(row.text(DAOJU_TuCao) != row.text(DAOJU_XiaoGuoShuoMing));
  frame["label_item_money"].setText(row.text(DAOJU_ChuShouJiaGe));
}

void MyUIWidget::createItemDetailNode1(Node& panel, const EquipDataUnit& equipment) {
  const int level = equipment.unit().strenth_level();
  const Ref<ItemIcon> icon = ItemIcon::create(equipment.item_id);
  icon->showStrengthLevel(level);
  const View frame = showHead(View(panel), icon, "node_frame_2", "node_frame_1");
  // Overwrites the name that showHead() has set, so it has to come after it. Level 3 appends "
  // +3"; level 0 leaves the plain name.
  if (level != 0) {
    View(panel)["label_item_name"].setText(icon->getItemName() + " +" + std::to_string(level));
  }
  frame["label_equip_level"].setText(equipment.equip_level);
  frame["label_equip_type"].setText(slotName(icon->getItemType()));
  stackRows(frame, attributeRows(frame, equipment.unit()));
}

}  // namespace plorx
