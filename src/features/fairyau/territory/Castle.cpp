/*
 * Joins a castle's table row with its entry in the server's last list, and words the numbers that
 * go with castles and walls. Both find and all go through join, and both leave out a castle that
 * lacks either half. The result holds copies, so it does not follow later answers and has to be
 * looked up again for newer ones.
 */
#include "features/fairyau/territory/Castle.h"

#include <fmt/format.h>

#include <algorithm>

#include "msgcastle.pb.h"
#include "runtime/Texts.h"
#include "tables/columns/Fairyau.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

Castle join(const Row& row, const MsgCastleUnit& unit) {
  GameData& tables = GameData::getInstance();
  const FairyauCastleData& data = FairyauCastleData::getInstance();
  Castle castle;
  castle.id = unit.castle_id();
  castle.name = row.text(FCASTLE_CASTLE_NAME);
  castle.icon = tables.getFairyauChapterCSVFile().getRowDataByKey(castle.id).text(FCHAPTER_IMAGE);
  castle.resource_id = row.whole(FCASTLE_RESOURCE);
  castle.resource_num = row.whole(FCASTLE_RESOURCE_NUM);
  if (const Row item = tables.getDaoJuCSVFile().getRowDataByKey(castle.resource_id)) {
    castle.resourceName = item.text(DAOJU_MingZi);
    castle.resourcePicture = itemPicture(item);
  }
  const auto privilege = [&](int column) {
    const QKCSVFile& rights = tables.getFairyauCastleRightCSVFile();
    return rights.getRowDataByKey(row.whole(column)).text(FCASTLE_RIGHT_INFO);
  };
  castle.privileges = {privilege(FCASTLE_PRIVILEGE1), privilege(FCASTLE_PRIVILEGE2)};

  castle.ownered = unit.fairyau_id() != 0;
  castle.myself = data.isOwn(unit);
  castle.ownerName = unit.fairyau_name();
  castle.ownerChief = unit.nick_name();
  castle.ownerEmblem = unit.fairyau_head();
  castle.ownerMembers = unit.member_num();
  // The server's flag is the other way round: 0 means that the reward still waits.
  castle.rewardWaits = unit.is_reward() == 0;

  castle.attacked = unit.attack_fairyau_id() != 0;
  castle.myselfAttack = data.isAttackedByOwn(unit);
  castle.attackerName = unit.attack_fairyau_name();

  castle.war = unit.act_open_type();
  castle.opens = unit.act_open_time();
  castle.state = data.stateOf(unit);
  return castle;
}

const auto& listed() { return FairyauCastleData::getInstance().getMsgCastleAns().castle_list(); }

}  // namespace

std::optional<Castle> Castle::find(int id) {
  const auto unit = std::ranges::find(listed(), id, &MsgCastleUnit::castle_id);
  const Row row = rowOf(id);
  // Has to come before the join, which dereferences the entry.
  if (unit == listed().end() || !row) return std::nullopt;
  return join(row, *unit);
}

std::vector<Castle> Castle::all() {
  std::vector<Castle> castles;
  for (const MsgCastleUnit& unit : listed()) {
    if (const Row row = rowOf(unit.castle_id())) castles.push_back(join(row, unit));
  }
  // Stable, so entries with the same id would keep the server's order.
  std::ranges::stable_sort(castles, {}, &Castle::id);
  return castles;
}

Row Castle::rowOf(int id) {
  return GameData::getInstance().getFairyauCastleCSVFile().getRowDataByKey(id);
}

std::string Castle::nameOf(int id) { return rowOf(id).text(FCASTLE_CASTLE_NAME); }

std::string inTenThousands(int value, Wan form) {
  constexpr double kWan = 10000;
  const std::string unit = txt("txt_defendview_wan");
  if (form == Wan::OneDecimal) return fmt::format("{:.1f}{}", value / kWan, unit);
  // Below 10000 the number stays whole. From there on it is divided, and the format drops trailing
  // zeros: 20000 gives 2 and 12345 gives 1.2345, each followed by the unit.
  return value < kWan ? std::to_string(value) : fmt::format("{:.14g}{}", value / kWan, unit);
}

std::string percentLeft(int perMilleLost) {
  // The subtraction is done in floating point, so the tenth survives the division: 5 lost gives
  // 99.5%, and 1000 lost gives 0.0%.
  return fmt::format("{:.1f}%", (1000.0 - perMilleLost) / 10);
}

std::string wallExperience(int exp, int levelExp) {
  return inTenThousands(exp, Wan::Shortest) + "/" + inTenThousands(levelExp, Wan::Shortest);
}

}  // namespace plorx
