/*
 * Raises, rerolls, takes apart and extends the player's pieces of equipment on request. A handler
 * finds the piece by its key, checks the request, takes the price, changes the stored piece in
 * place and ends in tell, which remakes the piece and copies it into the answer. Refining takes
 * two requests: refine leaves an offer on the piece and adopt puts it in place of the extra
 * attributes. Both count up one shared number, by which the server knows whether the client has
 * seen the latest attributes. The veteran's swords are made with the same helpers.
 */
#include <bit>

#include "devserver/families/Equipment.h"
#include "devserver/Family.h"
#include "msgequip.pb.h"
#include "player/EquipDataUnit.h"
#include "tables/Attributes.h"
#include "tables/columns/Equipment.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

using errorcodes::ERROR_PARAM_VALUE_INVALID;

// The values are matched against the request's opt, so kRefine is 4, kAdopt 5 and kActivateSlot
// 12. A name put in between would shift those after it.
enum Opt {
  kLoad = 1,
  kStrengthen = 3,
  kRefine,
  kAdopt,
  kSwallow = 9,
  kDecompose,
  kFeedSlot,
  kActivateSlot,
};
// kAtTopLevel refuses a slot at its level limit, kAtTop a piece that has no next grade.
constexpr int kOfNoUse = 333, kNoSuchPiece = 340, kWorn = 342, kAtTopLevel = 343, kAtTop = 344;
constexpr int kRefineKinds = 4, kSlots = 2;

// The reference leads into the player's own data: handlers change the piece through it and write
// nothing back.
MsgEquipUnit& heldPiece(Visit& visit, int key) {
  MsgEquipUnit* piece = pieceOf(visit, key);
  need(piece, kNoSuchPiece);
  return *piece;
}

// Looked up anew on each call, because an advance gives the piece another cfg_id. The same id is
// also its key in the item table.
Row gradeOf(Visit& visit, const MsgEquipUnit& piece) {
  return visit.tables().getEquipCSVFile().getRowDataByKey(piece.cfg_id());
}

Row itemRow(Visit& visit, int item) {
  return visit.tables().getDaoJuCSVFile().getRowDataByKey(item);
}

// The order of the cell is kept; refinePrice picks a price by its place.
Items costsIn(const Row& row, int column) {
  Items costs;
  for (const auto& [item, count] : parseCosts(row.text(column))) costs.push_back({item, count});
  return costs;
}

void tell(Visit& visit, MsgEquipUnit& piece, MsgAnsEquip& answer) {
  remakePiece(visit, piece);
  *answer.mutable_equip_list()->add_equip_info() = piece;
}

// --- levels and grades ---

void raiseLevels(Visit& visit, MsgEquipUnit& piece, int most) {
  // The flag is read again after each remakePiece, so a piece that becomes ready to advance stops
  // there, even with rounds left.
  for (int done = 0; done < most && !piece.advance_flag(); ++done) {
    // The materials stand in consecutive columns by current level: level 0 reads EQUIP_Material1,
    // level 4 the fourth column after it.
    const Items costs = costsIn(gradeOf(visit, piece), EQUIP_Material1 + piece.strenth_level());
    const auto isShort = [&](const ItemCount& cost) { return visit.amount(cost.id) < cost.count; };
    // Only later rounds end quietly on a shortage and keep the levels gained. In the first one the
    // shortage is left to visit.take.
    if (done > 0 && std::ranges::any_of(costs, isShort)) return;
    visit.take(costs);
    piece.set_strenth_level(piece.strenth_level() + 1);
    remakePiece(visit, piece);
    visit.did(deed::pieceStrengthened);
  }
}

void strengthen(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  MsgEquipUnit& piece = heldPiece(visit, request.equip_id());
  if (piece.advance_flag()) {
    need(piece.next_color_id() != 0, kAtTop);
    // The price belongs to the old grade, so it must be read before cfg_id changes.
    visit.take(costsIn(gradeOf(visit, piece), EQUIP_MaterialAdv));
    piece.set_cfg_id(piece.next_color_id());
    piece.set_strenth_level(0);
  } else {
    // A sub_opt of 0 still asks for one level; 5 asks for up to five.
    raiseLevels(visit, piece, std::max(request.sub_opt(), 1));
  }
  tell(visit, piece, answer);
}

// --- refining ---

ItemCount refinePrice(Visit& visit, const MsgEquipUnit& piece, int kind, size_t locks) {
  const Row item = itemRow(visit, piece.cfg_id());
  for (const Row& rule : rowsOf(visit.tables().getEquipJiLianConsumeCSVFile())) {
    if (rule.whole(0) != item.whole(DAOJU_PinZhi) ||
        rule.whole(1) != item.whole(DAOJU_XuQiuDengJi)) {
      continue;
    }
    // Kind 1 reads the first price column, kind 3 the one two further on.
    const Items prices = costsIn(rule, EQUIP_JILIAN_CONSUME_1 + kind - 1);
    // The cell lists one price for each number of locks, from none upwards: two locks take the
    // third entry. A cell that is too short leads on to the next row, and in the end to the
    // refusal.
    if (locks < prices.size()) return prices[locks];
  }
  refuse(errorcodes::ERROR_FIND_CFG_NULL);
}

