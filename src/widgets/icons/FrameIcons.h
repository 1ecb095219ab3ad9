#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

class EquipDataUnit;
class HeroData;
class Node;
class Panel;
struct ItemDataUnit;

// A panel of a layout, on its own.
Ref<Panel> cutOut(std::string_view layout, std::string_view panel);

// Plain icons of skills, cards and items, which screens place, copy and fill by hand. They show no
// tip.

Ref<Panel> createSkillIcon();
// A skill of level 0 is locked.
void setSkillData(Node& icon, int skillId, int level);

Ref<Panel> createCardIcon();
void setCardData(Node& icon, const HeroData& card);
void showCardWuXing(Node& icon, bool visible);
// The player's card, or the one that he does not have yet; null for an unknown id.
struct FoundCard {
  HeroData* card;
  bool owned;
};
FoundCard getCardData(int cardId);

// What an item's icon shows. What is left out follows from the item table.
struct ItemFacts {
  ItemFacts(int itemId, int count) : item_id(itemId), item_num(count) {}
  ItemFacts(const ItemDataUnit& item);
  ItemFacts(const EquipDataUnit& equipment);

  int item_id, item_num;
  std::optional<int> item_element, equip_color;
  std::optional<int> equip_strength_level;  // of equipment alone, in place of its count
};

Ref<Panel> createItemIcon();
void setItemData(Node& icon, const ItemFacts& item);
// With the count that the bag holds.
void setItemId(Node& icon, int itemId);
void setItemColor(Node& icon, int quality);
void setItemNum(Node& icon, int count);
int getItemNum(const Node& icon);
void showItemNum(Node& icon, bool visible);
void showItemName(Node& icon, bool visible);

}  // namespace plorx
