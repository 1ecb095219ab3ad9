// The endless defence: one gate a day, stage after stage until the wall falls.
#include <fmt/format.h>

#include "devserver/CardValues.h"
#include "devserver/Crowd.h"
#include "devserver/families/Mail.h"
#include "devserver/families/Runes.h"
#include "devserver/families/Sieges.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msginfdefend.pb.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 1, kRankings, kSignUp, kSetTeam, kStart, kResult, kSweep };
// kFallen is 0, which is also the status before he signs up, so whether there is a run at all is
// told by the gate.
enum Status { kFallen, kFighting, kPassed };
constexpr int kLastStage = 100, kRanked = 20;
constexpr int kRefiningStone = 22015, kPotion = 22002;
constexpr int kInvalid = errorcodes::ERROR_PARAM_VALUE_INVALID;
constexpr int kOver = 608;  // with the day

// In percent: who takes less help earns more.
constexpr struct {
  // The bonus strengthens the wall, the income scales the silver. Gates count from 1, so gate 1 is
  // the first row.
  int bonus, income;
} kGates[] = {{30, 100}, {20, 110}, {10, 125}, {0, 150}};
constexpr int kGateCount = std::size(kGates);

// The player's run of today.
struct Run {
  // The members refer to today's stored numbers, so writing to them saves the run, even through a
  // const Run. Two Runs of one visit share the same numbers.
  explicit Run(Visit& visit)
      : gate(visit.today("endless.gate")),
        status(visit.today("endless.status")),
        stage(visit.today("endless.stage")),
        kills(visit.today("endless.kills")),
        income(visit.today("endless.income")) {}
  int &gate, &status, &stage, &kills, &income;
};

struct Defender {
  int gid, gate, kills, income;
  bool fallen;
  std::string name;
  int head, level, vip;
};

// Stage 1 gives 6000 + 1500 = 7500 silver at gate 1, and 11250 at gate 4.
int silverOf(int stage, int gate) { return (6000 + 1500 * stage) * kGates[gate - 1].income / 100; }
// Stage 1 has level 11 and stage 30 level 98; from stage 31 on it stays at 100.
int levelOf(int stage) { return std::min(100, 8 + 3 * stage); }

Siege::Attackers attackersOf(Visit& visit, int stage) {
  // Three groups of attackers take turns: stages 1, 4 and 7 bring the first. Stage 0 counts as
  // stage 1.
  return Siege::attackersOf(visit, 1 + std::max(0, stage - 1) % 3);
}

// Where a sweep ends: at his record, or once the attackers have half his level.
int sweepGoal(Visit& visit) {
  // At team level 60 the half is 30: stage 7 has level 29, stage 8 has 32, so the goal is 8 unless
  // the record is higher. The goal is the stage where he then stands, not one that is won.
  int goal = 1;
  while (levelOf(goal) <= visit.role().team_level() / 2) ++goal;
  return std::max(goal, visit.number("endless.record"));
}

// Today's: the crowd, and the player once he has signed up.
std::vector<Defender> defenders(Visit& visit) {
  std::vector<Defender> all;
  for (const Person& person : visit.crowd().all()) {
    // Seeded with person and day, so everybody's result stays the same however often it is asked
    // for today. The order of the rolls is part of that.
    Dice dice({person.gid, dayOf(visit.now)});
    const MsgOtherRoleInfo& info = person.info;
    // From level 20 on, one in three takes part. The level also keeps the range of stages below
    // from being empty.
    if (info.team_level() < 20 || dice.roll(3) > 0) continue;
    const int gate = dice.between(1, kGateCount), stages = dice.between(1, info.team_level() / 6);
    int income = 0;
    for (int stage = 1; stage <= stages; ++stage) income += silverOf(stage, gate);
    const bool fallen = dice.roll(2) == 0;
    // Those who have fallen also killed some of the last wave, but not all of it.
    const int kills = stages * Siege::kAttackers + (fallen ? dice.roll(Siege::kAttackers) : 0);
    all.push_back({person.gid, gate, kills, income, fallen, info.nick_name(), info.head(),
                   info.team_level(), info.vip_level()});
  }
  // He comes last in the list, which matters where scores are equal.
  if (const Run run(visit); run.gate > 0) {
    const MsgRoleInfo& role = visit.role();
    all.push_back({visit.gid(), run.gate, run.kills, run.income, run.status == kFallen,
                   role.nick_name(), role.head(), role.team_level(), role.vip_level()});
  }
  return all;
}

