/*
 * Plays the game's modes with simulated players and prints how well they do at the level where a
 * mode opens and at later ones. For each mode in the table, tellModes() makes a Traveller per
 * player and hands him to the mode's function. Most of these functions ask the server for an
 * opponent, build a BattleSetup from the answer, fight, and report the result, on which the next
 * answer may depend. What counts gathers in the traveller's tally; the two guild modes use fight()
 * instead of wins() and fill in the tally themselves.
 */
#include "modes/Modes.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ostream>

#include "battle/BattleSetup.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "bouts/MatchUps.h"
#include "bouts/Split.h"
#include "cardmaker/CardMaker.h"
#include "devserver/Crowd.h"
#include "devserver/Dice.h"
#include "devserver/families/Castles.h"
#include "devserver/families/ExploreEvents.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "modes/Traveller.h"
#include "msgactivity.pb.h"
#include "msgarena.pb.h"
#include "msgcastle.pb.h"
#include "msgcave.pb.h"
#include "msgexplore.pb.h"
#include "msgfairyau.pb.h"
#include "msggoddess.pb.h"
#include "msginfdefend.pb.h"
#include "msgmountain.pb.h"
#include "msgotherinfo.pb.h"
#include "msgreave.pb.h"
#include "names/originalRes_background.h"
#include "records/HeroData.h"
#include "tables/columns/Modes.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"
#include "tables/StageMaps.h"

