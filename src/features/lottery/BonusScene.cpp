/*
 * Holds what the lottery's screens have in common: the scene, the bar with its way back, and the
 * display and refusal of an offer. An Offer is worked out by BonusData; the functions here only
 * turn it into a price, an icon or a message.
 */
#include "features/lottery/BonusScene.h"

#include "engine/controls/Button.h"
#include "player/ItemTypes.h"
#include "tables/ModuleId.h"
#include "ui/QKTool.h"
#include "ui/Tell.h"
#include "widgets/bar/CommonBarLayer.h"
#include "widgets/guide/Guidance.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Price.h"

namespace plorx {

using Offer = BonusData::Offer;

BonusScene::BonusScene(const Ref<Node>& layer) : Scene(MODULE_TJYC) { addChild(layer); }

BonusLayer::BonusLayer(std::string_view layout) : Screen(layout) {
  // quit() is pure virtual here, so it is only wrapped in a lambda: by the time the button is
  // pressed the derived screen exists.
  m_quitButton = View(CommonBarLayer::addTo(*this, [this] { quit(); }).getQuitButton());
}

void BonusLayer::pointAtQuit() {
  pointAt(m_quitButton, {this, [this] { quit(); }});
}

// 0 is free to mean "no area", as the areas count from 1.
int areaOfGuide(int guide) {
  if (guide == ForceType_BonusGold) return BonusData::JIU_WAN_HE_PAN;
  return guide == ForceType_BonusXianYu ? BonusData::WEI_SHUI_DIAO_TAI : 0;
}

// The payment decides the icon: none for a free draw, the ticket picture for tickets, else the
// currency's own. Free draws and tickets pass a price of 0 with their own words, such as "X10" for
// ten tickets.
void showOffer(const View& price, const Offer& offer) {
  const View icon = price["icon"], amount = price["amount"];
  switch (offer.payment) {
    case Offer::Free:
      showPrice(amount, ITEM_TYPE_GOLD_VALUE, 0, txt("txt_mianfei"));
      break;
    case Offer::Tickets:
      icon.setPicture(pathIn(kItemFolder, "ty_choujiangjuan.png"));
      showPrice(amount, ITEM_TYPE_GOLD_VALUE, 0, "X" + std::to_string(offer.price));
      break;
    case Offer::Coins:
    case Offer::Gold: {
      const int currency =
          offer.payment == Offer::Gold ? ITEM_TYPE_GOLD_VALUE : ITEM_TYPE_SILVER_VALUE;
      icon.setPicture(currencyPicture(currency));
      showPrice(amount, currency, offer.price, isMoreThanTenThousand(offer.price));
      break;
    }
  }
  icon.setVisible(offer.payment != Offer::Free);
}

// True means that the player has been told and the caller must stop; BonusPlaceLayer::cast()
// chains this with refuseShortage() by ||.
bool refuseUsedUp(const Offer& offer) {
  if (offer.usedUp) tell("txt_jinrikeyongdiaoyucishubuzu");
  return offer.usedUp;
}

bool refuseShortage(const Offer& offer) {
  if (offer.shortage != 0) CCMessageBoxForErrno(offer.shortage);
  return offer.shortage != 0;
}

}  // namespace plorx
