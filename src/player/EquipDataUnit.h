#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "player/Holdings.h"
#include "player/ItemData.h"

class MsgEquipUnit;

namespace plorx {

// "22100|2;22102|3": two of the first, three of the second.
std::vector<ItemCost> parseCosts(std::string_view text);

// One piece of equipment, with what its next step will cost. An answer that changes a piece
// replaces its record.
class EquipDataUnit : public ItemDataUnit {
 public:
  explicit EquipDataUnit(const MsgEquipUnit& unit);
  ~EquipDataUnit() override;

  // What the server has said of it: attributes, power, extra slots, who wears it.
  const MsgEquipUnit& unit() const { return *m_unit; }

  int equip_level = 0;  // a card below it cannot wear the piece
  int equip_color = 0;
  int ex_add_count = 0, ex_level_limit = 0;  // extra slots that it opens, and their highest level
  std::vector<ItemCost> equip_strenght_cost;
  // Normal, advanced, diamond and supreme; each entry is the cost with 0 to 3 locked attributes.
  std::array<std::vector<ItemCost>, 4> refine_cost;

 private:
  std::unique_ptr<MsgEquipUnit> m_unit;
};

}  // namespace plorx
