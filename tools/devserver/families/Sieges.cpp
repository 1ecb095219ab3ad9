// The city defence: three gates, and a few tries a day.
#include "devserver/families/Sieges.h"

#include "cardmaker/CardMaker.h"
#include "devserver/CardValues.h"
#include "devserver/Dice.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Divine.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgactivity.pb.h"
#include "records/HeroData.h"
#include "tables/columns/Modes.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 4, kResult, kSetTeam, kBuy = 12 };
constexpr struct {
  int module;
  int strength;  // per mille more or less than the attackers' level says, so that all are as hard
} kGates[] = {{MODULE_SWXQ_XCM, -110}, {MODULE_SWXQ_HJM, -100}, {MODULE_SWXQ_RJM, -195}};
// A tenth more strength turns a battle that is always won into one that never is. So their
// strength differs from try to try: nobody is shut out for a dozen levels, and nobody is sure.
constexpr int kSpread = 180;
constexpr int kDailyTries = 2, kDailyPurchases = 3, kFirstPrice = 50;
constexpr int kDrops = 12;
constexpr int kCityWall = 10170;
constexpr int kNoPurchaseLeft = 402, kNotOpen = 500, kNoTryLeft = 501;

Row rowOf(Visit& visit, int gate) {
  return visit.tables().getEventDefenseCSVFile().getRowDataByKey(gate);
}

Items dropsOf(Visit& visit, int gate) {
  return {{rowOf(visit, gate).whole(ED_ITEM_ID), kDrops + visit.number("defense.luck")}};
}

int triesLeft(Visit& visit) {
  return kDailyTries + visit.today("defense.bought") - visit.today("defense.tries");
}

int priceOfTry(Visit& visit) { return kFirstPrice * (1 + visit.today("defense.bought")); }

// The client replaces its whole answer, so each one tells all of this.
void tell(Visit& visit, const MsgReqActivity&, MsgAnsActivity& answer) {
  answer.set_challenge_num(triesLeft(visit));
  answer.set_buy_num(kDailyPurchases - visit.today("defense.bought"));
  answer.set_buy_limit(kDailyPurchases);
  answer.set_buy_gold(priceOfTry(visit));
  answer.set_most_num(visit.number("defense.cleared"));
  const MsgCopyTeam team = savedDefenders(visit, "defense.team");
  MsgActivityTeam& told = *answer.mutable_attack_team();
  *told.mutable_card_list() = team.card_list();
  told.set_trump_id(team.trump_id());
  told.set_charm_id(team.charm_id());
}

void setTeam(Visit& visit, const MsgReqActivity& request, MsgAnsActivity& answer) {
  checkTeam(visit, visit.kept<MsgCopyTeam>("defense.team") = defendersOf(request.team_info()));
  tell(visit, request, answer);
}

void buyTry(Visit& visit, const MsgReqActivity& request, MsgAnsActivity& answer) {
  need(visit.today("defense.bought") < kDailyPurchases, kNoPurchaseLeft);
  visit.take(kGold, priceOfTry(visit));
  ++visit.today("defense.bought");
  tell(visit, request, answer);
}

// The try is taken with the result: the client refuses a start that leaves none.
void start(Visit& visit, const MsgReqActivity& request, MsgAnsActivity& answer) {
  const int gate = request.opt();
  const int level = getModuleOpenLevel(visit.tables().getUINumCSVFile(), kGates[gate - 1].module);
  need(visit.role().team_level() >= level, kNotOpen);
  need(triesLeft(visit) > 0, kNoTryLeft);
  visit.number("defense.fighting") = gate;
  visit.allowFight("defense");
  visit.number("defense.luck") = luckyFinds(visit, Favour::cityDefence);

  // The enemy grows with his cards: a gate that has opened long ago is still one to defend.
  Siege siege(visit, Siege::attackersOf(visit, gate), fairLevel(visit, level),
              fullTeam(visit, savedDefenders(visit, "defense.team")));
  // Who has left the battle meets the same ones again.
  Dice dice({visit.gid(), gate, dayOf(visit.now), visit.today("defense.tries")});
  const int strength = kGates[gate - 1].strength + dice.between(-kSpread, kSpread);
  for (MsgCommTeam& wave : siege.waves) strengthen(wave, strength);
  MsgActivityInfo& info = *answer.add_activity_info();
  info.set_status(1);
  MsgActivityUnit& fight = *info.mutable_activity_unit();
  fight.mutable_monster_hp_list()->Add(siege.waves.begin(), siege.waves.end());
  *fight.mutable_wall() = siege.wall;
  *fight.mutable_summon_card_info() = siege.summons;
  visit.show(dropsOf(visit, gate), fight.mutable_random_list());
  tell(visit, request, answer);
}

void takeResult(Visit& visit, const MsgReqActivity& request, MsgAnsActivity& answer) {
  const int gate = std::exchange(visit.number("defense.fighting"), 0);
  need(gate > 0 && gate == request.num(), errorcodes::ERROR_PARAM_VALUE_INVALID);
  if (dayOf(visit.endFight("defense")) == dayOf(visit.now)) ++visit.today("defense.tries");
  const MsgItemUnit& rune = request.event_result().item_unit();
  useRunes(visit, rune.item_id(), rune.item_num());
  visit.did(deed::defenseFought);
  if (request.event_result().result() == 1) {
    visit.give(dropsOf(visit, gate));
    visit.number("defense.cleared") = std::max(visit.number("defense.cleared"), gate);
  }
  tell(visit, request, answer);
}

}  // namespace

Siege::Attackers Siege::attackersOf(Visit& visit, int gate) {
  const Row row = rowOf(visit, gate);
  return {row.whole(ED_ENEMY_1), row.whole(ED_ENEMY_2), row.whole(ED_ENEMY_3)};
}

Siege::Siege(Visit& visit, const Attackers& attackers, int level, const MsgCommTeam& defenders) {
  const auto [first, second, leader] = attackers;
  const std::vector<int> units[kWaves] = {{first, first, second},
                                          {first, second, second},
                                          {first, first, second, second},
                                          {first, first, second, second},
                                          {first, second, second, leader}};
  for (int wave = 0; wave < kWaves; ++wave) {
    const int behind = kWaves - 1 - wave;
    waves.push_back(makeTeam(visit.tables(), units[wave], std::max(1, level - behind)));
  }
  wall = makeCard(visit.tables(), kCityWall, visit.role().team_level());
  // Left to itself, it falls to one wave of its own level before that wave's time is up.
  raiseAttribute(wall, ENM_ATTR_HP, -850);
  summons = summonsOf(visit.tables(), std::span(&defenders, 1), waves);
}

MsgCopyTeam savedDefenders(Visit& visit, const std::string& name) {
  MsgCopyTeam team = chosenOrBest(visit, visit.kept<MsgCopyTeam>(name));
  // He may have changed his element since.
  for (int& card : *team.mutable_card_list()) {
    if (card <= kLastProtagonist) card = mainCard(visit).id();
  }
  return team;
}

void addSieges(Rules& rules) {
  rules.answer(msgType_EventDefense, {1, 2, 3}, start);
  rules.answer(msgType_EventDefense, {kInfo}, tell);
  rules.answer(msgType_EventDefense, {kResult}, takeResult);
  rules.answer(msgType_EventDefense, {kSetTeam}, setTeam);
  rules.answer(msgType_EventDefense, {kBuy}, buyTry);
  rules.on<VeteranPlayed>([](Visit& visit) { visit.number("defense.cleared") = 1; });
}

}  // namespace plorx::devserver
