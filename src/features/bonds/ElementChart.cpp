/*
 * Keeps the highest level reached in each element and paints the five levels as one filled shape.
 * The constructor reads the levels back from the role's stored text, takeLevels() raises them from
 * the cards and stores them again, and draw() turns them into corners. All three share one array,
 * which is indexed by corner and not by element number.
 */
#include "features/bonds/ElementChart.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "runtime/Bounded.h"
#include "runtime/Fill.h"
#include "runtime/SettingsText.h"
#include "tables/RoleStorage.h"

namespace plorx {
namespace {

constexpr const char* kHistoryKey = "wuxing_level";
constexpr double kHighestLevel = 100;

// In the order in which each overcomes the next.
struct Corner {
  int element;
  // A corner lies at this step times its level, so level 10 puts the first one at (0, 42.2).
  Vec2 step;  // of one level
};
// The place in this list, counted from 1, is also the key under which a level is stored. Another
// order would give stored levels to the wrong elements.
constexpr std::array<Corner, 5> kCorners{{{1, {0, 4.22f}},
                                          {2, {4.02f, 1.3f}},
                                          {5, {2.495f, -3.424f}},
                                          {3, {-2.495f, -3.424f}},
                                          {4, {-4.02f, 1.3f}}}};

}  // namespace

Ref<HeroData> protagonistOf(int element) {
  // The second sex has its cards five ids further on: element 3 is card 8 for SEX_Girl and card 3
  // otherwise.
  const int id = boundedSum(element, GameRole::getRole().roleSex == GameRole::SEX_Girl ? 5 : 0);
  Ref<HeroData> card = HeroData::create(id);
  if (!card) throw ScriptError(fill("no protagonist %d in the unit table", id));
  return card;
}

ElementChart::ElementChart() {
  const std::optional<SettingsValue> stored = unserialize(getRoleUserDataStringByKey(kHistoryKey));
  const auto* table = stored ? std::get_if<SettingsTable>(&*stored) : nullptr;
  // Text that is absent, no table, or without a number at a key leaves that level at 0.
  for (size_t i = 0; table && i < kCorners.size(); ++i) {
    const auto entry = table->find(static_cast<double>(i + 1));
    const double* level = entry == table->end() ? nullptr : std::get_if<double>(&entry->second);
    // The upper limit is applied before the cast, so that a huge stored number still fits an int.
    if (level && *level > 0)
      wuxingHistoryList[i] = static_cast<int>(std::min(*level, kHighestLevel));
  }
}

void ElementChart::takeLevels() {
  const auto before = wuxingHistoryList;
  SettingsTable table;
  for (size_t i = 0; i < kCorners.size(); ++i) {
    int& level = wuxingHistoryList[i];
    // A level never sinks here, even when the card that is found now has a lower one.
    level = std::max(level, protagonistOf(kCorners[i].element)->wuXingDengJi);
    table.emplace(static_cast<double>(i + 1), static_cast<double>(level));
  }
  // At once: a logout takes the role before it takes the screen.
  if (wuxingHistoryList != before) setRoleUserDataStringByKey(kHistoryKey, serialize(table));
}

// Line by line, each filled between pairs of the edges that cross it.
void ElementChart::draw(Canvas& canvas) {
  constexpr Color kFill{102, 191, 255, 179};
  std::array<Vec2, 5> corners;
  for (size_t i = 0; i < corners.size(); ++i) {
    corners[i] = kCorners[i].step * static_cast<float>(wuxingHistoryList[i]);
  }
  const auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vec2::y);
  std::vector<float> crossings;
  // Each line is sampled at its middle. With all levels at 0 the lowest and highest corners
  // coincide and nothing is drawn.
  for (float y = std::floor(lowest.y); y < highest.y; ++y) {
    crossings.clear();
    for (size_t i = 0; i < corners.size(); ++i) {
      const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
      const float middle = y + 0.5f;
      // Skips edges that lie wholly on one side of the line, level ones included, so the division
      // below never has a zero divisor. An edge from y 0 to 4 crosses the middle 0.5 at an eighth
      // of its way.
      if ((from.y < middle) == (to.y < middle)) continue;
      crossings.push_back(std::lerp(from.x, to.x, (middle - from.y) / (to.y - from.y)));
    }
    std::ranges::sort(crossings);
    for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
      canvas.fillRect({crossings[i], y, crossings[i + 1] - crossings[i], 1}, kFill);
    }
  }
}

}  // namespace plorx
