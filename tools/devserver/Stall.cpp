#include "devserver/Stall.h"

#include "devserver/Family.h"

namespace plorx::devserver {
namespace {

constexpr int kNoSuchGoods = 400, kNoRefreshLeft = 404, kWithdrawn = 406;

std::vector<Stall::Good> goodsOf(const Stall& stall, Visit& visit) {
  Dice dice({visit.gid(), dayOf(visit.now), stall.currency, stall.refreshes(visit)});
  return stall.draw(dice);
}

// Which goods those are: others come with each day and each refresh.
int stampOf(const Stall& stall, Visit& visit) {
  return dayOf(visit.now) * 100 + stall.refreshes(visit);
}

// What his last logins have been shown, each with its stamp: another device may still show goods
// that are gone.
void noteShown(const Stall& stall, Visit& visit) {
  constexpr size_t kLogins = 4;
  std::vector<int>& shown = visit.list(stall.name + ".shown");
  for (size_t i = 0; i < shown.size(); i += 2) {
    if (shown[i] != visit.login) continue;
    shown[i + 1] = stampOf(stall, visit);
    return;
  }
  if (shown.size() == 2 * kLogins) shown.erase(shown.begin(), shown.begin() + 2);
  shown.insert(shown.end(), {visit.login, stampOf(stall, visit)});
}

bool isShown(const Stall& stall, Visit& visit) {
  const std::vector<int>& shown = visit.list(stall.name + ".shown");
  for (size_t i = 0; i < shown.size(); i += 2) {
    if (shown[i] == visit.login) return shown[i + 1] == stampOf(stall, visit);
  }
  return false;
}

// A bit for each number.
int& soldOf(const Stall& stall, Visit& visit) { return visit.today(stall.name + ".sold"); }

}  // namespace

void Stall::buy(Visit& visit, int number) const {
  need(isShown(*this, visit), kWithdrawn);
  const std::vector<Good> goods = goodsOf(*this, visit);
  need(number >= 1 && number <= std::ssize(goods), kNoSuchGoods);
  need((soldOf(*this, visit) >> number & 1) == 0, soldCode);
  soldOf(*this, visit) |= 1 << number;
  const Good& good = goods[number - 1];
  visit.take(currency, good.price, lessCode);
  visit.give(good.item.id, good.item.count);
}

void Stall::refresh(Visit& visit) const {
  need(visit.today(name + ".refreshes")++ < refreshLimit, kNoRefreshLeft);
  visit.take(currency, refreshPrice, lessCode);
  soldOf(*this, visit) = 0;
}

std::vector<Stall::Offer> Stall::offers(Visit& visit) const {
  noteShown(*this, visit);
  std::vector<Offer> all;
  for (const Good& good : goodsOf(*this, visit)) {
    const int number = static_cast<int>(all.size()) + 1;
    all.push_back({{}, number, (soldOf(*this, visit) >> number & 1) != 0});
    visit.show({good.item, {currency, good.price}}, &all.back().itemAndPrice);
  }
  return all;
}

}  // namespace plorx::devserver
