// What premium currency buys each day, and the spirit power that gathers in the city.
#include <climits>

#include "devserver/families/Castles.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Role.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgincome.pb.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

// Matched against the request's opt: kCauldron is 3, kBuySkill 6, kCollect 8 and kBuyMoves 9.
enum Opt { kTree = 2, kCauldron, kBuyStamina = 5, kBuySkill, kBuyEnergy, kCollect, kBuyMoves };
constexpr int kEnergyUsedUp = 1202, kUsedUp = 1203, kStaminaUsedUp = 1261, kNoneLeft = 402;
constexpr int kCeiling = 999;
// Beyond this, stages pay more for the stamina that the same jade buys.
constexpr int kDearestShake = 15;
// The day's purchases are counted by deed, so skill points need one of their own.
constexpr Deed kSkillPointsBought{"skillPointsBought"};

// One kind of purchase with its price, its daily limit and how often it was made today. The table
// in offerOf fills the fields by position, so their order must not change; the last two have
// defaults and may be left out there.
struct Offer {
  int item, gain;
  int firstPrice, rise;  // with every second one of a day
  int limit, usedUp;     // a day, and the refusal beyond that
  Deed deed;
  int highestPrice = INT_MAX;
  int made = 0;

  // The price of the next purchases together, counted from those already made. For the tree, with
  // 10 at first, a rise of 5 and a top of 15, five from the start cost 10 + 10 + 15 + 15 + 15, so
  // 65.
  int price(int times = 1) const {
    int sum = 0;
    for (int i = made; i < made + times; ++i) {
      sum += std::min(firstPrice + i / 2 * rise, highestPrice);
    }
    return sum;
  }
  template <class Record>
  Record& count(Record* record) const {
    // Held at 0, should the limit ever be lower than what was bought today.
    record->set_less_times(std::max(0, limit - made));
    record->set_times_limit(limit);
    return *record;
  }
  template <class Record>
  Record& show(Record* record) const {
    // Shows the price of a single purchase, the next one.
    record->set_gold(price());
    return count(record);
  }
};

