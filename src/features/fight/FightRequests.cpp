/*
 * Turns a finished battle into the request of its mode, and the server's answer into what the
 * result screen shows. sendFightResult gathers the parts common to the modes in a Report, then
 * picks by fight type the function that adds the mode's own fields and sends the message. Once the
 * answer has come without an error, takeFightAnswer reads it from the same mode's data object and
 * writes rewards and damage into the battle. The two switches therefore belong together: a fight
 * type whose answer carries rewards or a verdict needs a case in both.
 */
#include "features/fight/FightRequests.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/skills/Skill.h"
#include "features/arena/ArenaData.h"
#include "features/cave/CaveData.h"
#include "features/defense/EndLessDefenseData.h"
#include "features/defense/EventDefenseData.h"
#include "features/explore/ExploreData.h"
#include "features/fairyau/FairyauCastleData.h"
#include "features/fairyau/FairyauCopyData.h"
#include "features/mountain/MountainData.h"
#include "features/plunder/ReaveScriptData.h"
#include "features/remains/EventRemainsData.h"
#include "msgactivity.pb.h"
#include "msgarena.pb.h"
#include "msgcastle.pb.h"
#include "msgcave.pb.h"
#include "msgexplore.pb.h"
#include "msgfairyau.pb.h"
#include "msggoddess.pb.h"
#include "msginfdefend.pb.h"
#include "msginstance.pb.h"
#include "msgmountain.pb.h"
#include "msgreave.pb.h"
#include "net/MsgType.h"
#include "player/guide/GuideData.h"
#include "player/InstanceData.h"
#include "player/LevelDataManager.h"
#include "player/RoleRequest.h"
#include "runtime/AppReport.h"
#include "runtime/Bounded.h"
#include "tables/ForceType.h"
#include "tables/RuneList.h"

namespace plorx {
namespace {

// A fighter without an active skill counts as having no charge.
int chargeOf(const FightHero& fighter) {
  const Skill* active = fighter.getZhuDongJi();
  return active ? bounded(active->getSkillTime()) : 0;
}

// What every mode's request is made of.
struct Report {
  // Reads the outcome and the hits once, so the battle must have its result by now. The harm of
  // cards and of treasures goes into separate lists, each keyed by id.
  Report(FightLogicManager& of, const Reply& answered)
      : battle(of), teams(of.getTeamManager()), won(of.result->won), reply(answered) {
    verify.set_obj_id(1);
    const TeamManager::VerifyData hits = teams.getVerifyData();
    for (const auto& [id, harm] : hits.cards) {
      MsgVerifyCardUnit& unit = *verify.add_card_harm_list();
      unit.set_card_id(id);
      unit.set_harm_hp(harm);
    }
    for (const auto& [id, harm] : hits.treasure) {
      MsgVerifyTrumpUnit& unit = *verify.add_trump_harm_list();
      unit.set_trump_id(id);
      unit.set_harm_hp(harm);
    }
    // The set-up has a rune only if the player had one chosen, so its id must not be read before
    // this check.
    if (!usedRune()) return;
    rune.set_item_id(battle.setup().rune->id);
    rune.set_item_type(RuneList::kItemType);
    rune.set_item_num(battle.runesUsed());
  }

  bool usedRune() const { return battle.runesUsed() > 0; }

  // Most modes ask for the verification data only after a victory. Endless defence, guild dungeon
  // and territory pass true, as their reports also count what was achieved in a defeat.
  template <class Message>
  Message begin(int opt, bool verified) const {
    auto message = roleRequest<Message>(opt);
    if (verified) *message.mutable_verify_data() = verify;
    return message;
  }

  // The part of a request that has the outcome and, in most modes, a place for the rune. The modes
  // name both differently; the charm lists of castles and remains are no items and stay empty.
  template <class Part>
  void fill(Part& part) const {
    // Decided at compile time by the setter the message has; a part with neither setter does not
    // compile.
    if constexpr (requires { part.set_fight_result(1); }) {
      part.set_fight_result(won ? 1 : 0);
    } else {
      part.set_result(won ? 1 : 0);
    }
    fillRune(part);
  }
  template <class Part>
  void fillRune(Part& part) const {
    if (!usedRune()) return;
    // Unlike the outcome, a missing place for the rune is no error: such a part compiles and goes
    // without it.
    if constexpr (requires { *part.mutable_item_unit() = rune; }) *part.mutable_item_unit() = rune;
    if constexpr (requires { *part.add_charm_list() = rune; }) *part.add_charm_list() = rune;
  }

