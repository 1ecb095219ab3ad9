/*
 * Fills two pop-ups with item icons: what a chapter can yield, in five columns, and the spoils of
 * a fight, in three. Both pass their items to one helper that lays out the grid.
 */
#include "features/fairyau/copy/SpoilsPopups.h"

#include "features/fairyau/copy/CopyRecords.h"
#include "ui/Grid.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

void showItems(const View& ui, int columns, const Awards& items) {
  fillGrid(ui["item_list"], ui["cell_size"], columns, static_cast<int>(items.size()),
           [&items](const View& cell, int index) {
             const AwardItemStruct& item = items[static_cast<size_t>(index)];
             cell.put(ItemIcon::create(item.item_id, item.item_count));
           });
}

}  // namespace

FairyauCopyRewardLayer::FairyauCopyRewardLayer(int chapter)
    : Screen("1fairyauTerritory/zhanlipin") {
  bindClose("Button_OK", "确定");
  Awards items;
  // The chapter's list holds ids without amounts, so the count is set to 0.
  for (const int id : spoilsOf(chapter)) items.push_back({id, 0});
  showItems(ui, 5, items);
}

FairyauPrizelayer::FairyauPrizelayer(const Awards& spoils)
    : Screen("1fairyauTerritory/fubenzhanlipin") {
  bindClose("Button_OK", "战利品 确定");
  showItems(ui, 3, spoils);
}

}  // namespace plorx
