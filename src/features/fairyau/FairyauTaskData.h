#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsFairyauTask;
class MsgFairyauTaskData;

namespace plorx {

// The guild's tasks: those that all members work on, and the player's own.
class FairyauTaskData : public Owner {
 public:
  enum Opt { TEAM_LIST = 1, CLAIM_TEAM, PERSONAL_LIST, CLAIM_PERSONAL };
  enum Kind { TASK_TYPE_TEAM = 1, TASK_TYPE_PERSONAL };
  enum Status { IN_PROGRESS, REWARD_WAITS, CLAIMED };

  FairyauTaskData();
  ~FairyauTaskData() override;
  static FairyauTaskData& getInstance();

  void reqTasks(int kind, const Reply& reply);
  void claim(int kind, int task_id, const Reply& reply);

  void setMsgTaskAns(const MsgAnsFairyauTask& answer);
  const MsgAnsFairyauTask& getMsgTaskAns() const { return *m_msg; }
  // Rewards to claim first, then what is in progress, then what is done. Until the next answer.
  std::vector<const MsgFairyauTaskData*> inOrder() const;
  // Why not, as a text for the player; empty when it can be claimed.
  static std::string whyNotClaim(const MsgFairyauTaskData& task);

 private:
  void taskMsgReq(Opt opt, int task_id, const Reply& reply);

  std::unique_ptr<MsgAnsFairyauTask> m_msg;
};

}  // namespace plorx
