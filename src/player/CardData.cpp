/*
 * Applies card answers to the card table and keeps beside it friends' cards, absorbed power and
 * which cards have a skill to raise. setAnsMsg is the entry: a load replaces the table, a changing
 * operation updates single rows, and both write through saveCard2CSV. CardDataManager is told once
 * the rows are written, and kCardsChangedEvent follows, so its listeners can read the new data.
 */
#include "player/CardData.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "msgcard.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/AttributeCells.h"
#include "player/CardDataManager.h"
#include "player/RoleRequest.h"
#include "records/HeroData.h"
#include "runtime/Log.h"
#include "runtime/Profiler.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Stores.h"
#include "tables/GameData.h"
#include "tables/Rows.h"

namespace plorx {
namespace {

// A card answer changes the cards under these operations; others carry friends' cards or no cards.
bool changesCards(int opt) {
  // Depends on the numbers of the operations: one added outside both ranges would have its card
  // list left unsaved.
  return (opt >= 2 && opt <= 10) || (opt >= CardData::ACTIVATE && opt <= CardData::REBIRTH);
}

}  // namespace

CardData::CardData() : m_aid_card_info(std::make_unique<MsgAidCardInfo>()) {}
CardData::~CardData() = default;

CardData& CardData::getInstance() { return ScriptMgr::current().get<CardData>(); }

void CardData::reqCardOpt(Opt opt, const CardTarget& target, const Reply& reply) {
  MsgReqCard message = roleRequest<MsgReqCard>(opt);
  message.set_card_id(target.card_id);
  message.set_item_id(target.item_id);
  message.set_skill_id(target.skill_id);
  message.set_position(target.position);
  message.set_equip_key(target.equip_key);
  sendReq(message, reply);
}

void CardData::sendReq(const MsgReqCard& message, const Reply& reply) {
  // The reply also waits for these families, because the operation changes more than the card.
  // PUT_ON, say, is complete once the equipment answer has come as well.
  std::vector<Condition> alsoWaitFor;
  switch (message.opt()) {
    case LEVEL_UP:
      alsoWaitFor = {{msgType_Napsack}};
      break;
    case EQUIP_ALL:
    case UNEQUIP_ALL:
    case PUT_ON:
    case TAKE_OFF:
      alsoWaitFor = {{msgType_Equip}};
      break;
    case SKILL_UP:
      alsoWaitFor = {{msgType_Notify}};
      break;
    default:
      break;
  }
  request(msgType_Card, message, reply, std::move(alsoWaitFor));
}

const MsgAnsCard& CardData::getAnsMsg() const {
  return QKMessage::sharedMessage().answer<MsgAnsCard>(msgType_Card);
}

bool CardData::canUpdateSkill(int cardId) const {
  const auto found = m_canUpdateSkill.find(cardId);
  return found != m_canUpdateSkill.end() && found->second;
}

int CardData::absorbedPower(int cardId) const {
  const auto found = m_absorbedPower.find(cardId);
  return found == m_absorbedPower.end() ? 0 : found->second;
}

void CardData::setAnsMsg(MsgAnsCard& answer) {
  // Without an opt the answer counts as the last operation's when cards are saved, but the checks
  // on answer.opt() below see the field's default.
  if (answer.has_opt()) m_opt = answer.opt();
  if (answer.card_list_size() > 0) {
    if (m_opt == LOAD) {
      Profiler::getInstance().script_profiler_func("save all cards", [&] { saveAll(answer); });
    }
    if (changesCards(m_opt)) saveChanges(answer);
    // Also sent when the list was not saved, as for operations outside both cases above.
    Director::get().events().dispatch(kCardsChangedEvent);
  }
  if (answer.opt() == FRIENDS_AID) {
    friendCardList.clear();
    for (const MsgAidCardUnit& aid : answer.aid_card_list()) {
      friendCardList[aid.role_name()].assign(aid.card_list().begin(), aid.card_list().end());
    }
  }
  if (answer.has_aid_card_info()) *m_aid_card_info = answer.aid_card_info();
  if (answer.has_mutex_card_info()) GameRole::getRole().setMutexCardInfo(answer.mutex_card_info());
  if (answer.opt() == ABSORB) {
    // Passes a pointer to the caller's answer: listeners must read it as const MsgAnsCard* and not
    // keep it.
    Director::get().events().dispatch(kCardAbsorbEvent, static_cast<const MsgAnsCard*>(&answer));
  }
}

void CardData::saveAll(const MsgAnsCard& answer) {
  QKCSVFile& table = GameData::getInstance().getKapaiBaoCSVFile();
  // Emptied first, so that a card missing from the answer does not survive the load.
  table.clear();
  for (const MsgCardUnit& card : answer.card_list()) {
    saveCard2CSV(table, card, GameRole::getRole().nickName);
  }
  CardDataManager::sharedManager().resetMyTeamArray();
}

void CardData::saveChanges(const MsgAnsCard& answer) {
  QKCSVFile& table = GameData::getInstance().getKapaiBaoCSVFile();
  for (const MsgCardUnit& card : answer.card_list()) {
    saveCard2CSV(table, card, GameRole::getRole().nickName);
    // Must follow saveCard2CSV, which erases the entry when the card's sorb list holds no
    // material.
    if (answer.opt() == ABSORB) m_absorbedPower[card.id()] = answer.temp_fighting();
    CardDataManager::sharedManager().refreshCard(card.id());
    Director::get().events().dispatch(kCheckGuideEvent);
  }
}

void CardData::saveCard2CSV(QKCSVFile& table, const MsgCardUnit& unit,
                            const std::string& playername) {
  int row = table.findColsData(KPB_Id, unit.id());
  if (row < 0) {
    // A card without a unit row is logged and skipped before a row is added, so no empty row
    // remains.
    if (!unitRow(unit.id())) {
      cclog("unknown card", unit.id());
      return;
    }
    // With five rows the new index is 5, read before addRow raises the count.
    row = table.getRows();
    table.addRow();
  }
  const auto set = [&](int column, int64_t value) { table.setData(row, column, value); };
  set(KPB_Id, unit.id());
  set(KPB_Status, unit.status());
  set(KPB_KaPaiShiFouHuoDe, unit.status());
  set(KPB_YuanShenSuiPianNum, unit.soul());
  set(KPB_Fighting, unit.fighting());
  set(KPB_Stage_Fight, unit.next_stage_fighting());
  set(KPB_Level_Fight, unit.next_level_fighting());
  set(KPB_DengJi, unit.level());
  set(KPB_DangQianJingYan, unit.exp());
  set(KPB_XianJieDengJi, unit.stage());
  set(KPB_Level_Exp, unit.level_exp());
  set(KPB_Gid, unit.role_gid());
  set(KPB_SUMMONER_ID, unit.summoner_id());
  table.setData(row, KPB_OwnerName, std::string_view(playername));
  set(KPB_ELEMENT_LV, unit.element_level());
  set(KPB_ELEMENT_SUB_LV, unit.element_sub_level());
  set(KPB_LUCKY_VALUE, unit.lucky_value());
  set(KPB_LUCKY_LIMIT, unit.lucky_limit());
  // Its next rank uses up what it has absorbed.
  const auto absorbed = [](int material) { return material != 0; };
  // An empty list counts as used up as well. {0, 12, 0, 0} keeps the power, {0, 0, 0, 0} drops it.
  if (std::ranges::none_of(unit.sorb_list(), absorbed)) m_absorbedPower.erase(unit.id());
  for (int i = 0; i < 4; ++i) {
    if (i < unit.sorb_list_size()) {
      set(KPB_SORT1 + i, unit.sorb_list(i));
    } else {
      // Clears the cell instead of writing 0, so a slot that the card lacks differs from one that
      // holds no material.
      table.setData(row, KPB_SORT1 + i, std::monostate());
    }
  }
  for (int i = 0; i < HeroData::kSkills; ++i) {
    // Rows are reused, so slots beyond the list are set to 0 to remove what an earlier answer
    // left.
    const bool has = i < unit.skill_list_size();
    set(KPB_JNPGId + i, has ? unit.skill_list(i).id() : 0);
    set(KPB_JNPGDengJi + i, has ? unit.skill_list(i).level() : 0);
  }
  for (int i = 0; i < HeroData::kEquipmentSlots; ++i) {
    set(KPB_ZhuangBei1 + i, i < unit.equip_list_size() ? unit.equip_list(i) : 0);
  }
  writeAttributes(table, row, KPB_ATTR_HP, unit.attr_list());
  writeAttributes(table, row, KPB_ATTR_XIANJIE_HP, unit.next_attr_list());
  writeAttributes(table, row, KPB_NEXT_XIANJIE_HP, unit.next_total_attr_list());
  // One skill with up_flag 1 is enough. A card without skills gets false, which replaces an
  // earlier true.
  m_canUpdateSkill[unit.id()] = std::ranges::any_of(
      unit.skill_list(), [](const MsgSkillUnit& skill) { return skill.up_flag() == 1; });
}

}  // namespace plorx
