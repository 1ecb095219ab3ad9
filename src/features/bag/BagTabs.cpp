/*
 * Builds the list for one tab of the bag. Unworn pieces and plain items are gathered with a group
 * and, for pieces, a strength level; then those foreign to the tab are dropped and the rest sorted
 * by a rank that depends on the tab. The item table decides which tab an entry belongs to.
 */
#include "features/bag/BagTabs.h"

#include <algorithm>
#include <tuple>

#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// A half-open range: 20000 to 20999 are inside, 21000 is not.
constexpr int kFirstSoul = 20000, kBehindSouls = 21000;

// Among those that changed in the same second, the all tab lists these one after the other.
enum Group { kConsumables, kPieces, kMaterials, kSouls, kNone };

struct Listed {
  Ref<ItemDataUnit> entry;
  Group group;
  int strength = 0;
};

BagTab tabOf(const ItemDataUnit& entry) {
  const Row item = itemRow(entry.item_id);
  // The table counts from 0 and the tabs from 1: type 1 becomes 2, which is Equipment.
  return static_cast<BagTab>(item.whole(DAOJU_DaoJuLeiXing) + 1);
}

// The consumables are tested first, so one with an id in the soul range still counts as a
// consumable. An item that ends up as kNone is left out of the all tab.
Group groupOf(const ItemDataUnit& item) {
  const BagTab tab = tabOf(item);
  if (tab == BagTab::Consumables) return kConsumables;
  if (item.item_id >= kFirstSoul && item.item_id < kBehindSouls) return kSouls;
  return tab == BagTab::Materials ? kMaterials : kNone;
}

// The greater comes first.
std::tuple<int64_t, int, int, int64_t> rankIn(BagTab tab, const Listed& listed) {
  // Sorting is descending, so a negated field puts its smaller values first: group 0 gives 0 and
  // beats group 1 with -1. Keys are widened before the minus, which keeps the negation from
  // overflowing an int.
  const ItemDataUnit& entry = *listed.entry;
  if (tab == BagTab::All)
    return {entry.update_time, -listed.group, entry.item_id, -int64_t{entry.item_key}};
  if (tab == BagTab::Equipment)
    return {0, entry.item_id, listed.strength, -int64_t{entry.item_key}};
  return {0, entry.item_type, entry.item_id, 0};
}

}  // namespace

ItemData::Items entriesOf(BagTab tab) {
  const ItemData& bag = ItemData::getInstance();
  std::vector<Listed> all;
  for (const Ref<EquipDataUnit>& piece : bag.getEquipArr()) {
    if (piece->unit().is_puton() > 0) continue;
    all.push_back({piece, kPieces, piece->unit().strenth_level()});
  }
  for (const Ref<ItemDataUnit>& item : bag.getPropArr()) all.push_back({item, groupOf(*item)});

  std::erase_if(all, [tab](const Listed& listed) {
    if (!itemRow(listed.entry->item_id)) return true;  // of a newer server: nothing is known of it
    return tabOf(*listed.entry) != tab && (tab != BagTab::All || listed.group == kNone);
  });
  std::ranges::sort(all, std::greater(), [tab](const Listed& each) { return rankIn(tab, each); });
  ItemData::Items entries;
  for (const Listed& listed : all) entries.push_back(listed.entry);
  return entries;
}

}  // namespace plorx