  // These refer to the battle and to the caller's reply, so a Report must not outlive
  // sendFightResult.
  FightLogicManager& battle;
  const TeamManager& teams;
  const bool won;
  const Reply& reply;
  MsgFightVerifyData verify;
  MsgItemUnit rune;
};

void stage(const Report& report) {
  const bool elite = LevelDataManager::getInstance().getPlotType() == plot_elite;
  auto message = report.begin<MsgReqInstance>(
      elite ? InstanceData::RESULT_ELITE : InstanceData::RESULT, report.won);
  message.set_section_id(report.battle.currentLevel.levelID);
  MsgReqSection& section = *message.mutable_section_info();
  report.fill(section);
  // A defeat is sent without stars and without the two further message types.
  if (!report.won) return request(msgType_Instance, message, report.reply);
  section.set_star_count(report.battle.result->combatStarNum);
  // The victory screen shows the team's and the cards' new experience.
  request(msgType_Instance, message, report.reply, {{msgType_TeamLevel}, {msgType_Card}});
}

void cityDefence(const Report& report) {
  EventDefenseData& defence = EventDefenseData::getInstance();
  auto message = report.begin<MsgReqActivity>(EventDefenseData::SEND_RESULT, report.won);
  message.set_num(defence.DifficultLevel);
  report.fill(*message.mutable_event_result());
  defence.eventDefenseMsgReq(message, report.reply);
}

// Only a defeat sends a number of kills. The count for a round covers the waves before it: with 10
// for the current round and 15 for the next, two monsters still standing make 13 kills, and a wave
// that has not yet come leaves it at 10.
void endlessDefence(const Report& report) {
  auto message = report.begin<MsgReqInfDefend>(EndLessDefenseData::FightResult, true);
  report.fill(*message.mutable_result());
  if (!report.won) {
    const FightLogicManager& battle = report.battle;
    int killed = battle.currentLevel.getMonsterCount(battle.currentRound);
    // Until a wave has come, those on the field are only for show, and none of it has fallen.
    if (battle.getGameState() != HD1_YiDongPingMu && battle.getGameState() != InitState) {
      // Summoned monsters are not part of the stage's count, so they must not be subtracted from
      // it.
      const auto stands = [](const FightHero* one) {
        return one->getHp() > 0 && !one->isSummonObject();
      };
      killed = battle.currentLevel.getMonsterCount(battle.currentRound + 1) -
               static_cast<int>(std::ranges::count_if(report.teams.MyEnemyArray, stands));
    }
    message.mutable_result()->set_kill_num(killed);
  }
  EndLessDefenseData::getInstance().msgReq(message, report.reply);
}

void remains(const Report& report) {
  auto message = report.begin<MsgReqGoddess>(EventRemainsData::AFTER_FIGHT, report.won);
  report.fill(*message.mutable_atk_info());
  EventRemainsData::getInstance().eventRemainsMsgReq(message, report.reply);
}

// Reports the health and charge of both sides, and for the player's own fighters also their health
// attribute next to what is left of it.
void mountain(const Report& report) {
  auto message = report.begin<MsgReqMountain>(MountainData::RESULT, report.won);
  MsgBattleUnit& fight = *message.mutable_fight();
  report.fill(fight);
  const auto tell = [](auto& unit, const FightHero& fighter) {
    unit.set_id(fighter.getObjectId());
    // Rounded up, so that a fighter with 0.4 health left is reported with 1 and not as fallen.
    unit.set_afterhp(bounded(std::ceil(fighter.getHp())));
    unit.set_angry(chargeOf(fighter));
  };
  for (const FightHero* own : report.teams.readyForFightArray) {
    MsgMountainUnit& unit = *fight.add_matrix_hp_list();
    tell(unit, *own);
    unit.set_hp(bounded(own->getObjectAttr(ENM_ATTR_HP)));
  }
  for (const FightHero* enemy : report.teams.MyEnemyArray) {
    tell(*fight.add_enemy_status_list(), *enemy);
  }
  MountainData::getInstance().mountainReq(message, report.reply);
}

void exploration(const Report& report) {
  ExploreData& explore = ExploreData::getInstance();
  // Must come before isClayTrial, which reads this id, here and again when the answer is taken.
  report.battle.result->currentEventId = explore.eventId;
  // A clay trial sends how many figures were felled, say 3; any other event sends 1 for a victory
  // and 0 for a defeat.
  const int result =
      isClayTrial(report.battle) ? report.battle.drops().enemySummonedDieNum : int{report.won};
  auto message = report.begin<MsgReqExplore>(ExploreData::EVENT_RESULT, result == 1);
  message.set_event_result(result);
  // The outcome is already set as the event's result, so only the rune is filled in.
  report.fillRune(message);
  explore.reportFight(std::move(message), report.reply);
}

void arena(const Report& report) {
  auto message = report.begin<MsgReqArena>(ArenaData::CHANLENGE_ENEMY, report.won);
  // The seed the battle ran with goes along with its outcome.
  message.set_rand_seed(report.battle.m_randomseed);
  report.fill(*message.mutable_atk_info());
  ArenaData::getInstance().reportFight(std::move(message), report.reply);
}

void plunder(const Report& report) {
  auto message = report.begin<MsgReqReave>(ReaveScriptData::REAVEAFTERFIGHT, report.won);
  report.fill(*message.mutable_reave_result());
  ReaveScriptData::getInstance().reportFight(std::move(message), report.reply);
}

void raid(const Report& report) {
  auto message = report.begin<MsgReqCave>(CaveData::AFTER_RAVEN_CAVE, report.won);
  report.fill(*message.mutable_battle_info());
  CaveData::getInstance().reportRaid(std::move(message), report.reply);
}

// The meaning of hp depends on the caller: the guild dungeon passes the health that is left, the
// territory the health that was lost.
void setMonster(MsgMonsterUnit& unit, int id, int index, int hp) {
  unit.set_id(id);
  unit.set_hp(hp);
  unit.set_index(index);
}

// Sends no outcome of its own, only the state of the enemies; the verdict is read from the answer.
void guildDungeon(const Report& report) {
  const FightLogicManager& battle = report.battle;
  auto message = report.begin<MsgReqFairyauCopy>(FairyauCopyData::Result, true);
  message.set_chapter(battle.currentLevel.chapterID);
  message.set_part(battle.currentLevel.levelID);
  for (const FightHero* enemy : report.teams.MyEnemyArray) {
    MsgMonsterUnit& unit = *message.add_monster_team();
    userop(fmt::format("getEnemyhp ,index :{}   {}", enemy->getObjectId(),
                       message.monster_team_size()));
    const auto start = battle.enemyStarts.find(enemy);
    if (start == battle.enemyStarts.end()) continue;
    setMonster(unit, enemy->getObjectId(), start->second.index, bounded(std::ceil(enemy->getHp())));
  }
  if (report.usedRune()) *message.mutable_charm_id() = report.rune;
  FairyauCopyData::getInstance().copyMsgReq(message, report.reply);
}

// Reports losses, not remaining health: an enemy that began with 1000 and has 250.5 left is sent
// with 1000 - 251 = 749. A wall fight reports the wall alone, the others the enemies on the field.
void territory(const Report& report) {
  const FightLogicManager& battle = report.battle;
  const bool contest = battle.levelType == fight_type_xianMengLingDi;
  auto message = report.begin<MsgReqCastle>(
      contest ? FairyauCastleData::SendCastleResult : FairyauCastleData::SendGuildWarResult, true);
  report.fill(*message.mutable_fight_result());
  // Only those whose wounds the server keeps have a start: no player's card, and no summon.
  const auto addLoss = [&](const FightHero* enemy) {
    const auto start = battle.enemyStarts.find(enemy);
    if (start == battle.enemyStarts.end()) return;
    setMonster(*message.add_monster_team(), enemy->getObjectId(), start->second.index,
               boundedDifference(start->second.hp, std::ceil(enemy->getHp())));
  };
  const auto& waves = battle.currentLevel.monster_list_;
  if (battle.levelType == fight_type_ldxm_wall) {
    // The wall is reported through its own pointer, whatever enemies are on the field.
    addLoss(battle.wall);
  } else if (!contest && battle.currentRound + 1 < battle.totalRound) {
    // The battle ended before its last wave, as in round index 1 of 3 rounds, where 1 + 1 < 3. The
    // first card of that wave has not been fought, so it is named with a loss of 0. In round index
    // 2 the test fails and the real losses are sent.
    if (!waves.empty() && !waves.back().card_list().empty()) {
      setMonster(*message.add_monster_team(), waves.back().card_list(0).id(), 0, 0);
    }
  } else {
    std::ranges::for_each(report.teams.MyEnemyArray, addLoss);
  }
  FairyauCastleData::getInstance().castleMsgReq(message, report.reply);
}

// Appends; a caller whose answer replaces the stage's own rewards clears the list first.
template <class Items>
void addRewards(LevelData& level, const Items& items) {
  level.item_list_.insert(level.item_list_.end(), items.begin(), items.end());
}

}  // namespace

bool sendFightResult(FightLogicManager& battle, const Reply& reply) {
  const Report report(battle, reply);
  switch (battle.levelType) {
    case fight_type_normal:
    case fight_type_elite:
    case fight_type_piXiu:
    case fight_type_box:
      stage(report);
      break;
    case fight_type_xianMengFuBen:
      guildDungeon(report);
      break;
    case fight_type_jingji:
      arena(report);
      break;
    case fight_type_huodong1:
      // Two modes share this fight type, and the stage's flag tells them apart.
      battle.currentLevel.endlessDefense ? endlessDefence(report) : cityDefence(report);
      break;
    case fight_type_huodong2:
      remains(report);
      break;
    case fight_type_xianMengLingDi:
    case fight_type_ldxm_wall:
    case fight_type_ldxm_shenshou:
      territory(report);
      break;
    case fight_type_tansuoPVE:
      exploration(report);
      break;
    case fight_type_fabao:
      plunder(report);
      break;
    case fight_type_huodong3:
      mountain(report);
      break;
    case fight_type_guideStart:
      // The guide's fight reports no outcome, only that its forced step is finished.
      GuideData::getInstance().reqGuide(GuideData::FinishForce, ForceType_startFight, reply);
      break;
    case fight_type_cave:
      raid(report);
      break;
    // Among these is the watched recording: it has no case above, so watching sends nothing.
    default:
      return false;
  }
  return true;
}

FightAnswer takeFightAnswer(FightLogicManager& battle) {
  LevelData& level = battle.currentLevel;
  FightLogicManager::Result& result = *battle.result;
  const bool won = result.won;
  if (isTerritoryFight(battle.levelType)) {
    const MsgAnsCastle& answer = FairyauCastleData::getInstance().getMsgCastleAns();
    // Adds to the total, since one territory battle can bring several answers; the guild dungeon
    // below sets it instead.
    result.harm_count = boundedSum(result.harm_count, answer.harm_count());
    // Round 0 drops the stage's own rewards and later rounds append: 2 items in round 0 and 3 in
    // round 1 make 5.
    if (battle.currentRound == 0) level.item_list_.clear();
    addRewards(level, answer.reward_list().item_info());
    return {.victoryScreen = true};
  }
  switch (battle.levelType) {
    case fight_type_xianMengFuBen: {
      const MsgAnsFairyauCopy& answer = FairyauCopyData::getInstance().getMsgFairyauCopy();
      result.harm_count = answer.harm_count();
      level.item_list_.clear();
      addRewards(level, answer.reward_list().item_info());
      return {answer.battle_result(), true};
    }
    case fight_type_jingji:
      return {ArenaData::getInstance().getMsgAns().battle_result(), won};
    case fight_type_cave: {
      const MsgAnsCave& answer = CaveData::getInstance().getMsgAns();
      // Rewards count only for a victory that the server lets stand; they join those already in
      // the stage's list.
      if (won && answer.battle_result() == FightAnswer::STANDS)
        addRewards(level, answer.item_list());
      return {answer.battle_result(), won};
    }
    case fight_type_huodong1:
      // City defence shares this type but keeps the stage's own list.
      if (won && level.endlessDefense) {
        level.item_list_.clear();
        addRewards(level, EndLessDefenseData::getInstance().getMsgAns().get_list().item_info());
      }
      return {.victoryScreen = won};
    default:
      // A clay trial pays for each figure, so it gets the victory screen after a defeat, too.
      return {.victoryScreen = won || isClayTrial(battle)};
  }
}

bool isClayTrial(const FightLogicManager& battle) {
  return battle.result->currentEventId == ExploreData::NiRenShiLian;
}

}  // namespace plorx
