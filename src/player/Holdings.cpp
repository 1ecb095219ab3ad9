/*
 * Works out how much of an item the player holds and tests lists of costs against it. The item's
 * kind is tried first as a value of the role; only if it is none are the bag and then the
 * equipment searched.
 */
#include "player/Holdings.h"

#include <algorithm>
#include <map>

#include "player/EquipDataUnit.h"
#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

std::optional<int> valueOfRole(int kind) {
  const GameRole& role = GameRole::getRole();
  switch (kind) {
    case ITEM_TYPE_SILVER_VALUE:
      return role.jinqian;
    case ITEM_TYPE_GOLD_VALUE:
      return role.xianyu;
    case ITEM_TYPE_WAKAN:
      return role.lingli;
    case ITEM_TYPE_VITALITY:
      return role.tili;
    case ITEM_TYPE_ENERGY:
      return role.energy;
    case ITEM_TYPE_HONOR:
      return role.honor;
    case ITEM_TYPE_LI_LIAN:
      return role.lilian;
    case ITEM_TYPE_WORLD_EARTH:
      return role.world_earth_count;
    default:
      return {};
  }
}

}  // namespace

int ownedAmount(int itemId) {
  const Row item = itemRow(itemId);
  // What is tested is whether there is a value, not its size, so a role value of 0 is returned at
  // once.
  if (const auto value = valueOfRole(item.whole(DAOJU_LeiBie))) return *value;
  const ItemData& bag = ItemData::getInstance();
  if (const ItemDataUnit* stack = bag.getItemByItemId(itemId)) return stack->item_num;
  return static_cast<int>(std::ranges::count_if(bag.getEquipArr(), [&](const auto& piece) {
    return piece->item_id == itemId && piece->item_num > 0;
  }));
}

std::optional<ItemCost> firstShort(std::span<const ItemCost> costs) {
  std::map<int, int64_t> needed;
  for (const ItemCost& cost : costs) {
    // With 50 held, costs of 30 and 40 of one item run up to 30, then 70; the second is returned
    // with its own 40, not the sum.
    if ((needed[cost.item_id] += cost.item_num) > ownedAmount(cost.item_id)) return cost;
  }
  return {};
}

}  // namespace plorx
