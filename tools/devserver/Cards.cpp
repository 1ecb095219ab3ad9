/*
 * Builds a fighter's message from its row in the unit table: skills from a run of columns,
 * attributes raised to the level, and a fighting value summed up from those attributes.
 */
#include "devserver/Cards.h"

#include "msgcomm.pb.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"

namespace plorx::devserver {
namespace {

struct Attribute {
  int key, column;
  // Left at -1, the attribute is the same at every level.
  int growth = -1;  // column of what each level above 1 adds
};

constexpr Attribute kAttributes[] = {
    {1, KPJC_HP, KPJC_HP_ShengJi_Jia},
    {3, KPJC_WuLiGongJi, KPJC_WuLiGongJi_ShengJi_Jia},
    {4, KPJC_WuLiFangYu, KPJC_WuLiFangYu_ShengJi_Jia},
    {5, KPJC_FaShuGongJi, KPJC_FaShuGongJi_ShengJi_Jia},
    {6, KPJC_FaShuFangYu, KPJC_FaShuFangYu_ShengJi_Jia},
    {7, KPJC_MingZhong},
    {8, KPJC_ShanBi},
    {9, KPJC_BaoJi},
    {10, KPJC_KangBao},
    {20, KPJC_PoJia},
    {21, KPJC_ChuangTou},
    {26, KPJC_MianShang},
    {38, KPJC_BLOOD_SUCKING},
};

}  // namespace

MsgCardUnit makeCard(GameTables& tables, int unit, int level) {
  const Row row = tables.getKapaiJiChuCSVFile().getRowDataByKey(unit);
  MsgCardUnit card;
  card.set_id(unit);
  card.set_status(0);
  card.set_level(level);
  card.set_level_exp(100 * level);
  card.set_stage(1);
  // Counts on the skill columns lying side by side up to KPJC_PuGongID. An empty one still adds a
  // skill, with id 0.
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    MsgSkillUnit& skill = *card.add_skill_list();
    skill.set_id(static_cast<int>(row.number(column, 0)));
    skill.set_level(1);
  }
  double power = 0;
  for (const Attribute& attribute : kAttributes) {
    double value = row.number(attribute.column, 0);
    // A base of 500 with a growth of 40 makes 500 + 9 * 40 = 860 at level 10.
    if (attribute.growth >= 0) value += (level - 1) * row.number(attribute.growth, 0);
    MsgAttrUnit& unitValue = *card.mutable_attr_list()->add_key_value();
    unitValue.set_attr_key(attribute.key);
    unitValue.set_attr_value(static_cast<int>(value));
    // Health counts for a tenth, so 860 adds 86. Fractions are kept in the sum and cut once at the
    // end.
    power += attribute.key == 1 ? value / 10 : value;
  }
  card.set_fighting(static_cast<int>(power));
  return card;
}

}  // namespace plorx::devserver
