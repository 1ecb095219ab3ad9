/*
 * Connects the shops to the rest of the game. Shop answers go from the connection into two data
 * stores, and module ids are bound to functions that build a scene around a shop layer. Once both
 * are registered, a shop is opened by its module id, as the pedlar is here.
 */
#include "features/shop/Shop.h"

#include "features/shop/PedlarLayer.h"
#include "features/shop/RuneData.h"
#include "features/shop/ShopData.h"
#include "features/shop/XianLingShopLayer.h"
#include "msgshop.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/guide/GuideManager.h"
#include "tables/ForceType.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/popups/SaleItemLayer.h"

namespace plorx {
namespace {

Ref<Scene> sceneOf(const ModuleRequest& request, const Ref<Node>& shop) {
  const Ref<Scene> scene = make<Scene>(request.module_id);
  scene->addChild(shop);
  return scene;
}

Ref<Scene> fairyShop(const ModuleRequest& request) {
  const Ref<Scene> scene = sceneOf(request, make<XianLingShopLayer>(ShopData::FAIRY));
  // While the shop lesson runs, no sale popup is put over the scene.
  if (GuideManager::getInstance().getCurrentGuideId() != ForceType_shop) {
    SaleItemLayer::createSaleItemLayer(scene.get());
  }
  return scene;
}

Ref<Scene> pedlar(const ModuleRequest& request) {
  return sceneOf(request, make<PedlarLayer>(request.first(0), request.second(0)));
}

}  // namespace

void addShopRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsShop>(msgType_Shop, [](MsgAnsShop& answer) {
    // Both stores get the whole answer and pick out their own parts, ShopData by the fields that
    // are present and RuneData by the operation.
    ShopData::getInstance().setAnsMsg(answer);
    RuneData::getInstance().setMsgAns(answer);
  });
}

void addShop() {
  ModulesManager& modules = ModulesManager::getInstance();
  modules.addScene(MODULE_XLDP, fairyShop);
  modules.addScene(MODULE_VIP_SHOP, [](const ModuleRequest& request) {
    return sceneOf(request, make<XianLingShopLayer>(ShopData::VIP));
  });
  modules.addScene(MODULE_TS_TSSD, pedlar);
}

void openPedlar(int difficulty, int steps) {
  openModule(MODULE_TS_TSSD, {.varg1 = difficulty, .varg2 = steps});
}

}  // namespace plorx
