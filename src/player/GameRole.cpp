/*
 * Holds the state of the player's role as the server tells it. The full info overwrites the fields
 * at login without announcing anything, while later changes touch only what the message carries
 * and dispatch events for a rise in power and for spent gold. Both hand the restore ticks to the
 * same takeTick overloads, which keep limits here and put intervals into the shared game data. The
 * protagonist's record comes from the card list, so name and element are written to it from
 * whichever side arrives later.
 */
#include "player/GameRole.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "msgcomm.pb.h"
#include "msglogin.pb.h"
#include "msgteamlevel.pb.h"
#include "net/MsgType.h"
#include "net/Request.h"
#include "player/AccountData.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"
#include "tables/GameData.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

bool holds(const google::protobuf::RepeatedField<int32_t>& cards, int cardId) {
  return std::ranges::find(cards, cardId) != cards.end();
}

}  // namespace

GameRole::GameRole()
    : zhujue(HeroData::protagonist()), m_mutex_card_info(std::make_unique<MsgMutexCardInfo>()) {
  m_state = {};
  zhujue = nullptr;
}

GameRole::~GameRole() = default;

GameRole& GameRole::getRole() { return ScriptMgr::current().get<GameRole>(); }
void GameRole::releaseRole() { ScriptMgr::current().release<GameRole>(); }

void GameRole::createRoleSuccess(int64_t id) {
  // A new role starts at level 1; a full role info overwrites it.
  teamLevel = 1;
  gid = id;
}

void GameRole::getRoleBrief() {
  MsgReqRoleBrief message;
  message.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  request(msgType_RoleBrief, message);
}

void GameRole::setRoleInfo(const MsgRoleInfo& info) {
  lilian = info.lilian();
  m_head_id = info.head();
  roleSex = info.is_male();
  wuxing = info.element();
  setNickName(info.nick_name());
  // Written directly, not through setJade: a first amount lower than the old one is no spending.
  xianyu = info.gold();
  jinqian = info.silver();
  lingli = info.wakan();
  tili = info.vitality();
  curJnPoint = info.skill_point();
  energy = info.energy();
  vip = info.vip_level();
  // Without the guide check, so no event goes out while the fields below still hold old values.
  setTeamLevel(info.team_level(), false);
  exp = info.now_story();
  level_need_exp = info.level_story();
  personal_sign_name = info.sign_name();
  world_earth_count = info.world_earth();
  total_fight = info.total_fight();
  register_time = info.register_time();
  title = info.curr_title();
  change_name_time = info.change_name_time();
  next_change_gold = info.next_change_gold();
  // Ticks are optional. Reading an absent one would give zeros and wipe limits and intervals.
  if (info.has_vitality_tick()) takeTick(info.vitality_tick());
  if (info.has_wakan_tick()) {
    takeTick(info.wakan_tick());
    // These two are taken only from the full info; a later change of the tick leaves them as they
    // are.
    lingli_restore_num = info.wakan_tick().restore_unit();
    lingli_right_add_ratio = info.wakan_tick().right_add_ratio();
  }
  if (info.has_skill_point_tick()) takeTick(info.skill_point_tick());
  if (info.has_energy_tick()) takeTick(info.energy_tick());
}

void GameRole::applyChange(const MsgRoleChange& change) {
  CustomEvents& events = Director::get().events();
  if (change.has_lilian()) lilian = change.lilian();
  if (change.has_total_fight()) {
    // Only a rise is announced, as from 1000 to 1200; a fall is stored silently. The event goes
    // out before the field changes, so listeners should take both numbers from it and not from the
    // role.
    if (change.total_fight() > total_fight) {
      events.dispatch(kFightUpEvent, FightUp{total_fight, change.total_fight()});
    }
    total_fight = change.total_fight();
  }
  if (change.has_gold()) setJade(change.gold());
  if (change.has_silver()) jinqian = change.silver();
  if (change.has_wakan()) lingli = change.wakan();
  if (change.has_vitality()) tili = change.vitality();
  if (change.has_energy()) energy = change.energy();
  if (change.has_skill_point()) curJnPoint = change.skill_point();
  if (change.has_world_earth()) world_earth_count = change.world_earth();
  if (change.has_vitality_tick()) takeTick(change.vitality_tick());
  if (change.has_wakan_tick()) takeTick(change.wakan_tick());
  if (change.has_skill_point_tick()) takeTick(change.skill_point_tick());
  if (change.has_energy_tick()) takeTick(change.energy_tick());
}

void GameRole::setJade(int amount) {
  // exchange stores the new amount and returns the old one: 500 to 300 dispatches, 300 to 500 does
  // not. Listeners already see the new amount.
  if (std::exchange(xianyu, amount) > amount) Director::get().events().dispatch(kGoldSpentEvent);
}

void GameRole::takeTick(const MsgVitalityTick& tick) {
  GameData& data = GameData::getInstance();
  maxTili = tick.restore_limit();
  data.TILI_CD = tick.time_interval();
  tili_last_update_time = tick.last_update_time();
  data.tili_add = tick.restore_unit();
}

void GameRole::takeTick(const MsgWakanTick& tick) {
  GameData::getInstance().HOOK_LINGLI_CD = tick.time_interval();
  MAX_HOOK_LINGLI = tick.restore_limit();
  lingli_last_update_time = tick.last_update_time();
  lingli_add = tick.restore_unit();
}

void GameRole::takeTick(const MsgSkillPointTick& tick) {
  jn_limit = tick.restore_limit();
  GameData::getInstance().JN_POINT_CD = tick.time_interval();
  // Holds the time passed since the last restored point, measured when the answer is taken,
  // whereas the vitality and wakan ticks store the server's time stamp itself.
  jnTime = ServerClock::getInstance().curServerTime() - tick.last_update_time();
}

void GameRole::takeTick(const MsgEnergyTick& tick) { energyLimit = tick.restore_limit(); }

// The level is stored before either event, so listeners read the new one; the guide is asked
// before the level is announced.
void GameRole::setTeamLevel(int level, bool checkGuide) {
  teamLevel = level;
  if (!checkGuide) return;
  Director::get().events().dispatch(kCheckGuideEvent);
  Director::get().events().dispatch(kTeamLevelEvent);
}

void GameRole::setNickName(const std::string& name) {
  nickName = name;
  // The name may arrive before the protagonist's card. It is kept in the role then, and
  // setZhuJueWuxing passes it on once the card exists.
  if (zhujue) zhujue->setHeroName(name);
}

// The protagonist takes element and name from the role, so a newly created record needs this call
// to get them.
void GameRole::setZhuJueWuxing() {
  if (!zhujue) return;
  zhujue->wuXing = wuxing;
  zhujue->setHeroName(nickName);
}

void GameRole::setMutexCardInfo(const MsgMutexCardInfo& info) { *m_mutex_card_info = info; }

// The first list that names the card wins: one in both the aid and the risk list is reported as
// IN_AID.
GameRole::Binding GameRole::checkCardDefenceState(int cardId) const {
  if (holds(m_mutex_card_info->aid_list(), cardId)) return IN_AID;
  if (holds(m_mutex_card_info->cave_list(), cardId)) return IN_CAVE;
  if (holds(m_mutex_card_info->risk_list(), cardId)) return IN_RISK;
  return NOT_BOUND;
}

}  // namespace plorx
