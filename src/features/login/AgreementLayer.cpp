#include "features/login/AgreementLayer.h"

#include "engine/controls/Button.h"
#include "platform/Platform.h"
#include "platform/Storage.h"
#include "ui/QKUI.h"

namespace plorx {

AgreementLayer::AgreementLayer(std::function<void()> agreed) {
  const Ref<Node> ui = QKUI::getUI("policy");
  addChild(ui);
  for (const char* name : {"button_sure_1", "button_sure_2"}) {
    Button& button = QKUI::need<Button>(*ui, name);
    button.setClickHandler([this, &button, agreed] {
      button.setEnabled(false);
      button.setBright(false);
      if (++m_consents < 2) return;
      Platform::current().storage->setBool("korea_policy", true);
      if (agreed) agreed();
    });
  }
}

}  // namespace plorx
