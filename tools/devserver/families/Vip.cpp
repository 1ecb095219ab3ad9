// Top-ups, for which nobody pays here, and what a VIP level brings.
#include "devserver/families/Vip.h"

#include "devserver/families/Castles.h"
#include "devserver/Family.h"
#include "msgvip.pb.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

enum Opt { kInfo = 1, kClaimGift, kTopUp = 4, kBuyPack = 8 };
constexpr int kMonthCard = 1, kMonthCardDays = 30, kItemsOfGift = 5;
constexpr int kNoSuchGoods = 400, kBoughtAlready = 402, kClaimedAlready = 603;

// The columns of the VIP table to which castles add something. privilege gives any other column as
// the table has it.
constexpr struct RaisedByCastles {
  int column;
  CastleRight right;
} kRaisedByCastles[] = {{VIP_CAVE_LIMIT, CastleRight::caveTokens},
                        {VIP_BUY_VITALITY, CastleRight::staminaPurchases},
                        {VIP_BUY_ENERGY, CastleRight::energyPurchases},
                        {VIP_RESET_HERO_COPY, CastleRight::elitePurchases},
                        {VIP_CHANGE_SILVER, CastleRight::treeUses},
                        {VIP_CHANGE_WAKAN, CastleRight::cauldronUses}};

Row rowOf(Visit& visit, int level) { return visit.tables().getVipCSVFile().getRowDataByKey(level); }

// The lists of claimed gifts and bought packs, the counts of the tiers and the total.
MsgVipInfo& kept(Visit& visit) { return visit.kept<MsgVipInfo>("vip.info"); }

// Tiers count from 1 and their places in the list from 0. The list gets its length in settle,
// which therefore has to run first.
void topUp(Visit& visit, int tier) {
  const Row row = visit.tables().getVipChargeCSVFile().getRowDataByKey(tier);
  need(row && tier <= kept(visit).charge_status_list_size(), kNoSuchGoods);
  MsgVipInfo& info = kept(visit);
  // The count from before this purchase is kept, because it chooses the present below.
  const int before = info.charge_status_list(tier - 1), gold = row.whole(VIP_CHARGE_GOLD);
  info.set_charge_status_list(tier - 1, before + 1);
  visit.give(kGold, gold);
  if (tier == kMonthCard) {
    // A new card is added to what is left of the old one. With today as day 100 and an end on day
    // 110, ten days are left, and the new end is day 140.
    visit.number("vip.cardEnds") = dayOf(visit.now) + monthCardDays(visit) + kMonthCardDays;
    // Written after the end has been worked out, since monthCardDays still needs the former day of
    // purchase.
    visit.number("vip.cardBought") = dayOf(visit.now);
  } else {
    // Three columns side by side hold the presents: for the first purchase, the second, and every
    // later one.
    visit.give(kGold, row.whole(VIP_CHARGE_FIRST_PRESENT + std::min(before, 2)));
  }

  info.set_charge_num(info.charge_num() + gold);
  // Stops at the first level that the total does not reach, so the table's rows must be in rising
  // order of their value. The maximum keeps a level that is already higher.
  for (const Row& level : rowsOf(visit.tables().getVipCSVFile())) {
    if (info.charge_num() < level.whole(VIP_VALUE)) break;
    visit.role().set_vip_level(std::max(visit.role().vip_level(), level.whole(VIP_ID)));
  }
  visit.did(deed::toppedUp, gold);
}

// Once for each level that has been reached.
Row takeOnce(Visit& visit, google::protobuf::RepeatedField<int32_t>& taken, int level, int again) {
  // Gifts and weekly packs share this, each with its own list and its own code for a second try.
  // Level 0 has nothing to claim.
  need(level >= 1 && level <= visit.role().vip_level(), errorcodes::ERROR_VIP_LEVEL_LESS);
  need(!contains(taken, level), again);
  taken.Add(level);
  return rowOf(visit, level);
}

