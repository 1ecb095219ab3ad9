#include "tables/SkillLook.h"

#include "tables/columns/Skills.h"
#include "tables/GameTables.h"

namespace plorx {
namespace {

std::string textOf(const Row& row, int column) {
  const std::string_view text = row.cell(column).value_or("");
  return text == "0" ? "" : std::string(text);
}

std::string below(const char* folder, const std::string& file) {
  return file.empty() ? file : folder + file;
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

}  // namespace plorx
