/*
 * Keeps a player's equipment as entries of his stored MsgAnsEquip and works out their figures from
 * the tables. addPiece appends an entry with rolled extras and hands it to remakePiece, which
 * rebuilds the main attributes first and then power, silver and next step from item id and level.
 * These figures are stored, so code that replaces an extra through rollExtra has to call
 * remakePiece afterwards. addEquipment hands the counting, adding and room functions to the rules
 * for each equipment slot.
 */
#include "devserver/families/Equipment.h"

#include "cardmaker/Growth.h"
#include "devserver/Family.h"
#include "msgequip.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

constexpr int kTopLevel = 15, kMostPieces = 2000, kNoSuchPiece = 340;

struct Main {
  int attribute, column;
};
constexpr Main kMains[] = {{ENM_ATTR_HP, EQUIP_HP},
                           {ENM_ATTR_PHY_ATK, EQUIP_WuLiGongJi},
                           {ENM_ATTR_PHY_DEF, EQUIP_WuLiFangYu},
                           {ENM_ATTR_MAG_ATK, EQUIP_FaShuGongJi},
                           {ENM_ATTR_MAG_DEF, EQUIP_FaShuFangYu}};
// Rates, in ten-thousandths.
constexpr int kExtras[] = {ENM_ATTR_HIT,          ENM_ATTR_DODGE,        ENM_ATTR_DOUBLE,
                           ENM_ATTR_ANTI_DOUBLE,  ENM_ATTR_PHY_HURT_ADD, ENM_ATTR_MAG_HURT_ADD,
                           ENM_ATTR_PHY_HURT_SUB, ENM_ATTR_MAG_HURT_SUB};

auto& piecesOf(Visit& visit) {
  return *visit.state<MsgAnsEquip>().mutable_equip_list()->mutable_equip_info();
}

int powerOf(Visit& visit, const MsgEquipUnit& piece) {
  Gains gains;
  addGainsOf(visit.tables(), piece, gains);
  int power = 0;
  for (const auto& [attribute, amount] : gains) {
    const bool fights = attribute >= ENM_ATTR_PHY_ATK && attribute <= ENM_ATTR_MAG_DEF;
    // Attack and defence count in full, the rest at a tenth. Each amount is rounded down by
    // itself, so two gains of 19 add 1 each, not 3.
    power += fights ? amount : amount / 10;
  }
  return power;
}

// Levels are the filled material columns, which must lie side by side from EQUIP_Material1: the
// first empty one ends the count.
int levelsOf(const Row& grade) {
  int levels = 0;
  while (levels < kTopLevel && !grade.text(EQUIP_Material1 + levels).empty()) ++levels;
  return levels;
}

// A tenth, or less where all levels together would pass the next grade.
int gainPerLevel(const Row& grade, const Row& next, int column) {
  const int base = grade.whole(column);
  // With base 200, next grade 260 and 5 levels, room is 60 / 6 = 10, less than the tenth of 20.
  // Level 5 then has 250, still below 260. The minimum of 1 lets small bases grow too.
  const int room = next ? (next.whole(column) - base) / (levelsOf(grade) + 1) : base;
  return std::max(1, std::min(base / 10, room));
}

int valueAt(Visit& visit, const Row& grade, int column, int level) {
  const QKCSVFile& grades = visit.tables().getEquipCSVFile();
  const Row next = grades.getRowDataByKey(grade.whole(EQUIP_NEXT_COLOR_ID));
  return grade.whole(column) + level * gainPerLevel(grade, next, column);
}

int countPieces(Visit& visit, int item) {
  return static_cast<int>(std::ranges::count(piecesOf(visit), item, &MsgEquipUnit::cfg_id));
}

int roomForPieces(Visit& visit) { return kMostPieces - piecesOf(visit).size(); }

// A worn piece is never taken.
void addPieces(Visit& visit, int item, int count) {
  constexpr int kWorn = 342;
  // A positive count is used up here and reaches the removal as 0, so nothing is removed. A
  // negative one climbs by 1 for each unworn match: from -2, two pieces go. If it is still below 0
  // at the end, too few were unworn.
  for (; count > 0; --count) addPiece(visit, item);
  removeFrom(piecesOf(visit), [&](const MsgEquipUnit& piece) {
    return piece.cfg_id() == item && !piece.is_puton() && count++ < 0;
  });
  need(count >= 0, kWorn);
}

