/*
 * Runs the three places where items are drawn, all from one table of prices and shares. A draw is
 * paid for first, then either hands out the tutorial's fixed item or rolls for its catches, and at
 * last tells the state of all areas again. The price is settled from the same state that the
 * client is shown, so the two cannot differ. Daily counters and the times of the next free draws
 * are kept in the visit.
 */
#include "cardmaker/CardMaker.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Guide.h"
#include "devserver/families/Notices.h"
#include "devserver/Family.h"
#include "msglottery.pb.h"
#include "tables/columns/Items.h"
#include "tables/columns/System.h"
#include "tables/columns/Units.h"
#include "tables/columns/Vip.h"
#include "tables/ForceType.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 1, kSingle, kTen };
// The ids begin with 1 and areaOf finds an area at id - 1.
enum AreaId { kRiver = 1, kTerrace, kPond };
constexpr int kTicket = 22014, kVipTooLow = 26, kNoDrawsLeft = 957;
constexpr int kFreeADay = 5, kRiverDrawsADay = 50;

// The items of one kind within a range of qualities; `share` is per mille of all draws.
struct Shoal {
  // Both ends of the range of qualities belong to it. `count` is how many of the item one catch
  // brings.
  enum Kind { cards, souls, runes, materials } kind;
  int share, lowest, highest, count;
};
// `ten` is the price of ten draws together, and `freeInterval` the wait after a free draw.
struct Area {
  int currency, single, ten;
  int freeInterval;
  std::vector<Shoal> shoals;  // the first one holds the cards
};

// The shares of an area must add up to 1000, as in the river's 20 + 180 + 200 + 600, or the search
// in catches runs past the last shoal. The id is not checked here; draw does that before it pays.
const Area& areaOf(int id) {
  // clang-format off
  static const Area kAreas[] = {
      {kSilver, 10'000, 90'000, 10 * kMinute,
       {{Shoal::cards, 20, 3, 3, 1}, {Shoal::souls, 180, 3, 4, 1},
        {Shoal::runes, 200, 1, 2, 1}, {Shoal::materials, 600, 1, 2, 2}}},
      {kGold, 280, 2520, 48 * kHour,
       {{Shoal::cards, 100, 3, 5, 1}, {Shoal::souls, 350, 3, 5, 5},
        {Shoal::runes, 150, 3, 5, 2}, {Shoal::materials, 400, 3, 4, 3}}},
      {kGold, 400, 3600, 0,
       {{Shoal::cards, 150, 4, 6, 1}, {Shoal::souls, 850, 4, 6, 8}}},
  };
  // clang-format on
  return kAreas[id - 1];
}

// Gives the ids of a kind without regard to quality, which itemsOf sifts afterwards. The herbs of
// element 1 are 23101 to 23108, those of element 5 are 23501 to 23508.
std::vector<int> candidates(Visit& visit, Shoal::Kind kind) {
  std::vector<int> items;
  const auto addRange = [&](int first, int count) {
    for (int i = 0; i < count; ++i) items.push_back(first + i);
  };
  if (kind == Shoal::runes) {
    addRange(37001, 15);
  } else if (kind == Shoal::materials) {
    addRange(22001, 3);  // potions
    addRange(21001, 7);  // forging plans
    for (int element = 1; element <= 5; ++element) addRange(23001 + 100 * element, 8);  // herbs
  } else {
    for (const int hero : allHeroes(visit.tables())) {
      const Row unit = visit.tables().getKapaiJiChuCSVFile().getRowDataByKey(hero);
      items.push_back(kind == Shoal::cards ? hero : unit.whole(KPJC_LingHunShiDaoJuId));
    }
  }
  return items;
}

// Serves the draw and the list for the client alike, so what is shown is what can be caught.
Items itemsOf(Visit& visit, const Shoal& shoal) {
  Items items;
  for (const int id : candidates(visit, shoal.kind)) {
    const int quality = visit.tables().getDaoJuCSVFile().getRowDataByKey(id).whole(DAOJU_PinZhi);
    if (quality >= shoal.lowest && quality <= shoal.highest) items.push_back({id, shoal.count});
  }
  return items;
}

// The shoal must hold at least one item after the sifting, for there is no other catch to fall
// back on.
ItemCount catchFrom(Visit& visit, const Shoal& shoal) {
  const Items items = itemsOf(visit, shoal);
  return items[visit.roll(static_cast<int>(items.size()))];
}

// Ten hold a card.
Items catches(Visit& visit, const Area& area, int count) {
  Items caught;
  bool card = false;
  for (int i = 0; i < count; ++i) {
    auto shoal = area.shoals.begin();
    // Walks the shares until the roll falls within one. In the river 250 becomes 230 after the
    // cards and 50 after the souls, and 50 is less than 200, so it is a rune.
    for (int roll = visit.roll(1000); roll >= shoal->share; ++shoal) roll -= shoal->share;
    card |= shoal->kind == Shoal::cards;
    caught.push_back(catchFrom(visit, *shoal));
  }
  // Replaces one of the ten instead of adding an eleventh. A single draw has no such promise.
  if (count > 1 && !card) caught[visit.roll(count)] = catchFrom(visit, area.shoals.front());
  return caught;
}

// The level in the first row that opens the pond, or 0 when no row does.
int pondLevel(Visit& visit) {
  for (const Row& level : rowsOf(visit.tables().getVipCSVFile())) {
    if (level.whole(VIP_BONUMOUS_VIP_OPEN) != 0) return level.whole(0);
  }
  return 0;
}

