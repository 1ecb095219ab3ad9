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

std::string text(const Row& row, int col) { return std::string(row.cell(col).value_or("")); }

int shownNumber(int type, const TaskRecord& task, const TaskOwner& owner) {
  if (type == kVipLevel) return owner.vip;
  if (type != kDaysLeft) return task.progress;
  return task.factor == kOwnDayCount ? task.show : owner.monthCardDays;
}

std::string progressText(const QKCSVFile& words, int type, const TaskRecord& task,
                         const TaskOwner& owner) {
  const Row row = words.getRowDataByKey(type);
  const std::string format = text(row, T_PZ_NeiRong);
  switch (static_cast<int>(row.number(T_PZ_INT_Num, 0))) {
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
  entry.name = text(row, T_ZX_MingZi);
  entry.icon = text(row, T_ZX_Icon);
  entry.info = text(row, T_ZX_XinXi);
  if (task.factor == kTwoNumbersInInfo) entry.info = fill(entry.info, task.show2, task.show);
  if (task.status >= 0 && task.status <= 2) {
    const int type = static_cast<int>(row.number(T_ZX_ZhuangTai0 + task.status, 0));
    entry.progress = progressText(words, type, task, owner);
  }
  if (task.status == 0) entry.goTo = std::max(0, static_cast<int>(row.number(T_ZX_TiaoZhuanId, 0)));
  return entry;
}

}  // namespace plorx
