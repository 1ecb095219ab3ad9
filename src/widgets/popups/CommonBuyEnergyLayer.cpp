#include "widgets/popups/CommonBuyEnergyLayer.h"

#include "engine/controls/Button.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"

namespace plorx {
namespace {

constexpr int kBuyEnergy = 7;

}  // namespace

CommonBuyEnergyLayer::CommonBuyEnergyLayer() {
  const Ref<Node> ui = QKUI::getUI("texturePacker/energy");
  addChild(ui);
  const MsgIncomeEnergy& offer =
      QKMessage::sharedMessage().answer<MsgAnsIncome>(msgType_Income).income_info().energy_info();
  Node& panel = QKUI::need(*ui, "mid_panel");
  setLabelText(panel, "number_lbl", std::to_string(offer.gold()) + txt("txt_xianyu"));
  setLabelText(panel, "ernergy_lbl",
               txt("txt_ChangeLayer_gm") + std::to_string(offer.energy()) + txt("txt_jingli"));
  setLabelText(panel, "remainnumber_lbl",
               std::to_string(offer.less_times()) + "/" + std::to_string(offer.times_limit()));
  bindBtn(QKUI::need<Button>(panel, "cancle_btn"), [this] { removeFromParent(); });
  bindBtn(QKUI::need<Button>(panel, "sure_btn"), [this] { buy(); });
}

void CommonBuyEnergyLayer::buy() {
  AnsDataManager::getInstance().reqIncome(
      kBuyEnergy, {this, [this] {
                     // The connection has already told the player of a refusal.
                     if (!parent() || QKMessage::sharedMessage().getErrorCode() != 0) return;
                     const auto bought = m_bought;
                     if (bought) bought();
                     removeFromParent();
                   }});
}

}  // namespace plorx
