#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsOnline;

namespace plorx {

// Rewards for time spent online, and the peach feast, a meal that is free at certain hours.
class OnlineData : public Owner {
 public:
  enum Opt {
    GET_ONLINE = 1,
    CLAIM_ONLINE,
    GET_PEACH,
    CLAIM_PEACH,
    GET_LEVEL_GIFT,
    CLAIM_LEVEL_GIFT
  };

  OnlineData();
  ~OnlineData() override;
  static OnlineData& getInstance();

  // `award_index` is the position of the claimed reward in the held list, from 1.
  void sendReq(Opt opt, int award_index = 0, const Reply& reply = {});

  void setAnsMsg(const MsgAnsOnline& answer);
  const MsgAnsOnline& getAnsMsg() const { return *m_ansmsg; }

  // Positions in the held list, in the order of display.
  std::vector<int> onlineOrder() const;
  // When the reward at this position falls due, by the server's clock; none if the last answer had
  // its time behind it.
  std::optional<int64_t> dueTime(int position) const;
  // The time of one has come since the server last told them, so it is worth asking.
  bool mayHaveFallenDue() const;

  // Red points. Each is worked out anew only by an answer of its own operations that carries its
  // list.
  bool getOnlineTips() const { return m_online_tips; }
  bool getPowerTips() const { return m_power_tips; }
  bool getPeachTips() const { return m_peach_tips; }
  bool getLevelTips() const { return m_level_tips; }

 private:
  std::unique_ptr<MsgAnsOnline> m_ansmsg;
  int64_t m_countedAt = 0;  // when the server told the time online
  std::optional<int64_t> m_nextDue;
  bool m_online_tips = false, m_power_tips = false, m_peach_tips = false, m_level_tips = false;
};

}  // namespace plorx
