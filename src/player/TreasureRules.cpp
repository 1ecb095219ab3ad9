/*
 * Works out what a treasure costs, allows and shows. TreasureRules reads the tables anew on each
 * call, from the treasure's own row, the row of a growth or the row of a level. OwnTreasure adds
 * the player's row, copied when the object is made, and combines both for progress, attributes and
 * skills. Growth is bounded in growthRow, so the questions about a growth accept values outside
 * the table. A combination looks at its children by making an OwnTreasure for each.
 */
#include "player/TreasureRules.h"

#include <fmt/format.h>

#include <algorithm>

#include "player/ItemTypes.h"
#include "runtime/Bounded.h"
#include "runtime/Texts.h"
#include "tables/AttributeTexts.h"
#include "tables/columns/Stores.h"
#include "tables/columns/Treasures.h"
#include "tables/GameData.h"
#include "tables/NumberList.h"
#include "tables/SkillLook.h"
#include "ui/text/RichLabelHelper.h"

namespace plorx {
namespace {

// A type other than these two makes both isRegular and isCombination false.
constexpr int kRegular = 1, kCombination = 3;
constexpr int kChildren = 4;  // the table's fifth is not read
// With a team at level 30, a treasure at 39 can still rise and one at 40 cannot.
constexpr int kLevelsAboveTeam = 10;

// The place counts from 0 and must not be negative. Behind the end of the list the answer is 0.
int numberAt(const Row& row, int column, int place) {
  const std::vector<int> numbers = numbersIn(row.text(column));
  return place < std::ssize(numbers) ? numbers[static_cast<size_t>(place)] : 0;
}

}  // namespace

// --- by the tables ---

TreasureRules::TreasureRules(GameTables& tables, int id)
    : m_tables(&tables), m_id(id), m_row(tables.getFaBaoBiaoCSVFile().getRowDataByKey(id)) {}

bool TreasureRules::isRegular() const { return m_row.whole(MKB_LeiXing) == kRegular; }
bool TreasureRules::isCombination() const { return m_row.whole(MKB_LeiXing) == kCombination; }
std::string TreasureRules::name() const { return m_row.text(MKB_MingZi); }
std::string TreasureRules::description() const { return m_row.text(MKB_ShuoMing); }
std::string TreasureRules::figure() const { return m_row.text(MKB_ResourceName); }

std::string TreasureRules::nameAt(int growth) const {
  // Orange, the last growth alone, goes by the word for purple.
  static constexpr const char* kWords[] = {"txt_dian_bai", "txt_dian_lv", "txt_dian_lan",
                                           "txt_dian_zi", "txt_dian_zi"};
  // colourAt stays within White to Orange, 0 to 4, which are exactly the places of the five words.
  return name() + txt(kWords[colourAt(growth)]);
}

std::string TreasureRules::picture() const {
  return "ui/icon/trumpIcon/" + m_row.text(MKB_TuBiaoZiYuan);
}

ItemCost TreasureRules::activationPrice() const {
  // A combination still names the item, but with a count of 0, because its children decide.
  return {m_row.whole(MKB_JiHuoSuiPianId), isCombination() ? 0 : m_row.whole(MKB_JiHuoShuLiang)};
}

std::vector<TreasureRules::Child> TreasureRules::children() const {
  std::vector<Child> children;
  for (const auto [id, growth] : m_row.items(MKB_ZuHeSuiPianId1, kChildren)) {
    children.push_back({id, growth});
  }
  return children;
}

int TreasureRules::paidFragment() const {
  return isCombination() ? kUniversalFragment : m_row.whole(MKB_JiHuoSuiPianId);
}

TreasureRules::Step TreasureRules::stepFrom(int growth) const {
  const Row row = growthRow(growth);
  // A combination's prices stand in the same order, further right.
  const int shift = isCombination() ? FABAO_COLOR_GROUP_FRAGMENT - FABAO_COLOR_FRAGMENT : 0;
  // Growth counts from 0, so with 41 rows the top is 40.
  const bool atTop = growth >= m_tables->getFaBaoColorCSVFile().getRows() - 1;
  // A spirit price of 0 marks a break-through. The regular column decides this for combinations
  // too; the shift applies to prices alone.
  const bool plain = !atTop && row.whole(FABAO_COLOR_NEXT_LIN_LI) != 0;
  // The prices are filled in for every kind, at the top as well, so a caller has to look at the
  // kind before offering a step.
  return {plain   ? Step::Growth
          : atTop ? Step::AtTop
                  : Step::BreakThrough,
          {paidFragment(), row.whole(FABAO_COLOR_FRAGMENT + shift)},
          plain ? ItemCost{ITEM_TYPE_WAKAN, row.whole(FABAO_COLOR_NEXT_LIN_LI + shift)}
                : ItemCost{ITEM_TYPE_WORLD_EARTH, row.whole(FABAO_COLOR_WORLD_EARTH + shift)},
          row.whole(FABAO_COLOR_GOLD + shift),
          row.whole(FABAO_COLOR_SUCC_RATIO)};
}

TreasureRules::LevelPrice TreasureRules::levelPrice(int level) const {
  const Row row = m_tables->getFaBaoShengJiCSVFile().getRowDataByKey(level);
  if (isCombination()) return {row.whole(MKSJ_GROUP_WAKAN), row.whole(MKSJ_GROUP_GOLD)};
  return {row.whole(MKSJ_WAKAN), row.whole(MKSJ_GOLD)};
}

TreasureRules::LevelLimit TreasureRules::levelLimit(int level, int teamLevel) const {
  // The end of the table is tested first, so a treasure at its last level reports Top even when
  // the team's level would stop it too.
  if (level >= m_tables->getFaBaoShengJiCSVFile().getRows()) return LevelLimit::Top;
  return level >= boundedSum(teamLevel, kLevelsAboveTeam) ? LevelLimit::Team : LevelLimit::None;
}

TreasureRules::Colour TreasureRules::colourAt(int growth) const {
  return static_cast<Colour>(
      std::clamp<int>(growthRow(growth).whole(FABAO_COLOR_COLOR), White, Orange));
}

int TreasureRules::skillCountAt(int growth) const {
  return growthRow(growth).whole(FABAO_COLOR_SKILL_COUNT);
}

// Searches for the lowest growth whose skill count exceeds the slot. With counts 1, 1, 2 for
// growths 0 to 2, slot 1 stops at growth 2 and takes the level in that row. A slot that is never
// unlocked gets the level of the last row.
int TreasureRules::firstLevelOfSkill(int slot) const {
  const int top = m_tables->getFaBaoColorCSVFile().getRows() - 1;
  int growth = 0;
  while (growth < top && skillCountAt(growth) <= slot) ++growth;
  return growthRow(growth).whole(FABAO_COLOR_SKILL_LEVEL);
}

// Dividing by 10.0 keeps the tenths: 35 gives 3.5, where whole numbers would give 3.
std::string TreasureRules::growthText(int growth) { return fmt::format("{}", growth / 10.0); }

double TreasureRules::barPercent(int growth) const {
  const int top = m_tables->getFaBaoColorCSVFile().getRows() - 1;
  // Both ends start at the present growth and spread while the neighbour has the same colour. If a
  // colour runs from 10 to 19, growth 13 gives 100 * 3 / 9, about 33 percent.
  int first = std::clamp(growth, 0, top), last = first;
  while (first > 0 && colourAt(first - 1) == colourAt(growth)) --first;
  while (last < top && colourAt(last + 1) == colourAt(growth)) ++last;
  // A colour with a single growth is shown full, which also avoids dividing by zero. The upper
  // bound matters for a growth beyond the table.
  return first == last ? 100 : std::min(100.0, 100.0 * (growth - first) / (last - first));
}

Row TreasureRules::growthRow(int growth) const {
  const QKCSVFile& table = m_tables->getFaBaoColorCSVFile();
  // The outer bound wins, so an empty table is asked for key 0 and not for -1.
  return table.getRowDataByKey(std::max(0, std::min(growth, table.getRows() - 1)));
}

// --- the player's ---

OwnTreasure::OwnTreasure(int id)
    : TreasureRules(GameData::getInstance(), id),
      m_owned(GameData::getInstance().getFaBaoBaoCSVFile().getRowDataByKey(id)) {
  isActive = m_owned.whole(FBB_JiHuoZhuangTai) != 0;
  level = boundedLevel(m_owned.whole(FBB_DengJi));
  growth = boundedLevel(m_owned.whole(FBB_DangQianChengZhang));
  fragments = m_owned.whole(FBB_SuiPianShuLiang);
}

std::vector<OwnTreasure> OwnTreasure::listed(Section section) {
  const QKCSVFile& bag = GameData::getInstance().getFaBaoBaoCSVFile();
  std::vector<OwnTreasure> list;
  for (int row = 0; row < bag.getRows(); ++row) {
    OwnTreasure treasure(cellWhole(bag.getData(row, FBB_BaoId)));
    // Treasures of neither type appear in no section.
    if (section == Section::Regulars ? treasure.isRegular() : treasure.isCombination()) {
      list.push_back(std::move(treasure));
    }
  }
  // Descending order puts true before false. canActivate is false for active treasures, so within
  // their group the id alone decides.
  std::ranges::sort(list, std::greater(), [](const OwnTreasure& treasure) {
    return std::tuple(treasure.isActive, treasure.canActivate(), treasure.id());
  });
  return list;
}

OwnTreasure::Progress OwnTreasure::progress() const {
  if (!isCombination()) return {fragments, activationPrice().item_num};
  Progress grown{0, 0};
  for (const Child& child : children()) {
    // Adds 1 for a child that has grown enough. Children that need 10 and 20 and stand at 12 and
    // 15 give 1 of 2. One that the player lacks counts with growth 0.
    grown.have += OwnTreasure(child.id).growth >= child.growth;
    ++grown.need;
  }
  return grown;
}

bool OwnTreasure::canActivate() const {
  // Without an owned row the answer is no, even where the price would be met.
  if (isActive || !m_owned) return false;
  const Progress so = progress();
  return so.have >= so.need;
}

OwnTreasure::Line OwnTreasure::attribute(int slot, int levelsAhead) const {
  const int attribute = numberAt(m_row, MKB_attr_key_list, slot);
  const AttributeInfo* info = attributeInfo(attribute);
  if (!info) return {};
  const std::string name = attributeName(attribute) + " ";
  // An empty cell means locked, unlike a cell that holds 0, so the text is tested and not the
  // number.
  if (!isActive || m_owned.text(FBB_attr_1_Value + slot).empty()) return {name + txt("txt_unlock")};
  // Previews a later level: a value of 120 that gains 8 per level shows 136 for two levels ahead.
  const int value = boundedSum(m_owned.whole(FBB_attr_1_Value + slot),
                               levelsAhead * numberAt(m_row, MKB_attr_level_list, slot));
  // Rates are held in hundredths of a percent, so 250 reads "+2.5%".
  return {name + (info->rate ? fmt::format("+{}%", value / 100.0) : fmt::format("+{}", value)),
          true};
}

// Counts filled cells whether or not the treasure is active, unlike the unlocked mark of
// attribute.
int OwnTreasure::attributeCount() const {
  int count = 0;
  for (int slot = 0; slot < kLines; ++slot) count += !m_owned.text(FBB_attr_1_Value + slot).empty();
  return count;
}

OwnTreasure::Line OwnTreasure::skill(int slot) const {
  // The local level is the skill's and hides the treasure's own level.
  const int skill = m_row.whole(MKB_JNId1 + slot), level = m_owned.whole(FBB_JN_1_DengJi + slot);
  if (skill <= 0) return {};
  // One that is still locked is told with the figures that it will begin with.
  const int told = level > 0 ? level : firstLevelOfSkill(slot);
  return {RichLabelHelper::plainText(getJiNengMiaoShu(*m_tables, skill, told)),
          isActive && level > 0};
}

}  // namespace plorx
