/*
 * Keeps the arena's state as one message that successive answers are merged into, and sends the
 * requests that change it. Screens ask through the request methods, setMsgAns takes in what comes
 * back, and the getters then read the merged message. Reward rows and refusals are worked out from
 * it together with the player's role and the tables. checkChallenge has to come before
 * reportFight, which reuses its opponent.
 */
#include "features/arena/ArenaData.h"

#include <algorithm>

#include "features/arena/FightRecordData.h"
#include "msgarena.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "runtime/Fill.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

constexpr int kUnranked = 1001;  // the rank whose weekly reward those without a rank get

void send(const MsgReqArena& message, const Reply& reply) {
  request(msgType_Arena, message, reply);
}

void installTeam(TeamSide side, const MsgArenaTeam& team) {
  // An answer without cards leaves the team that is already installed, trump included.
  if (team.card_list().empty()) return;
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  teams.setLevelTeamList(LEVEL_ARENA, side,
                         {team.card_list().data(), static_cast<size_t>(team.card_list_size())});
  teams.at(LEVEL_ARENA, side).trump = team.trump_id();
}

// Each row begins with its first rank; the last one has no end.
int rewardRow(const QKCSVFile& rewards, int rank) {
  // With first ranks 1, 2, 3 and 11, rank 5 passes 2 and 3, stops before 11 and gets row 2. A rank
  // below the second row's start, 0 among them, gets row 0.
  int row = 0;
  while (row + 1 < rewards.getRows() && cellWhole(rewards.getData(row + 1, 0)) <= rank) ++row;
  return row;
}

}  // namespace

ArenaData::ArenaData() : m_msg_ans(std::make_unique<MsgAnsArena>()) {}
ArenaData::~ArenaData() = default;

ArenaData& ArenaData::getInstance() { return ScriptMgr::current().get<ArenaData>(); }

void ArenaData::reqArena(Opt opt, const Reply& reply) {
  send(roleRequest<MsgReqArena>(opt), reply);
}

void ArenaData::saveTeam(TeamSide side, const Reply& reply) {
  auto message = roleRequest<MsgReqArena>(side == FIGHT_ATTACK ? SET_ATTACK_TEAM : SET_DEFEND_TEAM);
  // Reads the working copy under LEVEL_TEMP; the team under LEVEL_ARENA changes when installTeams
  // runs.
  const TeamSetting& made = levelReadyDataManager::getInstance().at(LEVEL_TEMP, side);
  made.writeCards(*message.mutable_arena_team());
  message.mutable_arena_team()->set_trump_id(made.trump);
  send(message, reply);
}

void ArenaData::buyHonour(int item_no, const Reply& reply) {
  auto message = roleRequest<MsgReqArena>(BUY_HONOUR_SHOP);
  message.set_item_no(item_no);
  send(message, reply);
}

void ArenaData::checkChallenge(int gid, const Reply& reply) {
  m_enemyGid = gid;
  auto message = roleRequest<MsgReqArena>(BEFORE_FIGHT_CHECK);
  message.mutable_atk_info()->set_gid(gid);
  send(message, reply);
}

void ArenaData::reportFight(MsgReqArena outcome, const Reply& reply) {
  // Cleared before sending, so that a verdict found later can't belong to an earlier fight.
  m_msg_ans->clear_battle_result();
  outcome.mutable_atk_info()->set_gid(m_enemyGid);
  send(outcome, reply);
}

void ArenaData::setMsgAns(const MsgAnsArena& answer) {
  using Answer = MsgAnsArena;
  const int opt = answer.opt();
  // These four are held back from the general merge: the arena info and the shop have conditions
  // of their own below, and the recording goes to FightRecordData.
  takeAllBut(*m_msg_ans, answer,
             {Answer::kArenaInfoFieldNumber, Answer::kHonorShopFieldNumber,
              Answer::kRecordDataFieldNumber, Answer::kBattleVideoFieldNumber});
  if (opt != GET_CHANLENGE_TIME) {
    takePresent(*m_msg_ans->mutable_arena_info(), answer.arena_info());
  }
  // Answers to other requests leave the stored shop as it is.
  if (opt == GET_INFO || opt == BUY_HONOUR_SHOP || opt == RESET_HONER_SHOP) {
    takeFields(*m_msg_ans, answer, {Answer::kHonorShopFieldNumber});
  }
  // A wait that was bought off must not come back with the next look at the arena.
  if (opt == RESET_TIME && !answer.has_unlock_time()) m_msg_ans->clear_unlock_time();
  if (opt == CHANLENGE_ENEMY) {
    FightRecordData::getInstance().setMsgAnsWithArena(answer.record_data(),
                                                      answer.battle_video_id());
  }
}

void ArenaData::installTeams() const {
  installTeam(FIGHT_DEFENSE, m_msg_ans->arena_info().defend_team());
  installTeam(FIGHT_ATTACK, m_msg_ans->arena_info().attack_team());
}

void ArenaData::ClearHistory() { m_msg_ans->clear_history_info(); }

int64_t ArenaData::getLessTime() const {
  // unlock_time is a length in seconds counted from the answer's own time. With 300 seconds given
  // at 1000, 200 are left at 1100 and none at 1400. A clock that reads 990 counts as no time
  // passed, so the wait never grows beyond 300.
  const int64_t passed = ServerClock::getInstance().getNowTime() - m_msg_ans->time();
  return std::max<int64_t>(0, m_msg_ans->unlock_time() - std::max<int64_t>(0, passed));
}

int ArenaData::getAreaDaylyRank() const {
  return rewardRow(GameData::getInstance().getDailyAreaCSVFile(), GameRole::getRole().rank_no);
}

int ArenaData::getAreaWeekRank() const {
  const int rank = GameRole::getRole().week_rank_no;
  // A weekly rank of 0 means no rank; looked up as it stands, it would get the first row, the
  // reward of the best.
  return rewardRow(GameData::getInstance().getWeeklyAreaCSVFile(), rank == 0 ? kUnranked : rank);
}

std::string ArenaData::whyNot(Opt opt) const {
  const GameRole& role = GameRole::getRole();
  // The order decides which text is given when several reasons hold: energy goes before the wait,
  // and below, honour before the refresh limit.
  if (opt == BEFORE_FIGHT_CHECK) {
    if (role.energy < GameRole::kFightEnergy) return txt("txt_arena_no_energy");
    if (const int64_t left = getLessTime(); left > 0) return fill(txt("txt_combat_cooling"), left);
  }
  if (opt == RESET_HONER_SHOP) {
    const MsgHonorShop& shop = m_msg_ans->honor_shop();
    if (role.honor < shop.reset_honor()) return txt("txt_rongyuzhi_less");
    if (shop.reset_count() >= shop.reset_limit()) return txt("txt_limit_refresh_count");
  }
  if (opt == RESET_TIME && role.xianyu < m_msg_ans->consume()) return txt("txt_gold_not_enough");
  return "";
}

}  // namespace plorx
