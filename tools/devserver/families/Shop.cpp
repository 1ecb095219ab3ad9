// The fairy shop and the VIP shop. Their goods follow from the player and the list's stamp.
#include <span>

#include "cardmaker/Growth.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Guide.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgshop.pb.h"
#include "player/CardGrowth.h"
#include "tables/columns/Items.h"
#include "tables/columns/Vip.h"
#include "tables/ForceType.h"

namespace plorx::devserver {
namespace {

// Offsets from a shop's first option: 10 is kBuy in the VIP shop, as 10 - 8 = 2. The fairy shop's
// three end at 3, and 4 belongs to the runes.
enum Action { kList, kRefresh, kBuy };
constexpr int kFairyOpts = 1, kVipOpts = 8;  // of the list; the two others follow
constexpr int kNoSuchGoods = 400, kSold = 401, kNoRefreshLeft = 404, kWithdrawn = 406;
constexpr int kFairyRefreshes = 5;
// Must stay in ascending order: the searches below and the use of the last entry for yesterday
// depend on it.
constexpr int kHours[] = {9, 12, 18, 21};

// The price is for the whole lot, not for a single piece. A VIP level of 0 leaves the good open to
// all.
struct Good {
  ItemCount item, price;
  int vipLevel = 0;
};

// The last of the day's hours that has come, and the next.
int lastChange(int now) {
  // Starts from yesterday's last hour, which holds until the first one of today: 08:00 gives
  // yesterday 21:00, and 13:00 gives today 12:00.
  int last = midnightBefore(now) - kDay + std::end(kHours)[-1] * kHour;
  for (const int hour : kHours) {
    if (hour * kHour <= secondOfDay(now)) last = midnightBefore(now) + hour * kHour;
  }
  return last;
}

// Returns seconds within a day, not a moment: 12:30 gives 18:00, and 21:30 wraps to 9:00.
int nextChange(int now) {
  const auto next = std::ranges::upper_bound(kHours, secondOfDay(now) / kHour);
  return (next == std::end(kHours) ? kHours[0] : *next) * kHour;
}

// Potions cost what the sale calls their usual price.
std::vector<Good> fairyGoods(Visit& visit, Dice& dice, int stamp) {
  constexpr int kFirstSword = 111101, kFirstStaff = 111111, kLessonPrice = 1000;
  const auto one = [&dice](std::initializer_list<int> ids) { return dice.pick(std::span(ids)); };
  const int few = dice.between(2, 5);
  // The better materials come with his level, but not into a list that he has seen.
  int& level = visit.number("shop.level");
  // The exchange notes the stamp and tells whether this list is new. A level gained between
  // looking and buying would otherwise change the goods behind a position.
  if (std::exchange(visit.number("shop.levelledList"), stamp) != stamp) {
    level = visit.role().team_level();
  }
  // At ten times what the bag pays for it.
  const auto material = [&](int item) -> Good {
    const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(item);
    return {{item, few}, {kSilver, 10 * row.whole(DAOJU_ChuShouJiaGe) * few}};
  };
  // Of any element, in the best grade that he can wear; at three times what the bag pays.
  const auto weapon = [&](int kind) -> Good {
    const int piece = pieceOfLevel(visit.tables(), kind + 1000 * dice.roll(5), level);
    const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(piece);
    return {{piece, 1}, {kSilver, 3 * row.whole(DAOJU_ChuShouJiaGe)}};
  };
  // The ranks added below widen with the level: the bound for the essence is 3 + 30 / 6 = 8 at
  // level 30 and stays at 16 from level 78; that for the ore reaches 3 at level 40.
  const int essence = 22100 + 100 * dice.roll(5), ore = one({21209, 21210, 21211, 21212});
  const Good supplies[] = {{{22002, 5 * few}, {kGold, 26 * few}},
                           {{22015, 5 * few}, {kGold, 15 * few}}};
  const Good gifts[] = {
      {{22008, 1}, {kGold, 40}}, {{80252, 1}, {kGold, 20}}, {{80254, 1}, {kGold, 40}}};
  // Braces evaluate from left to right, so the dice fall in the same order on each call. Moving an
  // entry that rolls changes what the later ones get.
  std::vector<Good> goods{
      weapon(one({kFirstSword, kFirstStaff})),
      {{22001, 5 * few}, {kSilver, 2000 * few}},
      {{one({37001, 37002, 37006, 37007}), few}, {kSilver, 3000 * few}},
      material(essence + dice.roll(std::min(3 + level / 6, 16))),
      material(ore + 100 * dice.roll(std::min(1 + level / 20, 3))),
      {{dice.between(20011, 20019), 5}, {kGold, 100}},
      dice.pick(supplies),
      dice.pick(gifts),
  };
  // The tutorial's offer stays in its list when the guide is over.
  int& guidedList = visit.number("shop.guidedList");
  if (currentGuide(visit) == ForceType_shop) guidedList = stamp;
  if (guidedList == stamp) {
    // Replaces the first good after the dice have fallen, so the others stay as they are. With 300
    // silver the lesson costs 300, so he can pay for it.
    const int weapon = defaultPiece(visit.tables(), mainCard(visit).id(), ITEM_TYPE_WEAPON);
    goods[0] = {{weapon, 1}, {kSilver, std::min(kLessonPrice, visit.amount(kSilver))}};
  }
  for (Good& good : goods) {
    // Per mille, with the discount rounded down: 200 off a price of 130 takes 26 and leaves 104.
    good.price.count -= good.price.count * visit.number("shop.less") / 1000;
  }
  return goods;
}

std::vector<Good> vipGoods(Visit& visit, Dice& dice, int) {
  constexpr int kOrange = 5;
  const int few = dice.between(2, 5), soul = dice.between(20026, 20033);
  // Ten souls cost 180 gold below quality 5, and 300 from there on.
  const Row row = visit.tables().getDaoJuCSVFile().getRowDataByKey(soul);
  return {
      {{22010, 10 * few}, {kGold, 8 * few}, 1},
      {{22003, 5 * few}, {kGold, 50 * few}, 2},
      {{22009, few}, {kGold, 60 * few}, 3},
      {{soul, 10}, {kGold, row.whole(DAOJU_PinZhi) < kOrange ? 180 : 300}, 5},
      {{80253, 1}, {kGold, 90}, 7},
      {{80256, few}, {kGold, 200 * few}, 9},
      {{dice.roll(2) ? 20005 : 20025, 10}, {kGold, 800}, 12},
  };
}

// What differs between the shops. Since goods aren't stored, draw must give the same list again
// for the same dice and stamp.
struct Shop {
  std::string name;
  int firstOpt, refreshLimit, refreshPrice;
  std::vector<Good> (*draw)(Visit&, Dice&, int stamp);
};

// Renews the list if its hour has come, then refreshes, draws, buys and tells the whole list
// again. Only the stamp, the refreshes and the sold positions are kept. It is a template because
// the two shops fill different records.
template <class Info, class Units>
void serve(Visit& visit, const MsgReqShop& request, const Shop& shop, Info& info, Units& units) {
  int& stamp = visit.moment(shop.name + ".stamp", kMinute);  // several refreshes in one second
  int& refreshes = visit.today(shop.name + ".refreshes");
  std::vector<int>& sold = visit.list(shop.name + ".sold");
  const auto renew = [&](int time) {
    stamp = time;
    sold.clear();
  };
  // For the fairy shop's five refreshes: 20, 20, 40, 40, 60. It reads the count when called, so
  // payment comes before the increment and the answer tells the next price.
  const auto cost = [&] { return shop.refreshPrice * (1 + refreshes / 2); };
  const int action = request.opt() - shop.firstOpt;

  // Stamped with the hour of change, not with now, so the goods don't depend on when he first
  // looks in.
  if (stamp < lastChange(visit.now)) renew(lastChange(visit.now));
  if (action == kRefresh) {
    need(refreshes < shop.refreshLimit, kNoRefreshLeft);
    visit.take(kGold, cost());
    ++refreshes;
    // The stamp has to grow, or the same dice would draw the same list again.
    renew(std::max(visit.now, stamp + 1));
  }
  Dice dice({visit.gid(), stamp, shop.firstOpt});
  const std::vector<Good> goods = shop.draw(visit, dice, stamp);
  if (action == kBuy) {
    const int position = request.item_index();
    // Whoever opened the list before a change and buys after it has an old stamp; his position
    // would now mean another good.
    need(request.get_list_time() == stamp, kWithdrawn);
    need(position >= 1 && position <= std::ssize(goods), kNoSuchGoods);
    need(!contains(sold, position), kSold);
    const Good& good = goods[position - 1];
    need(visit.role().vip_level() >= good.vipLevel, errorcodes::ERROR_VIP_LEVEL_LESS);
    sold.push_back(position);
    visit.take(good.price.id, good.price.count);
    visit.give(good.item.id, good.item.count);
    visit.did(deed::goodsBought);
  }

  info.set_refresh_time(nextChange(visit.now));
  info.set_refresh_cost(cost());
  info.set_refresh_count(refreshes);
  info.set_refresh_limit(shop.refreshLimit);
  info.set_get_list_time(stamp);
  for (const Good& good : goods) {
    auto& unit = *units.Add();
    ItemUnits pair;
    visit.show({good.item, good.price}, &pair);
    *unit.mutable_shop_item() = pair[0];
    *unit.mutable_consume_item() = pair[1];
    // After Add() the size is this good's position counted from 1, just as the sold ones are
    // noted.
    unit.set_has_buy(contains(sold, units.size()));
    // Decided at compile time, for units that have such a field.
    if constexpr (requires { unit.vip_level(); }) unit.set_vip_level(good.vipLevel);
  }
}

void serveFairy(Visit& visit, const MsgReqShop& request, MsgAnsShop& answer) {
  // He pays what he has seen, also when his fortune has changed since.
  if (request.opt() != kFairyOpts + kBuy) {
    // The part taken off, per mille: if favour turns 1000 into 900, this is 100, and a price of 40
    // becomes 36.
    visit.number("shop.less") = 1000 - favoured(visit, Favour::fairyShop, 1000);
  }
  MsgFairyInfo& info = *answer.mutable_fairy_info();
  serve(visit, request, {"shop.fairy", kFairyOpts, kFairyRefreshes, 20, fairyGoods}, info,
        *info.mutable_fairy_list());
}

void serveVip(Visit& visit, const MsgReqShop& request, MsgAnsShop& answer) {
  MsgVipShopInfo& info = *answer.mutable_vip_shop_info();
  serve(visit, request, {"shop.vip", kVipOpts, privilege(visit, VIP_SHOP_REFRESH), 50, vipGoods},
        info, *info.mutable_shop_list());
}

}  // namespace

void addShop(Rules& rules) {
  rules.answer(msgType_Shop, {kFairyOpts, kFairyOpts + kRefresh, kFairyOpts + kBuy}, serveFairy);
  rules.answer(msgType_Shop, {kVipOpts, kVipOpts + kRefresh, kVipOpts + kBuy}, serveVip);
}

}  // namespace plorx::devserver
