/*
 * Turns the attribute lists of a piece's message into EquipAttribute values and holds the small
 * display helpers that the forge's pages share: colours, names, icons and the answer to a refusal.
 * Nothing is kept between calls; each reads the piece or the item tables anew.
 */
#include "features/forge/EquipAttributes.h"

#include <algorithm>

#include "engine/controls/Panel.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Values.h"
#include "tables/Attributes.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "ui/View.h"
#include "widgets/Answering.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Reactions.h"

namespace plorx {

bool EquipAttribute::isMain() const {
  // The range test needs attack and defence to stay next to each other in the enumeration; hit
  // points lie apart.
  return type == ENM_ATTR_HP || (type >= ENM_ATTR_PHY_ATK && type <= ENM_ATTR_MAG_DEF);
}

std::string EquipAttribute::name() const { return attributeName(type); }
std::string EquipAttribute::nameAndBase() const { return fill("%s %d", name(), base); }

EquipAttributes attributesOf(const MsgEquipAttrList& list) {
  EquipAttributes attributes;
  for (const MsgEquipAttrUnit& unit : list.equip_point_unit()) {
    // Filled by position, so the order must match the fields of EquipAttribute.
    attributes.push_back({unit.type(), unit.mainpoint(), unit.addpoint(),
                          unit.cfg_strenth_addpoint(), unit.color(), unit.value_color()});
  }
  return attributes;
}

EquipAttributes mainAttributes(const EquipDataUnit& piece) {
  EquipAttributes attributes = attributesOf(piece.unit().equip_point_list());
  // An attribute whose base and addition come to 0 is left out, so a piece may yield an empty
  // list.
  std::erase_if(attributes, [](const auto& each) { return !each.isMain() || each.total() == 0; });
  return attributes;
}

EquipAttributes extraAttributes(const EquipDataUnit& piece) {
  return attributesOf(piece.unit().rand_equip_point_list());
}

// Qualities outside 1 to 6 take the nearest colour: 0 that of 1, 9 that of 6.
Color forgeColor(int quality) { return *getNeedColor(std::clamp(quality, 1, 6)); }

const EquipDataUnit* pieceByKey(int key) { return ItemData::getInstance().getEquipByEquipKey(key); }

bool isAtTop(const EquipDataUnit& piece) {
  // A next colour of 0 alone does not mean the top; the advance flag must be set too.
  return piece.unit().advance_flag() != 0 && piece.unit().next_color_id() == 0;
}

void showPieceName(const View& label, int itemId, int level) {
  constexpr int kUnknownQuality = 5;
  const Row item = itemRow(itemId);
  label.setText(fill("%s+%d", item.text(DAOJU_MingZi), level))
      .setColor(forgeColor(item.whole(DAOJU_PinZhi, kUnknownQuality)));
}

Node& putPieceIcon(const View& place, const EquipDataUnit& piece) {
  Panel& icon = place.put(createItemIcon());
  icon.setTouches(Widget::Touches::Off);
  setItemData(icon, piece);
  return icon;
}

void refusedByForge(int code) {
  const auto showWays = [] {
    PopupWindow::open(ITEM_TYPE_WORLD_EARTH, ownedAmount(ITEM_TYPE_WORLD_EARTH));
  };
  // Every other code goes on to dealErrorCode.
  answering({{errorcodes::ERROR_WORLD_EARTH_LESS, showWays}}, dealErrorCode)(code);
}

}  // namespace plorx
