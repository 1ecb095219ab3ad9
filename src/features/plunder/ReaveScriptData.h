#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsReave;
class MsgReaveRankUnit;
class MsgReqReave;

namespace plorx {

struct DayLog;

// The treasure plunder: the daily contest of two camps, its opponents, ranking, log and shop.
class ReaveScriptData : public Owner {
 public:
  enum OptType {
    GETINFO = 1,
    GETLOG,
    GETRankList,
    GETSHOPINFO,
    SETOFFENSICETEAM,
    SHOPPING,
    REFRESHLIST,
    CHECKBEFOREREAVE,
    REAVEAFTERFIGHT,
    REFRESHSHOP,
    GETTIMESINMAIN,
  };
  enum ReaveGroupID { GROUPID_NONE, GROUPID_JIE, GROUPID_CHAN };

  // "" for what is no camp.
  static std::string groupsName(int camp);

  ReaveScriptData();
  ~ReaveScriptData() override;
  static ReaveScriptData& getInstance();

  void reqReave(OptType opt, const Reply& reply = {});
  // The good is marked as bought once the server agrees.
  void buy(int shop_id, const Reply& reply = {});
  // Asks leave to fight the opponent, counted from 1, with the team that the team setup has made.
  void checkFight(int opponent, const Reply& reply = {});
  // Sends how that fight has ended.
  void reportFight(MsgReqReave outcome, const Reply& reply = {});

  void setAnsMsg(const MsgAnsReave& answer);
  // Each part as the last answer that was about it told it.
  const MsgAnsReave& parts() const { return *m_parts; }
  int wonCoins() const { return m_wonCoins; }  // by the last fight
  // The last leave to fight, with the opponent's team; no other answer touches it.
  const MsgAnsReave& leaveToFight() const { return *m_leave; }
  // Starts the battle that it allows, with the team saved for the contest.
  void enterFight() const;

  // Whether the battlefield is open by the server's clock, and whether it was when the opponents
  // that are held came. Where they differ it is time to ask again.
  bool isOpenServer() const;
  bool isOpenLocal() const { return m_isOpenLocal; }
  std::string getTimeIntervalString() const;
  bool canFreeRefreshOpponentList() const;
  // Why not, as a text for the player; empty when the server may be asked. For CHECKBEFOREREAVE and
  // REFRESHSHOP.
  std::string whyNot(OptType opt) const;
  DayLog getReaveLogData() const;
  MsgReaveRankUnit getMyRankInfo() const;

  // The stored attack team becomes what the team setup starts from.
  void setReaveTeamConfig() const;

  // From the opening of the opponent list until the player closes it, through all fights.
  void setShouldOpenBattlefield(bool open);
  bool getShouldOpenBattlefield() const { return m_shouldOpenBattlefield; }

 private:
  void send(const MsgReqReave& message, const Reply& reply) const;

  std::unique_ptr<MsgAnsReave> m_parts, m_leave;
  bool m_isOpenLocal = false;
  bool m_shouldOpenBattlefield = false;
  int m_opponent = 0;
  int m_bought = 0;
  int m_wonCoins = 0;
};

}  // namespace plorx
