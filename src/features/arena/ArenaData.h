#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "player/TeamSettings.h"

class MsgAnsArena;
class MsgReqArena;

namespace plorx {

// The arena family: challengers, both teams, the honour shop, the leaderboard and the wait between
// two challenges.
class ArenaData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    BUY_ENERGY_WASTE,
    CHANGE_TARGET,
    CHANLENGE_ENEMY,
    SET_DEFEND_TEAM,
    BUY_HONOUR_SHOP,
    SET_ATTACK_TEAM,
    GET_ARENA_RANK,
    GET_FIGHT_VEDIO,
    BEFORE_FIGHT_CHECK,
    RESET_HONER_SHOP,
    RESET_TIME,
    GET_CHANLENGE_TIME,
  };
  enum Verdict { STANDS, TIMED_OUT, NOT_GENUINE };

  ArenaData();
  ~ArenaData() override;
  static ArenaData& getInstance();

  void reqArena(Opt opt = GET_INFO, const Reply& reply = {});
  // The team that the team setup has just made for this side.
  void saveTeam(TeamSide side, const Reply& reply = {});
  void buyHonour(int item_no, const Reply& reply = {});
  // Asks leave to challenge this player.
  void checkChallenge(int gid, const Reply& reply = {});
  // Sends how that challenge has ended. The earlier verdict is forgotten.
  void reportFight(MsgReqArena outcome, const Reply& reply = {});

  void setMsgAns(const MsgAnsArena& answer);
  const MsgAnsArena& getMsgAns() const { return *m_msg_ans; }
  // Both stored teams become what the team setup starts from.
  void installTeams() const;
  void ClearHistory();
  int getChanlengeEnemyGid() const { return m_enemyGid; }

  // Seconds until the next challenge.
  int64_t getLessTime() const;
  // The row of the player's reward among the daily and the weekly ones.
  int getAreaDaylyRank() const;
  int getAreaWeekRank() const;
  // Why not, as a text for the player; empty when the server may be asked. For BEFORE_FIGHT_CHECK,
  // RESET_HONER_SHOP and RESET_TIME.
  std::string whyNot(Opt opt) const;

 private:
  std::unique_ptr<MsgAnsArena> m_msg_ans;
  int m_enemyGid = 0;
};

}  // namespace plorx
