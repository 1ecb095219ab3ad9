/*
 * Sends the city defence's requests and judges by the last stored answer what the player may do.
 * Both setTeam and the plain operations go out through eventDefenseMsgReq, while the checks send
 * nothing and read only what setMsgAns has stored. So an answer has to be stored before a check,
 * adoptTeam or canSkip can reflect the server's state.
 */
#include "features/defense/EventDefenseData.h"

#include "features/defense/DefenseTeam.h"
#include "msgactivity.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {

EventDefenseData::EventDefenseData() : m_msg_ans(std::make_unique<MsgAnsActivity>()) {}
EventDefenseData::~EventDefenseData() = default;

EventDefenseData& EventDefenseData::getInstance() {
  return ScriptMgr::current().get<EventDefenseData>();
}

void EventDefenseData::eventDefenseMsgReqOpt(Opt opt, const Reply& reply) {
  eventDefenseMsgReq(roleRequest<MsgReqActivity>(opt), reply);
}

void EventDefenseData::eventDefenseMsgReq(const MsgReqActivity& message, const Reply& reply) {
  // The server may let him defend another gate than he has asked for, and answers under its opt.
  request(msgType_EventDefense, message, reply, {{msgType_EventDefense}});
}

void EventDefenseData::setTeam(const TeamSetting& team, const Reply& reply) {
  MsgReqActivity message = roleRequest<MsgReqActivity>(SET_TEAM);
  writeTeam(*message.mutable_team_info(), team);
  eventDefenseMsgReq(message, reply);
}

void EventDefenseData::setMsgAns(const MsgAnsActivity& answer) { CopyFrom(*m_msg_ans, answer); }

// The assignment replaces the whole entry for this level and side, so whatever it holds besides
// trump and rune goes back to its default.
void EventDefenseData::adoptTeam() const {
  const MsgActivityTeam& saved = m_msg_ans->attack_team();
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  teams.at(LEVEL_DEFENSE, FIGHT_ATTACK) = {.trump = saved.trump_id(), .rune = saved.charm_id()};
  teams.setLevelTeamList(LEVEL_DEFENSE, FIGHT_ATTACK,
                         std::vector(saved.card_list().begin(), saved.card_list().end()));
}

std::string EventDefenseData::whyNotChallenge() const {
  return m_msg_ans->challenge_num() > 0 ? "" : txt("txt_swxq_fight_end");
}

// The test for an empty list has to precede gates[0]. enterFight relies on it too, as it reads the
// first entry once this check has passed.
std::string EventDefenseData::whyNotFight() const {
  if (m_msg_ans->challenge_num() <= 0) return txt("txt_can_challge_0");
  const auto& gates = m_msg_ans->activity_info();
  return !gates.empty() && gates[0].status() > 0 ? "" : txt("txt_current_level_close");
}

// buy_num counts the purchases still left, not those made.
std::string EventDefenseData::whyNotBuy() const {
  return m_msg_ans->buy_num() > 0 ? "" : txt("txt_buy_goumaicishudadaoshangxian");
}

// With a most_num of 2, gates 1 and 2 may be skipped and gate 3 may not.
bool EventDefenseData::canSkip() const { return DifficultLevel <= m_msg_ans->most_num(); }

}  // namespace plorx
