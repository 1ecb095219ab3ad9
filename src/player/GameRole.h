#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Ref.h"
#include "tables/RoleState.h"

class MsgEnergyTick;
class MsgMutexCardInfo;
class MsgRoleChange;
class MsgRoleInfo;
class MsgSkillPointTick;
class MsgTeamLevelInfo;
class MsgVitalityTick;
class MsgWakanTick;

namespace plorx {

class HeroData;

// Custom event: the tutorial is to look whether its current step can go on.
inline constexpr const char* kCheckGuideEvent = "check_guide";
// Custom event: the team level has changed in play.
inline constexpr const char* kTeamLevelEvent = "team_level";

// Custom events of a role's change: more fighting power, with both values; premium currency spent;
// any change at all.
struct FightUp {
  int originFight, newFight;
};
inline constexpr const char* kFightUpEvent = "playFightUpAniEvent";
inline constexpr const char* kGoldSpentEvent = "message_cost_xian_yu";
inline constexpr const char* kRoleChangeEvent = "dealMsgNotify";

// The client's copy of the player's role. All of it comes from the server after each login. Times
// are server seconds.
class GameRole : public Owner {
  RoleState& m_state = RoleState::getInstance();  // what lower folders see of the role

 public:
  enum Sex { SEX_Girl, SEX_Boy };

  GameRole();
  ~GameRole() override;
  static GameRole& getRole();
  static void releaseRole();

  // A role that has just been made.
  void createRoleSuccess(int64_t gid);
  // Asks the game server for the roles of this device; the answer fills `gid`, 0 for none.
  void getRoleBrief();
  // The role of the login answer, and what the server says of it later. What a change leaves out
  // stays.
  void setRoleInfo(const MsgRoleInfo& info);
  void applyChange(const MsgRoleChange& change);
  // Spirit power that gathers in the main city.
  void takeTick(const MsgWakanTick& tick);

  // As the server tells it; less than before has been spent.
  void setJade(int amount);
  void setTeamLevel(int level, bool checkGuide);
  void setNickName(const std::string& name);
  // The protagonist's card takes the role's element and name.
  void setZhuJueWuxing();

  enum Binding { NOT_BOUND, IN_AID, IN_CAVE, IN_RISK };
  void setMutexCardInfo(const MsgMutexCardInfo& info);
  const MsgMutexCardInfo& mutex_card_info() const { return *m_mutex_card_info; }
  // Where a card is bound, so that it is not used twice.
  Binding checkCardDefenceState(int cardId) const;

  // --- who ---
  int64_t& gid = m_state.gid;  // 0: no role on this server
  int zone_id = 0;
  std::string& nickName = m_state.nickName;
  int roleSex = SEX_Girl;
  int wuxing = 0;  // element, 1 to 5
  int m_head_id = 0;
  int title = 0;
  std::string personal_sign_name;
  int64_t register_time = 0;
  int change_name_time = 0;  // free renames left
  int next_change_gold = 0;  // what the next one costs then

  // --- levels ---
  int& teamLevel = m_state.teamLevel;
  int old_level = 0;  // last shown to the player
  int exp = 0, level_need_exp = 0;
  std::unique_ptr<MsgTeamLevelInfo> teamlevel_info;  // null before the first
  int vip = 0;
  int total_fight = 0;

  // --- currencies ---
  int xianyu = 0;   // premium
  int jinqian = 0;  // ordinary
  int lingli = 0;   // spirit power
  int lilian = 0;
  int world_earth_count = 0;
  int honor = 0, rank_no = 0, week_rank_no = 0;

  // --- what grows by itself ---
  int& tili = m_state.tili;
  int& maxTili = m_state.tili_limit;
  int64_t& tili_last_update_time = m_state.tili_last_update_time;
  int energy = 0, energyLimit = 0;
  static constexpr int kFightEnergy = 2;  // for a fight against another player
  int& curJnPoint = m_state.curJnPoint;
  int& jn_limit = m_state.jn_limit;
  int64_t& jnTime = m_state.jnTime;
  int MAX_HOOK_LINGLI = 0;
  int64_t lingli_last_update_time = 0;
  int lingli_add = 0, lingli_restore_num = 0;
  int lingli_right_add_ratio = 0;  // tenths of a per cent

  Ref<HeroData>& zhujue;  // the protagonist's card
  int m_month_card_left_day = 0;
  bool m_has_recv_first_charge_reward = false;
  int m_fairyau_id = 0;
  std::optional<std::string> team_name;  // the guild's

 private:
  void takeTick(const MsgVitalityTick& tick);
  void takeTick(const MsgSkillPointTick& tick);
  void takeTick(const MsgEnergyTick& tick);

  std::unique_ptr<MsgMutexCardInfo> m_mutex_card_info;
};

}  // namespace plorx
