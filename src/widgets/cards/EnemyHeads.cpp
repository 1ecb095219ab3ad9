/*
 * Puts unit heads into the places of a layout and moves a boss mark to the boss's head. Holding a
 * head opens the info on its unit. bossLast() prepares a list in which the boss comes at the end;
 * show() keeps the order it is given.
 */
#include "widgets/cards/EnemyHeads.h"

#include <ranges>

#include "engine/controls/Panel.h"
#include "tables/columns/Units.h"
#include "tables/Rows.h"
#include "ui/View.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {
namespace {

bool isBoss(int id) { return unitRow(id).whole(KPJC_BossTag) == 1; }

}  // namespace

HeadIcon& putHead(const View& place, int unitId, int frame, float scale) {
  HeadIcon& head = place.put(HeadIcon::createCardWithId(unitId, frame));
  head.setScale(scale);
  const auto tell = [unitId, place] {
    constexpr Vec2 kAbove{0, 130};
    InfoLayerManager::getInstance().createCardInfoLayer(unitId,
                                                        place->worldBox().center() + kAbove);
  };
  View(head.getRoot()).bindHold(tell, [] { InfoLayerManager::getInstance().removeLayer(); });
  return head;
}

void EnemyHeads::show(const View& parent, std::span<const int> unitIds) const {
  const View mark = bossMark.empty() ? View() : parent[bossMark];
  mark.setVisible(false);
  auto next = unitIds.begin();
  for (const View& place : parent.all(prefix)) {
    // Places left over are emptied and hidden; ids beyond the last place are not shown.
    place.clear().setVisible(next != unitIds.end());
    if (next == unitIds.end()) continue;
    const int id = *next++;
    const int frame = HeadIcon::frameOfStage(unitRow(id).whole(KPJC_XianJie) - 1);
    const HeadIcon& head = putHead(place, id, frame, scale);
    if (mark && isBoss(id)) {
      // Head and mark can have different parents, so the centre goes through world space; only x
      // is changed.
      const float x = mark->parent()->convertToNodeSpace(head.worldBox().center()).x;
      mark.setVisible(true)->setPosition(x, mark->position().y);
    }
  }
}

std::vector<int> EnemyHeads::bossLast(std::span<const int> unitIds) {
  std::vector<int> shown;
  int boss = 0;
  // From {7, 9, 0, 3} with 9 as the boss: read backwards, 3 and 7 are kept, 0 is skipped and 9 is
  // added last, giving {3, 7, 9}.
  for (const int id : unitIds | std::views::reverse | std::views::take(5)) {
    if (isBoss(id)) {
      boss = id;
    } else if (id != 0) {
      shown.push_back(id);
    }
  }
  if (boss != 0) shown.push_back(boss);
  return shown;
}

}  // namespace plorx
