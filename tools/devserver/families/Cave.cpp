// The player's caves, their guards, and his raids on those of the crowd.
#include <ranges>

#include "cardmaker/CardMaker.h"
#include "devserver/Crowd.h"
#include "devserver/Dice.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Castles.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Duties.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgcave.pb.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

enum Opt {
  kInfo = 1,
  kRefresh = 5,
  kOccupy = 7,
  // The numbers run on from 7, so a raid starts with 8 and collecting is 14; a new option in the
  // middle would shift those after it.
  kStartRaid,
  kEndRaid,
  kSetGuards,
  kGiveUp,
  kSetRaiders,
  kLog,
  kCollect,
};
enum Code { kSlotTaken = 1450, kInTruce = 1452, kTokensLess = 1454, kNothingToCollect };
constexpr int kInvalid = errorcodes::ERROR_PARAM_VALUE_INVALID;

// The nine caves are three kinds in three sizes, which stepOf works out from the number alone.
constexpr int kCaves = 9, kTargets = 5;
constexpr int kWorking = 1, kComplete = 2;  // of a slot
constexpr int kTruce = 1;                   // of a target
// A cave fills in 48 steps: eight hours of ten minutes each.
constexpr int kStep = 10 * kMinute, kOutputTime = 8 * kHour;
constexpr int kRaidTokens = 5, kRefreshTokens = 1, kTokenInterval = 30 * kMinute;
constexpr int kDoubleBegin = 12 * kHour, kDoubleEnd = 14 * kHour;
constexpr int kLootedSteps = 50;
// Each day brings others, so that he meets his equals also when he has grown; but midnight takes
// nobody from him for whom he has just paid.
constexpr int kTargetsStay = 12 * kHour;

// The state is kept in the shape of the answer, so that its parts can be copied straight into one.
MsgAnsCave& cavesOf(Visit& visit) { return visit.state<MsgAnsCave>(); }

// --- tokens ---

int& tokensOf(Visit& visit) {
  // Both are references into the player's stored numbers, so what has grown is written back
  // whenever somebody asks.
  int &tokens = visit.number("cave.tokens"), &since = visit.number("cave.tokensSince");
  const int limit = privilege(visit, VIP_CAVE_LIMIT);
  // Counted from the beginning of time, the first tokens are all there.
  const Regrowth grown = Regrowth{tokens, since}.at(visit.now, kTokenInterval, limit);
  // At the limit the clock is moved to now. Otherwise the time spent with a full purse would
  // count, and tokens would be back right after they are spent.
  since = grown.value >= limit ? visit.now : grown.since;
  return tokens = grown.value;
}

// tokensOf lets them grow first and hands out the stored number itself, so the subtraction is
// already the payment.
void spendTokens(Visit& visit, int count) { need((tokensOf(visit) -= count) >= 0, kTokensLess); }

// --- his own caves ---

// Each kind comes in three sizes.
ItemCount stepOf(int cave) {
  // Caves 1 to 3 give the first kind, 4 to 6 the second, 7 to 9 the third. The number has to lie
  // between 1 and kCaves, as it picks the row.
  constexpr ItemCount kSmallest[] = {{kWakan, 30}, {kSilver, 200}, {kWorldEarth, 10}};
  const ItemCount kind = kSmallest[(cave - 1) / 3];
  // The sizes are 4, 5 and 6 quarters of the smallest, rounded down: cave 5 gives 200 * 5 / 4 =
  // 250 silver, cave 2 gives 30 * 5 / 4 = 37.
  return {kind.id, kind.count * (4 + (cave - 1) % 3) / 4};
}

MsgCaveBriefUnit briefOf(Visit& visit, int cave) {
  const int step = stepOf(cave).count;
  MsgCaveBriefUnit brief;
  brief.set_id(cave);
  brief.mutable_item_info()->set_item_id(stepOf(cave).id);
  // The castle's right counts per mille: with 100 a step of 200 becomes 220.
  brief.mutable_item_info()->set_item_num(step +
                                          step * castleRight(visit, CastleRight::caveYield) / 1000);
  brief.set_output_interval(kStep);
  brief.set_output_time(kOutputTime);
  return brief;
}