namespace plorx::modes {
namespace {

using namespace devserver;

template <class Request>
Request asking(int opt) {
  // The opt tells the server what is wanted, and its numbers belong to one message type: the
  // result is 4 in the arena but 9 when plundering. That is why each function has its own enum.
  Request request;
  request.set_opt(opt);
  return request;
}

// Where a mode's answer names the own side, the client takes its cards as it takes an enemy's: the
// element levels that they were trained to do not count.
std::vector<Ref<HeroData>> asTold(const auto& cards) {
  std::vector<Ref<HeroData>> fighters;
  for (const MsgCardUnit& card : cards) fighters.push_back(HeroData::createWithCard(card));
  return fighters;
}

// --- against other players ---

// A newcomer begins as the last. Who has come for ten levels stands among his equals.
void findHisPlace(Traveller& me) {
  // At the opening level the ladder stays as it is.
  if (me.level() == getModuleOpenLevel(GameData::getInstance().getUINumCSVFile(), MODULE_LGS)) {
    return;
  }
  me.with([&](Visit& visit) {
    std::vector<int>& ladder = visit.list("arena.ladder");
    // He has to be taken out first, or he would stand on the ladder twice. He then goes in before
    // the first player who is weaker than he; if there is none, he goes to the end.
    std::erase(ladder, visit.gid());
    ladder.insert(
        std::ranges::find_if(
            ladder, [&](int gid) { return visit.crowd().find(gid)->power < me.tally.power; }),
        visit.gid());
  });
}

// He takes the weakest of those whom he is offered, and asks for others after a defeat.
void climbArena(Traveller& me, int) {
  // kArenaTeam is for MsgReqOtherInfo, the others are for MsgReqArena.
  enum { kInfo = 1, kOthers = 3, kResult, kLeave = 10, kArenaTeam = 2 };
  constexpr int kFights = 20, kFightsADay = 4;
  me.ask<MsgAnsArena>(msgType_Arena, asking<MsgReqArena>(kInfo));
  findHisPlace(me);
  int ask = kOthers;
  for (int fight = 0; fight < kFights; ++fight) {
    // Each fight has already been followed by an hour of rest, so the four hours are taken off and
    // the rounds begin a day apart. The 20 fights take five days.
    if (fight > 0 && fight % kFightsADay == 0) me.rest(kDay - kFightsADay * kHour);
    const auto offers = me.ask<MsgAnsArena>(msgType_Arena, asking<MsgReqArena>(ask));
    const int gid =
        std::ranges::min_element(offers.target_list(), {}, &MsgTargetUnit::power)->gid();
    auto leave = asking<MsgReqArena>(kLeave);
    leave.mutable_atk_info()->set_gid(gid);
    me.ask<MsgAnsArena>(msgType_Arena, leave);
    auto look = asking<MsgReqOtherInfo>(kArenaTeam);
    look.set_target_gid(gid);
    const auto other = me.ask<MsgAnsOtherInfo>(msgType_OtherInfo, look);
    auto setup = BattleSetup::against(fight_type_jingji, other.comm_team(), res::cj_004);
    setup.level.setSummonInfo(other.summon_card_info());
    const bool won = me.wins(setup);
    auto result = asking<MsgReqArena>(kResult);
    result.mutable_atk_info()->set_gid(gid);
    result.mutable_atk_info()->set_result(won);
    me.ask<MsgAnsArena>(msgType_Arena, result);
    ask = won ? kInfo : kOthers;
    me.rest(kHour);
  }
}

void plunder(Traveller& me, int) {
  enum { kInfo = 1, kOthers = 7, kLeave, kResult };
  constexpr int kFreeRefreshes = 3;
  auto offers = me.ask<MsgAnsReave>(msgType_Reave, asking<MsgReqReave>(kInfo));
  // Lets the players meet different opponents: a seed of 5 refreshes once, a seed of 3 three
  // times, and none goes beyond the free ones.
  for (int others = me.seed() % (1 + kFreeRefreshes); others > 0; --others) {
    offers = me.ask<MsgAnsReave>(msgType_Reave, asking<MsgReqReave>(kOthers));
  }
  for (int row = 1; row <= offers.raven_list_size(); ++row) {
    auto leave = asking<MsgReqReave>(kLeave);
    // Rows count from 1 here. The same number goes into the result, to tell which offer was
    // fought.
    leave.set_obj_index(row);
    *leave.mutable_team_info()->mutable_card_list() = me.team().card_list();
    const auto other = me.ask<MsgAnsReave>(msgType_Reave, leave);
    auto setup = BattleSetup::against(fight_type_fabao, other.comm_team(), res::cj_026);
    setup.level.setSummonInfo(other.summon_card_info());
    auto result = asking<MsgReqReave>(kResult);
    result.set_obj_index(row);
    result.mutable_reave_result()->set_fight_result(me.wins(setup));
    me.ask<MsgAnsReave>(msgType_Reave, result);
  }
}

void raidCaves(Traveller& me, int) {
  enum { kInfo = 1, kOthers = 5, kStartRaid = 8, kEndRaid };
  auto caves = me.ask<MsgAnsCave>(msgType_Cave, asking<MsgReqCave>(kInfo));
  // As in plunder(), the seed spreads the players over different offers, but here without a limit.
  for (int others = me.seed(); others > 0; --others) {
    caves = me.ask<MsgAnsCave>(msgType_Cave, asking<MsgReqCave>(kOthers));
    me.rest(kHour);  // it has cost a token
  }
  for (int place = 0; place < caves.raven_list_size(); ++place) {
    // The status comes from the list as it was before the first raid; it is not asked for again in
    // between.
    if (caves.raven_list(place).status() != 0) continue;
    auto start = asking<MsgReqCave>(kStartRaid);
    // The list counts from 0, the request from 1.
    start.set_obj_index(place + 1);
    const auto raid = me.ask<MsgAnsCave>(msgType_Cave, start);
    auto setup = BattleSetup::against(fight_type_cave, raid.target_team(), res::cj_026);
    setup.level.setSummonInfo(raid.summon_card_info());
    auto result = asking<MsgReqCave>(kEndRaid);
    result.mutable_battle_info()->set_result(me.wins(setup));
    me.ask<MsgAnsCave>(msgType_Cave, result);
    me.rest(3 * kHour);
  }
}

// Both sides keep their wounds, and he heals nobody: until his team has fallen.
void climbMountain(Traveller& me, int) {
  enum { kInfo = 1, kSetTeam = 3, kResult, kChallenge = 7 };
  // This one request is kept through the whole climb. It holds the cards that can still fight: at
  // first the whole team, after each battle the survivors.
  auto standing = asking<MsgReqMountain>(kSetTeam);
  for (const int card : me.team().card_list()) {
    standing.mutable_team_info()->add_card_list()->set_id(card);
  }
  while (!standing.team_info().card_list().empty()) {
    const auto told = me.ask<MsgAnsMountain>(msgType_Mountain, standing);
    // Without a list of enemies there is no further stage, and the climb ends with the team still
    // standing.
    if (!told.mountain_info().mountain_data().has_enemy_hp_list()) return;
    auto challenge = asking<MsgReqMountain>(kChallenge);
    challenge.set_id(told.id());
    me.ask<MsgAnsMountain>(msgType_Mountain, challenge);

    const MsgMountainData& stage = told.mountain_info().mountain_data();
    auto setup = BattleSetup::against(fight_type_huodong3, stage.enemy_hp_list(), res::cj_004);
    setup.level.setSummonInfo(stage.summon_card_info());
    // The own side comes from the answer as well, and the health and anger that each card kept are
    // laid over it by its id.
    setup.cards = asTold(told.attack_team().card_list());
    for (const MsgMountainUnit& card : stage.matrix_hp_list().card_list()) {
      setup.carried[card.id()] = {card.afterhp(), card.angry()};
    }
    auto result = asking<MsgReqMountain>(kResult);
    // Emptied before the battle, because the callback below fills it again with those who survive.
    // If nobody does, it stays empty and the loop ends.
    standing.clear_team_info();
    const bool won = me.wins(setup, [&](FightLogicManager& battle) {
      for (const FightHero* own : battle.getTeamManager().readyForFightArray) {
        MsgMountainUnit& unit = *result.mutable_fight()->add_matrix_hp_list();
        unit.set_id(own->getObjectId());
        unit.set_hp(static_cast<int>(own->getObjectAttr(ENM_ATTR_HP)));
        // The cut to a whole number decides who has fallen: a hero left with 0.4 health is
        // reported with 0 and is not sent up again.
        unit.set_afterhp(static_cast<int>(own->getHp()));
        if (unit.afterhp() > 0) standing.mutable_team_info()->add_card_list()->set_id(unit.id());
      }
    });
    // Goes into the same message as the health of the own heroes, which the callback has put
    // there.
    result.mutable_fight()->set_result(won);
    me.ask<MsgAnsMountain>(msgType_Mountain, result);
  }
}

// --- against the city's enemies ---

BattleSetup defenceOf(std::span<const MsgCommTeam> waves, const MsgCardUnit& wall,
                      const MsgCommSummon& summons) {
  // Shared by the gates and the endless defence, which differ in how they ask but not in how they
  // fight: several waves against a team that has a wall.
  auto setup = BattleSetup::ofWaves(fight_type_huodong1, waves, res::swxq_beijing);
  setup.level.setSummonInfo(summons);
  setup.wall = HeroData::createWithCard(wall);
  return setup;
}

// The number of the gate serves twice: as the opt that asks for its enemies and as the num of the
// result. It has to stay apart from kResult, which is 5.
void defendGate(Traveller& me, int gate) {
  enum { kResult = 5 };
  constexpr int kDays = 3, kTries = 2;
  for (int attempt = 0; attempt < kDays * kTries; ++attempt) {
    // Two tries a day for three days. No rest comes before the first try, and none after the last.
    if (attempt > 0 && attempt % kTries == 0) me.rest(kDay);
    const auto told = me.ask<MsgAnsActivity>(msgType_EventDefense, asking<MsgReqActivity>(gate));
    const MsgActivityUnit& fight = told.activity_info(0).activity_unit();
    // Copied, because a repeated field of messages does not lie in one piece in memory, as the
    // span in defenceOf() needs it.
    const std::vector waves(fight.monster_hp_list().begin(), fight.monster_hp_list().end());
    auto result = asking<MsgReqActivity>(kResult);
    result.set_num(gate);
    result.mutable_event_result()->set_result(
        me.wins(defenceOf(waves, fight.wall(), fight.summon_card_info())));
    me.ask<MsgAnsActivity>(msgType_EventDefense, result);
  }
}

// Stage after stage, until the wall falls.
void defendForever(Traveller& me, int) {
  enum { kSignUp = 3, kStart = 5, kResult };
  auto signUp = asking<MsgReqInfDefend>(kSignUp);
  signUp.set_area_index(1);
  me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, signUp);
  // A defeat is the only way out, so each player ends with exactly one. The share that is printed
  // thus tells how far he came: nine stages held and the tenth lost make 90 %.
  for (bool won = true; won;) {
    const auto told =
        me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, asking<MsgReqInfDefend>(kStart));
    const std::vector waves(told.monster_team().begin(), told.monster_team().end());
    won = me.wins(defenceOf(waves, told.wall(), told.summon_info()));
    auto result = asking<MsgReqInfDefend>(kResult);
    result.mutable_result()->set_result(won);
    me.ask<MsgAnsInfDefend>(msgType_EndLessDefense, result);
  }
}

