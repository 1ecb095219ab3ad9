// The timed activities that have no tiers: the bowl, sharing, the sale, and what is doubled.
#include "devserver/ActivityDays.h"
#include "devserver/Crowd.h"
#include "devserver/Family.h"
#include "msgdiscount.pb.h"
#include "msgincreasedrop.pb.h"
#include "msgincreaseexp.pb.h"
#include "msgincreaseratio.pb.h"
#include "msgservercharge.pb.h"
#include "msgtreasure.pb.h"
#include "msgwechat.pb.h"
#include "tables/columns/Activities.h"
#include "tables/columns/ActivitiesTwo.h"

namespace plorx::devserver {
namespace {

// Answers the activities that sell, give or announce something without a list of tiers. Bowl,
// share and sale first carry out a claim, with its checks ahead of what is given, and then
// describe the state that results. The boosts change nothing here and just tell the client their
// times and ratio. Wins of the bowl are kept per period, while the share is a plain count.
void answerBowl(Visit& visit, const MsgReqDiscount& request, MsgAnsTreasure& answer) {
  constexpr int kOthersWins = 12, kMostExtraPercent = 30;
  const QKCSVFile& draws = visit.tables().getact_treasure_conf_CSVFile();
  const int first = periodOf(visit, bowl).first;
  std::vector<int> wins = listSince(visit, "activity.wins", first);
  const auto made = [&] { return static_cast<int>(wins.size()); };
  // The number of different wins for a stake whose least win is given. A least of 100 makes 100 *
  // 30 / 100 + 1 = 31, which is 100 to 130 when a roll from 0 to 30 is added.
  const auto sides = [](int least) { return least * kMostExtraPercent / 100 + 1; };
  if (request.opt() == kClaim) {
    // Draws are numbered from 1 and taken in order. When the table has no further row, all of them
    // have been used up.
    const Row draw = draws.getRowDataByKey(made() + 1);
    need(runs(visit, bowl), kOver);
    need(static_cast<bool>(draw), kBoughtAlready);
    // Two draws per level: the first two need level 0, the next two level 1. The same sum below,
    // made after the draw, tells the client what the next one needs.
    need(visit.role().vip_level() >= made() / 2, errorcodes::ERROR_VIP_LEVEL_LESS);
    // A stake that comes back with more is nothing spent.
    const int stake = draw.whole(Treasure_CONF_cost_num), least = draw.whole(Treasure_CONF_get_min);
    // Checked by hand because the stake itself is never taken; just the difference between win and
    // stake is given.
    need(visit.amount(kGold) >= stake, errorcodes::ERROR_GOLD_LESS);
    wins.push_back(least + visit.roll(sides(least)));
    // The wins above are a copy, so a new one has to be written back to count as a draw next time.
    visit.list("activity.wins") = wins;
    visit.give(kGold, wins.back() - stake);
    answer.set_gold_num(wins.back());
  }
  tellTimes(visit, bowl, answer);
  answer.set_index(made());
  answer.set_vip_level(made() / 2);
  const auto log = [&](const std::string& name, int gold) {
    MsgTreasureLog& entry = *answer.add_log_list();
    entry.set_name(name);
    entry.set_gold(gold);
  };
  // Seeded with the first day of the period, so the others' wins stay the same whenever the bowl
  // is opened in that period.
  Dice dice({first, bowl});
  for (int i = 0; i < kOthersWins; ++i) {
    const int least = dice.pick(rowsOf(draws)).whole(Treasure_CONF_get_min);
    const Person& winner = visit.crowd().all()[dice.roll(Crowd::kSize)];
    log(winner.info.nick_name(), least + dice.roll(sides(least)));
  }
  for (const int win : wins) log(visit.role().nick_name(), win);
}

void answerShare(Visit& visit, const MsgReqServerCharge& request, MsgAnsWechat& answer) {
  if (request.opt() == kClaim) {
    // The count belongs to no period, so the reward is given once. It also serves as the status: 0
    // before, 1 after.
    need(visit.number("activity.shared")++ == 0, kClaimedAlready);
    const Row reward = visit.tables().getact_share_conf_CSVFileCSVFile().getRowDataByKey(1);
    visit.give(reward.items(SHARE_CONF_item_id_1, 4));
  }
  answer.set_status(visit.number("activity.shared"));
}

void answerSale(Visit& visit, const MsgReqDiscount& request, MsgAnsDiscount& answer) {
  constexpr int kMostBundles = 9999;
  if (request.opt() == kClaim) {
    const Row goods =
        visit.tables().getact_discoutshop_conf_CSVFile().getRowDataByKey(request.id());
    const int bundles = request.num();
    need(runs(visit, sale), kOver);
    need(static_cast<bool>(goods), kNoSuchGoods);
    // The lower limit keeps a count of 0 or less from turning the trade around. The upper one
    // keeps the products below within an int as long as a bundle's price or size is under about
    // 214,000.
    need(bundles >= 1 && bundles <= kMostBundles, errorcodes::ERROR_PARAM_VALUE_INVALID);
    visit.take(goods.whole(DISCOUNT_SHOP_CONF_cost_item_id),
               bundles * goods.whole(DISCOUNT_SHOP_CONF_discount_item_num));
    visit.give(goods.whole(DISCOUNT_SHOP_CONF_item_id),
               bundles * goods.whole(DISCOUNT_SHOP_CONF_item_num));
  }
  tellTimes(visit, sale, answer);
}

// The campaign applies them.
template <Activity type, int ratio, class Request, class Answer>
void answerBoost(Visit& visit, const Request&, Answer& answer) {
  tellTimes(visit, type, answer);
  answer.set_ratio(ratio);
  // The boost is announced for both kinds of stage, 1 and 2.
  for (const int stageKind : {1, 2}) answer.add_item_list(stageKind);
}

}  // namespace

void addActivityOffers(Rules& rules) {
  rules.answer(msgType_Treasure, answerBowl);
  rules.answer(msgType_ActivityShare, answerShare);
  rules.answer(msgType_DiscountShop, answerSale);
  // The ratios are made from the shared constants, so that what the client is told changes along
  // with them. This message takes the factor times 100, the one for sweeps times 10.
  rules.answer(msgType_increasedrop,
               answerBoost<doubleDrop, 100 * kBoosted, MsgReqIncreaseDrop, MsgAnsIncreaseDrop>);
  rules.answer(msgType_increaseexp,
               answerBoost<doubleExp, 0, MsgReqIncreaseExp, MsgAnsIncreaseExp>);
  rules.answer(
      msgType_increaseratio,
      answerBoost<sweepDrop, 10 * kBoostedSweep, MsgReqIncreaseRatio, MsgAnsIncreaseRatio>);
}

}  // namespace plorx::devserver
