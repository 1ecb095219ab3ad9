#include "player/EquipDataUnit.h"

#include <algorithm>
#include <cctype>

#include "msgequip.pb.h"
#include "runtime/Values.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

int whole(const Row& row, int column) { return static_cast<int>(row.number(column, 0)); }

std::vector<ItemCost> strengthenCost(const Row& row, int level) {
  constexpr int kSteps = 15;
  const Cell step = level < kSteps ? row.cell(EQUIP_Material1 + level) : Cell();
  return parseCosts(step.value_or("").empty() ? row.cell(EQUIP_MaterialAdv).value_or("") : *step);
}

}  // namespace

std::vector<ItemCost> parseCosts(std::string_view text) {
  std::vector<int> numbers;
  const auto isPart = [](unsigned char letter) { return std::isalnum(letter) != 0; };
  for (auto at = text.begin();;) {
    at = std::find_if(at, text.end(), isPart);
    if (at == text.end()) break;
    const auto end = std::find_if_not(at, text.end(), isPart);
    numbers.push_back(static_cast<int>(atoi(std::string_view(at, end))));
    at = end;
  }
  std::vector<ItemCost> costs;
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
  item_type = whole(item, DAOJU_LeiBie);
  item_element = whole(item, DAOJU_WuXing);
  equip_level = whole(item, DAOJU_XuQiuDengJi);
  equip_color = whole(item, DAOJU_PinZhi);

  const Row made = data.getEquipCSVFile().getRowDataByKey(unit.cfg_id());
  ex_add_count = whole(made, EQUIP_EX_ADD_COUNT);
  ex_level_limit = whole(made, EQUIP_EX_LEVEL_LIMIT);
  equip_strenght_cost = strengthenCost(made, unit.strenth_level());

  const QKCSVFile& rules = data.getEquipJiLianConsumeCSVFile();
  for (int i = 0; i < rules.getRows(); ++i) {
    const Row rule = *rules.getRowData(i);
    if (whole(rule, 0) != equip_color || whole(rule, 1) != equip_level) continue;
    for (size_t grade = 0; grade < refine_cost.size(); ++grade) {
      const int column = EQUIP_JILIAN_CONSUME_1 + static_cast<int>(grade);
      // A later row overwrites as many entries as it has.
      const std::vector<ItemCost> costs = parseCosts(rule.cell(column).value_or(""));
      refine_cost[grade].resize(std::max(refine_cost[grade].size(), costs.size()));
      std::ranges::copy(costs, refine_cost[grade].begin());
    }
  }
}

EquipDataUnit::~EquipDataUnit() = default;

}  // namespace plorx