// Sorts its own copy, highest first. The sort is stable, so with equal scores the player stands
// behind the crowd.
std::vector<Defender> rankedBy(std::vector<Defender> all, int Defender::* score) {
  std::ranges::stable_sort(all, std::greater(), score);
  return all;
}

// 0 without a place.
int placeOf(int gid, const std::vector<Defender>& ranking) {
  // The place is the distance from the front plus one, so the list must already be sorted by the
  // score in question.
  const Defender* own = findIn(ranking, &Defender::gid, gid);
  return own ? 1 + static_cast<int>(own - ranking.data()) : 0;
}

void tellGates(const std::vector<Defender>& all, MsgAnsInfDefend& answer) {
  // All gates are added before the defenders are counted, since those reach for their gate by its
  // number.
  for (const auto& gate : kGates) {
    MsgInfDefendArea& area = *answer.add_area_list();
    area.set_index(answer.area_list_size());
    area.set_attr_add(gate.bonus);
    area.set_get_ratio(gate.income);
  }
  for (const Defender& defender : all) {
    MsgInfDefendArea& area = *answer.mutable_area_list(defender.gate - 1);
    area.set_role_num(area.role_num() + 1);
    area.set_die_num(area.die_num() + defender.fallen);
    area.set_area_kill(area.area_kill() + defender.kills);
  }
}

// Gives the whole state of the day. The other rules call it after their changes, so that the
// client sees the new state; start also takes the team from it.
void tell(Visit& visit, const MsgReqInfDefend&, MsgAnsInfDefend& answer) {
  const Run run(visit);
  const std::vector<Defender> all = defenders(visit);
  tellGates(all, answer);
  answer.set_swap_limit(sweepGoal(visit));

  MsgDefendRole& own = *answer.mutable_role_info();
  own.set_join_area(run.gate);
  own.set_status(run.status);
  // Before he signs up the stage is 0; stage 1 is shown then, and its attackers below.
  own.set_current(std::max(1, run.stage));
  own.set_kill_num(run.kills);
  own.set_get_num(run.income);
  own.set_kill_rank(placeOf(visit.gid(), rankedBy(all, &Defender::kills)));
  own.set_get_rank(placeOf(visit.gid(), rankedBy(all, &Defender::income)));
  // Written with every answer, so beginDay pays the places that were last told. Without a run they
  // are 0 and earn nothing.
  visit.list("endless.places") = {own.kill_rank(), own.get_rank()};  // they outlast the day

  const MsgCopyTeam saved = savedDefenders(visit, "endless.team");
  MsgInfDefendTeam& team = *answer.mutable_defend_team();
  *team.mutable_team() = fullTeam(visit, saved);
  team.set_fighting(powerOf(team.team()));
  team.set_charm_id(saved.charm_id());

  MsgMonsterShow& coming = *answer.mutable_monster_show();
  for (const int unit : attackersOf(visit, own.current())) coming.add_monster_id(unit);
  coming.set_monster_level(levelOf(own.current()));
  coming.set_monster_stage(std::min(20, own.current()));
}

Items rewardsOf(int place) {
  // Place 1 has 20 shares, so 40000 silver and 20 stones; place 20 has one share. The first three
  // also get 120, 60 and 40 gold. The place must be at least 1, as the gold is divided by it.
  const int share = kRanked + 1 - place;
  Items rewards = {{kSilver, 2000 * share}, {kRefiningStone, share}};
  if (place <= 3) rewards.insert(rewards.begin(), {kGold, 120 / place});
  return rewards;
}

