#pragma once

#include <optional>
#include <span>

namespace plorx {

struct ItemCost {
  int item_id, item_num;
};

// What the player holds of an item, wherever it is kept: a value of his role, a stack in the bag,
// pieces of equipment. The coins of a mode are asked of that mode's data manager.
int ownedAmount(int itemId);

// The first cost that the player cannot pay. Costs of one item add up.
std::optional<ItemCost> firstShort(std::span<const ItemCost> costs);

}  // namespace plorx