// Begins a new stretch of eight hours from `time`, which may lie in the past. The yield of a step
// is fixed here, so a castle won later counts from the next start. The index and the guards of the
// slot stay as they are.
void start(Visit& visit, MsgCaveUnit& slot, int cave, int time) {
  slot.set_id(cave);
  slot.set_hold_time(time);
  slot.set_earning_time(time + kOutputTime);
  slot.clear_lost_item();
  *slot.mutable_brief_info() = briefOf(visit, cave);
}

auto& slotsOf(Visit& visit) {
  const int level = visit.role().team_level();
  // By level there is one slot up to 34, two from 35, and five from 50; the VIP privilege can give
  // more.
  const int open =
      std::max(privilege(visit, VIP_CAVE_COUNT_LIMIT), std::clamp((level - 25) / 5, 1, 5));
  auto& slots = *cavesOf(visit).mutable_cave_list();
  // Slots are added but not taken away, so one that is held stays his when the limit falls.
  while (slots.size() < open) {
    MsgCaveUnit& slot = *slots.Add();
    // The size already includes the new slot, so the indexes begin with 1.
    slot.set_cave_index(slots.size());
    slot.set_id(0);
    slot.mutable_defend_team();
  }
  for (MsgCaveUnit& slot : slots) {
    // A cave held since a time still to come, as after the clock was set back, begins anew now;
    // else it would yield nothing until that time.
    if (slot.id() > 0 && slot.hold_time() > visit.now) start(visit, slot, slot.id(), visit.now);
  }
  return slots;
}

// Goes through slotsOf, so that slots opened by a new level are there before the search. An index
// beyond them is refused.
MsgCaveUnit& slotAt(Visit& visit, int index) {
  MsgCaveUnit* slot = findIn(slotsOf(visit), &MsgCaveUnit::cave_index, index);
  need(slot, kInvalid);
  return *slot;
}

// What has gathered since hold_time, in whole steps and up to earning_time, less what robbers
// took. With 30 a step, 25 minutes give 2 steps, so 60. A loss greater than that gives 0, not a
// debt. A free slot is refused.
ItemCount yieldOf(const MsgCaveUnit& slot, int now) {
  need(slot.id() > 0, kInvalid);
  const MsgItemUnit& step = slot.brief_info().item_info();
  const int steps = (std::min(now, slot.earning_time()) - slot.hold_time()) / kStep;
  return {step.item_id(), std::max(0, steps * step.item_num() - slot.lost_item().item_num())};
}

// --- teams ---

MsgCopyTeam copyOf(const MsgCaveTeam& team) {
  MsgCopyTeam copy;
  *copy.mutable_card_list() = team.card_list();
  copy.set_trump_id(team.trump_id());
  return copy;
}

// Clears the card out of the slots' lists but leaves its duty alone; that is for the caller.
void dismissGuard(Visit& visit, int card) {
  for (MsgCaveUnit& slot : *cavesOf(visit).mutable_cave_list()) {
    removeFrom(*slot.mutable_defend_team()->mutable_card_list(),
               [card](int id) { return id == card; });
  }
}

void setGuards(Visit& visit, MsgCaveUnit& slot, const MsgCaveTeam& team) {
  // Freeing a card raises no DutyLost, so nothing changes this list while it is being read.
  for (const int card : slot.defend_team().card_list()) setDuty(visit, card, Duty::none);
  for (const int card : team.card_list()) {
    // A card that already guards another cave keeps the same duty, so setDuty would return without
    // raising DutyLost. It has to be taken out of the other slot by hand, or it would guard both.
    dismissGuard(visit, card);
    setDuty(visit, card, Duty::guard);
  }
  // A trump too guards one cave at a time: the slot that had it loses it before this one gets its
  // team.
  for (MsgCaveUnit& other : slotsOf(visit)) {
    if (other.defend_team().trump_id() == team.trump_id()) {
      other.mutable_defend_team()->clear_trump_id();
    }
  }
  *slot.mutable_defend_team() = team;
}

// With another element the main character is another card.
void followMainCard(Visit& visit, const MainCardChanged& main) {
  MsgAnsCave& caves = cavesOf(visit);
  // Raiders have no duty, so their list is mended before the question whether the card is a guard.
  std::ranges::replace(*caves.mutable_attack_team()->mutable_card_list(), main.from, main.to);
  if (dutyOf(visit, main.from) != Duty::guard) return;
  for (MsgCaveUnit& slot : *caves.mutable_cave_list()) {
    std::ranges::replace(*slot.mutable_defend_team()->mutable_card_list(), main.from, main.to);
  }
  // The old card is freed first, and quietly: a DutyLost for it would have nothing left to remove.
  setDuty(visit, main.from, Duty::none);
  setDuty(visit, main.to, Duty::guard);
}

