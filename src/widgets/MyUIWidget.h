#pragma once

namespace plorx {

class EquipDataUnit;
class Node;
struct ItemDataUnit;

// Fills the bag's detail panel for what the player has selected. Each call replaces what it showed.
class MyUIWidget {
 public:
  static void createItemDetailNode1(Node& panel, const ItemDataUnit& item);
  static void createItemDetailNode1(Node& panel, const EquipDataUnit& equipment);
};

}  // namespace plorx
