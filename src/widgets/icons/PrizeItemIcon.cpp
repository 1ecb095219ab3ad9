/*
 * Builds the cell from a layout, writes count and level into its labels and ties a tip to a hold
 * on the picture.
 */
#include "widgets/icons/PrizeItemIcon.h"

#include "engine/layout/LayoutLoader.h"
#include "tables/StageMaps.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {

Ref<PrizeItemIcon> PrizeItemIcon::create(int stageType, int prizeId, int count, int level) {
  return make<PrizeItemIcon>(stageType, prizeId, count, level);
}

PrizeItemIcon::PrizeItemIcon(int stageType, int prizeId, int count, int level)
    : m_stageType(stageType), m_itemId(prizeId) {
  // Has to come first: the setters and the picture below look up nodes that this creates.
  LayoutLoader::get().buildInto(*this, "1commonresource/jiangliguan");
  setCount(count);
  setLevel(level);
  const View picture = ui["image_icon"];
  // Another stage type keeps the layout's own picture.
  if (stageType == plot_box) picture.setPicture("ui/icon/itemIcon/ty_baoxiangguan.png");
  if (stageType == plot_money) picture.setPicture("ui/icon/itemIcon/ty_pixiuguan.png");
  picture.bindHold(
      [this] {
        // Type and level are read when the hold begins, so a later setLevel() reaches the tip too.
        InfoLayerManager::getInstance().createPrizeItemTip(m_stageType, m_level,
                                                           InfoLayerManager::Spot::of(*this));
      },
      [] { InfoLayerManager::getInstance().removeLayer(); });
}

void PrizeItemIcon::setCount(int count) {
  m_count = count;
  ui["label_count"].setText(count);
}

void PrizeItemIcon::setLevel(int level) {
  m_level = level;
  ui["label_Level"].setText(level);
}

}  // namespace plorx
