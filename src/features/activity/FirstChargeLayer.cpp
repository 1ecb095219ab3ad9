#include "features/activity/FirstChargeLayer.h"

#include "engine/controls/Widget.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/FirstChargeData.h"
#include "msgfirst.pb.h"
#include "player/SdkManager.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {
namespace {

Awards gift() { return awardsOf(FirstChargeData::getInstance().getMsgAns().first_info().award()); }

}  // namespace

FirstChargeLayer::FirstChargeLayer() : Screen("1VIP/shouchong") {
  ui["bg_vip"].as<Widget>().setClickHandler([this] { shrink(); });
  bindBack("btn_vip_close", "首冲关闭按钮", [this] { shrink(); });

  const int status = FirstChargeData::getInstance().getStatus();
  ui["Button_4"].setVisible(status == FirstChargeData::CAN_RECV).bindBTN("领取按钮", [this] {
    claim();
  });
  ui["Button_8"].setVisible(status == FirstChargeData::HAS_RECV).bindBTN("已领取按钮", [this] {
    close();
  });
  ui["btn_charge"].setVisible(status == FirstChargeData::CAN_NOT_RECV).bindBTN("充值按钮", [this] {
    closeAfter(openTopUp);
  });
  showGlowingRewards(ui, {"node_", 0.9f}, gift());
}

void FirstChargeLayer::claim() {
  FirstChargeData::getInstance().msgReq(
      FirstChargeData::GET_REWARD, onAnswer([this] {
        SdkManager::getInstance().analytics_firstTimeExperience("first");
        closeAfter([] { showAward(gift()); });
      }));
}

void FirstChargeLayer::shrink() {
  InfoLayerManager::getInstance().removeLayer();
  dropHandlers();
  WindowsManager::narrowWindow(ui["bg_vip"].node(), this);
}

void FirstChargeLayer::onExit() {
  InfoLayerManager::getInstance().removeLayer();
  Screen::onExit();
}

}  // namespace plorx
