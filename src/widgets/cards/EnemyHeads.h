#pragma once

#include <span>
#include <string_view>
#include <vector>

namespace plorx {

class HeadIcon;
class View;

// Puts a unit's head into the place. It tells who it is while it is held.
HeadIcon& putHead(const View& place, int unitId, int frame, float scale);

// Heads of units in the places `prefix`1, `prefix`2, ... as far as the layout has them; places that
// are left over are emptied and hidden. A head tells who it is while it is held.
struct EnemyHeads {
  std::string_view prefix;
  float scale = 1;
  // The name of a mark that goes over the head of the last boss, and is hidden without one.
  std::string_view bossMark = {};

  void show(const View& parent, std::span<const int> unitIds) const;

  // Of a stage's last five enemies, from the end backwards, the ordinary ones and then one boss.
  static std::vector<int> bossLast(std::span<const int> unitIds);
};

}  // namespace plorx
