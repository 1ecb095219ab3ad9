#include "features/income/Income.h"

#include "features/income/ConvertData.h"
#include "msgincome.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {
namespace {

BarCount count(ConvertData::MovePoints points) { return {points.held, points.limit}; }

CommonBar::Source purchases(ConvertData::Purchases (ConvertData::*kind)() const) {
  CommonBar::Source source;
  source.purchases = [kind] {
    const ConvertData::Purchases bought = (ConvertData::getInstance().*kind)();
    return std::pair(bought.used, bought.limit);
  };
  return source;
}

void provideCurrencies(CommonBar& bar) {
  bar.provide(BAR_TILI, purchases(&ConvertData::staminaPurchases));
  bar.provide(BAR_ENERGY, purchases(&ConvertData::energyPurchases));
  CommonBar::Source points = purchases(&ConvertData::movePurchases);
  points.count = [] { return count(ConvertData::getInstance().movePoints()); };
  // A bar that is being built has the server asked anew and shows what is known.
  points.value = [] {
    ConvertData& income = ConvertData::getInstance();
    income.reqIncome(ConvertData::GET_INFO);
    return count(income.lastMovePoints());
  };
  bar.provide(BAR_XINGDONGLI, std::move(points));
}

}  // namespace

void addIncomeRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsIncome>(
      msgType_Income, [](MsgAnsIncome& answer) { ConvertData::getInstance().setMsgAns(answer); });
  provideCurrencies(CommonBar::getInstance());
}

}  // namespace plorx
