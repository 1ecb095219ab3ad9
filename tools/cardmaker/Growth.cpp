/*
 * Works out what a card is worth once it has grown. makeCard() supplies the base for level and
 * rank, and strengthAt() adds training, outside gains and skill levels to it. growCard() does this
 * for the present, the next level and the next rank, and fills in the values and previews.
 * makeGrownCard() settles rank, element level, skills and pieces first, because growCard() reads
 * them all.
 */
#include "cardmaker/Growth.h"

#include <algorithm>
#include <sstream>

#include "cardmaker/CardMaker.h"
#include "msgequip.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"

namespace plorx {
namespace {

constexpr int kPowerOfSkillLevel = 6;

struct MainAttribute {
  int id, trainingColumn, slotColumn, pieceColumn;
};
constexpr MainAttribute kMains[] = {
    {ENM_ATTR_HP, ELEMENT_UP_HP_LEVEL, EX_HP, EQUIP_HP},
    {ENM_ATTR_PHY_ATK, ELEMENT_UP_PHYSICAL_ATTACKS_LEVEL, EX_WG, EQUIP_WuLiGongJi},
    {ENM_ATTR_PHY_DEF, ELEMENT_UP_PHYSICAL_DEFENSE_LEVEL, EX_WF, EQUIP_WuLiFangYu},
    {ENM_ATTR_MAG_ATK, ELEMENT_UP_SPELL_ATTACKS_LEVEL, EX_FG, EQUIP_FaShuGongJi},
    {ENM_ATTR_MAG_DEF, ELEMENT_UP_MAGIC_DEFENSE_LEVEL, EX_FF, EQUIP_FaShuFangYu},
};

// A rank is worth one level in the first realm of four, two in the second, and so on.
int levelsOfRank(int rank) {
  // Rank 1 adds nothing, ranks 2 to 4 one level each and rank 5 two, so rank 5 is worth 5 levels
  // in all.
  int levels = 0;
  for (int reached = 2; reached <= rank; ++reached) levels += (reached + 3) / 4;
  return levels;
}

// Health and rates come in larger numbers than attack and defence.
int powerOf(int attribute, int amount) {
  return attribute >= ENM_ATTR_PHY_ATK && attribute <= ENM_ATTR_MAG_DEF ? amount : amount / 10;
}

struct Strength {
  Gains values;
  int power;
};

// Takes only id, element level and skills from the card, not its present attributes, so repeated
// calls do not pile up. Level 20 at rank 4 starts from a bare card of level 23.
Strength strengthAt(GameTables& tables, const MsgCardUnit& card, int level, int rank,
                    const Gains& gains) {
  const MsgCardUnit bare = makeCard(tables, card.id(), level + levelsOfRank(rank));
  Strength strength{{}, bare.fighting()};
  for (const MsgAttrUnit& value : bare.attr_list().key_value()) {
    strength.values[value.attr_key()] = value.attr_value();
  }
  const auto add = [&](int attribute, int amount) {
    strength.values[attribute] += amount;
    strength.power += powerOf(attribute, amount);
  };
  // The keys lie five apart: element level 3 reads key 11.
  const Row training = tables.get_card_element_up_conf_CSVFileCSVFile().getRowDataByKey(
      (card.element_level() - 1) * 5 + 1);
  for (const MainAttribute& main : kMains) add(main.id, training.whole(main.trainingColumn));
  for (const auto& [attribute, amount] : gains) add(attribute, amount);
  for (const MsgSkillUnit& skill : card.skill_list()) {
    strength.power += kPowerOfSkillLevel * (skill.level() - 1);
  }
  return strength;
}

// Replaces the whole list and leaves out zeros, so a preview without change is empty.
void write(const Gains& values, MsgAttrList& list) {
  list.Clear();
  for (const auto& [attribute, amount] : values) {
    if (amount == 0) continue;
    MsgAttrUnit& unit = *list.add_key_value();
    unit.set_attr_key(attribute);
    unit.set_attr_value(amount);
  }
}

}  // namespace

void addGainsOf(GameTables& tables, const MsgEquipUnit& piece, Gains& gains) {
  for (const MsgEquipAttrUnit& main : piece.equip_point_list().equip_point_unit()) {
    gains[main.type()] += main.mainpoint() + main.addpoint();
  }
  const int quality = tables.getDaoJuCSVFile().getRowDataByKey(piece.cfg_id()).whole(DAOJU_PinZhi);
  for (const MsgEquipAttrUnit& extra : piece.rand_equip_point_list().equip_point_unit()) {
    if (extra.color() <= quality) gains[extra.type()] += extra.mainpoint();
  }
  for (const MsgExStrengthUnit& slot : piece.ex_list()) {
    for (const MainAttribute& main : kMains) {
      // Adds up the rows of all levels reached: a slot of level 3 gets rows 1, 2 and 3.
      for (int level = 1; main.id == slot.type() && level <= slot.level(); ++level) {
        gains[main.id] +=
            tables.get_ex_strength_conf_CSVFile().getRowDataByKey(level).whole(main.slotColumn);
      }
    }
  }
}

// The old attributes are thrown away, so gains must hold everything from outside the card on each
// call.
void growCard(GameTables& tables, MsgCardUnit& card, const Gains& gains) {
  const int level = card.level(), rank = card.stage();
  Strength now = strengthAt(tables, card, level, rank, gains);
  write(now.values, *card.mutable_attr_list());
  card.set_fighting(now.power);
  card.set_level_exp(
      tables.getJingYanBiaoCSVFile().getRowDataByKey(level).whole(JYB_ShengJiJingYan));
  card.set_next_level_fighting(strengthAt(tables, card, level + 1, rank, gains).power);

  // At the last rank this stays the same, and the preview shows no difference.
  const int nextRank = std::min(rank + 1, tables.getJueSeXianJieCSVFile().getRows());
  Strength next = strengthAt(tables, card, level, nextRank, gains);
  card.set_next_stage_fighting(next.power);
  write(next.values, *card.mutable_next_total_attr_list());
  // Turns totals into differences, so the totals have to be written before.
  for (auto& [attribute, amount] : next.values) amount -= now.values[attribute];
  write(next.values, *card.mutable_next_attr_list());
}

// Climbs until the next grade is missing or wants a higher level: with grades for 10, 20 and 30,
// level 25 ends at the one for 20.
int pieceOfLevel(GameTables& tables, int piece, int level) {
  const Row grade = tables.getEquipCSVFile().getRowDataByKey(piece);
  const Row next = tables.getDaoJuCSVFile().getRowDataByKey(grade.whole(EQUIP_NEXT_COLOR_ID));
  const bool reached = next && next.whole(DAOJU_XuQiuDengJi) <= level;
  return reached ? pieceOfLevel(tables, next.whole(DAOJU_Id), level) : piece;
}

MsgCardUnit makeGrownCard(GameTables& tables, int unit, int level) {
  constexpr int kFirstPieces = 5, kFirstSkills = 9, kFirstRank = 10;
  MsgCardUnit card = makeCard(tables, unit, level);
  card.set_stage(level < kFirstRank ? 1 : level / 5);
  const Row lastRank = tables.getJueSeXianJieCSVFile().getRowDataByKey(card.stage() - 1);
  card.set_element_level(lastRank.whole(JSXJ_WuXingXuQiu, 1));
  const double lags[] = {0, 0, *tables.getCardSkill3LvlLimit(), *tables.getCardSkill4LvlLimit()};
  // At level 30 a skill without lag gets 20, and one that lags by 15 gets 10. Below level 9 they
  // all stay at 1.
  for (int slot = 0; slot < std::min(4, card.skill_list_size() - 1); ++slot) {
    const int reach = level < kFirstSkills ? 0 : level - static_cast<int>(lags[slot]);
    card.mutable_skill_list(slot)->set_level(std::max(1, reach * 2 / 3));
  }

  Gains gains;
  std::istringstream pieces(
      tables.getKapaiJiChuCSVFile().getRowDataByKey(unit).text(KPJC_DEFAULT_EQUIP_ID));
  int found = level;  // the pieces of a new grade are found one after the other
  for (std::string id; level >= kFirstPieces && std::getline(pieces, id, ',');) {
    // At level 20 the first piece is looked up for level 20, the second for 19, and so on.
    const Row piece =
        tables.getEquipCSVFile().getRowDataByKey(pieceOfLevel(tables, std::stoi(id), found--));
    for (const MainAttribute& main : kMains) {
      gains[main.id] += piece.whole(main.pieceColumn);
    }
  }
  growCard(tables, card, gains);
  return card;
}

// Level 30 gives a treasure of level 15 with growth 10.
MsgTrumpUnit makeGrownTreasure(GameTables& tables, int id, int level) {
  MsgTrumpUnit treasure = makeTreasure(tables, id, std::max(1, level / 2), level / 3);
  treasure.set_is_fight(1);
  return treasure;
}

}  // namespace plorx
