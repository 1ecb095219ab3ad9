#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"

class MsgAnsVip;
class MsgVipInfo;

namespace plorx {

// Custom event: premium currency has been bought.
inline constexpr const char* kRechargeEvent = "recharge_success";
// Custom event: a higher VIP is allowed more. What is then asked for goes out as polls.
inline constexpr const char* kVipLevelEvent = "vip_level";

inline constexpr int MAX_VIP_LV = 15;

// The VIP family: level, top-ups, month card, level gifts and weekly packs. Level, premium currency
// and month-card days go on into the role.
class VipData : public Owner {
 public:
  enum Opt {
    GET_INFO = 1,
    GET_TREASURE_BOX = 2,  // a level's gift
    RECHARGE_XIAN_YU = 4,
    BUY_WEEK_GIFT = 8,
  };

  // Amounts are premium currency that has been topped up.
  struct Progress {
    int level = 0, total = 0;
    int threshold = 0;  // of the next level

    bool top() const { return level >= MAX_VIP_LV; }
    int missing() const { return std::max(0, threshold - total); }
  };
  // A row of the charge table as it stands for this player.
  struct Tier {
    int id = 0, position = 0;
    std::string price;  // with its currency sign
    int gold = 0;
    int bonus = 0;  // of his next purchase; of a new month card, what it gives each day
    int timesBought = 0;

    bool isMonthCard() const { return id == 1; }
  };

  VipData();
  ~VipData() override;
  static VipData& getInstance();

  // `target` is the VIP level of a gift or a weekly pack, or the tier of a top-up, from 1.
  void reqVipOpt(Opt opt = GET_INFO, int target = 0, const Reply& reply = {});
  // The whole purchase of a tier. A store's payment would take its place.
  void topUp(const Tier& tier, const Reply& reply);

  // Also tells everybody of a top-up, whose screen may have gone by now.
  void setMsg(const MsgAnsVip& answer);
  const MsgVipInfo& getVipInfo() const { return *m_vip_info; }
  // The last answer; its operation tells a screen what to refresh.
  const MsgAnsVip& getMsg() const;
  int getVipLevel() const;
  int monthCardDays() const;
  Progress progress() const;
  std::vector<Tier> tiers() const;

  bool isLevelGiftClaimed(int level) const;
  bool hasLevelGift(int level) const;  // reached and not yet claimed
  bool hasLevelGift() const;           // any: a red point
  // What the last answer says, whatever its operation.
  bool isWeekGiftBought(int level) const;
  // How often a tier of the charge table was bought: 0, 1 or more, by which its bonus differs. The
  // first tier is the month card, bought while it is above 0. One of which the server says nothing
  // promises no bonus: it counts as bought often.
  int timesBought(int tier) const;

  bool clickedVipButton = false;  // since login

 private:
  std::unique_ptr<MsgVipInfo> m_vip_info;
  std::function<void()> m_tellHigherLevel;
};

}  // namespace plorx
