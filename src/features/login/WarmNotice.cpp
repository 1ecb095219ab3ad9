#include "features/login/WarmNotice.h"

#include "engine/Button.h"
#include "ui/QKUI.h"

namespace plorx {

WarmNotice::WarmNotice(std::function<void()> enter, std::function<void()> bind) {
  const Ref<Node> ui = QKUI::getUI("1login/wenxintishi");
  addChild(ui);
  const auto closing = [&](const char* button, const char* operation, std::function<void()> first) {
    QKUI::bindBTN(QKUI::need<Button>(*ui, button), *this, operation).cb_click =
        [this, first = std::move(first)](Button&) {
          if (first) first();
          removeFromParent();
        };
  };
  closing("button_enter", "进入游戏", std::move(enter));
  closing("button_bind", "前去绑定", std::move(bind));
  closing("button_close", "温馨提示关闭", nullptr);
}

}  // namespace plorx
