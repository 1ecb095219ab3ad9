#include "features/income/ConvertData.h"

#include <algorithm>

#include "msgincome.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "player/RoleRequest.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {
namespace {

constexpr int kStaminaCeiling = 500;

constexpr std::string_view kTooLittleGold = "txt_xianyubuzuqwcz";

template <class Offer>
ConvertData::Purchases purchases(const Offer& offer) {
  return {offer.times_limit() - offer.less_times(), offer.times_limit()};
}

// The entry for one conversion; the list also has those for batches.
template <class List>
auto single(const List& prices) {
  const auto found =
      std::ranges::find_if(prices, [](const auto& unit) { return unit.times() == 1; });
  return found == prices.end() ? std::decay_t<decltype(*found)>() : *found;
}

}  // namespace

ConvertData::ConvertData() : m_msg_ans(std::make_unique<MsgAnsIncome>()) {}
ConvertData::~ConvertData() = default;

ConvertData& ConvertData::getInstance() { return ScriptMgr::current().get<ConvertData>(); }

void ConvertData::reqIncome(Opt opt, const Reply& reply) {
  MsgReqIncome message = roleRequest<MsgReqIncome>(opt);
  if (opt == CONVERT_MONEY || opt == CONVERT_FAIRY) message.set_times(1);
  request(msgType_Income, message, reply);
}

void ConvertData::setMsgAns(const MsgAnsIncome& answer) {
  takePresent(*m_msg_ans, answer, {MsgAnsIncome::kGidFieldNumber, MsgAnsIncome::kOptFieldNumber});
  if (!answer.has_income_info()) return;
  using Info = MsgIncomeInfo;
  Info& held = *m_msg_ans->mutable_income_info();
  held.Clear();
  takePresent(
      held, answer.income_info(),
      {Info::kWakanInfoFieldNumber, Info::kSilverInfoFieldNumber, Info::kTicketInfoFieldNumber,
       Info::kSkillPointInfoFieldNumber, Info::kEnergyInfoFieldNumber,
       MergeRule::whenAbove0(Info::kVitalityInfoFieldNumber,
                             {MsgIncomeVitality::kChangeLimitFieldNumber}),
       MergeRule::whenAbove0(Info::kMoveInfoFieldNumber, {MsgIncomeMove::kGoldFieldNumber})});
  if (held.has_vitality_info()) m_stamina = purchases(held.vitality_info());
  if (held.has_move_info()) m_move = movePoints();
}

const MsgIncomeInfo& ConvertData::info() const { return m_msg_ans->income_info(); }

ConvertData::Purchases ConvertData::energyPurchases() const {
  return purchases(info().energy_info());
}

ConvertData::Purchases ConvertData::movePurchases() const { return purchases(info().move_info()); }

ConvertData::MovePoints ConvertData::movePoints() const {
  return {info().move_info().consume_num(), info().move_info().move_num()};
}

ConvertData::Conversion ConvertData::conversion(Opt opt) const {
  if (opt == CONVERT_MONEY) {
    const MsgIncomeSilver& tree = info().silver_info();
    const MsgSilverUnit next = single(tree.silver_list());
    return {next.gold(), next.silver(), tree.less_times(), tree.times_limit()};
  }
  const MsgIncomeWakan& cauldron = info().wakan_info();
  const MsgWakanUnit next = single(cauldron.wakan_list());
  return {next.gold(), next.wakan(), cauldron.less_times(), cauldron.times_limit()};
}

std::string ConvertData::whyNot(Opt opt) const {
  const GameRole& role = GameRole::getRole();
  switch (opt) {
    case CONVERT_MONEY:
    case CONVERT_FAIRY: {
      const Conversion next = conversion(opt);
      if (next.left < 1) return txt("txt_convert_time_less");
      return role.xianyu < next.gold ? txt(kTooLittleGold) : "";
    }
    case BUY_POWER: {
      const MsgIncomeVitality& offer = info().vitality_info();
      if (role.tili > kStaminaCeiling) return txt("txt_tili_max_already");
      if (offer.less_times() <= 0) return txt("goumai_cishu_buzu");
      return role.xianyu < offer.gold() ? txt("txt_gold_not_enough") : "";
    }
    case BUY_FAIRY: {
      const int after = role.energy + info().energy_info().energy();
      if (after >= info().vitality_info().change_limit()) {
        return txt("txt_dangqianjinglidadaoshangxian");
      }
      return info().energy_info().less_times() == 0 ? txt("txt_buy_goumaicishudadaoshangxian") : "";
    }
    case BUY_MOVE:
      return role.xianyu < info().move_info().gold() ? txt(kTooLittleGold) : "";
    default:
      return "";
  }
}

}  // namespace plorx
