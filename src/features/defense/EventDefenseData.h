#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsActivity;
class MsgReqActivity;

namespace plorx {

struct TeamSetting;

// The city defence with its three gates: sends its requests and keeps the last answer, whatever its
// operation. From the start of a battle to its result that is the answer which started it.
class EventDefenseData : public Owner {
 public:
  // The first three start the battle of that gate.
  enum Opt { DIFF_1 = 1, DIFF_2, DIFF_3, GET_INFO, SEND_RESULT, SET_TEAM, BUY_CHALLENGE = 12 };
  enum Result { LOSE, WIN };

  EventDefenseData();
  ~EventDefenseData() override;
  static EventDefenseData& getInstance();

  void eventDefenseMsgReqOpt(Opt opt, const Reply& reply = {});
  void eventDefenseMsgReq(const MsgReqActivity& message, const Reply& reply = {});
  void setTeam(const TeamSetting& team, const Reply& reply = {});

  void setMsgAns(const MsgAnsActivity& answer);
  const MsgAnsActivity& getMsgAns() const { return *m_msg_ans; }
  // The team that the last answer names becomes the one from which the team setup starts.
  void adoptTeam() const;

  bool hasTry() const { return whyNotChallenge().empty(); }
  // Why not, as a text for the player; empty when he may.
  std::string whyNotChallenge() const;
  std::string whyNotFight() const;  // after the answer that starts the battle
  std::string whyNotBuy() const;    // one more challenge
  // A gate that has been passed before need not be fought again.
  bool canSkip() const;

  int DifficultLevel = 0;  // the gate of the accepted battle, 1 to 3

 private:
  std::unique_ptr<MsgAnsActivity> m_msg_ans;
};

}  // namespace plorx
