/*
 * Sends the requests of the endless defence and merges the answers into one kept message. The
 * various requests all pass through msgReq, and the answers come back through setMsgAns. Screens
 * read the kept message, and so do the checks for fighting and sweeping, whose verdict is
 * therefore as fresh as the last answer.
 */
#include "features/defense/EndLessDefenseData.h"

#include "features/defense/DefenseTeam.h"
#include "msginfdefend.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {
namespace {

// Both ends belong to the range. With 1 to 4, gate 3 looks up the name with "3" appended, while
// gate 5 gives "" without a lookup.
std::string numbered(const std::string& name, int number, int first, int last) {
  return number < first || number > last ? "" : txt(name + std::to_string(number));
}

}  // namespace

EndLessDefenseData::EndLessDefenseData() : m_msg_ans(std::make_unique<MsgAnsInfDefend>()) {}
// Defined here because the header merely declares MsgAnsInfDefend, and unique_ptr needs the
// complete type to delete it.
EndLessDefenseData::~EndLessDefenseData() = default;

EndLessDefenseData& EndLessDefenseData::getInstance() {
  return ScriptMgr::current().get<EndLessDefenseData>();
}

void EndLessDefenseData::msgReqOpt(Opt opt, const Reply& reply) {
  msgReq(roleRequest<MsgReqInfDefend>(opt), reply);
}

void EndLessDefenseData::msgReq(const MsgReqInfDefend& message, const Reply& reply) {
  request(msgType_EndLessDefense, message, reply);
}

void EndLessDefenseData::signUp(int gate, const Reply& reply) {
  MsgReqInfDefend message = roleRequest<MsgReqInfDefend>(Signup);
  message.set_area_index(gate);
  msgReq(message, reply);
}

void EndLessDefenseData::setTeam(const TeamSetting& team, const Reply& reply) {
  MsgReqInfDefend message = roleRequest<MsgReqInfDefend>(SettingTeam);
  writeTeam(*message.mutable_team_info(), team);
  msgReq(message, reply);
}

void EndLessDefenseData::setMsgAns(const MsgAnsInfDefend& answer) {
  // A battle or a sweep that brings nothing must not show the rewards of the one before.
  if (answer.opt() == FightResult || answer.opt() == Swap) m_msg_ans->clear_get_list();
  // Must follow the clearing above, or the rewards that this answer does bring would be lost.
  takePresent(*m_msg_ans, answer);
}

bool EndLessDefenseData::hasTry() const {
  const MsgDefendRole& role = m_msg_ans->role_info();
  // False until an answer has brought role_info. A role without a gate has its try whatever the
  // status says.
  return m_msg_ans->has_role_info() && (role.join_area() <= 0 || role.status() == FIGHTING);
}

std::string EndLessDefenseData::whyNotFight() const {
  const int status = m_msg_ans->role_info().status();
  if (status == FIGHTING) return "";
  return txt(status == PASSED ? "txt_endless_fight_passed" : "txt_endless_fight_fallen");
}

std::string EndLessDefenseData::whyNotSweep() const {
  const MsgDefendRole& role = m_msg_ans->role_info();
  // The order decides which text is given: without a gate the player is told to sign up, whatever
  // his status.
  if (role.join_area() <= 0) return txt("txt_endless_sign_up_first");
  if (role.status() == PASSED) return txt("txt_endless_sweep_passed");
  if (role.status() == FALLEN) return txt("txt_endless_sweep_fallen");
  // The limit itself is excluded: with a limit of 10, a role at stage 9 may sweep and one at stage
  // 10 may not.
  return role.current() < m_msg_ans->swap_limit() ? "" : txt("txt_endless_sweep_too_strong");
}

std::string EndLessDefenseData::areaName(int gate) {
  return numbered("txt_endless_gate_", gate, 1, 4);
}

std::string EndLessDefenseData::areaStateName(int status) {
  return numbered("txt_endless_state_", status, FALLEN, PASSED);
}

std::string EndLessDefenseData::rankTypeName(int type) {
  return numbered("txt_endless_rank_", type, RANK_KILLS, RANK_INCOME);
}

std::string EndLessDefenseData::areaImage(int gate) {
  return "img_swxq_tubiao" + std::to_string(gate) + ".png";
}

}  // namespace plorx
