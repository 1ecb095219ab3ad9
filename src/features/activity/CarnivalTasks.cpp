/*
 * Turns a row of the carnival table into two strings, the task's wording and the player's
 * progress. Both take the row's type to kTypes through typeOf() and give an empty string when it
 * is not listed there. The entry found decides how many parameters go into the text and whether
 * progress reads as a count, as a stage or not at all. Nothing is kept between calls.
 */
#include "features/activity/CarnivalTasks.h"

#include <algorithm>

#include "runtime/Fill.h"
#include "runtime/Texts.h"
#include "tables/columns/Activities.h"
#include "tables/Row.h"

namespace plorx {
namespace {

constexpr int kRankedCards = 2, kHalfPrice = 32;
// Type 1 reads txt_activity_desc_58 and type 37, the last one listed, txt_activity_desc_94.
constexpr int kTextBeforeFirst = 57;  // the texts are numbered as the types are

enum Progress { none, count, stage };

// From type 1 on: how many parameters the text takes, and how the progress reads.
// clang-format off
constexpr struct TaskType {
  int arguments;
  Progress progress;
} kTypes[] = {
  {1, none},  {2, count}, {2, none},  {2, none},  {4, none},
  {2, none},  {3, none},  {1, stage}, {1, stage}, {1, count},  // 10
  {2, count}, {1, count}, {1, count}, {2, none},  {1, none},
  {1, count}, {1, none},  {1, count}, {1, none},  {1, none},   // 20
  {1, count}, {1, count}, {1, count}, {1, none},  {1, count},
  {1, count}, {1, none},  {1, none},  {1, count}, {1, none},   // 30
  {0, none},  {0, none},  {2, count}, {1, count}, {1, count},
  {1, count}, {1, count},
};
// clang-format on

const TaskType* typeOf(const Row& task) {
  const int type = task.whole(WEEK_PART_CONF_type);
  // Types count from 1 and places from 0, so type 1 is kTypes[0]. Type 0 and type 38 give null,
  // which callers must check.
  return type >= 1 && type <= std::ssize(kTypes) ? &kTypes[type - 1] : nullptr;
}

// 1203 reads "12-3".
std::string stageName(int id) { return fill("%d-%d", id / 100, id % 100); }

// A colour covers four ranks of a card.
std::string bandName(int rank) {
  constexpr const char* kBands[] = {"color_white", "color_green", "color_blue", "color_purple"};
  // Rank 6 gives (6 - 1) / 4 = 1, green. The clamp keeps the index within 0 to 3 for ranks outside
  // 1 to 16.
  return txt(kBands[(std::clamp(rank, 1, 16) - 1) / 4]);
}

}  // namespace

bool isHalfPrice(const Row& task) { return task.whole(WEEK_PART_CONF_type) == kHalfPrice; }

std::string carnivalText(const Row& task) {
  const TaskType* type = typeOf(task);
  if (!type) return "";
  const int number = task.whole(WEEK_PART_CONF_type);
  std::string text = txt("txt_activity_desc_" + std::to_string(kTextBeforeFirst + number));
  const auto param = [&](int nth) { return task.whole(WEEK_PART_CONF_param1 + nth - 1); };
  // This must come before the switch, which would print the rank as a number instead of a colour.
  if (number == kRankedCards) return fill(text, param(1), bandName(param(2)));
  // Stage types take one argument as well, but the switch would show the bare id.
  if (type->progress == stage) return fill(text, stageName(param(1)));
  switch (type->arguments) {
    case 0:
      return text;
    case 1:
      return fill(text, param(1));
    case 2:
      return fill(text, param(1), param(2));
    case 3:
      return fill(text, param(1), param(2), param(3));
    default:
      return fill(text, param(1), param(2), param(3), param(4));
  }
}

std::string carnivalProgress(const Row& task, int progress) {
  const TaskType* type = typeOf(task);
  if (!type || type->progress == none) return "";
  // For counts and stages alike, the first parameter is the aim.
  const int aim = task.whole(WEEK_PART_CONF_param1);
  return type->progress == stage ? stageName(progress) + "/" + stageName(aim)
                                 : fill("%d/%d", progress, aim);
}

}  // namespace plorx
