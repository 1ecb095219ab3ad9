/*
 * Sells stamina for premium currency, or lets the player eat stamina foods from his bag.
 * offerStamina() first refreshes the income data and then opens one of the two popups, both under
 * MODULE_GMTL. The purchase popup draws its offer from ConvertData, and draws it again on a new
 * day and on every income push. The food popup draws its rows from the amounts owned, and again
 * after each use.
 */
#include "features/income/BuyPowerLayer.h"

#include "engine/scene/Director.h"
#include "features/income/ConvertData.h"
#include "features/tasks/Tasks.h"
#include "msgincome.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "player/RoleRequest.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/Purchase.h"

namespace plorx {
namespace {

// The stamina figure only fills the text of a row. use() sends the item id, the type and a count
// of 1, but not this figure.
constexpr struct {
  int item;
  std::string_view name;
  int stamina;
} kFoods[] = {
    {22007, "txt_bainianhuozao", 10},
    {22008, "txt_qiannianshenguo", 50},
    {22009, "txt_wannianpantao", 100},
};
constexpr int kConsumable = 3;

}  // namespace

void offerStamina(bool isBuyPower) {
  const auto open = [isBuyPower] {
    ModulesManager& modules = ModulesManager::getInstance();
    // Checked when the answer is there, not before the request: two quick taps send two requests,
    // and the second answer finds the popup of the first. One id for both popups makes this check
    // cover either.
    if (modules.getLayerByID(MODULE_GMTL)) return;
    if (!isBuyPower && ItemData::getInstance().isExistPropInBag()) {
      modules.addPopLayer(make<StaminaItemsLayer>(), MODULE_GMTL);
    } else {
      modules.addPopLayer(make<BuyPowerLayer>(), MODULE_GMTL);
    }
  };
  // After a refusal he reads why: an offer would cover that.
  ConvertData::getInstance().reqIncome(ConvertData::GET_INFO,
                                       onAnswer(*Director::get().runningScene(), open));
}

BuyPowerLayer::BuyPowerLayer() : Screen("1mainScene/goumaitanchuang") {
  // The offer can be drawn without a request, because offerStamina() creates this popup only after
  // a GET_INFO answer.
  showOffer();
  // The first one of a day is the cheapest.
  onNewDay([this] {
    ConvertData::getInstance().reqIncome(ConvertData::GET_INFO, onAnswer([this] { showOffer(); }));
  });
  // Another device of his may have bought some; after a refusal all is asked anew.
  onPush({msgType_Income}, [this] { showOffer(); });
  ui["confirm_btn"].bindBTN("确定", [this] { buyPower(); });
  bindClose("cancel_btn", "取消");
}

void BuyPowerLayer::showOffer() {
  const MsgIncomeVitality& offer = ConvertData::getInstance().info().vitality_info();
  ui["Text_Goumai"].setColourLine(
      {plainWords(txt("txt_shi_fou_hua_fei")),
       redIfShort(nameWords(fill(txt("txt_xianyu_fmt"), offer.gold())), offer.gold()),
       plainWords(txt("txt_ChangeLayer_gm")), amountWords(offer.vitality()),
       nameWords(txt("txt_tili"))});
}

void BuyPowerLayer::buyPower() {
  ConvertData& income = ConvertData::getInstance();
  // Asked again at the tap, since the balance and the offer may have changed while the popup was
  // open. Full stamina leaves the popup open; the other two obstacles close it.
  switch (income.whyNot(ConvertData::BUY_POWER)) {
    using enum ConvertData::Obstacle;
    case full:
      return tell("txt_tili_max_already");
    case noneLeft:
      tellNoPurchaseLeft();
      return close();
    case tooLittleGold:
      CommonDialogRichText::addCommonDialogRich({{plainWords(txt("txt_gold_not_enough"))}},
                                                [] { openModule(MODULE_CC); });
      return close();
    case none:
      income.reqIncome(ConvertData::BUY_POWER, onAnswer([this] {
                         tellTasks();
                         tell("txt_buy_success");
                         close();
                       }));
  }
}

StaminaItemsLayer::StaminaItemsLayer() : Screen("1level/saodangwancheng_1") {
  bindClose("Button_2", "关闭");
  showRows();
}

void StaminaItemsLayer::showRows() {
  int number = 0;
  for (const auto& food : kFoods) {
    // The number is raised before use, so the rows are tItem_1 to tItem_3.
    const View row = ui.at("tItem_", ++number);
    const int held = ownedAmount(food.item);
    row["name"].setText(txt(food.name));
    row["effect"].setText(fill(txt("get_format_tuli"), food.stamina));
    View(row["icon"].put(ItemIcon::create(food.item, held))).setGrey(held == 0);
    // The handler keeps its own copy of the item id. With none held the button is off, so use() is
    // reached only for a food that was in the bag when the row was drawn.
    row["use"].setEnabled(held > 0).bindBTN("使用", [this, item = food.item] { use(item); });
  }
}

void StaminaItemsLayer::use(int item) {
  MsgReqKnapsack message = roleRequest<MsgReqKnapsack>(ItemData::BAG_USE);
  message.set_item_id(item);
  message.set_item_type(kConsumable);
  message.set_item_num(1);
  // The rows are drawn anew because the amount has changed: when held goes from 1 to 0, the icon
  // turns grey and the button is disabled.
  ItemData::getInstance().sendKnapsack(message, onAnswer([this] {
                                         showRows();
                                         tell("txt_use_success");
                                       }));
}

}  // namespace plorx
