/*
 * Holds the lottery's state as the server last told it and works out from it what a draw would
 * cost. getOffer() is the common ground: draw() sends a request only if the offer allows it, and
 * the award layer shows its prices from the same source. Areas count from 1.
 */
#include "features/lottery/BonusData.h"

#include <algorithm>

#include "msglottery.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "runtime/ScriptMgr.h"
#include "tables/ServerClock.h"

namespace plorx {

BonusData::BonusData() : m_msg(std::make_unique<MsgAnsLottery>()) {}
// unique_ptr can only delete a complete type, which msglottery.pb.h provides here.
BonusData::~BonusData() = default;

BonusData& BonusData::getInstance() { return ScriptMgr::current().get<BonusData>(); }

void BonusData::load(const Reply& reply) {
  request(msgType_Bonus, roleRequest<MsgReqLottery>(GET_INFO), reply);
}

BonusData::Offer BonusData::draw(int area, int count, const Reply& reply,
                                 std::vector<Condition> alsoWaitFor) {
  const Offer offer = getOffer(area, count);
  // Nothing is sent in this case; the caller learns the reason from the returned offer.
  if (!offer.allowed()) return offer;
  // Any count other than 1 goes out as a multiple draw; the count itself is not put into the
  // message here.
  MsgReqLottery message = roleRequest<MsgReqLottery>(count == 1 ? SINGLE_BONUS : MULTI_BONUS);
  message.set_area(area);
  request(msgType_Bonus, message, reply, std::move(alsoWaitFor));
  return offer;
}

void BonusData::setMsgAns(const MsgAnsLottery& answer) {
  // What an earlier draw gave must not pass for this one's.
  if (answer.opt() == SINGLE_BONUS || answer.opt() == MULTI_BONUS) m_msg->clear_item_list();
  takePresent(*m_msg, answer);
}

const MsgLotteryUnit& BonusData::getArea(int area) const {
  const auto& areas = m_msg->lottery_info_list();
  // An unknown area gives the empty default message, so callers read zeros instead of leaving the
  // list.
  return area >= 1 && area <= areas.size() ? areas[area - 1] : MsgLotteryUnit::default_instance();
}

bool BonusData::isOpen(int area) const {
  if (area > m_msg->lottery_info_list_size()) return false;
  // Only this area asks for a VIP level: with a limit of 6, level 5 is shut out and level 6 gets
  // in.
  return area != WU_LIAN_CHI_BIAN || GameRole::getRole().vip >= getArea(area).vip_limit();
}

int BonusData::tickets(int area) const {
  const auto& held = getArea(area).ticket_list();
  return area == WEI_SHUI_DIAO_TAI && !held.empty() ? held[0].item_num() : 0;
}

BonusData::Offer BonusData::getOffer(int area, int count) const {
  const MsgLotteryUnit& unit = getArea(area);
  const GameRole& role = GameRole::getRole();
  const bool closed = !isOpen(area);
  // The order is free draw, then tickets, then money. Only a single draw can be free, and only
  // once its waiting time is over.
  const bool free = count == 1 && area != WU_LIAN_CHI_BIAN && unit.free_num() > 0 &&
                    unit.time_next() <= ServerClock::getInstance().getNowTime();
  if (free) return {Offer::Free, 0, closed, false, 0};
  // Tickets must cover the whole draw: with 9 of them a draw of ten is priced in full.
  if (tickets(area) >= count) return {Offer::Tickets, count, closed, false, 0};
  const int price = count == 1 ? unit.cost_single() : unit.cost_multi();
  if (area == JIU_WAN_HE_PAN) {
    // The day's limit counts the draws asked for: after 45 of 50, one more is allowed, but ten
    // would make 55 and are marked as used up.
    return {Offer::Coins, price, closed, boundedSum(unit.day_times(), count) > unit.times_limit(),
            role.jinqian < price ? errorcodes::ERROR_SILVER_LESS : 0};
  }
  return {Offer::Gold, price, closed, false, role.xianyu < price ? errorcodes::ERROR_GOLD_LESS : 0};
}

bool BonusData::hasFreeDraw() const {
  const int64_t now = ServerClock::getInstance().getNowTime();
  return std::ranges::any_of(m_msg->lottery_info_list(), [now](const MsgLotteryUnit& area) {
    return area.free_num() > 0 && area.time_next() < now;
  });
}

}  // namespace plorx