// --- the others ---

// A run of four fights. Who has lost one tries it twice more.
void searchRemains(Traveller& me, int difficulty) {
  enum { kInfo = 1, kStart = 3, kResult };
  // Four fights and the two further tries make six at most.
  constexpr int kMostFights = 6, kEarlierOffers = 100;
  // Each player is offered other heroes.
  me.with([&](Visit& visit) { visit.number("remains.offers") = kEarlierOffers * me.seed(); });
  for (int fight = 0; fight < kMostFights; ++fight) {
    const auto all = me.ask<MsgAnsGoddess>(msgType_EventRemains, asking<MsgReqGoddess>(kInfo));
    // The answer to kInfo lists all difficulties, so the one that is played is picked by its
    // place. The answer to kStart is read at place 0 instead.
    const MsgGoddessInfo& before = all.goddess_info(difficulty - 1);
    // The run is complete, so tries that are left over are not used.
    if (before.stage() == before.total_stage()) return;
    auto start = asking<MsgReqGoddess>(kStart);
    start.set_type(difficulty);
    start.set_card_no(1);
    const auto told = me.ask<MsgAnsGoddess>(msgType_EventRemains, start);
    const MsgGoddessInfo& run = told.goddess_info(0);
    auto setup = BattleSetup::against(fight_type_huodong2, run.monster_list(0), res::cj_008);
    setup.level.setSummonInfo(run.summon_card_info());
    // Here he fights with the cards that the answer lists, not with his own team.
    setup.cards = asTold(run.team_list());
    auto result = asking<MsgReqGoddess>(kResult);
    result.set_type(difficulty);
    result.mutable_atk_info()->set_fight_result(me.wins(setup));
    me.ask<MsgAnsGoddess>(msgType_EventRemains, result);
  }
}

