/*
 * Joins the table of change cards with the player's holdings from an explore answer, and works out
 * how each form looks. changeCards makes the sorted list, and changeLook gives the unit, head,
 * armature and scale from which figure builds an idling body.
 */
#include "features/explore/ChangeCards.h"

#include <algorithm>
#include <map>

#include "engine/nodes/Armature.h"
#include "msgexplore.pb.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "runtime/Texts.h"
#include "tables/columns/Modes.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

constexpr int kProtagonist = 1, kEndless = -1;

}  // namespace

ChangeLook changeLook(int changeId) {
  // A missing card falls back to the protagonist, for whom the player's own hero, if there is one,
  // supplies unit and armature. The table's scale is a percentage: 85 becomes 0.85, and a missing
  // one counts as 100.
  const int card = ChangeCard::rowOf(changeId).whole(CHANGE_cardid, kProtagonist);
  const HeroData* own = card == kProtagonist ? GameRole::getRole().zhujue.get() : nullptr;
  const int unit = own ? own->getObjectId() : card;
  const Row row = unitRow(unit);
  return {unit, own ? own->m_armatureName : row.text(KPJC_DongHuaZiYuan), row.text(KPJC_TouXiang),
          static_cast<float>(row.number(KPJC_ANI_SCALE, 100) / 100)};
}

Ref<Node> ChangeLook::figure() const {
  const Ref<Armature> body = Armature::create(armature);
  body->setName(armature);
  body->play("wait", Armature::Loop::Forever);
  body->setScale(scale);
  return body;
}

Row ChangeCard::rowOf(int changeId) {
  return GameData::getInstance().getExploreChangeCSVFile().getRowDataByKey(changeId);
}

std::string ChangeCard::usesText() const {
  if (uses == kEndless) return txt("txt_change_wuxianzhi");
  // Only free cards are reported as not obtained; a paid one that he lacks shows its count of 0.
  if (!held && free) return txt("txt_change_weihuodei");
  return std::to_string(uses) + txt("txt_change_cishu");
}

std::vector<ChangeCard> changeCards(const MsgAnsExplore& answer) {
  const MsgChangeUnit& worn = answer.change_current();
  std::map<int, int> uses;
  for (const MsgChangeUnit& unit : answer.change_unit()) uses[unit.change_id()] = unit.change_num();
  // The worn card's own entry wins over the list, and makes the card count as held even if the
  // list lacks it.
  uses[worn.change_id()] = worn.change_num();

  std::vector<ChangeCard> cards;
  const QKCSVFile& table = GameData::getInstance().getExploreChangeCSVFile();
  for (int i = 0; i < table.getRows(); ++i) {
    const Row row = *table.getRowData(i);
    const int id = row.whole(CHANGE_id);
    // Has to be read before uses[id] below, which inserts a 0 for a missing card.
    const bool held = uses.contains(id);
    cards.push_back(
        {row, id, row.whole(CHANGE_cardtype) == 0, held, id == worn.change_id(), uses[id]});
  }
  // The flags are negated because false sorts first. Among paid cards the uses are negated too, so
  // 5 uses come before 2. The id settles ties, as this sort does not keep equal elements in order.
  std::ranges::sort(cards, {}, [](const ChangeCard& card) {
    return std::tuple(!card.worn, !card.held, !card.free, card.free ? 0 : -int64_t{card.uses},
                      card.id);
  });
  return cards;
}

}  // namespace plorx
