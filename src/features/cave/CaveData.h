#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "player/TeamSettings.h"

class MsgAnsCave;
class MsgCaveUnit;
class MsgReqCave;

namespace plorx {

struct DayLog;

// An answer has brought the list of raid targets.
inline constexpr const char* kRaidTargetsEvent = "caveRaidTargets";

// The caves: up to six slots of the player's own, what they yield, who guards them, and the caves
// of others that he may raid. Slots and raid targets count from 1.
class CaveData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    GET_OCCUPY_LIST,
    GET_RAVEN_LIST,
    REFRESH_OCCUPY_LIST,
    REFRESH_RAVEN_LIST,
    BEFORE_OCCUPY_CAVE,
    AFTER_OCCUPY_CAVE,
    BEFORE_RAVEN_CAVE,
    AFTER_RAVEN_CAVE,
    SET_CAVE_DEFEND_TEAM,
    CLEAR_CAVE_COLLECT_RESOURCE,
    SET_CAVE_ATTACK_TEAM,
    GET_FIGHR_RECORD,
    COLLECT_CAVE_RESOURCE,
  };
  enum Kind { SPIRIT_POWER = 1, SILVER, WORLD_EARTH };
  enum Verdict { STANDS, TIMED_OUT, NOT_GENUINE };

  static constexpr int kSlots = 6;

  struct Output {
    int64_t gained = 0, total = 0;
    int64_t perMinute = 0;
  };

  CaveData();
  ~CaveData() override;
  static CaveData& getInstance();

  void reqCaveOpt(Opt opt, const Reply& reply = {});
  // The slot that is shown gets a cave of this kind.
  void occupy(Kind kind, const Reply& reply = {});
  // Takes what the shown slot has yielded. COLLECT_CAVE_RESOURCE keeps the cave,
  // CLEAR_CAVE_COLLECT_RESOURCE gives it up.
  void collect(Opt opt, const Reply& reply = {});
  // The team that the team setup has just made: for raids, or to guard the shown slot.
  void saveTeam(TeamSide side, const Reply& reply = {});
  void startRaid(int target, const Reply& reply = {});
  // Into the battle that its answer describes.
  void enterFight() const;
  // Sends how that raid has ended.
  void reportRaid(MsgReqCave outcome, const Reply& reply = {});

  void setMsgAns(const MsgAnsCave& answer);
  const MsgAnsCave& getMsgAns() const { return *m_msg_ans; }
  // The raid team that the server keeps becomes the one that the team setup starts from.
  void takeAttackTeam() const;
  // Null when the player has no such slot.
  const MsgCaveUnit* shownSlot() const;

  // An id that is none of the nine counts as the nearest.
  static Kind kindOf(int cave_id);
  // The tip of a locked slot.
  static std::string howToOpen(int slot);
  static Output outputOf(const MsgCaveUnit& slot);
  static int64_t timeLeft(const MsgCaveUnit& slot);
  // The red dot of a slot: empty, or its cave has yielded all.
  static bool isIdle(const MsgCaveUnit& slot);
  bool isDoubleRaid() const;
  // A slot is empty or has something to say.
  bool checkCave() const;
  // The same, or the card adventure waits for the player.
  bool getCaveRedPointState() const;
  // One has been filled since the server told of it.
  bool hasFullCave() const;
  // Why not, as a text for the player; empty when a raid can begin.
  std::string whyNotRaid() const;
  DayLog getCaveLog() const;

  // While a slot's guards are chosen, all cards and treasures that guard a slot carry its number.
  void markGuards();
  void clearCaveCardandTrump();
  int caveOfTrump(int trump_id) const;

  int shownIndex = 1;          // of the slot that is shown
  bool isOpenPlunder = false;  // the raid panel is open, also through a raid

 private:
  void markGuards(const MsgCaveUnit& slot);

  std::unique_ptr<MsgAnsCave> m_msg_ans;
  std::map<int, int> m_guardingTrumps;
  int m_plunder_index = 0;
};

}  // namespace plorx
