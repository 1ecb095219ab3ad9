/*
 * Keeps a shop's goods in step with the server: it asks for them, shows the answer, and takes them
 * off sale when an hour brings others. supply() comes first, since load() calls the functions
 * stored there. m_draws links a request to the draw it was made in.
 */
#include "widgets/shop/Stock.h"

#include <any>
#include <utility>

#include "net/Poll.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Find.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

// Bought on another device, withdrawn, or replaced by what the server has drawn since.
constexpr int kNotOnSale[] = {errorcodes::ERROR_SHOP_DAOJU_YIXIAJIA,  400, 401, 402, 403, 406, 407,
                              errorcodes::ERROR_ARENA_HONOR_BUY_LIMIT};

}  // namespace

void Stock::supply(Ask ask, View::Call show, Refused refused, Drawn drawn) {
  m_ask = std::move(ask);
  m_show = std::move(show);
  m_refused = std::move(refused);
  if (!drawn) drawn = &PassedHours::hasNewDay;
  const auto again = pollingAgain(m_shop, [this] {
    if (isWithdrawn()) load();
  });
  m_shop.listen(kHourEvent, [this, drawn = std::move(drawn), again](const std::any& passed) {
    if (!drawn(std::any_cast<const PassedHours&>(passed))) return;
    withdraw();
    again();
  });
}

void Stock::load() {
  // Asked at m_draws 3 and answered at 4, the answer is stale: it is not shown, and load() runs
  // again unless a newer answer has made the state Current.
  const auto answered = [this, draws = m_draws] {
    // What was asked before the hour may be answered after it.
    if (draws == m_draws) return showHeld();
    if (!isCurrent()) load();
  };
  Reply reply = onAnswer(m_shop, answered, m_refused);
  reply.asksAgain = true;
  m_ask(reply);
}

void Stock::showHeld() {
  m_state = Current;
  m_show();
}

void Stock::put(std::vector<Ref<ShopItem>> items) {
  m_items = std::move(items);
  if (!isWithdrawn()) return;
  for (const Ref<ShopItem>& item : m_items) item->withdraw([this] { load(); });
}

void Stock::withdraw() {
  ++m_draws;
  m_state = Withdrawn;
  // The list moves through the parameter back into m_items; m_state must already be Withdrawn, or
  // put() returns before it rewires the taps.
  put(std::move(m_items));
}

Refused Stock::orAskAnew(Refused refused) {
  return [this, refused = std::move(refused)](int code) {
    refused(code);
    if (contains(kNotOnSale, code)) load();
  };
}

}  // namespace plorx
