/*
 * Shows the gift with one button that fits its status: top up, claim or already claimed. The
 * status and the awards are read from FirstChargeData, which must be filled before the poster
 * opens, as the constructor asks for nothing. A claim either closes the poster and shows the
 * awards or leads to a new query.
 */
#include "features/activity/FirstChargeLayer.h"

#include "engine/controls/Widget.h"
#include "features/activity/ActivityViews.h"
#include "features/activity/FirstChargeData.h"
#include "msgfirst.pb.h"
#include "player/SdkManager.h"
#include "widgets/Outdated.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {
namespace {

Awards gift() { return awardsOf(FirstChargeData::getInstance().getMsgAns().first_info().award()); }

}  // namespace

FirstChargeLayer::FirstChargeLayer() : Screen("1VIP/shouchong") {
  ui["bg_vip"].as<Widget>().setClickHandler([this] { shrink(); });
  bindBack("btn_vip_close", "首冲关闭按钮", [this] { shrink(); });

  ui["Button_4"].bindBTN("领取按钮", [this] { claim(); });
  ui["Button_8"].bindBTN("已领取按钮", [this] { close(); });
  ui["btn_charge"].bindBTN("充值按钮", [this] { closeAfter(openTopUp); });
  showStatus();
  showGlowingRewards(ui, {"node_", 0.9f}, gift());
}

void FirstChargeLayer::showStatus() {
  const int status = FirstChargeData::getInstance().getStatus();
  // The three conditions exclude one another, so at most one button shows.
  ui["Button_4"].setVisible(status == FirstChargeData::CAN_RECV);
  ui["Button_8"].setVisible(status == FirstChargeData::HAS_RECV);
  ui["btn_charge"].setVisible(status == FirstChargeData::CAN_NOT_RECV);
}

void FirstChargeLayer::claim() {
  const auto claimed = [this] {
    SdkManager::getInstance().analytics_firstTimeExperience("first");
    // The callback captures nothing of the layer and reads the gift from the shared data, so it
    // does not need the poster any more.
    closeAfter([] { showAward(gift()); });
  };
  const auto askAgain = [this] {
    // The awards stay as drawn; a fresh answer changes the buttons.
    FirstChargeData::getInstance().msgReq(FirstChargeData::GET_INFO,
                                          toShow([this] { showStatus(); }));
  };
  FirstChargeData::getInstance().msgReq(FirstChargeData::GET_REWARD,
                                        onAnswer(claimed, outdated(askAgain)));
}

void FirstChargeLayer::shrink() {
  InfoLayerManager::getInstance().removeLayer();
  dropHandlers();
  WindowsManager::narrowWindow(ui["bg_vip"].node(), this);
}

void FirstChargeLayer::onExit() {
  // Ways out that do not pass shrink(), such as Button_8, must take the info layer away too.
  InfoLayerManager::getInstance().removeLayer();
  Screen::onExit();
}

}  // namespace plorx
