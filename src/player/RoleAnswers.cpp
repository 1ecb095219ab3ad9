/*
 * Takes the servers' answers about account and role and writes them into AccountData, GameRole and
 * AnsDataManager. The role brief starts a fresh role and gives it its gid, the login answer fills
 * it, and later answers change single parts of it. A team level answer also merges level-ups that
 * have not been shown yet and then sets off the store reports.
 */
#include "player/RoleAnswers.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "msgaccount.pb.h"
#include "msgarena.pb.h"
#include "msgchange.pb.h"
#include "msglogin.pb.h"
#include "msgnotice.pb.h"
#include "msgnotify.pb.h"
#include "msgregister.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AccountData.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/MarqueeScenes.h"
#include "player/NoticeMessage.h"
#include "player/RoleReports.h"
#include "runtime/AppConfig.h"
#include "runtime/Bounded.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

void dealMsgAccount(MsgAnsAccount& answer) { AccountData::getInstance().setMsgAns(answer); }

void dealMsgRoleBrief(MsgAnsRoleBrief& answer) {
  // The former role goes first, so nothing of it survives into the one whose gid is set below.
  GameRole::releaseRole();
  // The choice serves once: it is reset to 0, so a later brief without a new choice falls back to
  // the first usable role.
  const int position = std::exchange(AccountData::getInstance().qv_curSelectServer, 0);
  const auto& roles = answer.role_brief();
  // Positions count from 1, and the range is checked before the list is read. With three roles,
  // position 2 picks roles[1]; 0, 4 or an entry with gid 0 leads to the first role whose gid is
  // not 0.
  const bool picked = position >= 1 && position <= roles.size() && roles[position - 1].gid() != 0;
  const auto role = picked
                        ? roles.begin() + position - 1
                        : std::ranges::find_if(roles, [](const auto& r) { return r.gid() != 0; });
  // With no usable entry the fresh role keeps the gid it started with.
  if (role != roles.end()) GameRole::getRole().gid = role->gid();
}

void dealMsgLogin(MsgAnsLogin& answer) {
  QKMessage::sharedMessage().setServerType(QKMessage::server_game);
  GameRole& role = GameRole::getRole();
  if (answer.has_zone_id()) role.zone_id = answer.zone_id();
  if (answer.has_role_info()) role.setRoleInfo(answer.role_info());
  // Read after setRoleInfo, so it is the gid that the role holds once the answer is applied.
  AppConfig::getInstance().G_GID = role.gid;
}

void dealMsgCheckName(MsgAnsCheckName& answer) {
  GameRole::getRole().setNickName(answer.nick_name());
}

void dealMsgRegister(MsgAnsRegister& answer) {
  GameRole::getRole().createRoleSuccess(answer.gid());
}

void dealMsgNotify(MsgAnsNotify& answer) {
  if (answer.has_role_change()) GameRole::getRole().applyChange(answer.role_change());
  // Sent even when the answer brings no role change, and after the change is applied when it does.
  Director::get().events().dispatch(kRoleChangeEvent);
}

// A series of sweeps goes on after a new level, which is shown at its end.
void addEarlierGains(MsgTeamLevelInfo& info, const MsgTeamLevelInfo& unseen) {
  // If the unseen level raised vitality from 50 to 80, 30 were gained. An old value of 60 in the
  // new answer then becomes 30, so the step shown at the end covers both levels. It never falls
  // below 0.
  const int gained = boundedDifference(unseen.now_vitality(), unseen.old_vitality());
  info.set_old_vitality(std::max(0, boundedDifference(info.old_vitality(), gained)));
  info.set_old_vitality_limit(unseen.old_vitality_limit());
}

void dealMsgTeamLevel(MsgAnsTeamLevel& answer) {
  if (answer.has_teamlevel_info()) {
    GameRole& role = GameRole::getRole();
    MsgTeamLevelInfo& info = *answer.mutable_teamlevel_info();
    // Has to be asked before setTeamLevel: an info kept from before, with old_level behind the
    // role's level, means a level-up is still to be shown.
    if (role.teamlevel_info && role.old_level != role.teamLevel) {
      addEarlierGains(info, *role.teamlevel_info);
    }
    role.setTeamLevel(info.level(), !GameData::getInstance().isCurrentLogin);
    role.exp = info.now_story();
    role.level_need_exp = info.level_story();
    // The first level told becomes the starting point, so it does not look like a level-up.
    if (role.old_level <= 0) role.old_level = info.level();
    // Kept after the merge, so a third level in the same series adds to the sum of the first two.
    role.teamlevel_info = std::make_unique<MsgTeamLevelInfo>(info);
  }
  // Stands outside the condition: an answer without level info is reported too.
  reportRole(RoleMoment::LevelAnswered);
}

// Whether the running scene shows the marquee. What is announced elsewhere is not kept for later.
bool sceneShowsNotices() {
  // With keepsBroadcasts set, notices are taken whatever scene runs, even when there is none.
  if (AnsDataManager::getInstance().keepsBroadcasts) return true;
  const Scene* scene = Director::get().runningScene();
  return scene && sceneHasMarquee(scene->tag());
}

void dealMsgNotice(MsgAnsNotice& answer) {
  if (!answer.has_id() || !sceneShowsNotices()) return;
  AnsDataManager::getInstance().appendBroadcastContent(
      convertNoticeUnit(GameData::getInstance(), readNotice(answer), GameRole::getRole().nickName));
}

void dealMsgChange(MsgAnsChange& answer) {
  enum { ELEMENT = 1, SIGNATURE = 2, RENAME = 6 };
  GameRole& role = GameRole::getRole();
  if (answer.opt() == ELEMENT) role.wuxing = answer.element();
  if (answer.opt() == SIGNATURE) role.personal_sign_name = answer.sign_name();
  // The new name arrives in the same field as a signature does; only the operation tells them
  // apart.
  if (answer.opt() == RENAME) {
    role.setNickName(answer.sign_name());
    role.change_name_time = answer.change_name_time();
    role.next_change_gold = answer.next_change_gold();
  }
}

void dealMsgArena(MsgAnsArena& answer) {
  const auto& arena = answer.arena_info();
  // Without a positive rank the whole answer is passed over, so honor and the week's rank stay as
  // they were too.
  if (arena.rank_no() <= 0) return;
  GameRole& role = GameRole::getRole();
  role.honor = arena.honor();
  role.rank_no = arena.rank_no();
  role.week_rank_no = arena.week_rank_no();
}

}  // namespace

void addRoleRoutes(QKMessage& connection) {
  connection.addRoute<MsgAnsAccount>(msgType_Account, dealMsgAccount);
  connection.addRoute<MsgAnsRoleBrief>(msgType_RoleBrief, dealMsgRoleBrief);
  connection.addRoute<MsgAnsLogin>(msgType_Login, dealMsgLogin);
  connection.addRoute<MsgAnsCheckName>(msgType_CheckName, dealMsgCheckName);
  connection.addRoute<MsgAnsRegister>(msgType_Register, dealMsgRegister);
  connection.addRoute<MsgAnsNotify>(msgType_Notify, dealMsgNotify);
  connection.addRoute<MsgAnsTeamLevel>(msgType_TeamLevel, dealMsgTeamLevel);
  connection.addRoute<MsgAnsNotice>(msgType_Notice, dealMsgNotice);
  connection.addRoute<MsgAnsChange>(msgType_Change, dealMsgChange);
  connection.addRoute<MsgAnsArena>(msgType_Arena, dealMsgArena);
}

}  // namespace plorx