// The two rankings have different types of line, whose setters for the score differ in name; so
// the setter is handed in along with the score to sort by.
template <class Lines, class SetScore>
void list(Visit& visit, int Defender::* score, Lines& lines, SetScore setScore) {
  for (const Defender& defender : rankedBy(defenders(visit), score)) {
    if (lines.size() == kRanked) break;
    auto& line = *lines.Add();
    // Set after adding, so places begin with 1; the reward below is read from it.
    line.set_index(lines.size());
    line.set_role_gid(defender.gid);
    line.set_role_name(defender.name);
    line.set_area_index(defender.gate);
    line.set_head(defender.head);
    line.set_team_level(defender.level);
    line.set_vip_level(defender.vip);
    (line.*setScore)(defender.*score);
    visit.show(rewardsOf(line.index()), line.mutable_award()->mutable_item_info());
  }
}

void tellRankings(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  MsgDefendRank& rank = *answer.mutable_rank();
  list(visit, &Defender::kills, *rank.mutable_kill_rank(), &MsgDefendKillRank::set_kill_num);
  list(visit, &Defender::income, *rank.mutable_get_rank(), &MsgDefendGetRank::set_get_num);
  tell(visit, request, answer);
}

void signUp(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  const Run run(visit);
  // The gate is chosen once a day and cannot be changed, as it sets the income of every stage.
  need(run.gate == 0 && request.area_index() >= 1 && request.area_index() <= kGateCount, kInvalid);
  run.gate = request.area_index();
  run.status = kFighting;
  run.stage = 1;
  tell(visit, request, answer);
}

void setTeam(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  checkTeam(visit, visit.kept<MsgCopyTeam>("endless.team") = defendersOf(request.team_info()));
  tell(visit, request, answer);
}

// The cards are the client's own, so the gate's bonus can only go to the wall.
void start(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  const Run run(visit);
  // Also met by somebody whose run midnight has ended: his gate is 0 again.
  need(run.gate > 0, kOver);
  need(run.status == kFighting, kInvalid);
  visit.allowFight("endless");
  // Stage and gate are noted for takeResult, because the run itself is gone if the fight lasts
  // past midnight.
  visit.list("endless.fight") = {run.stage, run.gate};
  // Must come before the siege, which is built with the defending team that this puts into the
  // answer.
  tell(visit, request, answer);
  Siege siege(visit, attackersOf(visit, run.stage), levelOf(run.stage),
              answer.defend_team().team());
  for (const int attribute : {ENM_ATTR_HP, ENM_ATTR_PHY_DEF, ENM_ATTR_MAG_DEF}) {
    // Ten times the percent: 300 at gate 1, nothing at gate 4.
    raiseAttribute(siege.wall, attribute, 10 * kGates[run.gate - 1].bonus);
  }
  answer.mutable_monster_team()->Add(siege.waves.begin(), siege.waves.end());
  *answer.mutable_wall() = siege.wall;
  *answer.mutable_summon_info() = siege.summons;
}

// For every stage before `goal`. Gives the silver.
int payFor(Visit& visit, int stage, int goal, int gate, MsgAnsInfDefend& answer) {
  // The goal itself is not paid. From stage 3 to goal 5 at gate 1 it is 10500 + 12000 = 22500
  // silver and two potions.
  const int stages = goal - stage;
  int silver = 0;
  for (; stage < goal; ++stage) silver += silverOf(stage, gate);
  int& reached = visit.number("endless.reached");
  // The goal is 101 after the last stage, so it is cut to 100. It only rises, as a new run begins
  // again at stage 1.
  reached = std::max(reached, std::min(goal, kLastStage));
  visit.award({{kSilver, silver}, {kPotion, stages}},
              answer.mutable_get_list()->mutable_item_info());
  return silver;
}

// Wins every stage before `goal`.
void advance(Visit& visit, int goal, MsgAnsInfDefend& answer) {
  const Run run(visit);
  // Kills and pay are reckoned from the old stage, so the stage moves after them.
  run.kills += (goal - run.stage) * Siege::kAttackers;
  run.income += payFor(visit, run.stage, goal, run.gate, answer);
  run.stage = std::min(goal, kLastStage);
  // With goal 101 the stage stays at 100 and the run is over; up to 100 it goes on.
  if (goal > kLastStage) run.status = kPassed;
}

