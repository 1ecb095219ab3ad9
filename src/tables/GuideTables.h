#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "tables/Row.h"

namespace plorx {

class GameTables;

// What the tutorial's tables say: the switches of each guide and the script of the opening battle.
// A guide is a forced guide's id or, for a tip guide, the id of its module.
class GuideTables {
 public:
  using Events = std::vector<Row>;

  explicit GuideTables(GameTables& tables);

  // A cell of guide_guide_data_conf; 0 without a guide, a row or a number.
  double getGuideConfig(int guide, int column) const;
  bool getGuideConfigBool(int guide, int column) const { return getGuideConfig(guide, column) > 0; }
  Vec2 getMainSceneOffset(int guide) const;

  // Guide to the city building that its finger points at, and to the function bar's button.
  const std::map<int, int>& buildings() const { return m_buildings; }
  const std::map<int, int>& functionButtons() const { return m_functionButtons; }

  // The opening battle by round, from 1, each in the order of the table.
  const std::map<int, Events>& getAllGuideEvent() const { return m_events; }
  const Events* getGuideEvent(int round) const;
  // The first event after `from` and not after `to`, in milliseconds of the round; a second one in
  // the same span is passed over. The empty row when there is none.
  Row getCurrentGuideEvent(int round, double from, double to) const;
  std::vector<std::string> getAllCommbineSkillId() const;

 private:
  std::map<int, Row> m_guides;
  std::map<int, int> m_buildings, m_functionButtons;
  std::map<int, Events> m_events;
};

}  // namespace plorx
