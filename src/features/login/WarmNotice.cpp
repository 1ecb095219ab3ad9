/*
 * Passes the player's answer to one of two callbacks; the close button is given neither.
 */
#include "features/login/WarmNotice.h"

namespace plorx {

WarmNotice::WarmNotice(Callback<> enter, Callback<> bind) : Dialog("1login/wenxintishi") {
  bindAnswer("button_enter", "进入游戏", enter);
  bindAnswer("button_bind", "前去绑定", bind);
  bindClose("button_close", "温馨提示关闭");
}

}  // namespace plorx
