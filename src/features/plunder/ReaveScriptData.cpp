/*
 * Keeps the contest's state between screens: it sends the requests, merges the answers into one
 * held message and works out from that what the screens show. setAnsMsg() sorts an answer by its
 * operation, so that parts it is not about stay as they were. Because buy() and checkFight()
 * remember the number they sent, the purchase can be marked and the fight reported later. A fight
 * goes through checkFight(), enterFight() with the leave that came back, and then reportFight().
 */
#include "features/plunder/ReaveScriptData.h"

#include <algorithm>

#include "features/fight/Fight.h"
#include "msgreave.pb.h"
#include "names/originalRes_background.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/AnsDataManager.h"
#include "player/BattleTeam.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "player/TeamSettings.h"
#include "runtime/AppReport.h"
#include "runtime/Bounded.h"
#include "runtime/Fill.h"
#include "runtime/Markup.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/TimeTexts.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"
#include "ui/dialogs/DayLog.h"

namespace plorx {
namespace {

constexpr int kResultTexts = 4;

// For a leave to fight with five cards the line reads "reaveAns.opt: 8 reaveAns.comm_team :true
// card_list: 5".
void noteLeaveToFight(const MsgAnsReave& answer) {
  std::string line = "reaveAns.opt: " + std::to_string(answer.opt());
  if (answer.has_comm_team()) {
    line += " reaveAns.comm_team :true  card_list: " +
            std::to_string(answer.comm_team().card_list_size()) + "  ";
  } else {
    line += " reaveAns.comm_team :false ";
  }
  userop(line);
}

}  // namespace

// Both messages exist from the start, so parts() and leaveToFight() can be read before any answer
// has come and then give the messages' defaults.
ReaveScriptData::ReaveScriptData()
    : m_parts(std::make_unique<MsgAnsReave>()), m_leave(std::make_unique<MsgAnsReave>()) {}
ReaveScriptData::~ReaveScriptData() = default;

ReaveScriptData& ReaveScriptData::getInstance() {
  return ScriptMgr::current().get<ReaveScriptData>();
}

// --- requests ---

void ReaveScriptData::send(const MsgReqReave& message, const Reply& reply) const {
  request(msgType_Reave, message, reply);
}

void ReaveScriptData::reqReave(OptType opt, const Reply& reply) {
  send(roleRequest<MsgReqReave>(opt), reply);
}

void ReaveScriptData::buy(int shop_id, const Reply& reply) {
  // The SHOPPING case of setAnsMsg() finds the good by this id, so it has to be set before the
  // request goes out.
  m_bought = shop_id;
  auto message = roleRequest<MsgReqReave>(SHOPPING);
  message.set_shop_id(shop_id);
  send(message, reply);
}

// The cards come from the LEVEL_TEMP slot, not from LEVEL_REAVE, which setReaveTeamConfig() fills.
// The opponent's number is kept because reportFight() has to name the same one after the battle. A
// rune of 0 means none, and the charm field is then left unset.
void ReaveScriptData::checkFight(int opponent, const Reply& reply) {
  m_opponent = opponent;
  auto message = roleRequest<MsgReqReave>(CHECKBEFOREREAVE);
  message.set_obj_index(opponent);
  const TeamSetting& made = levelReadyDataManager::getInstance().at(LEVEL_TEMP, FIGHT_ATTACK);
  MsgReaveTeam& team = *message.mutable_team_info();
  made.writeCards(team);
  team.set_trump_id(made.trump);
  if (made.rune != 0) team.set_charm_id(made.rune);
  send(message, reply);
}

// Whatever opponent number the caller has put in is replaced by that of the last checkFight(). The
// message is taken by value, so the caller's own stays unchanged.
void ReaveScriptData::reportFight(MsgReqReave outcome, const Reply& reply) {
  outcome.set_obj_index(m_opponent);
  send(outcome, reply);
}

// --- answers ---

void ReaveScriptData::setAnsMsg(const MsgAnsReave& answer) {
  using Answer = MsgAnsReave;
  const auto replace = [&](std::initializer_list<MergeRule> parts) {
    takeFields(*m_parts, answer, parts);
  };
  // Must be read before the merge below, which brings in the new reave_info and with it the new
  // token count. REAVEAFTERFIGHT needs the old one to tell what the fight has won.
  const int coins = m_parts->reave_info().token();
  // These are told by single operations.
  takeAllBut(
      *m_parts, answer,
      {Answer::kRavenListFieldNumber, Answer::kAttackTeamFieldNumber, Answer::kReaveLogFieldNumber,
       Answer::kRankInfoFieldNumber, Answer::kShopInfoFieldNumber, Answer::kBattleScoreFieldNumber,
       Answer::kCommTeamFieldNumber, Answer::kRoleInfoFieldNumber,
       Answer::kSummonCardInfoFieldNumber, MergeRule::always(Answer::kReaveInfoFieldNumber)});
  switch (answer.opt()) {
    case GETINFO:
      replace({MergeRule::always(Answer::kRavenListFieldNumber),
               MergeRule::always(Answer::kAttackTeamFieldNumber)});
      // Comes after the merge, so that the begin and end times of this very answer count. From
      // here on isOpenLocal() tells the state in which these opponents arrived.
      m_isOpenLocal = isOpenServer();
      break;
    case REFRESHLIST:
      replace({MergeRule::always(Answer::kRavenListFieldNumber)});
      break;
    case GETLOG:
      replace({MergeRule::always(Answer::kReaveLogFieldNumber)});
      break;
    case GETRankList:
      replace({MergeRule::always(Answer::kRankInfoFieldNumber)});
      break;
    case GETSHOPINFO:
    case REFRESHSHOP:
      replace({MergeRule::always(Answer::kShopInfoFieldNumber)});
      break;
    case SHOPPING:
      // The shop part of this answer is not taken over, so the purchase is marked in the held list
      // instead. The shop shows a good as bought when buy_num is not 0, hence the 1.
      for (MsgReaveShopUnit& good : *m_parts->mutable_shop_info()->mutable_item_list()) {
        if (good.shop_id() == m_bought) good.set_buy_num(1);
      }
      break;
    case CHECKBEFOREREAVE:
      *m_leave = answer;
      noteLeaveToFight(answer);
      break;
    case REAVEAFTERFIGHT:
      replace({MergeRule::always(Answer::kBattleScoreFieldNumber)});
      // With 120 held before and 150 after, 30 were won; with 120 before and 100 after, the result
      // is 0 and not -20.
      m_wonCoins = std::max(0, boundedDifference(m_parts->reave_info().token(), coins));
      break;
    default:
      break;
  }
}

// Needs an answer to checkFight() first, since the opponent's team, name and head and the summon
// cards are taken from m_leave. The mark and the level id are set before enterBattle(), and setup
// is moved away there, so nothing may read it afterwards.
void ReaveScriptData::enterFight() const {
  BattleSetup setup = BattleSetup::against(fight_type_fabao, m_leave->comm_team(), res::cj_026);
  setup.level.levelName = txt("txt_fabao_zhenduo");
  setup.level.setSummonInfo(m_leave->summon_card_info());
  setup.opponent = {m_leave->role_info().nick_name(), m_leave->role_info().head()};
  BattleTeam::getInstance().mark(BattleTeam::Reave);
  GameData::getInstance().curlevelId = 0;
  enterBattle(std::move(setup));
}

// --- what they mean ---

std::string ReaveScriptData::groupsName(int camp) {
  if (camp != GROUPID_JIE && camp != GROUPID_CHAN) return "";
  return txt(camp == GROUPID_JIE ? "txt_reave_camp_cj" : "txt_reave_camp_jj");
}

// Both ends are exclusive and counted in seconds of the day, so begin has to lie before end. With
// 43200 and 50400 the contest is closed at 43200, open at 43201 and closed again at 50400. While
// either time is missing it counts as closed.
bool ReaveScriptData::isOpenServer() const {
  const MsgReaveInfo& contest = m_parts->reave_info();
  if (!contest.has_begin_time() || !contest.has_end_time()) return false;
  const int now = ServerClock::getInstance().secondsOfDay();
  return contest.begin_time() < now && now < contest.end_time();
}

std::string ReaveScriptData::getTimeIntervalString() const {
  const MsgReaveInfo& contest = m_parts->reave_info();
  if (!contest.has_begin_time() || !contest.has_end_time()) return " ";
  return "(" + formatClock(contest.begin_time()) + "-" + formatClock(contest.end_time()) + ")";
}

bool ReaveScriptData::canFreeRefreshOpponentList() const {
  return m_parts->reave_info().refresh_times() > 0;
}

// Other operations than these two give an empty text. With a limit of 3, a refresh after 2 is
// allowed and after 3 it is refused.
std::string ReaveScriptData::whyNot(OptType opt) const {
  const MsgReaveShop& shop = m_parts->shop_info();
  if (opt == CHECKBEFOREREAVE && GameRole::getRole().energy < GameRole::kFightEnergy) {
    return txt("txt_arena_no_energy");
  }
  if (opt == REFRESHSHOP && shop.reset_times() >= shop.reset_limit()) {
    return txt("txt_limit_refresh_count");
  }
  return "";
}

DayLog ReaveScriptData::getReaveLogData() const {
  DayLog log;
  for (const MsgReaveLogUnit& fight : m_parts->reave_log()) {
    // Brings the number of wins into the range of the four result texts, which are counted from 1.
    // 0 gives text 1 and 3 gives text 4; 7 is cut to 3 and also gives text 4, and -1 gives text 1.
    const int result = std::clamp(fight.win_num(), 0, kResultTexts - 1) + 1;
    log.add(fight.time(), fill(txt("txt_have_challenge"), markupText(fight.role_name()),
                               txt("txt_reave_result_" + std::to_string(result)), fight.score()));
  }
  return log;
}

// No answer holds this row ready made. Rank and camp come from the ranking, so GETRankList has to
// be answered before they mean anything; the score comes from reave_info, and the name and looks
// from the role itself.
MsgReaveRankUnit ReaveScriptData::getMyRankInfo() const {
  const GameRole& role = GameRole::getRole();
  MsgReaveRankUnit own;
  own.set_rank_no(m_parts->rank_info().my_rank_no());
  own.set_group_id(m_parts->rank_info().my_group_id());
  own.set_score(m_parts->reave_info().score());
  own.set_name(role.nickName);
  own.set_head(role.m_head_id);
  own.set_vip_level(role.vip);
  own.set_level(role.teamLevel);
  return own;
}

// Overwrites what the LEVEL_REAVE slot held, cards, trump and rune alike. The card list is passed
// as a pointer and a length into m_parts, without a copy made here.
void ReaveScriptData::setReaveTeamConfig() const {
  const MsgReaveTeam& stored = m_parts->attack_team();
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  teams.setLevelTeamList(LEVEL_REAVE, FIGHT_ATTACK,
                         {stored.card_list().data(), static_cast<size_t>(stored.card_list_size())});
  teams.at(LEVEL_REAVE, FIGHT_ATTACK).trump = stored.trump_id();
  teams.at(LEVEL_REAVE, FIGHT_ATTACK).rune = stored.charm_id();
}

// The two flags have to change together, so the member should be set only through here.
void ReaveScriptData::setShouldOpenBattlefield(bool open) {
  m_shouldOpenBattlefield = open;
  AnsDataManager::getInstance().keepsBroadcasts = open;
}

}  // namespace plorx
