/*
 * Joins two table rows with the same id, the skill's own and the one with its words, into what a
 * screen shows. readSkillLook gathers the short texts and file names, while getJiNengMiaoShu works
 * out the numbers of the long description and lets fillText set them in. Both read text through
 * textOf, where a lone "0" counts as no text.
 */
#include "tables/SkillLook.h"

#include <fmt/core.h>

#include <cmath>
#include <vector>

#include "runtime/Fill.h"
#include "tables/columns/Skills.h"
#include "tables/GameTables.h"

namespace plorx {
namespace {

std::string textOf(const Row& row, int column) {
  const std::string_view text = row.cell(column).value_or("");
  return text == "0" ? "" : std::string(text);
}

// An empty name stays empty, so that a bare folder never passes for a file.
std::string below(const char* folder, const std::string& file) {
  return file.empty() ? file : folder + file;
}

// With a start of 5000 and a growth of 500, level 3 gives 6000 and so 0.6. The special form
// multiplies by level to the power 1.3 plus 99, which is 100 at level 1, and rounds up.
double describedValue(const Row& words, int index, int level) {
  const double first = words.number(JNMS_CanShu1 + 2 * index, 0);
  const double grown = first + (level - 1.0) * words.number(JNMS_DiZeng1 + 2 * index, 0);
  if (words.whole(JNMS_special1 + index) == 1) {
    return std::ceil((std::pow(level, 1.3) + 99) * grown / 1000000);
  }
  // Below level 1 the growth would be subtracted, so the start value stands.
  return (level <= 1 ? first : grown) / 10000;
}

}  // namespace

SkillLook readSkillLook(GameTables& tables, int skillId) {
  const Row skill = tables.getJiNengCSVFile().getRowDataByKey(skillId);
  const Row words = tables.getJiNengMiaoShuCSVFile().getRowDataByKey(skillId);
  return {.name = textOf(words, JNMS_MingZi),
          .shortDesc = textOf(words, JNMS_DuanMiaoShu),
          .icon = below("ui/icon/skillIcon/", textOf(skill, JNCSV_TuBiaoId)),
          .action = textOf(skill, JNCSV_JiNengDongZuoMing),
          .castSound = below("audio/effect/", textOf(skill, JNCSV_ShiFangMusic)),
          .hitSound = below("audio/effect/", textOf(skill, JNCSV_JiZhongMusic)),
          .active = skill.number(JNCSV_ZhuBeiDongBiaoShi, 0) == 1 &&
                    skill.number(JNCSV_JiNengPriority, 0) == 1};
}

std::string getJiNengMiaoShu(GameTables& tables, int skillId, int level) {
  const Row words = tables.getJiNengMiaoShuCSVFile().getRowDataByKey(skillId);
  const std::string text = textOf(words, JNMS_MiaoShu);
  std::vector<std::string> numbers;
  // Stepping by 2 skips the character after the sign too, so "%%" opens no placeholder. The count
  // of numbers found so far picks the next pair of columns.
  for (size_t place = text.find('%'); place != text.npos && numbers.size() < JNMS_VALUE_LENGTH;
       place = text.find('%', place + 2)) {
    const char kind = text[place + 1];
    if (kind != 's' && kind != 'd') continue;
    const double value = describedValue(words, static_cast<int>(numbers.size()), level);
    numbers.push_back(fmt::format("{:g}", kind == 'd' ? std::trunc(value) : value));
  }
  return fillText(text, std::vector<FillValue>(numbers.begin(), numbers.end()));
}

}  // namespace plorx
