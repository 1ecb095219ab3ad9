/*
 * Keeps one merged copy of the server's income answers and derives offers, counts and obstacles
 * from it. reqIncome() sends a request, setMsgAns() merges what comes back, and the getters read
 * the merged state, so they are only as fresh as the last answer. Conversions are also copied into
 * a short log for each of the two kinds. whyNot() combines the offers with the role's current
 * balance before a purchase is sent.
 */
#include "features/income/ConvertData.h"

#include <algorithm>

#include "msgincome.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"

namespace plorx {
namespace {

constexpr int kStaminaCeiling = 500, kLeastGoldForEnergy = 20;
constexpr size_t kLogLength = 10;

template <class Offer>
ConvertData::Purchases purchases(const Offer& offer) {
  // The server tells how many are left, while the bar shows how many are used: a limit of 10 with
  // 7 left gives 3 used.
  return {boundedDifference(offer.times_limit(), offer.less_times()), offer.times_limit()};
}

template <class Unit>
Unit batch(const google::protobuf::RepeatedPtrField<Unit>& prices, int times) {
  // Only an exact count matches. With prices for 1, 3 and 10, asking for 5 returns an empty Unit,
  // whose price and gain are 0.
  const auto found = std::ranges::find(prices, times, &Unit::times);
  return found == prices.end() ? Unit() : *found;
}

}  // namespace

ConvertData::ConvertData() : m_msg_ans(std::make_unique<MsgAnsIncome>()) {}
ConvertData::~ConvertData() = default;

ConvertData& ConvertData::getInstance() { return ScriptMgr::current().get<ConvertData>(); }

void ConvertData::reqIncome(Opt opt, const Reply& reply) {
  MsgReqIncome message = roleRequest<MsgReqIncome>(opt);
  // A conversion request is always for one. Larger orders are sent as repeated single requests by
  // MultiConvertLayer.
  if (opt == CONVERT_MONEY || opt == CONVERT_FAIRY) message.set_times(1);
  request(msgType_Income, message, reply);
}

void ConvertData::setMsgAns(const MsgAnsIncome& answer) {
  takeAllBut(*m_msg_ans, answer, {MsgAnsIncome::kIncomeInfoFieldNumber});
  if (!answer.has_income_info()) return;
  using Info = MsgIncomeInfo;
  // The nested info is merged on its own, so that parts this answer leaves out survive. Both rules
  // look at numbers that whyNot() needs: a change_limit of 0 would make every energy purchase
  // count as full, and a price of 0 would make action points look free.
  takeAllBut(
      *m_msg_ans->mutable_income_info(), answer.income_info(),
      {MergeRule::whenAbove0(Info::kVitalityInfoFieldNumber,
                             {MsgIncomeVitality::kChangeLimitFieldNumber}),
       MergeRule::whenAbove0(Info::kMoveInfoFieldNumber, {MsgIncomeMove::kGoldFieldNumber})});

  if (answer.opt() != CONVERT_MONEY && answer.opt() != CONVERT_FAIRY) return;
  std::deque<Converted>& log = m_logs[answer.opt() == CONVERT_FAIRY];
  // This must follow the merge, as lastConverted() reads the merged info. The eleventh entry
  // pushes out the oldest.
  if (const auto made = lastConverted(static_cast<Opt>(answer.opt()))) log.push_back(*made);
  if (log.size() > kLogLength) log.pop_front();
}

// Until an answer has brought income info this is protobuf's default message: numbers read as 0
// and lists as empty, so whyNot() reports noneLeft for a conversion.
const MsgIncomeInfo& ConvertData::info() const { return m_msg_ans->income_info(); }

ConvertData::Purchases ConvertData::staminaPurchases() const {
  return purchases(info().vitality_info());
}

ConvertData::Purchases ConvertData::energyPurchases() const {
  return purchases(info().energy_info());
}

ConvertData::Purchases ConvertData::movePurchases() const { return purchases(info().move_info()); }

ConvertData::MovePoints ConvertData::movePoints() const {
  return {info().move_info().consume_num(), info().move_info().move_num()};
}

// The count selects only price and gain. left and limit are today's totals in single conversions,
// the same for a batch of 1 or 10.
ConvertData::Conversion ConvertData::conversion(Opt opt, int times) const {
  if (opt == CONVERT_MONEY) {
    const MsgIncomeSilver& tree = info().silver_info();
    const MsgSilverUnit next = batch(tree.silver_list(), times);
    return {next.gold(), next.silver(), tree.less_times(), tree.times_limit()};
  }
  const MsgIncomeWakan& cauldron = info().wakan_info();
  const MsgWakanUnit next = batch(cauldron.wakan_list(), times);
  return {next.gold(), next.wakan(), cauldron.less_times(), cauldron.times_limit()};
}

std::optional<ConvertData::Converted> ConvertData::lastConverted(Opt opt) const {
  if (opt == CONVERT_MONEY) {
    const auto& made = info().silver_info().silver_log();
    if (made.empty()) return {};
    return Converted{made[0].gold(), made[0].silver(), made[0].multiple()};
  }
  const auto& made = info().wakan_info().wakan_log();
  if (made.empty()) return {};
  return Converted{made[0].gold(), made[0].wakan(), made[0].multiple()};
}

ConvertData::Obstacle ConvertData::whyNot(Opt opt) const {
  const GameRole& role = GameRole::getRole();
  const auto paying = [&role](int price) {
    // A balance equal to the price is enough: 20 against a price of 20 passes, 19 does not.
    return role.xianyu < price ? Obstacle::tooLittleGold : Obstacle::none;
  };
  switch (opt) {
    case CONVERT_MONEY:
    case CONVERT_FAIRY: {
      const Conversion next = conversion(opt);
      return next.left < 1 ? Obstacle::noneLeft : paying(next.gold);
    }
    case BUY_POWER: {
      const MsgIncomeVitality& offer = info().vitality_info();
      // Stamina is compared as it stands before the purchase: 500 may still buy, 501 is full.
      if (role.tili > kStaminaCeiling) return Obstacle::full;
      return offer.less_times() <= 0 ? Obstacle::noneLeft : paying(offer.gold());
    }
    case BUY_FAIRY: {
      // Energy is compared as it would be afterwards, against the change_limit that comes with the
      // stamina info: 90 held and 10 gained are full at a limit of 100.
      const int after = boundedSum(role.energy, info().energy_info().energy());
      if (after >= info().vitality_info().change_limit()) return Obstacle::full;
      return info().energy_info().less_times() == 0 ? Obstacle::noneLeft : Obstacle::none;
    }
    case BUY_MOVE:
      return paying(info().move_info().gold());
    default:
      return Obstacle::none;
  }
}

bool ConvertData::isEnergyOffered() { return GameRole::getRole().xianyu >= kLeastGoldForEnergy; }

}  // namespace plorx
