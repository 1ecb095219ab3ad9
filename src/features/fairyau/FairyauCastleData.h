#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsCastle;
class MsgCastleUnit;
class MsgCopyTeam;
class MsgReqCastle;

namespace plorx {

struct DayLog;

// The guilds' war for the castles of the territory: a contest for the castle that is open, and the
// guild war, in which one guild attacks the castle of another.
class FairyauCastleData : public Owner {
 public:
  enum Opt {
    GetCastleInfo = 1,
    GetHurtRank,
    SignUp,  // claims a castle's reward
    SetCastleAttackTeam,
    SendCastleResult,
    ResetCooldown,
    Bid,
    UpgradeWall,
    PlaceDefender,
    SetDefenceTeam,
    RepairWall,
    GetDefence,
    GetBids,
    SetGuildWarTeam = 15,
    SendGuildWarResult,
    GetContestProgress,
    GetGuildWarProgress,
    GetCastleTimes,
    GetFightLog,
    GetPersonalRank,
    PlaceStones,
    ResetStones,
    GetStones,
  };
  enum War { CONTEST, GUILD_WAR };
  enum BattleState { NONE = 1, FIGHT, RESULT };
  enum Phase { NO_WAR, BEFORE_CONTEST, BEFORE_GUILD_WAR, RUNNING, SETTLING };
  struct Countdown {
    Phase phase = NO_WAR;
    std::optional<int> war;  // none is in view
    int64_t start = 0;       // of that war
    int64_t left = 0;        // seconds of the phase
  };
  static constexpr int kDefendersOfAWall = 5;

  FairyauCastleData();
  ~FairyauCastleData() override;
  static FairyauCastleData& getInstance();

  // --- requests ---
  // For the operations that need nothing, or only a castle.
  void reqCastle(Opt opt, const Reply& reply, int castle = 0);
  void setTeam(Opt opt, const MsgCopyTeam& team, const Reply& reply, int castle = 0);
  void bid(int castle, int price, const Reply& reply);
  void useOnWall(Opt opt, int castle, int item_id, int count, const Reply& reply);
  void placeDefender(int gid, int wall, const Reply& reply);  // 0: off his wall
  void placeStones(std::span<const int32_t> stone_list, const Reply& reply);
  // Also for the results of fights, which forget the enemy and are never withheld.
  void castleMsgReq(const MsgReqCastle& message, const Reply& reply = {});

  // --- answers ---
  void setMsgCastleAns(const MsgAnsCastle& answer);
  const MsgAnsCastle& getMsgCastleAns() const { return *m_msg; }
  void clearCastleEnemyInfo();
  // What the war's notices tell, as rich text.
  DayLog getFightLog() const;

  // --- the war, by the server's clock ---
  int openCastle() const;  // the one of the contest
  bool isOwn(const MsgCastleUnit& castle) const;
  bool isAttackedByOwn(const MsgCastleUnit& castle) const;
  BattleState stateOf(const MsgCastleUnit& castle) const;
  Countdown countdown() const;
  int64_t cooldown() const;  // seconds until the player may attack again

  // --- defence ---
  int openWalls() const;
  int defendersOf(int wall) const;
  // What stones, counted by kind, take off the damage, in hundredths of a per cent: physical,
  // magic, metal, wood, water, fire, earth.
  static std::array<int, 7> damageReduction(std::span<const int32_t> stone_list);

  int current_castle = 0;  // the one that is being looked at

 private:
  int64_t lengthOf(int war) const;

  std::unique_ptr<MsgAnsCastle> m_msg;
};

}  // namespace plorx
