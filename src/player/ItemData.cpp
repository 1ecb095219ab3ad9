/*
 * Keeps the bag and the equipment in step with the server: requests go out through sendKnapsack
 * and sendEquip, and setAnsKnapsack and setAnsEquip work the answers into the lists. In both, the
 * opt decides whether a list is loaded afresh, merged record by record or passed over. Bag items
 * are found by item id and equipment by unique key. The two meet when equipment is devoured or
 * decomposed, since that answer can also change the count of materials in the bag.
 */
#include "player/ItemData.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "net/MsgType.h"
#include "player/EquipDataUnit.h"
#include "player/ItemTypes.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "tables/Rows.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

int elementOf(int item_id) {
  const Row item = itemRow(item_id);
  return item.whole(DAOJU_WuXing);
}

// The caller chooses the key: mergeItem passes the item id, while gifts pass the equip_key of
// their unit.
Ref<ItemDataUnit> makeItem(const MsgExtendItemUnit& unit, int key) {
  const Ref<ItemDataUnit> item = make<ItemDataUnit>();
  item->item_id = unit.item_info().item_id();
  item->item_num = unit.item_info().item_num();
  item->item_type = unit.item_info().item_type();
  item->item_key = key;
  item->item_element = elementOf(item->item_id);
  item->update_time = unit.update_time();
  return item;
}

auto hasKey(int key) {
  return [key](const auto& item) { return item->item_key == key; };
}

bool givesStamina(const MsgReqKnapsack& message) {
  return message.opt() == ItemData::BAG_USE && (message.item_type() == ITEM_TYPE_VITALITY_SOLID ||
                                                message.item_type() == ITEM_TYPE_VITALITY);
}

MsgReqEquip dealOf(ItemData::EquipOpt opt, std::span<const ItemData::Surplus> things) {
  using Surplus = ItemData::Surplus;
  MsgReqEquip message = roleRequest<MsgReqEquip>(opt);
  for (const Surplus& thing : things) {
    // Entries with nothing chosen are left out, so the message may end up with no units at all.
    if (thing.count == 0) continue;
    MsgEquipDealUnit& unit = *message.add_equip_deal_list();
    // A piece and a material may have the same number as id, so the kind alone decides which field
    // carries it.
    if (thing.kind == Surplus::PIECE) {
      unit.set_key_id(thing.id);
    } else {
      unit.set_cfg_id(thing.id);
    }
    unit.set_number(thing.count);
  }
  return message;
}

}  // namespace

ItemData& ItemData::getInstance() { return ScriptMgr::current().get<ItemData>(); }

// --- bag ---

void ItemData::sendKnapsack(const MsgReqKnapsack& message, const Reply& reply) {
  std::vector<Condition> alsoWaitFor;
  if (givesStamina(message)) alsoWaitFor = {{msgType_Notify}};
  request(msgType_Napsack, message, reply, std::move(alsoWaitFor));
}

void ItemData::spend(BagOpt opt, const ItemDataUnit& item, int count, const Reply& reply,
                     int choice) {
  MsgReqKnapsack message = roleRequest<MsgReqKnapsack>(opt);
  message.set_item_id(item.item_id);
  message.set_item_type(item.item_type);
  message.set_item_num(count);
  // With the default choice of 0 the field stays unset.
  if (choice > 0) message.set_obj_id(choice);
  sendKnapsack(message, reply);
}

void ItemData::setAnsKnapsack(const MsgAnsKnapsack& answer) {
  // An answer that names no opt is treated by the remembered one in the gift and item steps below.
  // The tests for BAG_FULL and for the event look at this answer's own opt instead.
  if (answer.has_opt()) m_knapsackOpt = answer.opt();
  if (answer.opt() == BAG_FULL) tell("txt_bag_desc_1");
  if (answer.with_new_item() == 1) is_consume_tips = true;
  if (m_knapsackOpt == BAG_USE && !answer.gift_item().empty()) {
    // A new gift takes the place of the last one, even if that has not been shown yet.
    m_pGiftArr.clear();
    for (const MsgExtendItemUnit& gift : answer.gift_item()) {
      m_pGiftArr.push_back(makeItem(gift, gift.item_info().equip_key()));
    }
  }
  if (!answer.item_list().empty()) {
    const bool load = m_knapsackOpt == BAG_LOAD;
    if (load) {
      m_pPropArr.clear();
      // The runes' counts start again from 0, and mergeItem then sets those that the list names.
      // Without this a rune that is missing from the list would keep its old count.
      for (const Ref<Rune>& rune : GameData::getInstance().runes()) rune->o_num = 0;
    }
    // Lists that come with any other opt do not touch the bag.
    if (load || m_knapsackOpt == BAG_CHANGED || m_knapsackOpt == BAG_SELL ||
        m_knapsackOpt == BAG_USE) {
      for (const MsgExtendItemUnit& unit : answer.item_list()) mergeItem(unit);
    }
  }
  // Sent after the merge, so that listeners already read the new counts.
  if (answer.opt() == BAG_CHANGED) Director::get().events().dispatch(kBagChangedEvent);
}

