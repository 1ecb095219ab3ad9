/*
 * Opens a layout as a notice that its OK button closes, with the back key bound to the same only
 * on request, as login() does.
 */
#include "ui/dialogs/NoticeLayer.h"

namespace plorx {

NoticeLayer::NoticeLayer(std::string_view layout, bool backKey) : Window(layout) {
  ui["btn_ok"].bindBTN("公告点击确定", [this] { close(); });
  if (backKey) bindBack([this] { close(); });
}

Ref<NoticeLayer> NoticeLayer::login() { return make<NoticeLayer>("1mainScene/gonggao", true); }

Ref<NoticeLayer> NoticeLayer::announcement() {
  return make<NoticeLayer>("1mainScene/gonggao_xiao", false);
}

}  // namespace plorx
