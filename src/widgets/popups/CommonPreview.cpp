#include "widgets/popups/CommonPreview.h"

#include "engine/controls/Image.h"
#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

Ref<CommonPreview> CommonPreview::create(const std::vector<Entry>& entries) {
  constexpr float kCell = 78, kGap = 20, kScale = 0.9f;
  auto layer = make<CommonPreview>();
  layer->addChild(QKUI::getUI("1mountain/awardLayer"));
  Node& middle = QKUI::need(*layer, "node_place");
  float x = -static_cast<float>(entries.size() - 1) * (kCell + kGap) / 2;
  for (const Entry& entry : entries) {
    const Ref<ItemIcon> icon = ItemIcon::create(entry.id, entry.count);
    icon->setScale(kScale);
    icon->setPosition(x, 0);
    middle.addChild(icon);
    x += kCell + kGap;
  }
  bindAnswer(*layer, "button_sure", "确定", {});
  return layer;
}

void CommonPreview::setTitle(PreviewTitle title) {
  if (title != COMMON_PERVIEW_REWARD) return;
  QKUI::need<Image>(*this, "image_title").setPicture("img_tjyc_jlyl.png");
}

}  // namespace plorx
