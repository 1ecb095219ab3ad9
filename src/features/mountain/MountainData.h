#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsMountain;
class MsgCardEquipUnit;
class MsgReqMountain;

namespace plorx {

struct TeamSetting;

// How a card stands in the mountain.
struct MountainCardData {
  int total_hp = 0;
  int cur_hp = 0;  // 0: fallen
  int angry = 0;   // its active skill's charge
};

// The misty mountain: fifteen stages, each against another player's team. The cards keep their
// health and charge from one battle to the next.
class MountainData : public Owner {
 public:
  enum Opt {
    NONE,
    GET_INFO,
    RESET,
    TEAM_SETTING,
    RESULT,
    TREAT,
    UNLOCK,
    CHALLENGE,
    GET_SHOP_INFO,
    BUY_ITEM,
    REFRESH_SHOP,
    GET_AWARD,
    BUY_ADDITION,
    CLEAN,
  };
  enum Treatment { TREAT_FREE = 1, TREAT_PAID };
  enum BoxState { BOX_LOCKED, BOX_READY, BOX_OPENED };

  MountainData();
  // Marks in the device's storage that no battle is being checked.
  ~MountainData() override;
  static MountainData& getInstance();

  void mountainReqOpt(int opt, const Reply& reply = {});
  void mountainReq(const MsgReqMountain& message, const Reply& reply = {});
  void setTeam(const TeamSetting& team, const Reply& reply = {});
  // A slot is for a free treatment only.
  void treat(Treatment kind, int card, int slot = 0, const Reply& reply = {});

  void setMsgAns(const MsgAnsMountain& answer);
  const MsgAnsMountain& getMsgAns() const { return *m_current_msg_ans; }
  int getCurrentLevelID() const;
  int getGold() const;  // mountain coins

  // Null for a card that the player does not own. New cards are at full health.
  MountainCardData* getMountainCardMapData(int card);
  // Marks the fallen cards and takes them out of the mountain's team.
  void checkCardState();

  // Treatment slots count from 1.
  int treatSeconds(int slot) const;  // until it is free
  int freeTreatSlot() const;         // 0: none

  // Why not, as a text for the player; empty when he may.
  std::string whyNotReset() const;
  std::string whyNotSweep() const;
  std::string whyNotRefreshShop() const;
  // The stage at which a sweep stops.
  int sweepGoal() const;

 private:
  void takeMountain(const MsgAnsMountain& answer);
  void takeTeam(const MsgCardEquipUnit& team);

  std::unique_ptr<MsgAnsMountain> m_current_msg_ans;
  std::map<int, MountainCardData> m_mountain_card_map;
  int64_t m_treatTime = 0;  // server time at which the slots' seconds were told
};

}  // namespace plorx