Offer offerOf(Visit& visit, int opt) {
  const int level = visit.role().team_level();
  const auto daily = [&visit](int column) { return privilege(visit, column); };
  // Built anew for each call, since gains and limits follow the player's level and privileges. At
  // level 30 the tree gives 16,000 silver and the cauldron 1,600 before any favour.
  const std::map<int, Offer> offers{
      {kTree,
       {kSilver, favoured(visit, Favour::moneyTree, 10'000 + 200 * level), 10, 5,
        daily(VIP_CHANGE_SILVER), kUsedUp, deed::silverConverted, kDearestShake}},
      {kCauldron,
       {kWakan, favoured(visit, Favour::cauldron, 1000 + 20 * level), 10, 5,
        daily(VIP_CHANGE_WAKAN), kUsedUp, deed::wakanConverted, kDearestShake}},
      {kBuyStamina,
       {kStamina, 60, 50, 25, daily(VIP_BUY_VITALITY), kStaminaUsedUp, deed::staminaBought}},
      {kBuySkill,
       {kSkillPoints, 10, 20, 0, daily(VIP_BUY_SKILL_POINT), kNoneLeft, kSkillPointsBought}},
      {kBuyEnergy, {kEnergy, 10, 20, 10, daily(VIP_BUY_ENERGY), kEnergyUsedUp, deed::energyBought}},
      // The table has no column for these; the privileges promise one more with each level.
      {kBuyMoves,
       {kMovePower, 5, 20, 10, visit.role().vip_level() + 1, kNoneLeft, deed::movePowerBought}},
  };
  // Throws for an opt without a row, so buy and convert are registered only for those that have
  // one.
  Offer offer = offers.at(opt);
  // The same deed that buyOne reports, which is how a purchase moves the next price and uses up
  // the limit.
  offer.made = visit.today(offer.deed);
  return offer;
}

void tell(Visit& visit, const MsgReqIncome&, MsgAnsIncome& answer) {
  MsgIncomeInfo& info = *answer.mutable_income_info();
  const Offer tree = offerOf(visit, kTree), cauldron = offerOf(visit, kCauldron);
  for (const int times : {1, 3, 5, 10}) {
    // count writes the same two numbers in every round; only the bundle added to the list is new.
    MsgSilverUnit& silver = *tree.count(info.mutable_silver_info()).add_silver_list();
    silver.set_times(times);
    silver.set_gold(tree.price(times));
    silver.set_silver(tree.gain * times);
    MsgWakanUnit& wakan = *cauldron.count(info.mutable_wakan_info()).add_wakan_list();
    wakan.set_times(times);
    wakan.set_gold(cauldron.price(times));
    wakan.set_wakan(cauldron.gain * times);
  }
  const Offer stamina = offerOf(visit, kBuyStamina), skill = offerOf(visit, kBuySkill);
  const Offer energy = offerOf(visit, kBuyEnergy), moves = offerOf(visit, kBuyMoves);
  stamina.show(info.mutable_vitality_info()).set_vitality(stamina.gain);
  info.mutable_vitality_info()->set_change_limit(kCeiling);
  skill.show(info.mutable_skill_point_info()).set_skill_point(skill.gain);
  energy.show(info.mutable_energy_info()).set_energy(energy.gain);
  // The move power gained travels in a field called energy.
  moves.show(info.mutable_move_info()).set_energy(moves.gain);
  info.mutable_move_info()->set_move_num(kMovePowerLimit);
  info.mutable_move_info()->set_consume_num(visit.amount(kMovePower));
  *info.mutable_wakan_extra()->mutable_tick_info() = visit.role().wakan_tick();
}

Offer buyOne(Visit& visit, int opt, int multiple = 1) {
  // Taken before the purchase is counted, so the offer returned still holds the price that was
  // paid. convert needs that for its log.
  const Offer offer = offerOf(visit, opt);
  // Refused before anything is taken or given.
  need(offer.made < offer.limit, offer.usedUp);
  visit.take(kGold, offer.price());
  visit.give(offer.item, offer.gain * multiple);
  visit.did(offer.deed);
  return offer;
}

void buy(Visit& visit, const MsgReqIncome& request, MsgAnsIncome& answer) {
  buyOne(visit, request.opt());
  // tell asks for the offers afresh and so shows the price after this purchase.
  tell(visit, request, answer);
}

void convert(Visit& visit, const MsgReqIncome& request, MsgAnsIncome& answer) {
  // Of 1000 values, the 50 lowest treble the gain and the next 200 double it. The price stays the
  // same.
  const int luck = visit.roll(1000), multiple = luck < 50 ? 3 : luck < 250 ? 2 : 1;
  const Offer offer = buyOne(visit, request.opt(), multiple);
  // Generic, because the entries for silver and wakan are different types with the same two
  // setters.
  const auto log = [&](auto* entry) {
    entry->set_gold(offer.price());
    entry->set_multiple(multiple);
    return entry;
  };
  MsgIncomeInfo& info = *answer.mutable_income_info();
  if (request.opt() == kTree) {
    log(info.mutable_silver_info()->add_silver_log())->set_silver(offer.gain * multiple);
  } else {
    log(info.mutable_wakan_info()->add_wakan_log())->set_wakan(offer.gain * multiple);
  }
  tell(visit, request, answer);
}

// What gathers in the city while nobody collects it.
constexpr Rate kMeditation{5, 5000, kMinute};

void meditate(Visit& visit) {
  MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
  kMeditation.tell(tick);
  // If the clock was set back, the last update would lie in the future and collect would count
  // negative steps.
  tick.set_last_update_time(std::min(tick.last_update_time(), visit.now));
}

// Whole steps; what has gathered of the next one stays, unless the store was full.
void collect(Visit& visit, const MsgReqIncome& request, MsgAnsIncome& answer) {
  MsgWakanTick& tick = *visit.role().mutable_wakan_tick();
  const int steps = (visit.now - tick.last_update_time()) / tick.time_interval();
  // At 5 a minute, two and a half minutes are 2 steps and give 10; the half minute remains for the
  // next time. The store ends at 5000.
  const int amount = std::min(steps * tick.restore_unit(), tick.restore_limit());
  // The right counts in thousandths and is rounded down: 150 adds 1 to an amount of 10. It comes
  // on top, so the gain may exceed the store's limit.
  const int castles = amount * castleRight(visit, CastleRight::spiritPower) / 1000;
  const int gain = favoured(visit, Favour::meditation, amount + castles);
  const int taken = tick.last_update_time() + steps * tick.time_interval();
  // A full store starts again from now; otherwise time would have piled up beyond it and filled it
  // at once.
  tick.set_last_update_time(amount == tick.restore_limit() ? visit.now : taken);
  visit.give(kWakan, gain);
  answer.mutable_income_info()->mutable_wakan_extra()->set_get_wakan(gain);
  tell(visit, request, answer);
}

}  // namespace

void addIncome(Rules& rules) {
  rules.answer(msgType_Income, tell);
  rules.answer(msgType_Income, {kTree, kCauldron}, convert);
  rules.answer(msgType_Income, {kBuyStamina, kBuySkill, kBuyEnergy, kBuyMoves}, buy);
  rules.answer(msgType_Income, {kCollect}, collect);
  rules.on<TimePassed>(meditate);
  rules.on<VeteranPlayed>([](Visit& visit) {
    // 5000 at 5 a minute takes 1000 minutes, so the veteran finds what 500 minutes have gathered,
    // half a store.
    constexpr int kFull = kMeditation.limit / kMeditation.unit * kMeditation.interval;
    visit.role().mutable_wakan_tick()->set_last_update_time(visit.now - kFull / 2);
  });
  // The note at the meditation names it.
  rules.on<LoggedIn>([](Visit& visit) {
    // Only for display: collect asks castleRight itself.
    visit.role().mutable_wakan_tick()->set_right_add_ratio(
        castleRight(visit, CastleRight::spiritPower));
  });
}

}  // namespace plorx::devserver
