/*
 * Shows the energy offer from the income answer and sends the purchase when the player confirms.
 */
#include "widgets/popups/CommonBuyEnergyLayer.h"

#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AnsDataManager.h"
#include "player/ItemTypes.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr int kBuyEnergy = 7;

}  // namespace

CommonBuyEnergyLayer::CommonBuyEnergyLayer() : Screen("texturePacker/energy") {
  // Nothing is requested here: the income answer must have arrived before the dialog is made.
  const MsgIncomeEnergy& offer =
      QKMessage::sharedMessage().answer<MsgAnsIncome>(msgType_Income).income_info().energy_info();
  showPrice(ui["number_lbl"], ITEM_TYPE_GOLD_VALUE, offer.gold(),
            std::to_string(offer.gold()) + txt("txt_xianyu"));
  ui["ernergy_lbl"].setText(txt("txt_ChangeLayer_gm") + std::to_string(offer.energy()) +
                            txt("txt_jingli"));
  ui["remainnumber_lbl"].setText(fill("%d/%d", offer.less_times(), offer.times_limit()));
  bindClose("cancle_btn", "取消");
  ui["sure_btn"].bindBTN("确定", [this] {
    // m_bought is read only when the answer comes, so it can be set after the constructor.
    AnsDataManager::getInstance().reqIncome(kBuyEnergy, onAnswer([this] { closeAfter(m_bought); }));
  });
}

}  // namespace plorx
