/*
 * Lists the damage of both sides as bars on one common scale. The scale has to be found first,
 * over all the fighters, because showSide() draws each row against it through showDamage().
 */
#include "features/fight/result/DataStatistics.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/driver/TeamManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "runtime/Bounded.h"
#include "widgets/icons/HeadIcon.h"
#include "widgets/icons/TreasureIcon.h"

namespace plorx {
namespace {

constexpr int kCardRows = 5;

}  // namespace

DataStatistics::DataStatistics(const TeamManager& teams) : Window("1settle/tonji") {
  setName("DataStatistics");
  bindClose("Button_1", "数据统计关闭按钮");
  // Treasures are left out of the scale, so one of them can exceed it.
  for (const FightHero* fighter : teams.everybody()) {
    m_scale = std::max(m_scale, std::floor(fighter->combatShangHai));
  }
  showSide(teams, CAMP_FRIEND, "FileNode_");
  showSide(teams, CAMP_ENEMY, "FileNodeEnemy_");
}

void DataStatistics::showSide(const TeamManager& teams, Camp camp, std::string_view rows) {
  int place = 1;
  for (const FightHero* fighter : teams.side(camp)) {
    if (place > kCardRows) break;
    const View row = ui.at(rows, place++);
    row["Node_1"].put(HeadIcon::createCardWithHero(&fighter->getHeroData()));
    showDamage(row, fighter->combatShangHai);
  }
  // The treasure takes the row after the last card shown: the fourth after three cards, the sixth
  // after five.
  const MagicKey* treasure = teams.treasure(camp);
  if (!treasure) return;
  const View row = ui.at(rows, place);
  row["Image_1"].setPicture(fmt::format("ui/icon/trumpIcon/fb_{}_c.png", treasure->getObjectId()));
  row["Image_2"].setPicture(treasureFrame(treasure->getData()));
  showDamage(row, treasure->combatShangHai);
}

void DataStatistics::showDamage(const View& row, double damage) const {
  row.setVisible(true);
  row["Text_10"].setText(bounded(damage));
  // The lower limit of 1 keeps the scale above zero when no card has dealt damage. On a scale of
  // 1000, a treasure with 1300 also shows the second bar, at 300 of 1000.
  const double dealt = std::floor(damage), scale = std::max(m_scale, 1.0);
  row["LoadingBar_1"].setProgress(dealt, scale);
  row["surplus"].setVisible(dealt > scale).setProgress(dealt - scale, scale);
}

}  // namespace plorx
