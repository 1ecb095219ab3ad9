#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsMountain;
class MsgCardEquipUnit;
class MsgMountainAward;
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
  static constexpr int kTreatSlots = 4;

  MountainData();
  // Marks in the device's storage that no battle is being checked.
  ~MountainData() override;
  static MountainData& getInstance();

  void mountainReqOpt(Opt opt, const Reply& reply = {});
  void mountainReq(MsgReqMountain message, const Reply& reply = {});
  void setTeam(const TeamSetting& team, const Reply& reply = {});
  void challenge(int stage, const Reply& reply = {});
  // A slot is for a free treatment only.
  void treat(Treatment kind, int card, int slot = 0, const Reply& reply = {});
  void unlockSlot(int slot, const Reply& reply = {});
  void buyGoods(int position, const Reply& reply = {});  // from 0
  void openBox(int id, const Reply& reply = {});
  void buyBonus(int row, const Reply& reply = {});  // from 1

  void setMsgAns(const MsgAnsMountain& answer);
  const MsgAnsMountain& getMsgAns() const { return *m_current_msg_ans; }
  int getCurrentLevelID() const;
  // Nothing is left to fight until the reset, which ends wounds and bonuses.
  bool isAtTop() const;
  int getGold() const;    // mountain coins
  bool hasReset() const;  // today
  // From 1; an empty one for a box that the server has not told of.
  const MsgMountainAward& box(int number) const;
  // The stage's number in words; "" beyond the top.
  static std::string stageName(int stage);

  // Null for a card that the player does not own. New cards are at full health.
  MountainCardData* getMountainCardMapData(int card);
  // By the list of those in danger: a card that is well again stands in no list, and its record
  // above may not know.
  bool isFallen(int card) const;
  // Marks the fallen cards and takes them out of the mountain's team.
  void checkCardState();

  // Treatment slots count from 1.
  int treatSeconds(int slot) const;  // until it is free
  int freeTreatSlot() const;         // 0: none

  // Why not, as a text for the player; empty when he may.
  std::string whyNotSend(const TeamSetting& team) const;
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
