#include "cardmaker/CardMaker.h"

#include <algorithm>
#include <array>

#include "msgcomm.pb.h"
#include "msginstance.pb.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"

namespace plorx {
namespace {

constexpr int kFirstMonster = 10000;

// By row: front, middle, back. Those in front last longer and hit less.
struct Build {
  double health, attack, defence;
};
constexpr std::array<Build, 3> kBuilds = {{{1.5, 0.8, 1.4}, {1.0, 1.0, 1.0}, {0.8, 1.1, 0.8}}};

}  // namespace

MsgCardUnit makeCard(GameTables& tables, int unit, int level) {
  const Row row = tables.getKapaiJiChuCSVFile().getRowDataByKey(unit);
  MsgCardUnit card;
  card.set_id(unit);
  card.set_status(0);
  card.set_level(level);
  card.set_level_exp(100 * level);
  card.set_stage(1);
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    const auto id = static_cast<int>(row.number(column, 0));
    if (id <= 0) continue;
    MsgSkillUnit& skill = *card.add_skill_list();
    skill.set_id(id);
    skill.set_level(1);
  }

  const bool monster = unit >= kFirstMonster, boss = row.number(KPJC_BossTag, 0) > 0;
  const bool magic = row.number(KPJC_GongJiLeiXing, 1) == 2;
  const Build& build = kBuilds[std::clamp(static_cast<int>(row.number(KPJC_ZhanWei, 1)), 1, 3) - 1];
  const double strength = (monster ? 0.6 : 1.0) * (boss ? 1.5 : 1.0);
  const double health = (800 + 120 * (level - 1)) * build.health * strength * (boss ? 2 : 1);
  const double attack = (100 + 15 * (level - 1)) * build.attack * strength;
  const double defence = (30 + 5 * (level - 1)) * build.defence * strength;
  const std::pair<int, double> attributes[] = {
      {1, health},  {3, magic ? attack / 5 : attack},
      {4, defence}, {5, magic ? attack : attack / 5},
      {6, defence}, {7, 10000},  // hit, in ten-thousandths
      {8, 300},                  // dodge
      {9, 800},                  // critical hit
      {10, 200},                 // and resistance to it
      {39, 200},                 // points a second
      {40, 15000},               // damage of a critical hit
  };
  for (const auto& [key, value] : attributes) {
    MsgAttrUnit& attribute = *card.mutable_attr_list()->add_key_value();
    attribute.set_attr_key(key);
    attribute.set_attr_value(static_cast<int>(value));
  }
  card.set_fighting(static_cast<int>(health / 10 + attack + 2 * defence));
  return card;
}

MsgTrumpUnit makeTreasure(GameTables& tables, int id, int level, int growth) {
  const Row row = tables.getFaBaoBiaoCSVFile().getRowDataByKey(id);
  MsgTrumpUnit treasure;
  treasure.set_id(id);
  treasure.set_is_active(1);
  treasure.set_level(level);
  treasure.set_grow_up(growth);
  treasure.set_fighting(100 + 10 * (level + growth));
  MsgSkillUnit& skill = *treasure.add_skill_list();
  skill.set_id(row.whole(MKB_JNId1));
  skill.set_level(1);
  return treasure;
}

void describeStage(GameTables& tables, const Row& row, MsgSectionUnit& section) {
  constexpr int kWaves[] = {CHAPTER_CC1GuaiWu1Id, CHAPTER_CC2GuaiWu1Id, CHAPTER_CC3GuaiWu1Id};
  const int level = std::max(1, static_cast<int>(row.number(CHAPTER_ZhanChangDengJi, 1)));
  for (const int first : kWaves) {
    MsgCommTeam team;
    for (int column = first; column < first + 10; ++column) {
      const auto unit = static_cast<int>(row.number(column, 0));
      if (unit > 0) *team.add_card_list() = makeCard(tables, unit, level);
    }
    if (team.card_list_size() > 0) *section.add_monster_list() = std::move(team);
  }
  for (int column = CHAPTER_WuPin1Id; column <= CHAPTER_WuPin10Id; ++column) {
    const auto item = static_cast<int>(row.number(column, 0));
    if (item <= 0) continue;
    MsgItemUnit& drop = *section.add_item_list();
    drop.set_item_id(item);
    drop.set_item_num(1);
  }
  section.set_total_silver(100 * level);
}

}  // namespace plorx
