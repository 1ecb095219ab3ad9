/*
 * Keeps the guild's tasks in one message that the requests, the sorted list and the claims share.
 * Team and personal tasks differ only in the opcode: both go out as the same message type through
 * FairyauNetData. setMsgTaskAns() merges each answer into the kept message, and inOrder() reads
 * its list from there.
 */
#include "features/fairyau/FairyauTaskData.h"

#include <algorithm>

#include "features/fairyau/FairyauNetData.h"
#include "msgfairyau.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {

FairyauTaskData::FairyauTaskData() : m_msg(std::make_unique<MsgAnsFairyauTask>()) {}
// Defined here because the header only declares the message, and unique_ptr needs the complete
// type to delete it.
FairyauTaskData::~FairyauTaskData() = default;

FairyauTaskData& FairyauTaskData::getInstance() {
  return ScriptMgr::current().get<FairyauTaskData>();
}

void FairyauTaskData::reqTasks(int kind, const Reply& reply) {
  // Any kind other than TASK_TYPE_TEAM counts as personal, here and in claim().
  taskMsgReq(kind == TASK_TYPE_TEAM ? TEAM_LIST : PERSONAL_LIST, 0, reply);
}

void FairyauTaskData::claim(int kind, int task_id, const Reply& reply) {
  taskMsgReq(kind == TASK_TYPE_TEAM ? CLAIM_TEAM : CLAIM_PERSONAL, task_id, reply);
}

void FairyauTaskData::taskMsgReq(Opt opt, int task_id, const Reply& reply) {
  auto message = roleRequest<MsgReqFairyauTask>(opt);
  // The list requests pass 0, which leaves the field unset.
  if (task_id != 0) message.set_task_id(task_id);
  FairyauNetData::getInstance().msgReq(msgType_FairyauTask, message, reply);
}

void FairyauTaskData::setMsgTaskAns(const MsgAnsFairyauTask& answer) {
  using Ans = MsgAnsFairyauTask;
  takePresent(*m_msg, answer);
  // Both kinds share the list: an empty one must not show the other kind's tasks.
  if (answer.opt() == TEAM_LIST || answer.opt() == PERSONAL_LIST) {
    // The answer to a claim skips this, so a list that is absent from it does not wipe the tasks
    // on show.
    takeFields(*m_msg, answer, {MergeRule::always(Ans::kTaskListFieldNumber)});
  }
}

std::vector<const MsgFairyauTaskData*> FairyauTaskData::inOrder() const {
  const auto& list = m_msg->task_list();
  std::vector<const MsgFairyauTaskData*> tasks(list.pointer_begin(), list.pointer_end());
  // Waiting rewards get the key -1 and the others their own status: 0, 1, 2, 1 become 0, -1, 2, -1
  // and are listed as 1, 1, 0, 2. The sort is stable, so tasks of equal status keep the server's
  // order.
  std::ranges::stable_sort(tasks, {}, [](const MsgFairyauTaskData* task) {
    return task->status() == REWARD_WAITS ? -1 : task->status();
  });
  return tasks;
}

std::string FairyauTaskData::whyNotClaim(const MsgFairyauTaskData& task) {
  return task.status() == IN_PROGRESS ? txt("txt_not_reward") : "";
}

}  // namespace plorx
