// A look at another player and his team.
#include "devserver/families/OtherInfo.h"

#include "cardmaker/CardMaker.h"
#include "devserver/families/Arena.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgfairyau.pb.h"
#include "msgotherinfo.pb.h"

namespace plorx::devserver {
namespace {

constexpr int kArenaTeam = 2, kNoSuchPlayer = 904;

void tell(Visit& visit, const MsgReqOtherInfo& request, MsgAnsOtherInfo& answer) {
  const Person self = selfOf(visit);
  const int gid = request.target_gid();
  // For his own gid the answer comes from his present state instead of the crowd. `self` must
  // outlive `other`, which may point to it.
  const Person* other = gid == self.gid ? &self : visit.crowd().find(gid);
  need(other != nullptr, kNoSuchPlayer);
  answer.set_target_gid(gid);
  *answer.mutable_role_info() = other->info;
  *answer.mutable_comm_team() = other->team;
  // Other requests get the team as it stands. For the arena it is replaced by the one
  // holdingGround makes, while the summons are reckoned from the unchanged team.
  if (request.opt() != kArenaTeam) return;

  *answer.mutable_comm_team() = holdingGround(other->team);
  // The same summons as the fight's recording will have.
  const MsgCommTeam mine = fullTeam(visit, arenaAttackTeam(visit));
  *answer.mutable_summon_card_info() = summonsOf(visit.tables(), mine, other->team);
}

}  // namespace

// Built anew from the visit's state at each call, so it is current but costs a search for the best
// team; callers that need it twice should hold on to it.
Person selfOf(Visit& visit) {
  const MsgRoleInfo& role = visit.role();
  const MsgFairyauList& guild = visit.state<MsgAnsFairyau>().fairyau_data().fairyau_unit();
  // Decides over both the guild's id and its name, so that a player outside a guild shows 0 and an
  // empty name whatever the guild record holds.
  const bool member = visit.state<MsgAnsFairyau>().in_fairyau() == 1;
  Person self{.gid = visit.gid(),
              .guild = member ? guild.fairyau_id() : 0,
              .totalPower = role.total_fight(),
              .team = fullTeam(visit, bestTeam(visit)),
              .signature = role.sign_name()};
  // Needs the finished team. This is the strength of the best team alone, while totalPower comes
  // from the role.
  self.power = powerOf(self.team);
  self.info.set_target_gid(self.gid);
  self.info.set_head(role.head());
  self.info.set_is_male(role.is_male());
  self.info.set_element(role.element());
  self.info.set_nick_name(role.nick_name());
  self.info.set_team_level(role.team_level());
  self.info.set_vip_level(role.vip_level());
  self.info.set_curr_title(role.curr_title());
  self.info.set_fairyau_name(member ? guild.name() : "");
  return self;
}

std::vector<const Person*> peersOf(Visit& visit, int count) {
  // Measures by the best team's power, not by totalPower.
  return visit.crowd().near(selfOf(visit).power, count);
}

void addOtherInfo(Rules& rules) { rules.answer(msgType_OtherInfo, tell); }

}  // namespace plorx::devserver
