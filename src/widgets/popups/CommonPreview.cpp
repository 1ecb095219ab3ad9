/*
 * Lays the given items out in a centred row of icons above a closing button.
 */
#include "widgets/popups/CommonPreview.h"

#include "widgets/icons/ItemIcon.h"

namespace plorx {

CommonPreview::CommonPreview(const std::vector<Entry>& entries) : Window("1mountain/awardLayer") {
  constexpr float kCell = 78, kGap = 20, kScale = 0.9f;
  // The centres are 98 apart: three entries stand at -98, 0 and 98, a single one at 0. Without
  // entries the value goes unused.
  float x = -static_cast<float>(entries.size() - 1) * (kCell + kGap) / 2;
  for (const Entry& entry : entries) {
    const Ref<ItemIcon> icon = ItemIcon::create(entry.id, entry.count);
    icon->setScale(kScale);
    icon->setPosition(x, 0);
    ui["node_place"]->addChild(icon);
    x += kCell + kGap;
  }
  bindClose("button_sure", "确定");
}

void CommonPreview::setTitle(PreviewTitle title) {
  if (title == COMMON_PERVIEW_REWARD) ui["image_title"].setPicture("img_tjyc_jlyl.png");
}

}  // namespace plorx
