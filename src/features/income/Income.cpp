/*
 * Connects the income features to the rest of the game. addIncomeRoutes() leads income answers
 * into ConvertData and gives the currency bar its sources; addIncome() registers the popups by
 * module id. The bar opens most of its targets through those ids, so addIncome() must have run
 * before the player taps there. Energy and action points have no module and are bought by direct
 * calls.
 */
#include "features/income/Income.h"

#include "features/income/BuyPowerLayer.h"
#include "features/income/ConvertData.h"
#include "features/income/ConvertLayer.h"
#include "features/income/MultiConvertLayer.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "startup/PictureLoading.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

BarCount count(ConvertData::MovePoints points) { return {points.held, points.limit}; }

CommonBar::Source purchases(ConvertData::Purchases (ConvertData::*kind)() const, void (*buy)()) {
  CommonBar::Source source;
  source.open = [buy](CommonBarLayer&) { buy(); };
  source.purchases = [kind] {
    // ConvertData is looked up at each call and not captured, so a source that outlives one
    // ScriptMgr reads from the current one.
    const ConvertData::Purchases bought = (ConvertData::getInstance().*kind)();
    return std::pair(bought.used, bought.limit);
  };
  return source;
}

CommonBar::Source opens(const char* pictures, int module_id) {
  // The module opens from the callback of load_dlg_res(). Only the pointer to the picture name is
  // captured, so the name has to be a literal or live equally long.
  return {.open = [=](CommonBarLayer&) { load_dlg_res(pictures, [=] { openModule(module_id); }); }};
}

void provideCurrencies(CommonBar& bar) {
  bar.provide(BAR_XIANYU, opens("dlg_cz", MODULE_CC));
  bar.provide(BAR_JINQIAN, opens("dlg_yqs", MODULE_YQS));
  bar.provide(BAR_LINGLI, opens("dlg_jld", MODULE_LYH));
  // The argument true reaches offerStamina() as isBuyPower, so the bar goes straight to the
  // purchase even when the bag holds foods.
  bar.provide(BAR_TILI, purchases(&ConvertData::staminaPurchases,
                                  [] { openModule(MODULE_GMTL, {.varg1 = true}); }));
  bar.provide(BAR_ENERGY, purchases(&ConvertData::energyPurchases, buyEnergy));
  // buyMovePower() takes a parameter and does not fit the plain function pointer, hence the
  // lambda; buyEnergy() fits as it is.
  CommonBar::Source points = purchases(&ConvertData::movePurchases, [] { buyMovePower(); });
  points.count = [] { return count(ConvertData::getInstance().movePoints()); };
  // A bar that is being built has the server asked anew and shows what is known.
  points.value = [] {
    ConvertData& income = ConvertData::getInstance();
    income.reqIncome(ConvertData::GET_INFO);
    return count(income.movePoints());
  };
  bar.provide(BAR_XINGDONGLI, std::move(points));
}

}  // namespace

void addIncomeRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsIncome>(
      msgType_Income, [](MsgAnsIncome& answer) { ConvertData::getInstance().setMsgAns(answer); });
  provideCurrencies(CommonBar::getInstance());
}

void addIncome() {
  ModulesManager& modules = ModulesManager::getInstance();
  for (const ConvertStyle* style : {&kMoneyTree, &kCauldron}) {
    // The pointer is captured by value: the loop variable is gone when the popup is made, while
    // the style it points to remains.
    modules.addPopup(style->module, [style](auto&) { return make<ConvertLayer>(*style); });
    modules.addPopup(style->batchModule,
                     [style](auto&) { return make<MultiConvertLayer>(*style); });
  }
  // Added with add() and not as a popup, since offerStamina() opens its layer itself once the
  // server has answered. Without an argument, foods in the bag come first.
  modules.add(MODULE_GMTL, [](auto& request) { offerStamina(request.first(false)); });
}

}  // namespace plorx
