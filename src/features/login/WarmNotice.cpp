#include "features/login/WarmNotice.h"

#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"

namespace plorx {

WarmNotice::WarmNotice(std::function<void()> enter, std::function<void()> bind) {
  addChild(QKUI::getUI("1login/wenxintishi"));
  bindAnswer(*this, "button_enter", "进入游戏", std::move(enter));
  bindAnswer(*this, "button_bind", "前去绑定", std::move(bind));
  bindAnswer(*this, "button_close", "温馨提示关闭", {});
  bindReturnKey(*this, [this] { removeFromParent(); });
}

}  // namespace plorx