// --- the others ---

void drawTargets(Visit& visit) {
  std::vector<const Person*> near = peersOf(visit, 12 * kTargets);
  // The count goes up before each draw, so that the same player gets other dice each time.
  Dice dice({visit.gid(), ++visit.number("cave.draws")});
  dice.shuffle(near);
  visit.moment("cave.drawnAt") = visit.now;
  cavesOf(visit).clear_raven_list();
  for (int place = 0; place < kTargets; ++place) {
    // Takes the first five after the shuffle, so peersOf has to give at least that many.
    const Person& person = *near[static_cast<size_t>(place)];
    MsgCaveRavenUnit& target = *cavesOf(visit).add_raven_list();
    target.set_gid(person.gid);
    target.set_id(dice.between(1, kCaves));
    // The last place starts in a truce, so four of the five can be raided.
    target.set_status(place == kTargets - 1 ? kTruce : 0);
    target.set_fighting(person.power);
    target.set_role_name(person.info.nick_name());
    target.set_head(person.info.head());
    target.set_vip_level(person.info.vip_level());
  }
}

std::vector<int> gidsOfTargets(Visit& visit) {
  std::vector<int> gids;
  for (const MsgCaveRavenUnit& target : cavesOf(visit).raven_list()) gids.push_back(target.gid());
  return gids;
}

void tellTargets(Visit& visit, MsgAnsCave& answer) {
  // Notes whom the client now sees. A raid names just a place in the list, and startRaid compares
  // by these gids.
  visit.showed("cave.targets", gidsOfTargets(visit));
  *answer.mutable_raven_list() = cavesOf(visit).raven_list();
}

bool isDouble(int time) {
  const int second = secondOfDay(time);
  // The end is not included: at 14:00 sharp it is over.
  return second >= kDoubleBegin && second < kDoubleEnd;
}

// --- rules ---

void tellSlots(Visit& visit, MsgAnsCave& answer) {
  *answer.mutable_cave_list() = slotsOf(visit);
  // The status is worked out on the answer's copy and not stored, as it changes with time alone.
  // Free slots get none.
  for (MsgCaveUnit& slot : *answer.mutable_cave_list()) {
    if (slot.id() > 0) slot.set_status(visit.now >= slot.earning_time() ? kComplete : kWorking);
  }
  *answer.mutable_mutex_card_info() = dutiesOf(visit);
}

// Until he has chosen raiders himself, his strongest stand ready.
void proposeRaiders(Visit& visit) {
  auto& raiders = *cavesOf(visit).mutable_attack_team();
  // The proposal is stored, so from the next time on it stands like a choice of his own.
  if (!raiders.card_list().empty()) return;
  const MsgCopyTeam best = bestTeam(visit);
  *raiders.mutable_card_list() = best.card_list();
  raiders.set_trump_id(best.trump_id());
}

void info(Visit& visit, const MsgReqCave&, MsgAnsCave& answer) {
  // A paid refresh sets drawnAt as well, so its targets also stay twelve hours.
  if (visit.now >= visit.moment("cave.drawnAt") + kTargetsStay) drawTargets(visit);
  proposeRaiders(visit);
  tellSlots(visit, answer);
  for (int cave = 1; cave <= kCaves; ++cave) *answer.add_cave_brief() = briefOf(visit, cave);
  tellTargets(visit, answer);
  *answer.mutable_attack_team() = cavesOf(visit).attack_team();
}

void refresh(Visit& visit, const MsgReqCave&, MsgAnsCave& answer) {
  spendTokens(visit, kRefreshTokens);
  drawTargets(visit);
  tellTargets(visit, answer);
}

void occupy(Visit& visit, const MsgReqCave& request, MsgAnsCave&) {
  // stepOf relies on this range. The same cave may be held in several slots, as only the slot has
  // to be free.
  need(request.cave_id() >= 1 && request.cave_id() <= kCaves, kInvalid);
  MsgCaveUnit& slot = slotAt(visit, request.cave_index());
  need(slot.id() == 0, kSlotTaken);
  start(visit, slot, request.cave_id(), visit.now);
}

