/*
 * Collects two consents in either order, then stores the agreement, reports it and calls the
 * callback.
 */
#include "features/login/AgreementLayer.h"

#include "platform/Platform.h"
#include "platform/Storage.h"
#include "player/SdkManager.h"

namespace plorx {

AgreementLayer::AgreementLayer(Callback<> agreed) : Screen("policy") {
  for (const View& button : {ui["button_sure_1"], ui["button_sure_2"]}) {
    button.bindTouch("同意", [this, button, agreed] {
      // Each button is switched off at its first tap; otherwise two taps on one would count as
      // both consents.
      button.setTouchable(false).setBright(false);
      if (++m_consents < 2) return;
      Platform::current().storage->setBool("korea_policy", true);
      SdkManager::getInstance().analytics_firstTimeExperience("terms_complete");
      agreed();
    });
  }
}

}  // namespace plorx