// The dearer the kind, the better the least grade of what is rolled.
void rollOffer(Visit& visit, MsgEquipUnit& piece, int kind, unsigned locks) {
  *piece.mutable_up_equip_point_list() = piece.rand_equip_point_list();
  // One roll seeds the dice for the whole offer, however many extras are rolled.
  Dice dice({visit.roll(1 << 30)});
  for (MsgEquipAttrUnit& extra : *piece.mutable_up_equip_point_list()->mutable_equip_point_unit()) {
    // The lowest bit stands for the first extra: a mask of 5 keeps the first and third as copied
    // above. Kind 1 rolls with the bounds 1 and 3, kind 4 with 4 and 5.
    if (!(locks & 1)) rollExtra(dice, extra, dice.between(kind, std::min(kind + 2, 5)));
    locks >>= 1;
  }
}

// The extra attributes are locked by their place, and what is adopted is the last offer.
constexpr const char* kRefinings = "forge.refinings";

void load(Visit& visit, const MsgReqEquip&, MsgAnsEquip& answer) {
  answer = visit.state<MsgAnsEquip>();
  // From here on the client knows the current places, so it may lock by them or adopt.
  visit.showed(kRefinings, {visit.number(kRefinings)});
}

void refine(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  MsgEquipUnit& piece = heldPiece(visit, request.equip_id());
  const int kind = request.sub_opt();
  // Three extras give 7, so masks 0 to 6 pass and at least one extra stays open to the roll.
  // Without extras this is 0, no mask passes and the piece is refused.
  const int allLocked = (1 << piece.rand_equip_point_list().equip_point_unit_size()) - 1;
  need(kind >= 1 && kind <= kRefineKinds, ERROR_PARAM_VALUE_INVALID);
  need(request.lock_mask() >= 0 && request.lock_mask() < allLocked, ERROR_PARAM_VALUE_INVALID);
  const auto locks = static_cast<unsigned>(request.lock_mask());
  // Without locks nothing depends on what the client last saw, so the check is left out.
  if (locks != 0) visit.needShown(kRefinings, {visit.number(kRefinings)});
  visit.take({refinePrice(visit, piece, kind, static_cast<size_t>(std::popcount(locks)))});
  rollOffer(visit, piece, kind, locks);
  // The new number makes any earlier showing stale, and this answer counts as the showing of the
  // new offer.
  visit.showed(kRefinings, {++visit.number(kRefinings)});
  visit.did(deed::pieceRefined);
  tell(visit, piece, answer);
}

void adopt(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  MsgEquipUnit& piece = heldPiece(visit, request.equip_id());
  need(piece.has_up_equip_point_list(), ERROR_PARAM_VALUE_INVALID);
  visit.needShown(kRefinings, {visit.number(kRefinings)});
  *piece.mutable_rand_equip_point_list() = piece.up_equip_point_list();
  // Without this the same offer could be adopted again.
  piece.clear_up_equip_point_list();
  visit.showed(kRefinings, {++visit.number(kRefinings)});
  tell(visit, piece, answer);
}

// --- swallowing and decomposing ---

void takeApart(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  const bool swallows = request.opt() == kSwallow;
  for (const MsgEquipDealUnit& deal : request.equip_deal_list()) {
    MsgEquipDealUnit& result = *answer.add_equip_deal_result();
    if (deal.key_id() > 0) {
      // A copy, not a reference: the piece is read further after removePiece has taken it out of
      // the player's data.
      const MsgEquipUnit piece = heldPiece(visit, deal.key_id());
      const Row item = itemRow(visit, piece.cfg_id());
      need(!piece.is_puton(), kWorn);
      removePiece(visit, piece.key_id());
      visit.give(kSilver, piece.resolve_silver());
      visit.give(swallows ? kWakan : kWorldEarth,
                 item.whole(swallows ? DAOJU_TunShiJiaGe : DAOJU_WanWuTu));
      result.set_key_id(piece.key_id());
    } else {
      const int material = deal.cfg_id(), earth = itemRow(visit, material).whole(DAOJU_WanWuTu);
      // Materials can only be decomposed, not swallowed, and only if the table gives them a yield.
      need(!swallows && earth > 0 && visit.typeOf(material) > ITEM_TYPE_NECKLACE, kOfNoUse);
      visit.take(material, deal.number());
      visit.give(kWorldEarth, earth * deal.number());
      result.set_cfg_id(material);
      // Tells what is left of the material, not what was used.
      result.set_number(visit.amount(material));
    }
  }
}

