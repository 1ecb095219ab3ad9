/*
 * Builds what a task list shows for one task, by joining the server's record with two tables. The
 * task's id finds its row in the list, its status picks a column of that row, and the number there
 * is the key of a progress text in the second table. That text is then filled with numbers from
 * the record or from the owner.
 */
#include "tables/TaskTexts.h"

#include <algorithm>

#include "runtime/Fill.h"
#include "tables/columns/System.h"
#include "tables/QKCSVFile.h"

namespace plorx {

namespace {

// Factors and progress texts that need a number of their own.
constexpr int kTwoNumbersInInfo = 36;
constexpr int kOwnDayCount = 38;
constexpr int kDaysLeft = 12;
constexpr int kVipLevel = 13;

int shownNumber(int type, const TaskRecord& task, const TaskOwner& owner) {
  if (type == kVipLevel) return owner.vip;
  if (type != kDaysLeft) return task.progress;
  // For a days-left text, factor 38 takes the number from the task itself; other factors take the
  // owner's month card days.
  return task.factor == kOwnDayCount ? task.show : owner.monthCardDays;
}

std::string progressText(const QKCSVFile& words, int type, const TaskRecord& task,
                         const TaskOwner& owner) {
  const Row row = words.getRowDataByKey(type);
  std::string format = row.text(T_PZ_NeiRong);
  // The row itself says how many numbers its text takes; for a count other than 1 or 2 the text is
  // returned unfilled.
  switch (row.whole(T_PZ_INT_Num)) {
    case 1:
      return fill(format, shownNumber(type, task, owner));
    case 2:
      return fill(format, shownNumber(type, task, owner), task.target);
    default:
      return format;
  }
}

}  // namespace

TaskEntry getTaskEntry(const QKCSVFile& list, const QKCSVFile& words, const TaskRecord& task,
                       const TaskOwner& owner) {
  const Row row = list.getRowDataByKey(task.id);
  TaskEntry entry;
  entry.name = row.text(T_ZX_MingZi);
  entry.icon = row.text(T_ZX_Icon);
  entry.info = row.text(T_ZX_XinXi);
  // show2 fills the first place and show the second.
  if (task.factor == kTwoNumbersInInfo) entry.info = fill(entry.info, task.show2, task.show);
  if (task.status >= 0 && task.status <= 2) {
    // The three status columns must stay adjacent and in status order, as status 2 reads the
    // column two after T_ZX_ZhuangTai0. Another status leaves the progress text empty.
    const int type = row.whole(T_ZX_ZhuangTai0 + task.status);
    entry.progress = progressText(words, type, task, owner);
  }
  // Only a task with status 0 gets a target; a negative id in the table becomes 0, which means no
  // button.
  if (task.status == 0) entry.goTo = std::max(0, row.whole(T_ZX_TiaoZhuanId));
  return entry;
}

}  // namespace plorx