// The money beast and the chests that he meets in the campaign.
void takePrize(Traveller& me, int kind) {
  constexpr int kFights = 3;
  const auto& stages = *GameData::getInstance().getLevelConfigMap(kind);
  // Takes the stage whose level lies closest to his, above or below. Of two at the same distance
  // the first in the map wins. There is no exchange of messages here: the battle comes straight
  // from the stage's row.
  const auto nearest = std::ranges::min_element(stages, {}, [&](const auto& stage) {
    return std::abs(stage.second.whole(CHAPTER_ZhanChangDengJi) - me.level());
  });
  for (int fight = 0; fight < kFights; ++fight) {
    me.wins(bouts::stageBattle(nearest->second, {}, 0));
  }
}

// The tiles of one kind on which somebody has to be beaten.
template <devserver::explore::Event kind>
void explore(Traveller& me, int board) {
  constexpr int kFights = 8;
  for (int fight = 0; fight < kFights; ++fight) {
    MsgEventUnit event;
    me.with([&](Visit& visit) {
      // The kind is a template parameter because a Mode holds a plain function with a single
      // number, and that number is already the board. The dice are made from the seed, the board,
      // the kind and the fight, so that the fights differ but a second run can repeat them.
      event = makeEvent(visit, kind, board, Dice({me.seed(), board, kind, fight}));
    });
    auto setup = BattleSetup::against(fight_type_tansuoPVE, event.enemy_list(), res::cj_026);
    setup.level.setSummonInfo(event.summon_card_info());
    me.wins(setup);
  }
}

