// Energy and action points. They have no screen of their own, and belong to the running scene.
#include "engine/scene/Director.h"
#include "features/income/ConvertData.h"
#include "features/income/Income.h"
#include "msgincome.pb.h"
#include "player/SdkManager.h"
#include "runtime/ErrorCodes.h"
#include "ui/Tell.h"
#include "widgets/Purchase.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// After a refusal he reads why: an offer would cover that.
void withOffer(std::function<void(const ConvertData& income)> then) {
  // The callback runs after the answer has been merged, so it reads today's price and count. The
  // reply is tied to the scene that is running now, not to the one at the time of the answer.
  ConvertData::getInstance().reqIncome(
      ConvertData::GET_INFO, onAnswer(*Director::get().runningScene(), [then = std::move(then)] {
        then(ConvertData::getInstance());
      }));
}

// Called once the player has agreed. The obstacles are checked here because the question was put
// before that, and his balance may have changed since. Energy can meet full or noneLeft, action
// points tooLittleGold.
void purchase(ConvertData::Opt opt, const Callback<>& bought) {
  ConvertData& income = ConvertData::getInstance();
  switch (income.whyNot(opt)) {
    using enum ConvertData::Obstacle;
    case full:
      return tell("txt_dangqianjinglidadaoshangxian");
    case noneLeft:
      return tell("txt_buy_goumaicishudadaoshangxian");
    case tooLittleGold:
      return askToRecharge(txt("txt_xianyubuzuqwcz"));
    case none:
      // Both values are copied into the reply, as this function has returned long before the
      // answer comes. The request names only the option and no price.
      income.reqIncome(opt, onAnswer(*Director::get().runningScene(), [opt, bought] {
                         if (opt == ConvertData::BUY_MOVE)
                           SdkManager::getInstance().analytics_retention("peach");
                         tell("txt_buy_success");
                         bought();
                       }));
  }
}

// Turns the counts into the line under the question: with a limit of 10 and 7 left, it gets 3 used
// of 10.
PriceQuestion::Count today(std::string words, ConvertData::Purchases bought) {
  return {.words = std::move(words), .used = bought.used, .limit = bought.limit};
}

}  // namespace

void buyEnergy() {
  withOffer([](const ConvertData& income) {
    // Checked before the question, so that a player with less than 20 of the premium currency gets
    // the error instead, even if the offer costs less.
    if (!ConvertData::isEnergyOffered()) return CCMessageBoxForErrno(errorcodes::ERROR_GOLD_LESS);
    const MsgIncomeEnergy& offer = income.info().energy_info();
    askToSpend({txt("txt_cost_ornot"),
                offer.gold(),
                txt("txt_territory_xianyu"),
                {plainWords(txt("txt_ChangeLayer_gm")), amountWords(offer.energy()),
                 nameWords(txt("txt_jingli")), plainWords("?")},
                today(txt("txt_pmxs_ygm") + "：", income.energyPurchases())},
               [] { purchase(ConvertData::BUY_FAIRY, {}); });
  });
}

void buyMovePower(Callback<> bought) {
  // The callback is handed on from the offer to the question and from there to purchase(), which
  // calls it only after a successful answer. An obstacle or a refusal leaves it uncalled.
  withOffer([bought = std::move(bought)](const ConvertData& income) {
    const MsgIncomeMove& offer = income.info().move_info();
    askToSpend({txt("txt_ChangeLayer_hf"),
                offer.gold(),
                txt("txt_xianyu"),
                {plainWords(txt("txt_explore_goumai")), amountWords(offer.energy()),
                 nameWords(txt("txt_xingdongli"))},
                today(txt("txt_yigoumaicishu"), income.movePurchases())},
               {nullptr, [bought] { purchase(ConvertData::BUY_MOVE, bought); }});
  });
}

}  // namespace plorx
