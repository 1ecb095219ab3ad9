#include "ui/dialogs/NoticeLayer.h"

#include "engine/controls/Button.h"
#include "ui/QKUI.h"
#include "ui/ReturnKeys.h"

namespace plorx {

NoticeLayer::NoticeLayer(const char* layout) {
  const Ref<Node> ui = QKUI::getUI(layout);
  addChild(ui);
  QKUI::bindBTN(QKUI::need<Button>(*ui, "btn_ok"), *this, "公告点击确定").cb_click =
      [this](Button&) { removeFromParent(); };
}

Ref<NoticeLayer> NoticeLayer::login() {
  const auto notice = make<NoticeLayer>("1mainScene/gonggao");
  bindReturnKey(*notice, [notice = notice.get()] { notice->removeFromParent(); });
  return notice;
}

Ref<NoticeLayer> NoticeLayer::announcement() {
  return make<NoticeLayer>("1mainScene/gonggao_xiao");
}

}  // namespace plorx
