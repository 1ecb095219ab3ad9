/*
 * Builds coloured sentences about prices and the dialogs that ask to spend or recharge. The small
 * word functions give each piece its colour, and redIfShort() overrides it when the player has too
 * little. Both forms of askToSpend() end in one popup; spending itself is left to the caller's
 * onOk.
 */
#include "widgets/Purchase.h"

#include "player/GameRole.h"
#include "runtime/Bounded.h"
#include "runtime/Fill.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/ModulesManager.h"
#include "ui/Tell.h"
#include "widgets/Price.h"
#include "widgets/Screen.h"

namespace plorx {

ColourText plainWords(std::string words) { return {Color::rgb(0xFFFFFF), std::move(words)}; }
ColourText amountWords(int64_t amount) { return {Color::rgb(0x30D4B8), std::to_string(amount)}; }
ColourText nameWords(std::string name) { return {Color::rgb(0xDFAF50), std::move(name)}; }

ColourText redIfShort(ColourText words, int64_t price, std::optional<int64_t> held) {
  // A `held` of 0 counts as given and is not replaced by xianyu. Having just the price is not
  // short.
  if (held.value_or(GameRole::getRole().xianyu) < price) words.color = kShortColor;
  return words;
}

ColourText jadeWords(int64_t price) { return redIfShort(amountWords(price), price); }

std::vector<ColourText> priceWords(const std::string& sentence, int price,
                                   const std::string& currency, std::optional<int64_t> held) {
  // The currency must follow "%s" directly. With "jade", the sentence "Spend %sjade now" becomes
  // "Spend ", the price, "jade" and " now", each in its colour.
  const std::string gap = "%s" + currency;
  const size_t at = sentence.find(gap);
  // A sentence built otherwise still shows its price, but as a single white piece that never turns
  // red.
  if (at == std::string::npos) return {plainWords(fill(sentence, price))};
  return {plainWords(sentence.substr(0, at)), redIfShort(amountWords(price), price, held),
          nameWords(currency), plainWords(sentence.substr(at + gap.size()))};
}

Dialog& askToSpend(const PriceQuestion& question, Callback<> onOk) {
  CommonDialogRichText::Lines lines{
      {plainWords(question.before),
       redIfShort(amountWords(question.price), question.price, question.held),
       nameWords(question.currency)}};
  lines.first.insert(lines.first.end(), question.after.begin(), question.after.end());
  if (const auto& count = question.count) {
    lines.second = {plainWords(count->words), amountWords(count->used)};
    // One of five uses reads "1" and "/5"; without a limit the used count stands alone.
    if (count->limit) lines.second.push_back(plainWords("/" + std::to_string(*count->limit)));
    if (!count->after.empty()) lines.second.push_back(plainWords(count->after));
  }
  return askToSpend(lines, std::move(onOk));
}

// The dialog is returned open, so the caller can still adapt it.
Dialog& askToSpend(const CommonDialogRichText::Lines& question, Callback<> onOk) {
  auto& dialog = popup<CommonDialogRichText>(question, std::move(onOk));
  listenForHours(dialog, NewDays, [&dialog] { dialog.close(); });
  return dialog;
}

void askToRecharge(const std::string& text) {
  CommonDialogLayer::ask(text, [] { openModule(MODULE_CC); });
}

bool refuseShortOfJade(int price) {
  // Compares with xianyu only, so prices in other currencies need a check of their own.
  const bool isShort = GameRole::getRole().xianyu < price;
  if (isShort) askToRecharge(txt("txt_gold_not_enough"));
  return isShort;
}

void tellNoPurchaseLeft() {
  const int nextVip = boundedSum(GameRole::getRole().vip, 1);
  // Whether a higher level exists is read from the table: at level 3 a row for 4 must be there.
  const bool more = bool(GameData::getInstance().getVipCSVFile().getRowDataByKey(nextVip));
  more ? askToRecharge(txt("goumai_cishu_buzu")) : tell("txt_buy_goumaicishudadaoshangxian");
}

}  // namespace plorx
