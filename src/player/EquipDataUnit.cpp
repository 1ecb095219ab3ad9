/*
 * Builds the record of one piece by joining the server's message with the item, equipment and
 * refining tables. All costs are worked out once, in the constructor, for the piece's present
 * strength level, so a changed piece needs a new record. Cost cells pass through one parser, which
 * turns them into pairs of item and amount.
 */
#include "player/EquipDataUnit.h"

#include <algorithm>
#include <cctype>

#include "msgequip.pb.h"
#include "runtime/Bounded.h"
#include "runtime/Values.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Levels 0 to 14 have a column each, so level 3 reads the fourth. From 15 on, or where that column
// is empty, the general cost applies.
std::vector<ItemCost> strengthenCost(const Row& row, int level) {
  constexpr int kSteps = 15;
  const Cell step = level < kSteps ? row.cell(EQUIP_Material1 + level) : Cell();
  return parseCosts(step.value_or("").empty() ? row.cell(EQUIP_MaterialAdv).value_or("") : *step);
}

}  // namespace

std::vector<ItemCost> parseCosts(std::string_view text) {
  std::vector<int> numbers;
  // Takes unsigned char because isalnum is undefined for negative values.
  const auto isPart = [](unsigned char letter) { return std::isalnum(letter) != 0; };
  for (auto at = text.begin();;) {
    at = std::find_if(at, text.end(), isPart);
    if (at == text.end()) break;
    const auto end = std::find_if_not(at, text.end(), isPart);
    numbers.push_back(bounded(atoi(std::string_view(at, end))));
    at = end;
  }
  std::vector<ItemCost> costs;
  // Numbers are taken in twos: "22100|2;22102|3" gives 22100 twice and 22102 three times. A last
  // number without a partner is dropped.
  for (size_t i = 0; i + 1 < numbers.size(); i += 2) costs.push_back({numbers[i], numbers[i + 1]});
  return costs;
}

EquipDataUnit::EquipDataUnit(const MsgEquipUnit& unit)
    : m_unit(std::make_unique<MsgEquipUnit>(unit)) {
  GameData& data = GameData::getInstance();
  const Row item = data.getDaoJuCSVFile().getRowDataByKey(unit.cfg_id());
  item_id = unit.cfg_id();
  item_num = unit.equip_num();
  item_key = unit.key_id();
  item_type = item.whole(DAOJU_LeiBie);
  item_element = item.whole(DAOJU_WuXing);
  equip_level = item.whole(DAOJU_XuQiuDengJi);
  equip_color = item.whole(DAOJU_PinZhi);

  const Row made = data.getEquipCSVFile().getRowDataByKey(unit.cfg_id());
  ex_add_count = made.whole(EQUIP_EX_ADD_COUNT);
  ex_level_limit = made.whole(EQUIP_EX_LEVEL_LIMIT);
  equip_strenght_cost = strengthenCost(made, unit.strenth_level());

  const QKCSVFile& rules = data.getEquipJiLianConsumeCSVFile();
  for (int i = 0; i < rules.getRows(); ++i) {
    const Row rule = *rules.getRowData(i);
    // Rules are found by quality and level, not by key, and the loop goes on after a match because
    // several rows may fit.
    if (rule.whole(0) != equip_color || rule.whole(1) != equip_level) continue;
    for (size_t grade = 0; grade < refine_cost.size(); ++grade) {
      const int column = EQUIP_JILIAN_CONSUME_1 + static_cast<int>(grade);
      // A later row overwrites as many entries as it has.
      const std::vector<ItemCost> costs = parseCosts(rule.cell(column).value_or(""));
      // Grows but never shrinks, so the copy below has room and entries beyond a shorter later row
      // survive.
      refine_cost[grade].resize(std::max(refine_cost[grade].size(), costs.size()));
      std::ranges::copy(costs, refine_cost[grade].begin());
    }
  }
}

EquipDataUnit::~EquipDataUnit() = default;

}  // namespace plorx