// Midnight has ended the run, but not the fight.
void takeLateResult(Visit& visit, bool won, const std::vector<int>& fight,
                    MsgAnsInfDefend& answer) {
  visit.did(deed::defenseFought);
  if (!won) return;
  // Pays the one stage by the noted numbers. Today's kills and income are left alone, since they
  // belong to another run.
  payFor(visit, fight[0], fight[0] + 1, fight[1], answer);
  // beginDay may have copied the record before this stage was won, so it is brought up to date
  // here.
  visit.number("endless.record") = visit.number("endless.reached");
}

void takeResult(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  const Run run(visit);
  const MsgDefendResult& result = request.result();
  useRunes(visit, result.item_unit().item_id(), result.item_unit().item_num());
  // Emptied on reading, so that a late fight cannot be paid twice.
  const std::vector<int> fight = std::exchange(visit.list("endless.fight"), {});
  // endFight comes first in the condition, so it is called for every result, whether or not a
  // fight was noted.
  if (dayOf(visit.endFight("endless")) < dayOf(visit.now) && !fight.empty()) {
    takeLateResult(visit, result.result() == 1, fight, answer);
    return tell(visit, request, answer);
  }
  // After a fall or the last stage a further result changes nothing; he is just told how things
  // stand.
  if (run.status != kFighting) return tell(visit, request, answer);
  visit.did(deed::defenseFought);
  if (result.result() == 1) {
    advance(visit, run.stage + 1, answer);
  } else {
    run.status = kFallen;
    // The number comes from the client, so it is held between 0 and the size of one wave.
    run.kills += std::clamp(result.kill_num(), 0, Siege::kAttackers);
  }
  tell(visit, request, answer);
}

void sweep(Visit& visit, const MsgReqInfDefend& request, MsgAnsInfDefend& answer) {
  const Run run(visit);
  const int goal = sweepGoal(visit);
  need(run.gate > 0, kOver);
  // Refused when he already stands at the goal. From stage 1 to goal 8 he wins seven stages and
  // goes on by hand with the eighth.
  need(run.status == kFighting && run.stage < goal, kInvalid);
  advance(visit, goal, answer);
  tell(visit, request, answer);
}

// The rankings pay, and a sweep goes as far as he has come until now.
void beginDay(Visit& visit) {
  // In the order in which tell stores the places: kills, then income.
  constexpr const char* kNames[] = {"击杀", "收益"};
  // The places are emptied as they are read, so they are paid once; a day without any sends no
  // mail.
  for (int ranking = 0; const int place : std::exchange(visit.list("endless.places"), {})) {
    // Counts on before the place is checked, so that a ranking without a reward does not shift the
    // name of the next.
    const char* name = kNames[ranking++];
    if (place < 1 || place > kRanked) continue;
    sendMail(visit, fmt::format("您在无尽守城的{}榜上排名第{}，这是您的奖励。", name, place),
             rewardsOf(place));
  }
  // The record changes here and not during the day, so today's stages do not lengthen today's
  // sweep.
  visit.number("endless.record") = visit.number("endless.reached");
}

}  // namespace

void addEndless(Rules& rules) {
  rules.answer(msgType_EndLessDefense, {kInfo}, tell);
  rules.answer(msgType_EndLessDefense, {kRankings}, tellRankings);
  rules.answer(msgType_EndLessDefense, {kSignUp}, signUp);
  rules.answer(msgType_EndLessDefense, {kSetTeam}, setTeam);
  rules.answer(msgType_EndLessDefense, {kStart}, start);
  rules.answer(msgType_EndLessDefense, {kResult}, takeResult);
  rules.answer(msgType_EndLessDefense, {kSweep}, sweep);
  rules.on<NewDay>(beginDay);
  // Both are set, because beginDay overwrites the record with what was reached.
  rules.on<VeteranPlayed>(
      [](Visit& visit) { visit.number("endless.record") = visit.number("endless.reached") = 8; });
}

}  // namespace plorx::devserver