// Serves both collecting and giving up. Giving up pays what there is, even nothing, then frees the
// guards and the slot.
void collect(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  MsgCaveUnit& slot = slotAt(visit, request.cave_index());
  ItemCount yield = yieldOf(slot, visit.now);
  yield.count = favoured(visit, Favour::caves, yield.count);
  if (yield.count > 0) visit.award({yield}, answer.mutable_item_list());
  if (request.opt() == kCollect) {
    // With nothing to pay, no award has been made above. The loss to robbers stays too, as only
    // start clears it.
    need(yield.count > 0, kNothingToCollect);
    // What has gathered of the next step stays, unless the cave was full.
    const bool full = visit.now >= slot.earning_time();
    // After 25 minutes two steps are paid and the cave starts 5 minutes back, so the third is due
    // in 5. Time after the cave was full is not carried over.
    return start(visit, slot, slot.id(),
                 visit.now - (full ? 0 : (visit.now - slot.hold_time()) % kStep));
  }
  setGuards(visit, slot, {});
  // An id of 0 is what marks a slot as free; the old times may stay, since they are read only with
  // an id.
  slot.set_id(0);
  slot.clear_brief_info();
}

void saveGuards(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  checkTeam(visit, copyOf(request.cave_team()));
  // The duties change with the guards, so the whole of slots and duties is told again.
  setGuards(visit, slotAt(visit, request.cave_index()), request.cave_team());
  tellSlots(visit, answer);
}

void saveRaiders(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  checkTeam(visit, copyOf(request.cave_team()));
  *answer.mutable_attack_team() = *cavesOf(visit).mutable_attack_team() = request.cave_team();
}

void startRaid(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  const int place = request.obj_index();
  visit.needShown("cave.targets", gidsOfTargets(visit));
  need(place >= 1 && place <= cavesOf(visit).raven_list_size(), kInvalid);
  const MsgCaveRavenUnit& target = cavesOf(visit).raven_list(place - 1);
  need(target.status() != kTruce, kInTruce);
  // Paid after the checks, so that a wrong place or a truce costs nothing.
  spendTokens(visit, kRaidTokens);
  // Raid and cave are kept apart from the list, which may be drawn again before the fight ends. A
  // gid other than 0 also means that a raid is under way.
  visit.number("cave.raided") = target.gid();
  visit.number("cave.raidedCave") = target.id();
  // Settled at the start: a raid begun at 13:59 pays double even if it ends after 14:00.
  visit.number("cave.raidIsDouble") = isDouble(visit.now);  // as its mark has said
  *answer.mutable_target_team() = holdingGround(visit.crowd().find(target.gid())->team);
  *answer.mutable_summon_card_info() = summonsOf(
      visit.tables(), fullTeam(visit, copyOf(cavesOf(visit).attack_team())), answer.target_team());
}

// On whom he was let loose, also when the list has been renewed since.
void endRaid(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  // Cleared on reading, so that one raid brings one result; a second one is refused.
  const int raided = std::exchange(visit.number("cave.raided"), 0);
  need(raided != 0, kInvalid);
  // The runes are used up and the deed counts whether he has won or lost.
  useRunes(visit, request.battle_info().charm_list());
  visit.did(deed::caveRaided);
  answer.set_battle_result(0);
  if (request.battle_info().result() != 1) return;
  const int times = visit.number("cave.raidIsDouble") ? 2 : 1;
  const auto [item, step] = stepOf(visit.number("cave.raidedCave"));
  // The loot follows the plain step, without the castle's right: cave 4 gives 200 * 50 = 10000
  // silver, or 20000 in the double hours.
  visit.award({{item, step * kLootedSteps * times}}, answer.mutable_item_list());
  auto& targets = *cavesOf(visit).mutable_raven_list();
  // If the list has changed and he is no longer on it, the loot is paid all the same and no truce
  // is noted.
  if (MsgCaveRavenUnit* listed = findIn(targets, &MsgCaveRavenUnit::gid, raided)) {
    listed->set_status(kTruce);
  }
  tellTargets(visit, answer);
}

void tellLog(Visit& visit, const MsgReqCave&, MsgAnsCave& answer) {
  *answer.mutable_cave_log() = cavesOf(visit).cave_log();
  // Works on the answer's copy; the stored log is left as it is.
  dateBack(visit, *answer.mutable_cave_log());
}

