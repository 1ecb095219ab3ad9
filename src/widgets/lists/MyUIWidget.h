#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/scene/Node.h"

namespace plorx {

class EquipDataUnit;
struct ItemDataUnit;

// Keeps nodes under names of their own, wherever they hang.
class MyUIWidget : public Node {
 public:
  // Null for a free name.
  Node* getNodeByName(std::string_view name) const;
  bool isNodeExist(std::string_view name) const { return getNodeByName(name); }
  // The first node of a name stays.
  void insertNode2Map(Ref<Node> node, std::string_view name);
  // Takes the old node out of its parent.
  void exchangeNodeInMap(Ref<Node> node, std::string_view name);

  // Fills the bag's detail panel for what the player has selected. Each call replaces what it
  // showed.
  static void createItemDetailNode1(Node& panel, const ItemDataUnit& item);
  static void createItemDetailNode1(Node& panel, const EquipDataUnit& equipment);

 private:
  std::map<std::string, Ref<Node>, std::less<>> m_widgetNode_map;
};

}  // namespace plorx
