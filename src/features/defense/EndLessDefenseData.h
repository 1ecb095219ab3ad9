#pragma once

#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "runtime/Bounded.h"

class MsgAnsInfDefend;
class MsgReqInfDefend;

namespace plorx {

struct TeamSetting;

// The endless defence of four gates, numbered from 1: sends its requests and keeps, of each part of
// the answers, the latest.
class EndLessDefenseData : public Owner {
 public:
  enum Opt { GetInfo = 1, GetRankInfo, Signup, SettingTeam, StartFight, FightResult, Swap };
  enum Result { LOSE, WIN };
  enum Status { FALLEN, FIGHTING, PASSED };
  enum RankType { RANK_KILLS = 1, RANK_INCOME };

  EndLessDefenseData();
  ~EndLessDefenseData() override;
  static EndLessDefenseData& getInstance();

  void msgReqOpt(Opt opt, const Reply& reply = {});
  void msgReq(const MsgReqInfDefend& message, const Reply& reply = {});
  void signUp(int gate, const Reply& reply = {});
  void setTeam(const TeamSetting& team, const Reply& reply = {});

  void setMsgAns(const MsgAnsInfDefend& answer);
  const MsgAnsInfDefend& getMsgAns() const { return *m_msg_ans; }

  // Today's run has not begun, or goes on.
  bool hasTry() const;
  // Why not, as a text for the player; empty when he may.
  std::string whyNotFight() const;
  std::string whyNotSweep() const;

  // The server counts stages of five waves; players see the stage's first wave.
  static int waveConvert(int stage) { return bounded(stage * 5.0 - 4); }
  // Words for gates, states and rankings; "" for an unknown one.
  static std::string areaName(int gate);
  static std::string areaStateName(int status);
  static std::string rankTypeName(int type);
  static std::string areaImage(int gate);

 private:
  std::unique_ptr<MsgAnsInfDefend> m_msg_ans;
};

}  // namespace plorx
