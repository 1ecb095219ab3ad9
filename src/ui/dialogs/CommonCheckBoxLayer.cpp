#include "ui/dialogs/CommonCheckBoxLayer.h"

#include "engine/controls/Text.h"
#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {

void CommonCheckBoxLayer::addCommonDialogRich(const std::vector<ColourText>& line,
                                              std::function<void(bool)> onOk,
                                              std::function<void()> onCancel) {
  WindowsManager::popup(create(line, std::move(onOk), std::move(onCancel)));
}

Ref<CommonCheckBoxLayer> CommonCheckBoxLayer::create(const std::vector<ColourText>& line,
                                                     std::function<void(bool)> onOk,
                                                     std::function<void()> onCancel) {
  auto layer = make<CommonCheckBoxLayer>();
  layer->addChild(QKUI::getUI("1level/saodanglingbuzu"));
  writeColourLine(QKUI::need<Text>(*layer, "label_place"), line);
  bindAnswer(*layer, "button_sure", "确定", [self = layer.get(), onOk = std::move(onOk)] {
    if (onOk) onOk(self->m_checked);
  });
  bindAnswer(*layer, "button_cancle", "取消", std::move(onCancel));
  Node& tick = QKUI::need(*layer, "image_select");
  QKUI::bindBTN(QKUI::need<Button>(*layer, "button_check"), *layer, "checkbox").cb_click =
      [self = layer.get(), &tick](Button&) {
        self->m_checked = !self->m_checked;
        tick.setVisible(self->m_checked);
      };
  return layer;
}

}  // namespace plorx
