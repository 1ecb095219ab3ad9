/*
 * Leads a device from its account into the game. The account answer gives it a device code, the
 * role brief the gid that belongs to it, register makes a role where there is none, and login
 * compares the gid and hands out a token. Team level and guides are read from the role and the
 * tables. The handlers share the Visit, which carries the player and the world, and they refuse a
 * request by setting its code.
 */
#include "cardmaker/CardMaker.h"
#include "devserver/Accounts.h"
#include "devserver/Answers.h"
#include "devserver/Families.h"
#include "devserver/Player.h"
#include "devserver/World.h"
#include "msgaccount.pb.h"
#include "msgcard.pb.h"
#include "msgguide.pb.h"
#include "msglogin.pb.h"
#include "msgmatrix.pb.h"
#include "msgregister.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "runtime/ErrorCodes.h"
#include "tables/GameTables.h"

namespace plorx::devserver {
namespace {

// An opt other than 2 or 3 only looks up the device: the code that was sent, else the one that
// belongs to the platform_uid. When account and password do not fit, an empty code goes back with
// the error.
void answerAccount(Visit& visit, const MsgReqAccount& request, MsgAnsAccount& answer) {
  enum { GET_INFO = 1, GET_DEVICE_CODE, BIND_ACCOUNT };
  Accounts& accounts = visit.world.accounts();
  std::string deviceCode = request.device_code();
  if (request.opt() == GET_DEVICE_CODE) {
    deviceCode = accounts.deviceOf(request.account(), request.pass_word());
    if (deviceCode.empty()) visit.code = errorcodes::ERROR_ACCOUNT_OR_PASSWORD;
  } else if (request.opt() == BIND_ACCOUNT) {
    if (accounts.hasAccount(request.account())) {
      visit.code = errorcodes::ERROR_ACCOUNT_TAKEN;
    } else {
      accounts.bind(request.account(), request.pass_word(), deviceCode);
    }
  } else if (deviceCode.empty() && request.has_platform_uid()) {
    deviceCode = accounts.deviceOfChannel(request.platform_uid());
  }
  answer.set_device_code(deviceCode);
  if (request.opt() != GET_INFO || deviceCode.empty()) return;

  answer.set_is_bind(accounts.isBound(deviceCode));
  const Player& player = visit.world.player(deviceCode);
  // The server list is already in the answer at this point, and the role is shown at its first
  // entry. Without an entry there is nothing that mutable_server_list(0) could return.
  if (player.gid == 0 || answer.server_info().server_list().empty()) return;
  MsgServerUnit& server = *answer.mutable_server_info()->mutable_server_list(0);
  server.set_number(1);
  MsgServerRoleUnit& role = *server.add_role_list();
  role.set_head(player.role.head());
  role.set_level(player.role.team_level());
  role.set_vip_level(player.role.vip_level());
  role.set_nick_name(player.role.nick_name());
}

// A device without a role gets an empty list and no error; only a visit without a player is
// refused.
void answerRoleBrief(Visit& visit, const MsgReqRoleBrief&, MsgAnsRoleBrief& answer) {
  if (!visit.player) {
    visit.code = errorcodes::RET_INVALID_PARAM;
  } else if (visit.player->gid != 0) {
    answer.add_role_brief()->set_gid(visit.player->gid);
  }
}

// The unit that stands for a role: one for each element and sex.
int mainCard(const MsgRoleInfo& role) { return role.element() + (role.is_male() ? 0 : 5); }

void answerRegister(Visit& visit, const MsgReqRegister& request, MsgAnsRegister& answer) {
  // Beyond 5 mainCard() would run into the other sex's cards: a male of element 6 would get the
  // card of a female of element 1.
  if (!visit.player || request.element() < 1 || request.element() > 5) {
    visit.code = errorcodes::RET_INVALID_PARAM;
    return;
  }
  Player& player = *visit.player;
  if (player.gid == 0) {  // a request that is sent again makes no second role
    // This comes before gid is set: a refused name leaves it at 0, so the next request can try
    // another.
    if (!visit.world.accounts().takeName(request.nick_name())) {
      visit.code = errorcodes::ERROR_ROLE_NAME_USED;
      return;
    }
    player.gid = visit.world.accounts().newGid();
    // The read comes first, so that the name, sex and element the player chose stand over what it
    // puts into the role.
    visit.world.files().read("NewRole", player.gid, player.role);
    player.role.set_nick_name(request.nick_name());
    player.role.set_is_male(request.is_male());
    player.role.set_element(request.element());
    // A male of element 3 gets head 3, a female 8; both fields must be set by now.
    player.role.set_head(mainCard(player.role));

    MsgCardUnit card = makeCard(visit.world.tables(), mainCard(player.role), 1);
    card.set_role_gid(player.gid);
    player.role.set_total_fight(card.fighting());
    // The team names the card by its id, so the card list must get this same unit.
    player.state<MsgAnsMatrix>(msgType_Matrix).mutable_team_info()->add_instance_attack(card.id());
    *player.state<MsgAnsCard>(msgType_Card).add_card_list() = card;
  }
  answer.set_gid(player.gid);
}

void answerLogin(Visit& visit, const MsgReqLogin& request, MsgAnsLogin& answer) {
  // The test for 0 matters: a request without a gid reads as 0, and would otherwise match a player
  // who has no role.
  if (!visit.player || visit.player->gid == 0 || visit.player->gid != request.gid()) {
    visit.code = errorcodes::RET_NO_USER;
    return;
  }
  *answer.mutable_role_info() = visit.player->role;
  answer.set_zone_id(1);
  visit.token = visit.world.accounts().login(visit.player->deviceCode());
}

void answerTeamLevel(Visit& visit, const MsgReqTeamLevel&, MsgAnsTeamLevel& answer) {
  answer = teamLevelOf(*visit.player);
}

// Every guide counts as finished until the tutorial can be played.
void answerGuide(Visit& visit, const MsgReqGuide& request, MsgAnsGuide& answer) {
  if (request.opt() != 1) return;
  MsgGuideInfo& info = *answer.mutable_guide_info();
  const QKCSVFile& forced = visit.world.tables().getGuideMainConfCSVFile();
  for (int row = 0; row < forced.getRows(); ++row) {
    info.add_guide_id(static_cast<int>(cellId(forced.getData(row, 0)).value_or(0)));
  }
  const QKCSVFile& tips = visit.world.tables().getGuidePromptConfCSVFile();
  for (int row = 0; row < tips.getRows(); ++row) {
    MsgPromptUnit& tip = *info.add_prompt_list();
    tip.set_id(static_cast<int>(cellId(tips.getData(row, 0)).value_or(0)));
    tip.set_status(1);
  }
}

}  // namespace

MsgAnsTeamLevel teamLevelOf(const Player& player) {
  MsgAnsTeamLevel answer;
  answer.set_gid(player.gid);
  answer.set_opt(1);
  MsgTeamLevelInfo& info = *answer.mutable_teamlevel_info();
  const MsgRoleInfo& role = player.role;
  info.set_level(role.team_level());
  info.set_now_story(role.now_story());
  info.set_level_story(role.level_story());
  // Old and now get the same values: this tells where the role stands, not what a new level has
  // brought.
  info.set_old_vitality(role.vitality());
  info.set_now_vitality(role.vitality());
  info.set_old_vitality_limit(role.vitality_tick().restore_limit());
  info.set_now_vitality_limit(role.vitality_tick().restore_limit());
  return answer;
}

void addLoginAnswers(Answers& answers) {
  answers.on<MsgReqAccount, MsgAnsAccount>(msgType_Account, answerAccount);
  answers.on<MsgReqRoleBrief, MsgAnsRoleBrief>(msgType_RoleBrief, answerRoleBrief);
  answers.on<MsgReqRegister, MsgAnsRegister>(msgType_Register, answerRegister);
  answers.on<MsgReqLogin, MsgAnsLogin>(msgType_Login, answerLogin);
  answers.on<MsgReqTeamLevel, MsgAnsTeamLevel>(msgType_TeamLevel, answerTeamLevel);
  answers.on<MsgReqGuide, MsgAnsGuide>(msgType_Guide, answerGuide);
}

}  // namespace plorx::devserver
