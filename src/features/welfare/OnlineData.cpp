/*
 * Holds the state of the online rewards, the peach feast and the level gifts in one message and
 * derives red points and due times from it. sendReq() asks, and setAnsMsg() takes the answer in
 * and notes the server's clock beside the time online. dueTime() and mayHaveFallenDue() build on
 * that pair.
 */
#include "features/welfare/OnlineData.h"

#include <algorithm>

#include "msgonline.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "player/RewardOrder.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ScriptMgr.h"
#include "tables/ServerClock.h"

namespace plorx {

OnlineData::OnlineData() : m_ansmsg(std::make_unique<MsgAnsOnline>()) {}
OnlineData::~OnlineData() = default;

OnlineData& OnlineData::getInstance() { return ScriptMgr::current().get<OnlineData>(); }

void OnlineData::sendReq(Opt opt, int award_index, const Reply& reply) {
  MsgReqOnline message = roleRequest<MsgReqOnline>(opt);
  if (opt == CLAIM_ONLINE) message.set_award_index(award_index);
  request(msgType_Online, message, reply);
}

void OnlineData::setAnsMsg(const MsgAnsOnline& answer) {
  takePresent(*m_ansmsg, answer);
  // The time online is a count that was right at this moment, so the clock is read along with it,
  // and before dueTime() uses both below.
  if (answer.has_online_time()) m_countedAt = ServerClock::getInstance().getNowTime();
  const int opt = m_ansmsg->opt();
  if (!answer.online_list().empty()) {
    // Worked out afresh from a new list, keeping the earliest time still ahead. dueTime() reads
    // the held message, so this has to follow takePresent().
    m_nextDue.reset();
    for (int position = 0; position < answer.online_list_size(); ++position) {
      const auto due = dueTime(position);
      if (due && (!m_nextDue || *due < *m_nextDue)) m_nextDue = due;
    }
  }
  const auto refresh = [opt](bool& tip, const auto& list, int query, int claim) {
    if (list.empty() || (opt != query && opt != claim)) return;
    tip = std::ranges::any_of(
        list, [](const auto& reward) { return reward.status() == REWARD_CLAIMABLE; });
  };
  refresh(m_online_tips, answer.online_list(), GET_ONLINE, CLAIM_ONLINE);
  // The same list as for m_online_tips, told apart by the operation: an answer to GET_PEACH that
  // carries it sets m_power_tips and leaves m_online_tips alone.
  refresh(m_power_tips, answer.online_list(), GET_PEACH, CLAIM_PEACH);
  refresh(m_peach_tips, answer.peach_list(), GET_PEACH, CLAIM_PEACH);
  refresh(m_level_tips, answer.level_gift_info().level_gift_list(), GET_LEVEL_GIFT,
          CLAIM_LEVEL_GIFT);
}

std::vector<int> OnlineData::onlineOrder() const {
  return claimOrder(m_ansmsg->online_list(), [](const auto& reward) { return reward.status(); });
}

std::optional<int64_t> OnlineData::dueTime(int position) const {
  // A reward at 600 with 450 online, counted at clock time 1000, has 150 left and falls due at
  // 1150. With 600 or more online nothing is left, and the result is empty.
  const int left =
      boundedDifference(m_ansmsg->online_list(position).online(), m_ansmsg->online_time());
  return left > 0 ? std::optional(m_countedAt + left) : std::nullopt;
}

bool OnlineData::mayHaveFallenDue() const {
  // False at the due second itself and true from the next one on; also false when no reward lies
  // ahead.
  return m_nextDue && *m_nextDue < ServerClock::getInstance().getNowTime();
}

}  // namespace plorx
