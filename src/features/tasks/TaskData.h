#pragma once

#include <memory>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "tables/TaskTexts.h"

class MsgAnsTask;
class MsgTaskUnit;
namespace google::protobuf {
template <class Element>
class RepeatedPtrField;
}

namespace plorx {

class GameTables;

// The player's tasks as the server last told them. Each kind has its tab, its table and its
// operation.
class TaskData : public Owner {
 public:
  enum Opt {
    LOAD = 1,
    CLAIM_STORY,
    CLAIM_DAILY,
    BRIEF,  // only whether rewards wait
    CLAIM_ACTIVITY,
    CLAIM_FATE,
    CLAIM_ALL = 8,
  };
  enum class Kind { Story, Daily, Activity, Fate };
  using Tasks = google::protobuf::RepeatedPtrField<MsgTaskUnit>;

  TaskData();
  ~TaskData() override;
  static TaskData& getInstance();

  void sendReq(Opt opt, const Reply& reply = {});
  // False, and nothing is asked, when there is no such task.
  bool claim(Kind kind, int task, const Reply& reply);
  // False, and nothing is asked, when no reward waits.
  bool claimAll(const Reply& reply);

  void setAnsMsg(const MsgAnsTask& answer);
  // With the items that the last answer gave.
  const MsgAnsTask& getAnsMsg() const { return *m_msg; }
  // In the server's order.
  const Tasks& getTasks(Kind kind) const { return tab(kind).tasks; }
  struct Shown {
    const MsgTaskUnit* task;
    TaskEntry entry;
  };
  // As its tab lists them: finished ones, those that still run, collected ones.
  std::vector<Shown> getShownTasks(Kind kind) const;
  bool hasReward(Kind kind) const { return tab(kind).hasReward; }
  bool hasReward() const;

 private:
  struct Tab {
    Opt claim;
    const QKCSVFile& (GameTables::*words)();
    const Tasks& tasks;
    bool hasReward;
  };
  Tab tab(Kind kind) const;

  std::unique_ptr<MsgAnsTask> m_msg;
};

}  // namespace plorx