void ItemData::mergeItem(const MsgExtendItemUnit& unit) {
  const MsgItemUnit& info = unit.item_info();
  if (ItemDataUnit* held = getItemByItemId(info.item_id())) {
    // Type and time are written before the count, because setItemCount drops the record when the
    // count is 0 and held must not be used after that.
    held->item_type = info.item_type();
    held->update_time = unit.update_time();
    // The unit carries the new total, not a difference: with 5 held and 3 in the unit, 3 remain.
    setItemCount(info.item_id(), info.item_num());
  } else if (info.item_num() > 0) {
    m_pPropArr.push_back(makeItem(unit, info.item_id()));
  }
  // This also runs for a count of 0, so that using up the last one reaches the game data too.
  GameData::getInstance().reSetOfuda(info.item_id(), info.item_type(), info.item_num());
}

void ItemData::setItemCount(int item_id, int count) {
  ItemDataUnit* held = getItemByItemId(item_id);
  if (!held) return;
  held->item_num = count;
  // A record goes with its last item. That is why finding one in the bag is enough for
  // isExistPropInBag, which does not look at the count.
  if (count == 0) std::erase_if(m_pPropArr, [held](const auto& item) { return item == held; });
}

ItemDataUnit* ItemData::getItemByItemId(int item_id) const {
  const auto found = std::ranges::find(m_pPropArr, item_id,
                                       [](const Ref<ItemDataUnit>& item) { return item->item_id; });
  return found == m_pPropArr.end() ? nullptr : found->get();
}

bool ItemData::isExistPropInBag() const {
  constexpr int kStaminaFoods[] = {22007, 22008, 22009};
  return std::ranges::any_of(kStaminaFoods, [this](int food) { return getItemByItemId(food); });
}

// --- equipment ---

void ItemData::sendEquip(const MsgReqEquip& message, const Reply& reply) {
  request(msgType_Equip, message, reply);
}

void ItemData::decompose(std::span<const Surplus> things, const Reply& reply) {
  sendEquip(dealOf(EQUIP_DECOMPOSE, things), reply);
}

void ItemData::swallow(std::span<const Surplus> pieces, const Reply& reply) {
  sendEquip(dealOf(EQUIP_DEVOUR, pieces), reply);
}

void ItemData::setAnsEquip(const MsgAnsEquip& answer) {
  if (answer.has_opt()) m_equipOpt = answer.opt();
  if (answer.has_max_strength_level()) max_strength_level = answer.max_strength_level();
  if (answer.with_new_equip() == 1) is_equip_tips = true;
  // For these two opts the equipment list of the answer is passed over and only the deal results
  // count.
  const bool settles = m_equipOpt == EQUIP_DEVOUR || m_equipOpt == EQUIP_DECOMPOSE;
  if (!settles && !answer.equip_list().equip_info().empty()) {
    if (m_equipOpt == EQUIP_LOAD) {
      m_pEquipArr.clear();
      for (const MsgEquipUnit& unit : answer.equip_list().equip_info()) {
        m_pEquipArr.push_back(make<EquipDataUnit>(unit));
      }
    } else if ((m_equipOpt >= EQUIP_CHANGED && m_equipOpt <= EQUIP_COMPOUND) ||
               m_equipOpt == EQUIP_EXTRA || m_equipOpt == EQUIP_EXTRA_KIND) {
      for (const MsgEquipUnit& unit : answer.equip_list().equip_info()) mergeEquipment(unit);
    }
  }
  if (!settles) return;
  for (const MsgEquipDealUnit& result : answer.equip_deal_result()) {
    // A result with a key removes the whole piece and its number is not read. Otherwise the number
    // is what is left of the material, and 0 removes it from the bag.
    if (result.key_id() > 0) {
      removeEquipment(result.key_id());
    } else if (result.cfg_id() > 0) {
      setItemCount(result.cfg_id(), result.number());
    }
  }
}

// A changed piece moves to the end of the list.
void ItemData::mergeEquipment(const MsgEquipUnit& unit) {
  const bool held = getEquipByEquipKey(unit.key_id()) != nullptr;
  // A key that is not held, with a number of 0 or less, adds nothing.
  if (!held && unit.equip_num() <= 0) return;
  removeEquipment(unit.key_id());
  // The piece becomes a new record. A pointer taken earlier from getEquipByEquipKey does not show
  // the change, so look the key up again after an answer.
  m_pEquipArr.push_back(make<EquipDataUnit>(unit));
}

void ItemData::removeEquipment(int key) { std::erase_if(m_pEquipArr, hasKey(key)); }

EquipDataUnit* ItemData::getEquipByEquipKey(int key) const {
  const auto found = std::ranges::find_if(m_pEquipArr, hasKey(key));
  return found == m_pEquipArr.end() ? nullptr : found->get();
}

ItemData::Equipment ItemData::getEquipArr(int slot) const {
  // The list is new, but its entries are the same records that the player's equipment holds.
  Equipment pieces;
  std::ranges::copy_if(m_pEquipArr, std::back_inserter(pieces),
                       [slot](const auto& piece) { return piece->item_type == slot; });
  return pieces;
}

}  // namespace plorx