// Brings the record up to the calendar, and to a level that an order has set.
void settle(Visit& visit) {
  // Has to run before anything that reads the list of tiers. Resizing keeps the counts there are
  // and gives tiers new in the table a 0.
  MsgVipInfo& info = kept(visit);
  info.mutable_charge_status_list()->Resize(visit.tables().getVipChargeCSVFile().getRows(), 0);
  if (monthCardDays(visit) == 0) info.set_charge_status_list(kMonthCard - 1, 0);
  // Stores the current week and compares the one stored before, so the packs are freed once when
  // the week changes. The gifts of the levels are not touched: they can be claimed once for good.
  if (std::exchange(visit.number("vip.week"), weekOf(visit.now)) != weekOf(visit.now)) {
    info.clear_week_gift_status();
  }
  // A level set without top-ups would otherwise stand beside a total too small for it.
  info.set_charge_num(std::max(info.charge_num(), privilege(visit, VIP_VALUE)));
}

// Every option ends with the full record, so one that matches no branch is answered like kInfo.
void answerVip(Visit& visit, const MsgReqVip& request, MsgAnsVip& answer) {
  settle(visit);
  if (request.opt() == kTopUp) {
    topUp(visit, request.charge_id());
  } else if (request.opt() == kClaimGift) {
    const Row gift = takeOnce(visit, *kept(visit).mutable_vip_level_gift(), request.gift_level(),
                              kClaimedAlready);
    visit.give(gift.items(VIP_ITEM_ID_1, kItemsOfGift));
  } else if (request.opt() == kBuyPack) {
    const Row pack = takeOnce(visit, *kept(visit).mutable_week_gift_status(), request.gift_level(),
                              kBoughtAlready);
    visit.take(kGold, pack.whole(VIP_week_gold));
    visit.give(pack.items(VIP_week_item_id_1, kItemsOfGift));
  }
  // This is a copy: the level, the gold and the days left are filled in for the answer and do not
  // get into the kept record.
  MsgVipInfo& info = *answer.mutable_vip_info() = kept(visit);
  info.set_vip_level(visit.role().vip_level());
  info.set_gold_num(visit.amount(kGold));
  info.set_month_card_day(monthCardDays(visit));
}

void playVeteran(Visit& visit) {
  settle(visit);
  MsgVipInfo& info = kept(visit);
  // Leaves the gifts of the two highest levels to be claimed: at VIP level 7, those of 1 to 5 are
  // taken, and 6 and 7 are open.
  for (int level = 1; level <= visit.role().vip_level() - 2; ++level)
    info.add_vip_level_gift(level);
  for (const int tier : {kMonthCard, 2, 6, 8}) info.set_charge_status_list(tier - 1, 1);
  // The card has 27 days left.
  visit.number("vip.cardEnds") = dayOf(visit.now) + kMonthCardDays - 3;
}

}  // namespace

int privilege(Visit& visit, int column) {
  const int own = rowOf(visit, visit.role().vip_level()).whole(column);
  // Searches by the column alone; the end of the table means that no castle raises it.
  const auto* raised = std::ranges::find(kRaisedByCastles, column, &RaisedByCastles::column);
  return raised == std::end(kRaisedByCastles) ? own : own + castleRight(visit, raised->right);
}

// Also corrects the two stored days, so it is more than a reading. If the card was bought on day
// 120, ends on day 150 and today is day 100, both move back by 20 and 30 days are left. A second
// call finds nothing more to move.
int monthCardDays(Visit& visit) {
  int &bought = visit.number("vip.cardBought"), &ends = visit.number("vip.cardEnds");
  // A card of a clock that was ahead begins today.
  const int ahead = std::max(0, bought - dayOf(visit.now));
  bought -= ahead;
  return std::max(0, (ends -= ahead) - dayOf(visit.now));
}

void addVip(Rules& rules) {
  rules.answer(msgType_Vip, answerVip);
  rules.on<VeteranPlayed>(playVeteran);
}

}  // namespace plorx::devserver
