#pragma once

#include <optional>
#include <string>
#include <vector>

#include "ui/Callback.h"
#include "ui/dialogs/CommonDialogRichText.h"
#include "ui/text/ColourLine.h"

namespace plorx {

// The pieces of a question about a price, each in the colour that it has everywhere.
ColourText plainWords(std::string words);
ColourText amountWords(int64_t amount);
ColourText nameWords(std::string name);  // of a currency or of what is bought
ColourText jadeWords(int64_t price);     // red for who has less
// Any other words that name a price, red for who has less of the currency. `held` is what he has of
// it; without that it is jade.
ColourText redIfShort(ColourText words, int64_t price, std::optional<int64_t> held = {});

// A whole sentence with "%s" for the price, which the name of the currency follows.
std::vector<ColourText> priceWords(const std::string& sentence, int price,
                                   const std::string& currency, std::optional<int64_t> held = {});

// "Spend 20 jade to refresh?", and below it "Used today: 1/5".
struct PriceQuestion {
  std::string before;  // "spend"
  int price = 0;
  std::string currency;
  std::vector<ColourText> after;  // "to refresh?"
  struct Count {
    std::string words;
    int used = 0;
    std::optional<int> limit;
    std::string after;
  };
  std::optional<Count> count;
  std::optional<int64_t> held = {};  // of another currency than jade
};

// It only asks: whether the player can pay is tested where the caller's rules say. A new day takes
// the question back: the price has changed, or what he would pay for has come by itself.
Dialog& askToSpend(const PriceQuestion& question, Callback<> onOk);
Dialog& askToSpend(const CommonDialogRichText::Lines& question, Callback<> onOk);

// A question whose OK opens the recharge screen.
void askToRecharge(const std::string& text);
// True, after the offer to top up, when he has less jade: `if (refuseShortOfJade(price)) return;`
[[nodiscard]] bool refuseShortOfJade(int price);
// All purchases of the day are made. A higher VIP level would bring more, as long as there is one.
void tellNoPurchaseLeft();

}  // namespace plorx
