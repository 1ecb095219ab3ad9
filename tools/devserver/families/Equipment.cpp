#include "devserver/families/Equipment.h"

#include "devserver/Family.h"
#include "msgequip.pb.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

constexpr int kTopLevel = 15, kMostPieces = 2000, kNoSuchPiece = 340;
constexpr int kHealth = 1;

struct Main {
  int attribute, column;
};
constexpr Main kMains[] = {{kHealth, EQUIP_HP},
                           {3, EQUIP_WuLiGongJi},
                           {4, EQUIP_WuLiFangYu},
                           {5, EQUIP_FaShuGongJi},
                           {6, EQUIP_FaShuFangYu}};

auto& piecesOf(Visit& visit) {
  return *visit.state<MsgAnsEquip>().mutable_equip_list()->mutable_equip_info();
}

int powerOf(const MsgEquipAttrUnit& attribute) {
  return (attribute.mainpoint() + attribute.addpoint()) / (attribute.type() == kHealth ? 10 : 1);
}

int countPieces(Visit& visit, int item) {
  return static_cast<int>(std::ranges::count(piecesOf(visit), item, &MsgEquipUnit::cfg_id));
}

// A worn piece is never taken.
void addPieces(Visit& visit, int item, int count) {
  constexpr int kWorn = 342;
  need(count <= kMostPieces - piecesOf(visit).size(), errorcodes::ERROR_LIST_FULL);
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
  piece.set_key_id(++visit.number("equipment.lastKey"));
  piece.set_cfg_id(item);
  piece.set_strenth_level(0);
  piece.set_is_puton(0);
  piece.set_equip_num(1);
  piece.set_mktime(visit.now);
  Dice dice({visit.gid(), piece.key_id()});
  for (int color = 2; color <= 5; ++color) {
    MsgEquipAttrUnit& extra = *piece.mutable_rand_equip_point_list()->add_equip_point_unit();
    extra.set_type(dice.pick(kMains).attribute);
    extra.set_color(color);
    extra.set_value_color(dice.between(1, 3));
    extra.set_mainpoint(color * extra.value_color() * (extra.type() == kHealth ? 30 : 3));
  }
  remakePiece(visit, piece);
  return piece;
}

MsgEquipUnit* pieceOf(Visit& visit, int key) {
  return findIn(piecesOf(visit), &MsgEquipUnit::key_id, key);
}

void remakePiece(Visit& visit, MsgEquipUnit& piece) {
  const Row row = visit.tables().getEquipCSVFile().getRowDataByKey(piece.cfg_id());
  const Row item = visit.tables().getDaoJuCSVFile().getRowDataByKey(piece.cfg_id());
  const int level = piece.strenth_level();
  int power = 0;
  piece.clear_equip_point_list();
  for (const auto& [attribute, column] : kMains) {
    const int base = row.whole(column);
    if (base == 0) continue;
    MsgEquipAttrUnit& main = *piece.mutable_equip_point_list()->add_equip_point_unit();
    main.set_type(attribute);
    main.set_mainpoint(base);
    main.set_cfg_strenth_addpoint(std::max(1, base / 10));
    main.set_addpoint(level * main.cfg_strenth_addpoint());
    power += powerOf(main);
  }
  for (const MsgEquipAttrUnit& extra : piece.rand_equip_point_list().equip_point_unit()) {
    if (extra.color() <= item.whole(DAOJU_PinZhi)) power += powerOf(extra);
  }
  piece.set_battle_power(power);
  piece.set_element_fighting(power);
  piece.set_resolve_silver(item.whole(DAOJU_TunShiJiaGe) * (1 + level));
  piece.set_next_color_id(row.whole(EQUIP_NEXT_COLOR_ID));
  piece.set_advance_flag(level >= kTopLevel || row.text(EQUIP_Material1 + level).empty());
}

void addEquipment(Rules& rules) {
  for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
    rules.keepType(slot, {countPieces, addPieces, kNoSuchPiece});
  }
  rules.on<VeteranOwns>(collectPieces);
}

}  // namespace plorx::devserver