// Where the tutorial has him draw now, or 0.
int guidedArea(Visit& visit) {
  const int guide = currentGuide(visit);
  return guide == ForceType_BonusGold ? kRiver : guide == ForceType_BonusXianYu ? kTerrace : 0;
}

int& nextFree(Visit& visit, int area) {
  return visit.moment("lottery.nextFree" + std::to_string(area), areaOf(area).freeInterval);
}

MsgLotteryUnit stateOf(Visit& visit, int id) {
  MsgLotteryUnit unit;
  unit.set_area(id);
  unit.set_cost_single(areaOf(id).single);
  unit.set_cost_multi(areaOf(id).ten);
  unit.set_time_next(nextFree(visit, id));
  unit.set_vip_limit(id == kPond ? pondLevel(visit) : 0);
  // What is left of the river's five, 1 for the terrace, 0 for the pond.
  unit.set_free_num(id == kRiver ? kFreeADay - visit.today("lottery.free") : id == kTerrace);
  if (id == kRiver) {
    // Free draws count as well but are not held to the limit, so the counter can pass 50; the
    // client is shown 50 at most.
    unit.set_day_times(std::min(visit.today("lottery.river"), kRiverDrawsADay));
    unit.set_times_limit(kRiverDrawsADay);
  }
  // The tutorial's draw must be free at once, whatever has been used up. As pay reads this unit,
  // it is free there too.
  if (id == guidedArea(visit)) {
    unit.set_free_num(std::max(1, unit.free_num()));
    unit.set_time_next(0);
  }
  // The areas other than the terrace show 0 tickets, which also keeps pay from taking any there.
  // pay reads the first entry, so one must be present even for 0.
  visit.show({{kTicket, id == kTerrace ? visit.amount(kTicket) : 0}}, unit.mutable_ticket_list());
  return unit;
}

void tell(Visit& visit, const MsgReqLottery&, MsgAnsLottery& answer) {
  for (const int id : {kRiver, kTerrace, kPond}) {
    MsgLotteryUnit& unit = *answer.add_lottery_info_list() = stateOf(visit, id);
    for (const Shoal& shoal : areaOf(id).shoals) {
      visit.show(itemsOf(visit, shoal), unit.mutable_item_list());
    }
  }
}

// Tries a free draw, then tickets, then money. The unit is taken before the river's counter rises,
// so 40 earlier draws and ten more pass, while 41 and ten do not.
void pay(Visit& visit, int id, int count) {
  const Area& area = areaOf(id);
  const MsgLotteryUnit unit = stateOf(visit, id);
  need(visit.role().vip_level() >= unit.vip_limit(), kVipTooLow);
  if (id == kRiver) visit.today("lottery.river") += count;
  if (count == 1 && unit.free_num() > 0 && unit.time_next() <= visit.now) {
    nextFree(visit, id) = visit.now + area.freeInterval;
    if (id == kRiver) ++visit.today("lottery.free");
  } else if (unit.ticket_list(0).item_num() >= count) {
    visit.take(kTicket, count);
  } else {
    need(id != kRiver || unit.day_times() + count <= kRiverDrawsADay, kNoDrawsLeft);
    visit.take(area.currency, count == 1 ? area.single : area.ten);
  }
}

// The world hears of cards from the terrace and the pond.
void announceCards(Visit& visit, int area, const Items& caught) {
  constexpr int kAtTheTerrace = 2, kAtThePond = 3;
  if (area == kRiver) return;
  for (const ItemCount& item : caught) {
    if (visit.typeOf(item.id) != ITEM_TYPE_CARD) continue;
    sendNotice(visit, area == kTerrace ? kAtTheTerrace : kAtThePond,
               {visit.role().nick_name(), NoticeItem{item.id}});
  }
}

void draw(Visit& visit, const MsgReqLottery& request, MsgAnsLottery& answer) {
  const int id = request.area(), count = request.opt() == kSingle ? 1 : 10;
  need(id >= kRiver && id <= kPond, errorcodes::RET_SYS_GM_PAPA);
  pay(visit, id, count);
  // Asked after pay but before finishGuide, while the guide that made the draw free is still the
  // current one.
  const int guided = guidedArea(visit);
  if (id == guided && count == 1) {
    const int guide = currentGuide(visit);
    const Row row = visit.tables().getGuideMainConfCSVFile().getRowDataByKey(guide);
    visit.award({{row.whole(ForceGuide_item_id_1), 1}}, answer.mutable_item_list());
    finishGuide(visit, guide);
  } else {
    Items caught = catches(visit, areaOf(id), count);
    // Added before the award and the notices, so that both include the lucky finds.
    addLuckyFinds(visit, Favour::fishing, caught);
    visit.award(caught, answer.mutable_item_list());
    announceCards(visit, id, caught);
    if (guided != 0) tellGuides(visit);  // the client waits for it all the same
  }
  visit.did(deed::drawn, count);
  tell(visit, request, answer);
}

}  // namespace

void addLottery(Rules& rules) {
  rules.answer(msgType_Bonus, {kInfo}, tell);
  rules.answer(msgType_Bonus, {kSingle, kTen}, draw);
  // Enough for one draw of ten and two single ones at the terrace.
  rules.on<VeteranOwns>([](Visit& visit) { visit.give(kTicket, 12); });
}

}  // namespace plorx::devserver
