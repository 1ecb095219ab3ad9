/*
 * Keeps the state of the territory war: castles, walls, defenders, teams and the times of the
 * wars. Requests are built here and sent through castleMsgReq, and setMsgCastleAns merges each
 * answer into one stored message. Everything else is worked out from that message, the server's
 * clock and the tables whenever it is asked for, so states and countdowns change with time even
 * when no answer comes.
 */
#include "features/fairyau/FairyauCastleData.h"

#include <algorithm>
#include <map>

#include "features/fairyau/FairyauData.h"
#include "features/fairyau/FairyauNetData.h"
#include "msgcastle.pb.h"
#include "msgfairyau.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/NoticeMessage.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Fairyau.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/DayLog.h"

namespace plorx {
namespace {

constexpr int kServerDelay = 5;       // until the server has opened a war
constexpr int kSettling = 300;        // after a war
constexpr int64_t kWarInView = 3600;  // then the next one is counted down to
constexpr int kOpenWalls = 2;         // of a guild whose level the table lacks

int64_t now() { return ServerClock::getInstance().getNowTime(); }

// Id 0 means no guild. Without the first test a player outside any guild would count as the owner
// of every castle that has none.
bool isOwnGuild(int fairyau_id) {
  return fairyau_id != 0 && fairyau_id == FairyauData::getInstance().getBaseData().fairyau_id();
}

}  // namespace

FairyauCastleData::FairyauCastleData() : m_msg(std::make_unique<MsgAnsCastle>()) {}
// Stands here because the header's side knows MsgAnsCastle only by name, and deleting it takes the
// full type.
FairyauCastleData::~FairyauCastleData() = default;

FairyauCastleData& FairyauCastleData::getInstance() {
  return ScriptMgr::current().get<FairyauCastleData>();
}

// --- requests ---

void FairyauCastleData::reqCastle(Opt opt, const Reply& reply, int castle) {
  auto message = roleRequest<MsgReqCastle>(opt);
  // 0 means that the request concerns no castle, and the field stays unset.
  if (castle != 0) message.set_obj_id(castle);
  castleMsgReq(message, reply);
}

void FairyauCastleData::setTeam(Opt opt, const MsgCopyTeam& team, const Reply& reply, int castle) {
  auto message = roleRequest<MsgReqCastle>(opt);
  if (castle != 0) message.set_obj_id(castle);
  *message.mutable_team_info() = team;
  castleMsgReq(message, reply);
}

void FairyauCastleData::bid(int castle, int price, const Reply& reply) {
  auto message = roleRequest<MsgReqCastle>(Bid);
  message.set_obj_id(castle);
  // The price travels in the general aux_number, which placeDefender uses for the player's gid.
  message.set_aux_number(price);
  castleMsgReq(message, reply);
}

void FairyauCastleData::useOnWall(Opt opt, int castle, int item_id, int count, const Reply& reply) {
  auto message = roleRequest<MsgReqCastle>(opt);
  message.set_obj_id(castle);
  // The message takes a list of items; a wall request sends exactly one entry.
  MsgItemUnit& item = *message.add_item_list();
  item.set_item_id(item_id);
  item.set_item_num(count);
  castleMsgReq(message, reply);
}

void FairyauCastleData::placeDefender(int gid, int wall, const Reply& reply) {
  auto message = roleRequest<MsgReqCastle>(PlaceDefender);
  // Here obj_id is the wall and not a castle, as it is in the requests above.
  message.set_obj_id(wall);
  message.set_aux_number(gid);
  castleMsgReq(message, reply);
}

void FairyauCastleData::placeStones(std::span<const int32_t> stone_list, const Reply& reply) {
  auto message = roleRequest<MsgReqCastle>(PlaceStones);
  // The position in the list tells the kind of stone, so kinds with none must be sent as 0 and not
  // left out; damageReduction reads the list the same way.
  message.mutable_stone_list()->Add(stone_list.begin(), stone_list.end());
  castleMsgReq(message, reply);
}

void FairyauCastleData::castleMsgReq(const MsgReqCastle& message, const Reply& reply) {
  // With the result on its way the fight is over, so its enemy is forgotten before the request
  // leaves. These two also bypass FairyauNetData and go out directly.
  if (message.opt() == SendCastleResult || message.opt() == SendGuildWarResult) {
    clearCastleEnemyInfo();
    m_msg->clear_harm_count();  // left out, it means 0
    return request(msgType_FairyauCastle, message, reply);
  }
  FairyauNetData::getInstance().msgReq(msgType_FairyauCastle, message, reply);
}

// --- answers ---

void FairyauCastleData::setMsgCastleAns(const MsgAnsCastle& answer) {
  using Ans = MsgAnsCastle;
  cclog("castle_opt = " + std::to_string(answer.opt()));
  // What these answer with is void when they leave it out.
  switch (answer.opt()) {
    // The old lists must go before the merge below, which would otherwise keep them when the
    // answer brings none.
    case SignUp:
    case SetCastleAttackTeam:
    case SendCastleResult:
    case SetGuildWarTeam:
    case SendGuildWarResult:
      m_msg->clear_reward_list();
      break;
    case GetDefence:
      m_msg->clear_wall_info();
      break;
    case GetFightLog:
      m_msg->clear_notice_list();
      break;
  }
  // The attack team and the guild's money are kept out of the general merge because each is taken
  // under its own condition below.
  takeAllBut(*m_msg, answer,
             {Ans::kAttackTeamFieldNumber, Ans::kFairyauMoneyFieldNumber,
              MergeRule::always(Ans::kBattleWallInfoFieldNumber)});
  // An answer with an empty team leaves the stored one in place.
  if (!answer.attack_team().card_list().empty()) {
    *m_msg->mutable_attack_team() = answer.attack_team();
  }
  // Left out, it means the castle's beast, whoever the last enemy was.
  if (answer.opt() == SetCastleAttackTeam) m_msg->set_battle_type(answer.battle_type());
  // Money is taken only from the answers to wall upgrades and repairs, and goes to FairyauData
  // too, so that both hold the same sum.
  if (answer.has_fairyau_money() && (m_msg->opt() == UpgradeWall || m_msg->opt() == RepairWall)) {
    m_msg->set_fairyau_money(answer.fairyau_money());
    FairyauData::getInstance().setFairyauMoney(answer.fairyau_money());
  }
}

void FairyauCastleData::clearCastleEnemyInfo() {
  m_msg->clear_monster_team();
  m_msg->clear_after_team();
  m_msg->clear_summon_card_info();
}

DayLog FairyauCastleData::getFightLog() const {
  DayLog log;
  for (const MsgCastleNoticeInfo& notice : m_msg->notice_list()) {
    // A notice that yields no text gets no line in the log.
    std::string text = convertNoticeUnit(GameData::getInstance(), readNotice(notice), "").text;
    if (!text.empty()) log.add(notice.time(), std::move(text));
  }
  return log;
}

// --- the war ---

int FairyauCastleData::openCastle() const {
  // act_type alone decides which castle is contested: 3 for 0, otherwise 9.
  constexpr int kClassA = 3, kClassB = 9;
  return m_msg->time_info().act_type() == 0 ? kClassA : kClassB;
}

bool FairyauCastleData::isOwn(const MsgCastleUnit& castle) const {
  return isOwnGuild(castle.fairyau_id());
}

bool FairyauCastleData::isAttackedByOwn(const MsgCastleUnit& castle) const {
  return isOwnGuild(castle.attack_fairyau_id());
}

int64_t FairyauCastleData::lengthOf(int war) const {
  // Widened before subtracting, so the difference is computed in 64 bits. Any war other than
  // CONTEST has the length of a guild war.
  const MsgCastleTimeInfo& times = m_msg->time_info();
  return war == CONTEST ? int64_t{times.reave_end_time()} - times.reave_begin_time()
                        : int64_t{times.fairyau_end_time()} - times.fairyau_begin_time();
}

FairyauCastleData::BattleState FairyauCastleData::stateOf(const MsgCastleUnit& castle) const {
  // A contest concerns the open castle alone; a guild war only the castles that the player's guild
  // holds or attacks. The rest are NONE at any time.
  const bool concerned = castle.act_open_type() == CONTEST
                             ? castle.castle_id() == openCastle()
                             : isOwn(castle) || isAttackedByOwn(castle);
  if (!concerned) return NONE;
  const int64_t begun = now() - castle.act_open_time();
  const int64_t length = lengthOf(castle.act_open_type());
  // For a war opened at 1000 with a length of 600, FIGHT lasts from 1006 to 1599 and RESULT from
  // 1601 to 1899.
  if (kServerDelay < begun && begun < length) return FIGHT;
  return length < begun && begun < length + kSettling ? RESULT : NONE;
}

FairyauCastleData::Countdown FairyauCastleData::countdown() const {
  // Sorted by opening time, so begin() is the earliest war and rbegin() the latest. Castles that
  // open together share one entry.
  std::map<int64_t, int> wars;
  for (const MsgCastleUnit& castle : m_msg->castle_list()) {
    wars[castle.act_open_time()] = castle.act_open_type();
  }
  if (wars.empty()) return {};
  const auto inView = [](const auto& war) { return now() < war.first + kWarInView; };
  // The earliest war counts until an hour after its opening, then the latest takes over. With wars
  // at 1000 and 8200 the first is shown up to 4599 and the second from 4600 on. When the latest is
  // out of view as well, the result is empty.
  const auto& [opens, war] = inView(*wars.begin()) ? *wars.begin() : *wars.rbegin();
  if (!inView(std::pair(opens, war))) return {};

  // A war opening at 1000 with a length of 600 starts at 1005, ends at 1605 and is settled at
  // 1905. At 1100 it is RUNNING with 505 seconds left, at 1700 SETTLING with 205.
  const int64_t start = opens + kServerDelay, end = start + lengthOf(war),
                settled = end + kSettling;
  if (now() < start) {
    return {war == CONTEST ? BEFORE_CONTEST : BEFORE_GUILD_WAR, war, start, start - now()};
  }
  if (start < now() && now() < end) return {RUNNING, war, start, end - now()};
  if (end < now() && now() < settled) return {SETTLING, war, start, settled - now()};
  // A settled war that is still in view keeps its kind and start, with nothing left to count.
  return {NO_WAR, war, start, 0};
}

int64_t FairyauCastleData::cooldown() const {
  // A cooldown that has passed gives 0 and not a negative number.
  return std::max<int64_t>(m_msg->role_info().atk_cold_time() - now(), 0);
}

// --- defence ---

int FairyauCastleData::openWalls() const {
  const int level = FairyauData::getInstance().getBaseData().level();
  // The guild's level is the key of the row; kOpenWalls stands in when there is none.
  const Row row = GameData::getInstance().getWallLockConfCSVFile().getRowDataByKey(level);
  return row.whole(WALL_LOCL_CONF_WALL_COUNT, kOpenWalls);
}

// Counts the defenders assigned to this wall, so a wall without any gives 0.
int FairyauCastleData::defendersOf(int wall) const {
  return static_cast<int>(
      std::ranges::count(m_msg->defend_info().defend_list(), wall,
                         [](const auto& defender) { return defender.defend_wall(); }));
}

// The index in stone_list is the kind less one and the value is how many there are: {2, 0, 1} adds
// row 1 twice and row 3 once. The seven sums follow the table's columns from WU_LI_JM on, which
// must stay side by side.
std::array<int, 7> FairyauCastleData::damageReduction(std::span<const int32_t> stone_list) {
  std::array<int, 7> sums{};
  for (size_t kind = 0; kind < stone_list.size(); ++kind) {
    const Row stone =
        GameData::getInstance().getStoneConfCSVFile().getRowDataByKey(static_cast<int>(kind) + 1);
    for (size_t i = 0; i < sums.size(); ++i) {
      // A double, so that many stones times a large value can't overflow an int before boundedSum
      // adds them.
      const double each = stone.whole(WU_LI_JM + static_cast<int>(i));
      sums[i] = boundedSum(sums[i], stone_list[kind] * each);
    }
  }
  return sums;
}

}  // namespace plorx