// --- with his guild ---

// One that takes everybody.
void joinGuild(Traveller& me) {
  enum { kJoin = 4 };
  constexpr int kOpenGuild = 4;
  auto request = asking<MsgReqFairyau>(kJoin);
  request.set_fairyau_id(kOpenGuild);
  me.ask<MsgAnsFairyau>(msgType_Fairyau, request);
}

int healthOf(FightLogicManager& battle) {
  double health = 0;
  // The fractions are added first and rounded up once at the end. Enemies who have 0.3 health left
  // between them count as 1, so a stage that is not quite cleared never looks like 0.
  for (const FightHero* enemy : battle.getTeamManager().MyEnemyArray) health += enemy->getHp();
  return static_cast<int>(std::ceil(health));
}

// The day's three fights, in the last chapter whose enemies are not above his level. What counts is
// the share of a stage that each wears down.
void enterDungeon(Traveller& me, int) {
  enum { kSetTeam = 3, kCheck, kFight, kResult };
  constexpr int kFights = 3, kOpenChapters = 5;
  const auto& stages = *GameData::getInstance().getLevelConfigMap(plot_fairyau);
  // Chapter 3 begins with stage 301.
  const auto firstStage = [](int chapter) { return 100 * chapter + 1; };
  int chapter = 1;
  // Looks one chapter ahead and stops before the first that is above him. The limit is tested
  // first, so that at() is not asked for a chapter beyond the open ones. Chapter 1 is the least,
  // whatever his level.
  while (chapter < kOpenChapters &&
         stages.at(firstStage(chapter + 1)).whole(CHAPTER_ZhanChangDengJi) <= me.level()) {
    ++chapter;
  }
  joinGuild(me);
  auto team = asking<MsgReqFairyauCopy>(kSetTeam);
  *team.mutable_attack_team() = me.team();
  me.ask<MsgAnsFairyauCopy>(msgType_FairyauCopy, team);
  auto request = asking<MsgReqFairyauCopy>(kCheck);
  request.set_chapter(chapter);
  request.set_part(firstStage(chapter));
  // Until the member who is fighting there has done.
  me.rest(me.ask<MsgAnsFairyauCopy>(msgType_FairyauCopy, request).timeless());
  // The same request is used on: chapter and part stay as they were set for the check, and only
  // the opt changes.
  request.set_opt(kFight);
  for (int fight = 0; fight < kFights; ++fight) {
    const auto told = me.ask<MsgAnsFairyauCopy>(msgType_FairyauCopy, request);
    auto setup = BattleSetup::against(fight_type_xianMengFuBen, told.monster_team(), res::cj_004);
    setup.level.setSummonInfo(told.summon_card_info());
    // Before sums up the health with which the enemies enter the fight, as the answer tells it,
    // and after is what they have left. Measured against full health, a stage that was already
    // worn down would count too much.
    int before = 0, after = 0;
    for (const MsgMonsterUnit& enemy : told.after_team()) {
      setup.level.enemyStarts[0].push_back({enemy.index(), enemy.hp()});
      before += enemy.hp();
    }
    me.fight(setup, [&](FightLogicManager& battle) { after = healthOf(battle); });
    ++me.tally.tries;
    // Enemies who go from 1000 health to 250 add 0.75. Each fight is one try, so the percentage
    // that is printed is the average share and not a number of victories.
    me.tally.won += 1 - static_cast<double>(after) / before;
  }
}

