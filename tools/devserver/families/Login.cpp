// Accounts, the server list, and the making of roles.
#include "devserver/families/Role.h"
#include "devserver/Family.h"
#include "devserver/World.h"
#include "msgaccount.pb.h"
#include "msglogin.pb.h"
#include "msgregister.pb.h"

namespace plorx::devserver {
namespace {

// The veteran's VIP level, and how many days before now he is said to have registered.
constexpr int kVeteranVip = 6, kVeteranDays = 90;

// Takes the new gid first, because the reading of NewRole is handed it. The stored beginning comes
// next and `chosen` is merged over it, so the fields set there win and the rest keep their stored
// values. The level is applied from the merged role, and NewRole is raised last, when its
// listeners find the role complete.
void makeRole(Visit& visit, const MsgRoleInfo& chosen) {
  visit.number("gid") = visit.world.accounts().newGid();
  visit.number("day") = dayOf(visit.now);
  visit.world.files().read("NewRole", visit.gid(), visit.now, visit.role());
  visit.role().MergeFrom(chosen);
  setTeamLevel(visit, visit.role().team_level());
  visit.raise(NewRole{});
  visit.did(deed::dayPlayed);
}

// Used both for the entry in the server list and for the role that is made later, so the two
// agree.
MsgRoleInfo veteranAt(int now) {
  MsgRoleInfo role;
  role.set_nick_name("太虚真人");
  role.set_is_male(1);
  role.set_element(4);
  role.set_head(mainCardOf(role.element(), role.is_male()));
  role.set_team_level(kVeteranLevel);
  role.set_vip_level(kVeteranVip);
  role.set_register_time(now - kVeteranDays * kDay);
  return role;
}

// When the device first comes to his server.
void makeVeteran(Visit& visit) {
  // The role must stand before these events, since their listeners give him things and use his
  // team. What he owns comes before what he has played.
  makeRole(visit, veteranAt(visit.now));
  visit.raise(VeteranOwns{});
  visit.raise(Settling{});
  visit.raise(VeteranPlayed{});
}

void showRole(const MsgRoleInfo& role, MsgServerUnit& server) {
  server.set_number(1);
  MsgServerRoleUnit& shown = *server.add_role_list();
  shown.set_head(role.head());
  shown.set_level(role.team_level());
  shown.set_vip_level(role.vip_level());
  shown.set_nick_name(role.nick_name());
}

// A role in the list makes the login treat the device as one that returns. So the veteran stands
// there from the device's first own role on, made or not; but not in the place of one that was
// damaged.
void showRoles(Visit& visit, const std::string& deviceCode, MsgServerInfo& servers) {
  // Set by a server that the loop has already passed, so the order of the list matters to the
  // veteran's zone.
  bool returns = false;
  for (MsgServerUnit& server : *servers.mutable_server_list()) {
    // Roles are kept by device and zone, so each server needs a visit of its own.
    Visit there(visit.world, visit.world.player(deviceCode, server.zone_id()), server.zone_id());
    if (there.gid() != 0) {
      showRole(there.role(), server);
      returns = true;
    } else if (returns && server.zone_id() == kVeteransZone &&
               !visit.world.isDamaged(there.player.key())) {
      // Shows him without making him; that waits for answerRoleBrief.
      showRole(veteranAt(visit.now), server);
    }
  }
}

// Finds the device code by account and password, by binding, or by the channel's uid when the
// request has none. The code goes back in each case, the server list just for GET_INFO.
void answerAccount(Visit& visit, const MsgReqAccount& request, MsgAnsAccount& answer) {
  enum { GET_INFO = 1, GET_DEVICE_CODE, BIND_ACCOUNT };
  Accounts& accounts = visit.world.accounts();
  std::string deviceCode = request.device_code();
  if (request.opt() == GET_DEVICE_CODE) {
    deviceCode = accounts.deviceOf(request.account(), request.pass_word());
    need(!deviceCode.empty(), errorcodes::ERROR_ACCOUNT_OR_PASSWORD);
  } else if (request.opt() == BIND_ACCOUNT) {
    need(!visit.player.key().empty(), errorcodes::RET_INVALID_PARAM);
    // His own comes again when he has not heard that it is bound.
    const bool own = accounts.deviceOf(request.account(), request.pass_word()) == deviceCode;
    // An account that already leads to this device passes and is not bound again. One that exists
    // with another password or device is refused.
    need(own || !accounts.hasAccount(request.account()), errorcodes::ERROR_ACCOUNT_TAKEN);
    if (!own) accounts.bind(request.account(), request.pass_word(), deviceCode);
  } else if (deviceCode.empty() && request.has_platform_uid()) {
    deviceCode = accounts.deviceOfChannel(request.platform_uid());
  }
  answer.set_device_code(deviceCode);
  if (request.opt() != GET_INFO || deviceCode.empty()) return;

  answer.set_is_bind(accounts.isBound(deviceCode));
  showRoles(visit, deviceCode, *answer.mutable_server_info());
}

void answerRoleBrief(Visit& visit, const MsgReqRoleBrief&, MsgAnsRoleBrief& answer) {
  need(!visit.player.key().empty(), errorcodes::RET_INVALID_PARAM);
  if (visit.gid() == 0 && visit.zone == kVeteransZone) makeVeteran(visit);
  // Asked again, since makeVeteran may just have given him a gid. An empty list tells that no role
  // is here.
  if (visit.gid() == 0) return;
  visit.raise(Returned{});
  answer.add_role_brief()->set_gid(visit.gid());
}

void answerRegister(Visit& visit, const MsgReqRegister& request, MsgAnsRegister&) {
  need(!visit.player.key().empty() && request.element() >= 1 && request.element() <= 5,
       errorcodes::RET_INVALID_PARAM);
  if (visit.gid() != 0) return;  // a request that is sent again makes no second role
  // The name is checked after the return above, so a repeated request is not measured against the
  // name of his own role.
  checkRoleName(request.nick_name());
  need(!visit.world.isNameTaken(request.nick_name()), errorcodes::ERROR_ROLE_NAME_USED);
  MsgRoleInfo chosen;
  chosen.set_nick_name(request.nick_name());
  chosen.set_is_male(request.is_male());
  chosen.set_element(request.element());
  chosen.set_head(mainCardOf(request.element(), request.is_male()));
  makeRole(visit, chosen);
}

void answerLogin(Visit& visit, const MsgReqLogin& request, MsgAnsLogin& answer) {
  need(visit.gid() != 0 && visit.gid() == request.gid(), errorcodes::RET_NO_USER);
  // Raised before the role is copied, so that what listeners change in it reaches the answer.
  visit.raise(LoggedIn{});
  *answer.mutable_role_info() = visit.role();
  answer.set_zone_id(visit.zone);
  visit.token = visit.world.accounts().login(visit.player.key());
}

}  // namespace

void addLogin(Rules& rules) {
  rules.answer(msgType_Account, answerAccount);
  rules.answer(msgType_RoleBrief, answerRoleBrief);
  rules.answer(msgType_Register, answerRegister);
  rules.answer(msgType_Login, answerLogin);
}

}  // namespace plorx::devserver