void collectPieces(Visit& visit) {
  for (const int item : {111101, 121101, 131101, 141101, 151101, 161101}) {
    visit.give({{item, 2}, {item + 1, 1}, {item + 2, 1}});
  }
}

}  // namespace

MsgEquipUnit& addPiece(Visit& visit, int item) {
  MsgEquipUnit& piece = *piecesOf(visit).Add();
  // The counter only grows here, so the key of a removed piece does not come back.
  piece.set_key_id(++visit.number("equipment.lastKey"));
  piece.set_cfg_id(item);
  piece.set_strenth_level(0);
  piece.set_is_puton(0);
  piece.set_equip_num(1);
  piece.set_mktime(visit.now);
  // Seeded with player and key: the same piece gets the same extras. Another order of the draws
  // would change them.
  Dice dice({visit.gid(), piece.key_id()});
  for (int color = 2; color <= 5; ++color) {
    MsgEquipAttrUnit& extra = *piece.mutable_rand_equip_point_list()->add_equip_point_unit();
    extra.set_color(color);
    rollExtra(dice, extra, dice.between(1, 3));
  }
  remakePiece(visit, piece);
  return piece;
}

MsgEquipUnit* pieceOf(Visit& visit, int key) {
  return findIn(piecesOf(visit), &MsgEquipUnit::key_id, key);
}

void removePiece(Visit& visit, int key) {
  removeFrom(piecesOf(visit), [key](const MsgEquipUnit& piece) { return piece.key_id() == key; });
}

void rollExtra(Dice& dice, MsgEquipAttrUnit& extra, int grade) {
  constexpr int kPerGrade = 25;
  extra.set_type(dice.pick(kExtras));
  extra.set_value_color(grade);
  // Grade 3 starts at 75 and grade 4 at 100. The colour is left alone, so a replaced extra keeps
  // its place.
  extra.set_mainpoint(kPerGrade * grade + dice.roll(kPerGrade));
}

void remakePiece(Visit& visit, MsgEquipUnit& piece) {
  const Row row = visit.tables().getEquipCSVFile().getRowDataByKey(piece.cfg_id());
  const Row item = visit.tables().getDaoJuCSVFile().getRowDataByKey(piece.cfg_id());
  const Row next = visit.tables().getEquipCSVFile().getRowDataByKey(row.whole(EQUIP_NEXT_COLOR_ID));
  const int level = piece.strenth_level();
  const bool advances = level >= levelsOf(row);
  piece.clear_equip_point_list();
  for (const auto& [attribute, column] : kMains) {
    const int base = row.whole(column);
    if (base == 0) continue;
    MsgEquipAttrUnit& main = *piece.mutable_equip_point_list()->add_equip_point_unit();
    main.set_type(attribute);
    const int value = valueAt(visit, row, column, level);
    main.set_mainpoint(base);
    main.set_addpoint(value - base);
    // What the next step adds. On the last level that is the step to the next grade at level 0:
    // from 250 to 260 it shows 10.
    main.set_cfg_strenth_addpoint(
        (advances ? valueAt(visit, next, column, 0) : valueAt(visit, row, column, level + 1)) -
        value);
  }
  // Has to follow the loop above, because powerOf is given the piece itself and not its table row.
  const int power = powerOf(visit, piece);
  piece.set_battle_power(power);
  piece.set_element_fighting(power);
  piece.set_resolve_silver(item.whole(DAOJU_TunShiJiaGe) * (1 + level));
  piece.set_next_color_id(row.whole(EQUIP_NEXT_COLOR_ID));
  piece.set_advance_flag(advances);
}

void addEquipment(Rules& rules) {
  for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
    rules.keepType(slot, {countPieces, addPieces, kNoSuchPiece, roomForPieces});
  }
  rules.on<VeteranOwns>(collectPieces);
}

}  // namespace plorx::devserver