// For half an hour he fights for his guild: the beast first, then other players. What counts is
// whose castle it is in the end.
void contestCastle(Traveller& me, int) {
  enum { kInfo = 1, kTeam = 4, kResult };
  joinGuild(me);
  me.ask<MsgAnsCastle>(msgType_FairyauCastle, asking<MsgReqCastle>(kInfo));
  constexpr int kRound = 4 * kHour;  // another castle, and other rivals
  // Each seed begins one round later than the one before: a seed of 2 waits 8 hours and 3 minutes.
  me.rest(me.seed() * kRound + 3 * kMinute);
  int castle = 0;
  // Tells the phase and, on the way, notes which castle is open. Both are read in one visit, so
  // they belong to the same moment.
  const auto phase = [&] {
    WarPhase now{};
    me.with([&](Visit& visit) {
      now = phaseOf(visit, War::contest);
      castle = openCastle(visit);
    });
    return now;
  };
  // The phase is asked again before each fight, since the rest at the end of a round is what
  // brings the time of the contest to its end.
  while (phase() == WarPhase::running) {
    auto request = asking<MsgReqCastle>(kTeam);
    *request.mutable_team_info() = me.team();
    const auto told = me.ask<MsgAnsCastle>(msgType_FairyauCastle, request);
    auto setup = BattleSetup::against(fight_type_xianMengLingDi, told.monster_team(0), res::cj_026);
    setup.level.battle_type = told.battle_type();
    setup.level.setSummonInfo(told.summon_card_info());
    // Stays 0 when the answer names no wounded enemy. Then no starting health is set.
    const int before = told.after_team().empty() ? 0 : told.after_team(0).hp();
    if (before > 0) setup.level.enemyStarts[0].push_back({0, before});
    auto result = asking<MsgReqCastle>(kResult);
    const bool won = me.fight(setup, [&](FightLogicManager& battle) {
      MsgMonsterUnit& beast = *result.add_monster_team();
      beast.set_index(0);
      // Reports the damage, not what is left: a beast that goes from 5000 health to 4200 is told
      // as 800.
      beast.set_hp(before - healthOf(battle));
    });
    result.mutable_fight_result()->set_fight_result(won);
    me.ask<MsgAnsCastle>(msgType_FairyauCastle, result);
    constexpr int kFightAndWait = 90;
    me.rest(kFightAndWait);
  }
  // This is the castle that was noted by the last phase(), the call that ended the loop.
  const int contested = castle;
  me.rest(kHour);
  me.with([&](Visit& visit) {
    // The whole contest is one try, however many fights it had. It adds 1 if his guild owns the
    // castle an hour later, else 0.
    ++me.tally.tries;
    me.tally.won += ownerOf(visit, contested) == ownGuildId(visit);
  });
}

// --- the table ---

struct Mode {
  std::string name;
  int module;
  void (*play)(Traveller&, int);
  // Handed to play, which alone knows its meaning: a gate, a difficulty, a kind of stage or a
  // board. The functions that ignore it keep the 0.
  int which = 0;
};

