/*
 * Filters the bag's equipment by what the forge asks for and reads an item's yield from the item
 * table.
 */
#include "player/ForgeLocalData.h"

#include "player/EquipDataUnit.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx::ForgeLocalData {

ItemData::Equipment getItemIDByAttr(int minLevel, int maxLevel, int element, int position,
                                    int attackType) {
  const ItemData& bag = ItemData::getInstance();
  ItemData::Equipment pieces =
      position == kEverySlot ? bag.getEquipArr() : bag.getEquipArr(position);
  // Erases from a list of its own, so the bag keeps its pieces. One without a row in the equipment
  // table is dropped, whatever was asked.
  std::erase_if(pieces, [&](const Ref<EquipDataUnit>& piece) {
    const Row made = GameData::getInstance().getEquipCSVFile().getRowDataByKey(piece->item_id);
    return !made || made.whole(EQUIP_GongJiLeiXing) != attackType ||
           piece->item_element != element || piece->equip_level < minLevel ||
           piece->equip_level > maxLevel;
  });
  return pieces;
}

int getWorldEarthByItemId(int itemId) {
  // A negative id stands for no item and yields nothing, without a look into the tables.
  if (itemId < 0) return 0;
  return itemRow(itemId).whole(DAOJU_WanWuTu);
}

}  // namespace plorx::ForgeLocalData
