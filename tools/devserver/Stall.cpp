/*
 * Deals a player's goods from dice seeded with his gid, the day, the currency and the refresh
 * count. The list itself is not kept: offers() and buy() each deal it anew, and only the refresh
 * count and the sold marks are stored. offers() notes day and refresh count for the login, and
 * buy() demands a matching note before it looks up a number.
 */
#include "devserver/Stall.h"

#include "devserver/Family.h"

namespace plorx::devserver {
namespace {

constexpr int kNoSuchGoods = 400, kNoRefreshLeft = 404, kWithdrawn = 406;

std::vector<Stall::Good> goodsOf(const Stall& stall, Visit& visit) {
  Dice dice({visit.gid(), dayOf(visit.now), stall.currency, stall.refreshes(visit)});
  return stall.draw(dice);
}

// Others come with each day and each refresh.
std::vector<int> contentOf(const Stall& stall, Visit& visit) {
  return {dayOf(visit.now), stall.refreshes(visit)};
}

// A bit for each number.
int& soldOf(const Stall& stall, Visit& visit) { return visit.today(stall.name + ".sold"); }

}  // namespace

void Stall::buy(Visit& visit, int number) const {
  visit.needShown(name, contentOf(*this, visit), kWithdrawn);
  const std::vector<Good> goods = goodsOf(*this, visit);
  need(number >= 1 && number <= std::ssize(goods), kNoSuchGoods);
  need((soldOf(*this, visit) >> number & 1) == 0, soldCode);
  // Number 3 sets bit 3, which adds 8 to the mask. If the price cannot be paid, the refusal undoes
  // the mark.
  soldOf(*this, visit) |= 1 << number;
  const Good& good = goods[number - 1];
  visit.take(currency, good.price, lessCode);
  visit.give(good.item.id, good.item.count);
}

void Stall::refresh(Visit& visit) const {
  // Compares the count before this refresh: with a limit of 2, counts 0 and 1 pass and 2 is
  // refused.
  need(visit.today(name + ".refreshes")++ < refreshLimit, kNoRefreshLeft);
  visit.take(currency, refreshPrice, lessCode);
  // The new goods count from 1 again and would inherit the old marks.
  soldOf(*this, visit) = 0;
}

std::vector<Stall::Offer> Stall::offers(Visit& visit) const {
  visit.showed(name, contentOf(*this, visit));
  std::vector<Offer> all;
  for (const Good& good : goodsOf(*this, visit)) {
    const int number = static_cast<int>(all.size()) + 1;
    all.push_back({{}, number, (soldOf(*this, visit) >> number & 1) != 0});
    visit.show({good.item, {currency, good.price}}, &all.back().itemAndPrice);
  }
  return all;
}

}  // namespace plorx::devserver