std::vector<Mode> allModes() {
  std::vector<Mode> modes = {{"arena", MODULE_LGS, climbArena},
                             {"plunder", MODULE_DBDH, plunder},
                             {"caves", MODULE_DTFD, raidCaves},
                             {"mountain", MODULE_PMXS, climbMountain},
                             {"gate1", MODULE_SWXQ_XCM, defendGate, 1},
                             {"gate2", MODULE_SWXQ_HJM, defendGate, 2},
                             {"gate3", MODULE_SWXQ_RJM, defendGate, 3},
                             {"endless", MODULE_WXSWXQ, defendForever},
                             {"remains1", MODULE_WHYJ_ND1, searchRemains, 1},
                             {"remains2", MODULE_WHYJ_ND2, searchRemains, 2},
                             {"remains3", MODULE_WHYJ_ND3, searchRemains, 3},
                             {"remains4", MODULE_WHYJ_ND4, searchRemains, 4},
                             {"remains5", MODULE_WHYJ_ND5, searchRemains, 5},
                             {"beast", MODULE_QXZL_MONEY, takePrize, plot_money},
                             {"chests", MODULE_QXZL_BOX, takePrize, plot_box},
                             {"dungeon", MODULE_XM_FUBEN, enterDungeon},
                             {"castle", MODULE_XM_LINGDI, contestCastle}};
  // Each kind by itself: an average can hide a fight that is nearly always lost. The clay trial is
  // not among them, since nobody loses it.
  using namespace devserver::explore;
  constexpr std::pair<const char*, void (*)(Traveller&, int)> kExplorations[] = {
      {"awakening", explore<kAwakening>},
      {"ambush", explore<kAmbush>},
      {"rival", explore<kRival>},
      {"ruins", explore<kRuins>},
      {"inn", explore<kInn>},
      {"king", explore<kMountain>}};
  // Six kinds on six boards give 36 modes with names such as inn3, which is also how one of them
  // is chosen by itself.
  for (int board = 1; board <= 6; ++board) {
    for (const auto& [kind, play] : kExplorations) {
      modes.push_back({fmt::format("{}{}", kind, board), MODULE_TS, play, board});
    }
  }
  return modes;
}

int openingOf(const Mode& mode) {
  const int level = getModuleOpenLevel(GameData::getInstance().getUINumCSVFile(), mode.module);
  // A board can open later than exploring as such, so the higher of the two levels counts. If
  // exploring opened at 20 and the board at 45, the result would be 45.
  if (mode.module != MODULE_TS) return level;
  const Row board = GameData::getInstance().getExploreSelectCSVFile().getRowDataByKey(mode.which);
  return std::max(level, board.whole(EXPLORE_level));
}

}  // namespace

void tellModes(bouts::Field& field, const std::string& installed, const std::string& only,
               int processes, std::ostream& out) {
  constexpr int kPlayers = 12, kStep = 10, kLooks = 4;
  out << "mode       opens; won at that level, 10, 20 and 30 levels later, by a team of that "
         "power\n";
  for (const Mode& mode : allModes()) {
    if (!only.empty() && only != mode.name) continue;
    const int opening = openingOf(mode);
    // No look goes beyond the highest level. If that were 100, a mode that opens at 75 would get
    // three looks, at 75, 85 and 95.
    const int looks = std::min(kLooks, 1 + (KP_MAX_LEVEL - opening) / kStep);
    const std::vector tallies = bouts::collect<Tally>(processes, looks * kPlayers, [&](int player) {
      // One running number holds both the look and the player: 29 is player 5 of look 2, who plays
      // 20 levels above the opening.
      Traveller me(field, installed, opening + player / kPlayers * kStep, player % kPlayers);
      mode.play(me, mode.which);
      return me.tally;
    });
    out << fmt::format("{:10} {:5}", mode.name, opening);
    for (int look = 0; look < looks; ++look) {
      Tally all;
      // Relies on the tallies being in the order of those numbers: look 2 takes 24 to 35. Tries
      // and wins are added up, whereas the power is averaged.
      for (const Tally& one : std::span(tallies).subspan(look * kPlayers, kPlayers)) {
        all.tries += one.tries;
        all.won += one.won;
        all.power += one.power / kPlayers;
      }
      // The least of 1 avoids a division by zero when none of the twelve had anything to fight.
      out << fmt::format("  {:3.0f} % of {:3} ({:5})", 100 * all.won / std::max(1, all.tries),
                         all.tries, all.power);
    }
    // Flushes as well, so that a mode can be read while the next is still being played.
    out << std::endl;
  }
}

}  // namespace plorx::modes
