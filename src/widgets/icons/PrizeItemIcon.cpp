#include "widgets/icons/PrizeItemIcon.h"

#include "engine/controls/Image.h"
#include "engine/controls/Text.h"
#include "engine/layout/LayoutLoader.h"
#include "tables/StageMaps.h"
#include "ui/QKUI.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {

Ref<PrizeItemIcon> PrizeItemIcon::create(int stageType, int prizeId, int count, int level) {
  return make<PrizeItemIcon>(stageType, prizeId, count, level);
}

PrizeItemIcon::PrizeItemIcon(int stageType, int prizeId, int count, int level)
    : m_stageType(stageType), m_itemId(prizeId) {
  LayoutLoader::get().buildInto(*this, "1commonresource/jiangliguan");
  setCount(count);
  setLevel(level);
  auto& picture = QKUI::need<Image>(*this, "image_icon");
  if (stageType == plot_box) picture.showPicture("ui/icon/itemIcon/ty_baoxiangguan.png");
  if (stageType == plot_money) picture.showPicture("ui/icon/itemIcon/ty_pixiuguan.png");
  picture.setTouchHandler([this](TouchEvent event, Touch&) {
    auto& tips = InfoLayerManager::getInstance();
    if (event == TouchEvent::Began) {
      tips.createPrizeItemTip(m_stageType, m_level, InfoLayerManager::Spot::of(*this));
    } else if (event != TouchEvent::Moved) {
      tips.removeLayer();
    }
  });
}

void PrizeItemIcon::setCount(int count) {
  m_count = count;
  QKUI::need<Text>(*this, "label_count").setText(std::to_string(count));
}

void PrizeItemIcon::setLevel(int level) {
  m_level = level;
  QKUI::need<Text>(*this, "label_Level").setText(std::to_string(level));
}

}  // namespace plorx
