/*
 * Connects the VIP feature to the rest: a MsgAnsVip from the network goes to VipData, and two
 * module ids open VipLayer, one on the tiers and one directly on the privileges.
 */
#include "features/vip/Vip.h"

#include "features/vip/VipData.h"
#include "features/vip/VipLayer.h"
#include "msgvip.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "startup/PictureLoading.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addVipRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsVip>(msgType_Vip,
                                 [](MsgAnsVip& answer) { VipData::getInstance().setMsg(answer); });
}

void addVip() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.add(MODULE_CC, [&modules](const ModuleRequest& request) {
    // The parent is held weakly, as it may be gone by the time the callback runs.
    load_dlg_res("dlg_vipcz", [&modules, parent = Weak<Node>(request.parent)] {
      modules.addPopLayer(make<VipLayer>(), MODULE_CC, parent.get());
    });
  });
  modules.addPopup(MODULE_CC_TQ, [](auto&) { return make<VipLayer>(true); });
}

}  // namespace plorx
