// The guild's shop.
#include "devserver/families/Fairyau.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "devserver/Stall.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

// Lists, sells and redraws the guild's goods. The rules are put into a Stall, which does the
// trading for contribution, and the list is told after a purchase or refresh so that it shows the
// outcome.
enum Opt { kList = 13, kBuy, kRefresh };
// Indexes in requests start at 1, so drawGoods must put the souls first for the deed in serve to
// count the right goods.
constexpr int kSouls = 3;  // the first goods

std::vector<Stall::Good> drawGoods(Dice& dice) {
  std::vector<Stall::Good> goods;
  for (int soul = 0; soul < kSouls; ++soul) {
    // Steps of three keep the souls apart: with rolls of 0 to 2 the first is 20011 to 20013, the
    // second 20014 to 20016.
    goods.push_back({{20011 + 3 * soul + dice.roll(3), 5}, 500});
  }
  constexpr Stall::Good kLots[] = {{{22001, 10}, 60}, {{22002, 5}, 120}, {{22003, 3}, 200},
                                   {{22011, 8}, 100}, {{22012, 3}, 180}, {{22013, 1}, 110}};
  for (const Stall::Good& good : kLots) {
    // Count and price grow together: two lots of the first are 20 pieces for 120.
    const int lots = dice.between(1, 3);
    goods.push_back({{good.item.id, good.item.count * lots}, good.price * lots});
  }
  goods.insert(goods.end(), {{{36301, 10}, 80}, {{36302, 10}, 80}, {{30000, 1}, 400}});
  return goods;
}

void serve(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  // Built for each request, as the refresh limit depends on the visitor's privilege.
  const Stall shop{.name = "fairyau.shop",
                   .currency = kContribution,
                   .refreshPrice = 100,
                   .refreshLimit = privilege(visit, VIP_FAIRYAU_SHOP_REFRESH),
                   .lessCode = 713,
                   .soldCode = 401,
                   .draw = drawGoods};
  need(hasGuild(visit), kNoGuild);
  if (request.opt() == kRefresh) shop.refresh(visit);
  if (request.opt() == kBuy) {
    shop.buy(visit, request.shop_index());
    visit.did(deed::goodsBought);
    if (request.shop_index() <= kSouls) visit.did(deed::guildSoulBought);
  }

  shop.list(visit, answer.mutable_shop_list());
  answer.set_shop_consume(shop.refreshPrice);
  answer.set_count_num(shop.refreshLimit);
  answer.set_shop_num(shop.refreshLimit - shop.refreshes(visit));
  tellGuild(visit, answer);
}

}  // namespace

void addFairyauShop(Rules& rules) { rules.answer(msgType_Fairyau, {kList, kBuy, kRefresh}, serve); }

}  // namespace plorx::devserver
