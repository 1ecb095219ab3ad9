/*
 * Turns the server's treasure answers into rows of the owned table, then builds the list of
 * MagicKeyData objects from that table. The table is the source and the list is derived: setAnsMsg
 * writes row by row through savaTrump and calls loadMagicKeyData once at the end. Each such
 * rebuild replaces the objects, so a pointer from the two lookups should not be kept across an
 * answer.
 */
#include "player/TreasureData.h"

#include <algorithm>

#include "msgcomm.pb.h"
#include "msgtrump.pb.h"
#include "player/AttributeCells.h"
#include "records/MagicKeyData.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Stores.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Two runs of columns side by side, filled from a list of pairs. Behind its end the old values
// stay.
template <class List, class First, class Second>
void writePairs(QKCSVFile& table, int row, int firsts, int seconds, int columns, const List& list,
                First first, Second second) {
  // The shorter of the two bounds counts, so entries beyond the columns are dropped.
  for (int i = 0; i < std::min(columns, list.size()); ++i) {
    table.setData(row, firsts + i, int64_t{(list[i].*first)()});
    table.setData(row, seconds + i, int64_t{(list[i].*second)()});
  }
}

// The list keeps ownership of what this returns.
template <class Accepts>
MagicKeyData* find(const TreasureData::Treasures& treasures, Accepts accepts) {
  const auto found = std::ranges::find_if(treasures, accepts);
  return found == treasures.end() ? nullptr : found->get();
}

}  // namespace

TreasureData& TreasureData::getInstance() { return ScriptMgr::current().get<TreasureData>(); }

void TreasureData::setAnsMsg(const MsgAnsTrump& answer) {
  GameData& data = GameData::getInstance();
  QKCSVFile& owned = data.getFaBaoBaoCSVFile();
  // Only a load empties the table. Any other answer updates the rows it names and leaves the rest.
  if (answer.opt() == LOAD) owned.clear();
  if (answer.opt() < LOAD || answer.opt() > GROW_WITH_GOLD || !answer.has_trump_info()) return;
  for (const MsgTrumpUnit& treasure : answer.trump_info().trump_list()) {
    // Ids that the treasure table does not know get no row, so each row written here has its
    // rules.
    if (data.getFaBaoBiaoCSVFile().getRowDataByKey(treasure.id())) savaTrump(owned, treasure);
  }
  loadMagicKeyData();
}

void TreasureData::savaTrump(QKCSVFile& owned, const MsgTrumpUnit& treasure) {
  int row = owned.findColsData(FBB_BaoId, treasure.id());
  // The count before the addition is the new row's index: with rows 0 to 4, the new one is 5.
  if (row < 0) row = owned.getRows(), owned.addRow();
  const auto set = [&](int column, int64_t value) { owned.setData(row, column, value); };
  set(FBB_BaoId, treasure.id());
  set(FBB_FaBaoId, treasure.id());
  set(FBB_DengJi, treasure.level());
  set(FBB_JiHuoZhuangTai, treasure.is_active());
  set(FBB_IS_FIGHT, treasure.is_fight());
  set(FBB_DangQianChengZhang, treasure.grow_up());
  set(FBB_SuiPianShuLiang, treasure.fragment());
  set(FBB_ZhanDouLi, treasure.fighting());
  // Zeroed first because writePairs does not touch columns behind the list's end. A slot missing
  // from this answer would otherwise keep its former skill and level.
  for (int i = 0; i < kTreasureSkills; ++i) set(FBB_JN_Id_1 + i, 0), set(FBB_JN_1_DengJi + i, 0);
  writePairs(owned, row, FBB_JN_Id_1, FBB_JN_1_DengJi, kTreasureSkills, treasure.skill_list(),
             &MsgSkillUnit::id, &MsgSkillUnit::level);
  writePairs(owned, row, FBB_attr_JN_Id_1, FBB_attr_JN_1_DengJi, kTreasureSkills,
             treasure.attr_skill_list(), &MsgSkillUnit::id, &MsgSkillUnit::level);
  writePairs(owned, row, FBB_attr_Id_1, FBB_attr_1_Value, kAttributeColumns,
             treasure.attr_list().key_value(), &MsgAttrUnit::attr_key, &MsgAttrUnit::attr_value);
  writeAttributes(owned, row, FBB_ATTR_HP, treasure.attr_list());
  // The next level's attributes mean nothing without the present ones.
  writeAttributes(owned, row, FBB_NEXT_ATTR_HP,
                  treasure.has_attr_list() ? treasure.next_attr_list() : treasure.attr_list());
}

void TreasureData::loadMagicKeyData() {
  GameData& data = GameData::getInstance();
  const QKCSVFile& owned = data.getFaBaoBaoCSVFile();
  arrMagicKey.clear();
  for (int row = 0; row < owned.getRows(); ++row) {
    arrMagicKey.push_back(make<MagicKeyData>(cellWhole(owned.getData(row, FBB_FaBaoId))));
  }
  // A treasure already chosen stays chosen. Otherwise the first activated one is taken, and with
  // none activated the choice stays open until a later answer.
  if (data.curMagicKeyId > 0) return;
  if (const MagicKeyData* first = getDefaultMagicKeyId()) data.curMagicKeyId = first->getObjectId();
}

MagicKeyData* TreasureData::getDefaultMagicKeyId() const {
  return find(arrMagicKey, [](const Ref<MagicKeyData>& treasure) { return treasure->isActivate; });
}

MagicKeyData* TreasureData::getMagicKeyById(int id) const {
  return find(arrMagicKey,
              [id](const Ref<MagicKeyData>& treasure) { return treasure->getObjectId() == id; });
}

}  // namespace plorx
