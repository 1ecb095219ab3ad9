/*
 * Writes prices and keeps their colour in step with what the player holds. Both forms of
 * showPrice() end in redWhileShort(), which asks for the held amount again and again, so whoever
 * changes a purse need not report it here.
 */
#include "widgets/Price.h"

#include <algorithm>
#include <iterator>
#include <optional>

#include "player/Holdings.h"
#include "player/ItemTypes.h"
#include "ui/View.h"
#include "widgets/bar/CommonBar.h"

namespace plorx {

int64_t amountHeld(int currency) {
  constexpr std::pair<int, BarCurrency> kCoins[] = {{ITEM_TYPE_FAIRYAU_DEVOTE_VALUE, BAR_GONGXIAN},
                                                    {ITEM_TYPE_DUOBAOBI, BAR_FABAOBI},
                                                    {ITEM_TYPE_PIAOMIAOBI, BAR_PIAOMIAOBI}};
  // The listed coins are counted by the resource bar, everything else by ownedAmount().
  const auto* coin = std::ranges::find(kCoins, currency, &std::pair<int, BarCurrency>::first);
  return coin == std::end(kCoins) ? ownedAmount(currency)
                                  : CommonBar::getInstance().getIconCountById(coin->second).amount;
}

const View& showPrice(const View& label, int currency, int64_t price, std::string words) {
  return showPrice(label, [currency] { return amountHeld(currency); }, price, std::move(words));
}

const View& showPrice(const View& label, const std::function<int64_t()>& held, int64_t price,
                      std::string words) {
  label.setText(words.empty() ? std::to_string(price) : words);
  return redWhileShort(label, held, price);
}

const View& redWhileShort(const View& shown, const std::function<int64_t()>& held, int64_t needed) {
  struct Look {
    std::optional<Color> enough;  // as the layout has it
  };
  auto& look = shown->attach<Look>();
  // Kept from the first call only. On a later call the view may be red already, and red would then
  // be taken for the colour of enough.
  if (!look.enough) look.enough = shown->color();
  // `held` is copied into the repeated check, so whatever it captures must live as long as that
  // check runs.
  const auto show = [shown, held, needed, enough = *look.enough] {
    // Holding exactly the needed amount is enough.
    shown.setColor(held() < needed ? kShortColor : enough);
  };
  show();
  shown.every("price", 0.2, show);
  return shown;
}

}  // namespace plorx
