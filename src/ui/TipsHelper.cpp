#include "ui/TipsHelper.h"

#include "engine/controls/Text.h"
#include "ui/QKUI.h"
#include "ui/WindowsManager.h"

namespace plorx {

void TipsHelper::createPopTipsView(const std::string& content, double seconds) {
  const Ref<Node> tip = QKUI::getUI("1commonresource/tipsviewlayer");
  QKUI::need<Text>(*tip, "Text_1").setText(content);
  WindowsManager::popup(tip);
  tip->runAction(
      action::sequence({action::delay(seconds), action::fadeOut(0.5), action::removeSelf()}));
}

}  // namespace plorx