// Every answer tells the tokens as they are after its rule.
template <auto rule>
void withTokens(Visit& visit, const MsgReqCave& request, MsgAnsCave& answer) {
  rule(visit, request, answer);
  MsgCaveInfo& tokens = *answer.mutable_cave_info();
  tokens.set_token_num(tokensOf(visit));
  tokens.set_token_limit(privilege(visit, VIP_CAVE_LIMIT));
  tokens.set_refresh_token(kRefreshTokens);
  tokens.set_raven_token(kRaidTokens);
  tokens.set_double_begin(kDoubleBegin);
  tokens.set_double_end(kDoubleEnd);
}

// A full cave with guards who have held it, and one without that was robbed.
void settleVeteran(Visit& visit) {
  constexpr int kRepelled = 7, kRobbed = 8, kLost = 1800, kGuards = 3;
  MsgCaveTeam guards;
  // Goes through the ten from the back and passes over the main character and cards with a duty.
  // If fewer than three are left, the guard is smaller.
  for (const MsgCardUnit* card : strongestCards(visit, 10) | std::views::reverse) {
    if (guards.card_list_size() < kGuards && card->id() != mainCard(visit).id() &&
        dutyOf(visit, card->id()) == Duty::none) {
      guards.add_card_list(card->id());
    }
  }
  guards.set_trump_id(40001);
  // Held for two days, so it has long been full with its 48 steps.
  start(visit, slotAt(visit, 1), 1, visit.now - 2 * kDay);
  setGuards(visit, slotAt(visit, 1), guards);
  // Four hours make 24 steps of 200 silver, 4800 without a castle; less the 1800 lost, 3000
  // remain. The loss must be set after start, which clears it. Slot 2 has to be open already, by
  // level or privilege.
  start(visit, slotAt(visit, 2), 4, visit.now - kOutputTime / 2);
  slotAt(visit, 2).mutable_lost_item()->set_item_id(kSilver);
  slotAt(visit, 2).mutable_lost_item()->set_item_num(kLost);

  // The newest raid comes first, and all three fall in the time for which their caves have been
  // held. Three people of the crowd in a row, from index 20, are the robbers.
  for (size_t robber = 20;
       const auto& [slot, ago] : {std::pair{2, kHour}, {1, 3 * kHour}, {1, kDay + 2 * kHour}}) {
    MsgCaveLogUnit& raid = *cavesOf(visit).add_cave_log();
    raid.set_id(slotAt(visit, slot).id());
    raid.set_time(visit.now - ago);
    raid.set_cave_index(slot);
    raid.set_role_name(visit.crowd().all()[robber++].info.nick_name());
    raid.set_result(slot == 2 ? kRobbed : kRepelled);
    if (slot != 2) continue;
    *raid.add_item_list() = slotAt(visit, slot).lost_item();
    raid.add_item_list()->set_item_num(1);
  }
}

}  // namespace

void addCave(Rules& rules) {
  rules.answer(msgType_Cave, {kInfo}, withTokens<info>);
  rules.answer(msgType_Cave, {kRefresh}, withTokens<refresh>);
  rules.answer(msgType_Cave, {kOccupy}, withTokens<occupy>);
  rules.answer(msgType_Cave, {kCollect, kGiveUp}, withTokens<collect>);
  rules.answer(msgType_Cave, {kSetGuards}, withTokens<saveGuards>);
  rules.answer(msgType_Cave, {kSetRaiders}, withTokens<saveRaiders>);
  rules.answer(msgType_Cave, {kStartRaid}, withTokens<startRaid>);
  rules.answer(msgType_Cave, {kEndRaid}, withTokens<endRaid>);
  rules.answer(msgType_Cave, {kLog}, withTokens<tellLog>);
  // By now setDuty has changed the record of duties; what is left is the name in the slot's list.
  // Other duties are no concern of the caves.
  rules.on<DutyLost>([](Visit& visit, const DutyLost& lost) {
    if (lost.duty == Duty::guard) dismissGuard(visit, lost.card);
  });
  rules.on<MainCardChanged>(followMainCard);
  rules.on<VeteranPlayed>(settleVeteran);
}

}  // namespace plorx::devserver