// --- extra slots ---

MsgExStrengthUnit& slotOf(MsgEquipUnit& piece, int slot) {
  // Checked before the list is filled, so a wrong slot leaves the piece as it was. Slots count
  // from 1, the list from 0.
  need(slot >= 1 && slot <= kSlots, ERROR_PARAM_VALUE_INVALID);
  while (piece.ex_list_size() < kSlots) piece.add_ex_list();
  return *piece.mutable_ex_list(slot - 1);
}

void activateSlot(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  MsgEquipUnit& piece = heldPiece(visit, request.equip_id());
  MsgExStrengthUnit& slot = slotOf(piece, request.sub_opt());
  const int type = request.attr_type();
  // Type 0 marks an unused slot, so a type once chosen is not replaced here. The grade may allow
  // fewer slots than slotOf does.
  need(request.sub_opt() <= gradeOf(visit, piece).whole(EQUIP_EX_ADD_COUNT) && slot.type() == 0 &&
           (type == ENM_ATTR_HP || (type >= ENM_ATTR_PHY_ATK && type <= ENM_ATTR_MAG_DEF)),
       ERROR_PARAM_VALUE_INVALID);
  slot.set_type(type);
  tell(visit, piece, answer);
}

// What is left over at the limit waits for a grade with a higher one.
void feedSlot(Visit& visit, const MsgReqEquip& request, MsgAnsEquip& answer) {
  MsgEquipUnit& piece = heldPiece(visit, request.equip_id());
  MsgExStrengthUnit& slot = slotOf(piece, request.sub_opt());
  const int limit = gradeOf(visit, piece).whole(EQUIP_EX_LEVEL_LIMIT);
  need(slot.type() != 0, ERROR_PARAM_VALUE_INVALID);
  need(slot.level() < limit, kAtTopLevel);
  // Kept in 64 bits, since worth times number can exceed an int.
  int64_t experience = slot.ex_exp();
  for (const MsgItemUnit& material : request.item_list()) {
    const int worth = itemRow(visit, material.item_id()).whole(DAOJU_ex_exp_num);
    need(worth > 0, kOfNoUse);
    visit.take(material.item_id(), material.item_num());
    experience += int64_t{worth} * material.item_num();
  }
  const auto needOfNext = [&] {
    const QKCSVFile& levels = visit.tables().get_ex_strength_conf_CSVFile();
    return levels.getRowDataByKey(slot.level() + 1).whole(EX_EXP);
  };
  while (slot.level() < limit && experience >= needOfNext()) {
    // The price must go before the level rises, as needOfNext reads the current level. If the
    // levels cost 100 and 150, then 260 experience gives two levels and leaves 10.
    experience -= needOfNext();
    slot.set_level(slot.level() + 1);
  }
  // Below the limit the rest is already less than the next need and stays whole. At the limit it
  // is cut to one less: with a need of 200, 350 becomes 199. The inner max keeps a need of 0 from
  // storing -1.
  slot.set_ex_exp(static_cast<int>(std::min<int64_t>(experience, std::max(needOfNext() - 1, 0))));
  tell(visit, piece, answer);
}

// --- the veteran ---

MsgEquipUnit& forged(Visit& visit, int item, int level) {
  MsgEquipUnit& piece = addPiece(visit, item);
  piece.set_strenth_level(level);
  remakePiece(visit, piece);
  return piece;
}

// Swords in every state: before a rise in quality, an advance and an enchant; with an offer; with
// one slot of two in use; at the top.
void forgeSwords(Visit& visit) {
  for (const int sword : {111101, 111102, 111103}) forged(visit, sword, 5);
  rollOffer(visit, forged(visit, 111204, 2), 2, 0);
  MsgEquipUnit& enchanted = forged(visit, 111305, 3);
  // slotOf adds both slots, so the second one stays there with type 0.
  slotOf(enchanted, 1).set_type(ENM_ATTR_PHY_ATK);
  slotOf(enchanted, 1).set_level(3);
  // The slot was set after forged had remade the piece, so it must be remade once more.
  remakePiece(visit, enchanted);
  forged(visit, 111408, 15);
  visit.give(kWorldEarth, 5000);
}

}  // namespace

void addForge(Rules& rules) {
  rules.answer(msgType_Equip, {kLoad}, load);
  rules.answer(msgType_Equip, {kStrengthen}, strengthen);
  rules.answer(msgType_Equip, {kRefine}, refine);
  rules.answer(msgType_Equip, {kAdopt}, adopt);
  rules.answer(msgType_Equip, {kSwallow, kDecompose}, takeApart);
  rules.answer(msgType_Equip, {kFeedSlot}, feedSlot);
  rules.answer(msgType_Equip, {kActivateSlot}, activateSlot);
  rules.on<VeteranOwns>(forgeSwords);
}

}  // namespace plorx::devserver
