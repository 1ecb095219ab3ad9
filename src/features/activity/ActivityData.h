#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "ui/Callback.h"

class MsgAnsActRed;
class MsgAnsCardCollect;
class MsgAnsCarnival;
class MsgAnsChargeGift;
class MsgAnsChargeRank;
class MsgAnsConsumeRank;
class MsgAnsDayCharge;
class MsgAnsDayFirst;
class MsgAnsDaysCharge;
class MsgAnsDaysConsume;
class MsgAnsDiscount;
class MsgAnsFightRank;
class MsgAnsFund;
class MsgAnsIncreaseDrop;
class MsgAnsIncreaseExp;
class MsgAnsIncreaseRatio;
class MsgAnsMonthWelfare;
class MsgAnsRoleLevelUp;
class MsgAnsServerCharge;
class MsgAnsSumCharge;
class MsgAnsSumConsume;
class MsgAnsTreasure;
class MsgAnsWechat;
class MsgAnsWelfare;

namespace plorx {

// As the server names the activities. Their tabs stand in this order; the discount shop has none.
enum ActivityType {
  ACTIVITY_TYPE_TOTAL_COST = 1,
  ACTIVITY_TYPE_GROW_FUND,
  ACTIVITY_TYPE_PEOPLE_WELFACE,
  ACTIVITY_TYPE_RECHARGE,
  ACTIVITY_TYPE_DAILY_RECHARGE,
  ACTIVITY_TYPE_MONTH_CARD_WELFACE,
  ACTIVITY_TYPE_PEOPLE_RECHARGE,
  ACTIVITY_TYPE_GIFT_RECHARGE,
  ACTIVITY_TYPE_WEEK_PART,
  ACTIVITY_TYPE_MAGIC_BOX,
  ACTIVITY_TYPE_FRIEND_LINE,
  ACTIVITY_TYPE_ARCHARGE_RANK,
  ACTIVITY_TYPE_CUSTOM_RANK,
  ACTIVITY_TYPE_DOUBLE_DROP,
  ACTIVITY_TYPE_DOUBLE_EXP,
  ACTIVITY_TYPE_SWAP_DROP_RATIO,
  ACTIVITY_TYPE_NEW_SERVER_FIRST_RECHARGE,
  ACTIVITY_TYPE_FAST_LEVEL_UP,
  ACTIVITY_TYPE_COLLECT_HERO,
  ACTIVITY_TYPE_DISACCOUNT_SHOP,
  ACTIVITY_TYPE_NEW_SERVER_FIGHT_RANK,
  ACTIVITY_TYPE_CONTAINU_RECHARGE,
  ACTIVITY_TYPE_CONTAINU_CUSTOM,
};

// The timed activities: asks for their state, keeps it, and knows which of them deserve a red
// point. RewardEvent.h reads the tiers out of it.
class ActivityData : public Owner {
 public:
  // Shared by most activities. The fund, the carnival, the rankings and the events of several days
  // have a third of their own.
  enum Opt { QUERY = 1, CLAIM };
  enum FundOpt { BUY_FUND = 2, CLAIM_FUND };
  enum CarnivalOpt { BUY_HALF_PRICE = 3 };
  enum RankOpt { RANK_LIST = 3 };
  enum DaysOpt { CLAIM_DAY = 2, CLAIM_DAYS_SUM };
  enum RedOpt { RED_LIST = 1, VALID_LIST };

  // What a request is about: a tier, a day, a task or a set, as its table numbers it.
  using Tier = std::optional<int>;

  ActivityData();
  ~ActivityData() override;
  static ActivityData& getInstance();

  // --- requests ---
  void sendReq(int opt, Tier index = {}, const Reply& reply = {});  // growth fund
  void sendPeopleWelfaceReq(int opt, Tier index = {}, const Reply& reply = {});
  void sendRechReqC2S(int opt, Tier index = {}, const Reply& reply = {});
  void sendDayReqC2S(int opt, Tier index = {}, const Reply& reply = {});
  void sendMonthWelfareReqC2S(int opt, Tier index = {}, const Reply& reply = {});
  void sendPeopleRechargeReq(int opt, Tier index = {}, const Reply& reply = {});
  void sendGiftChargeReqC2S(int opt, Tier index = {}, const Reply& reply = {});
  void sendWeekPartReqC2S(int opt, Tier index = {}, const Reply& reply = {});
  void reqSumConsume(int opt, Tier index = {}, const Reply& reply = {});
  void sendRechargeRankReq(int opt, Tier index = {}, const Reply& reply = {});
  void sendConsumeRankReq(int opt, Tier index = {}, const Reply& reply = {});
  void reqCardCollect(int opt, Tier obj_id = {}, const Reply& reply = {});
  void sendSevenLvlReq(int opt, Tier obj_id = {}, const Reply& reply = {});
  void sendDayFirstReq(int opt, Tier index = {}, const Reply& reply = {});
  void sendRechargeContinuReq(int opt, Tier index = {}, const Reply& reply = {});
  void reqFightRank(int opt, Tier obj_id = {}, const Reply& reply = {});
  void sendConsumeContinuReq(int opt, Tier index = {}, const Reply& reply = {});

  void sendTreasureReqS2C(int opt, const Reply& reply = {});
  void sendShareReq(int opt, const Reply& reply = {});
  void reqIncreaseDropMsg(const Reply& reply = {});
  void reqIncreaseXpMsg(const Reply& reply = {});
  void reqIncreaseRatiotMsg(const Reply& reply = {});
  // Buys `num` bundles of the goods `id`.
  void sendDiscountShopReqC2S(int opt, int id = 0, int num = 0, const Reply& reply = {});
  // Forever: the callback hears of all later answers, too.
  void sendRedPointReq(int opt, const Reply& reply = {}, bool isForever = false);
  // Opens the share panel. The first share that counts claims the reward, also when whoever asked
  // has gone by then.
  void share(Callback<> rewarded);

  // --- answers, empty before the first ---
  const MsgAnsFund& getAnsMsg() const;
  const MsgAnsWelfare& getPeopleWelfaceMsg() const;
  const MsgAnsActRed& getActRedMsg() const;
  const MsgAnsSumCharge& getRechMsg() const;
  const MsgAnsDayCharge& getDayMsg() const;
  const MsgAnsMonthWelfare& getMonthWelfareMsg() const;
  const MsgAnsServerCharge& getPeopleRechargeMsg() const;
  const MsgAnsChargeGift& getGiftChargeMsg() const;
  const MsgAnsCarnival& getWeekPartMsg() const;
  const MsgAnsDiscount& getDiscountShoMsg() const;
  const MsgAnsTreasure& getTreasureMsg() const;
  const MsgAnsWechat& getActivityShareMsg() const;
  const MsgAnsSumConsume& getConsumeMsg() const;
  const MsgAnsChargeRank& getActivityRechargeRankMsg() const;
  const MsgAnsConsumeRank& getActivityConsumeRankMsg() const;
  const MsgAnsCardCollect& getCardCollectMsg() const;
  const MsgAnsRoleLevelUp& getSevenLvlReqMsg() const;
  const MsgAnsIncreaseDrop& getIncreaseDropMsg() const;
  const MsgAnsIncreaseExp& getIncreaseXpMsg() const;
  const MsgAnsIncreaseRatio& getIncreaseRatioMsg() const;
  const MsgAnsDayFirst& getDayFirstReqMsg() const;
  const MsgAnsDaysCharge& getActivityRechargeContinuMsg() const;
  const MsgAnsFightRank& getFightRankMsg() const;
  const MsgAnsDaysConsume& getActivityConsumeContinuMsg() const;

  // For the families whose answers do not carry the whole state: the rest stays as it was.
  void merge(int id, const google::protobuf::Message& answer);

  // --- red points ---
  bool isValid(int type) const;    // it is running
  bool hasReward(int type) const;  // the server says that something can be claimed
  // Whether the player has yet to look at it since login.
  bool getLocalRedPointFlag(int type) const { return m_unseen.contains(type); }
  void setSeen(int type) { m_unseen.erase(type); }
  // Activities that are not running count as seen.
  void forgetEnded();
  // Of the activity's tab. The month card's has none.
  bool isTabRed(int type) const;
  // Of the city's activity button, once the lists have come; before that its first look.
  bool isEntryRed() const;
  bool entryRedPointFlag = true;

  // --- rules ---
  bool isDiscountShopOpen() const;
  bool saleShopRedPointFlag = true;  // not yet opened since login
  bool isShareRewarded() const;
  // Whether a day of the carnival has a finished task whose reward waits.
  bool isCarnivalDayRed(int day) const;
  int dropBoostPercent() const;
  int sweepBoostPercent() const;

  // Why the player cannot buy: the first reason, which he is told. Unknown: no answer has come yet.
  enum class Refusal { None, Unknown, Closed, VipLevel, Gold };
  Refusal refusesFund() const;
  Refusal refusesDraw() const;
  // The next draw from the treasure bowl, or the last one when none is left.
  struct Draw {
    int cost = 0, least = 0;  // in premium currency: its price, and the least that it wins
    bool left = false;
  };
  Draw nextDraw() const;

 private:
  template <class Answer>
  const Answer& held(int id) const;

  std::map<int, std::unique_ptr<google::protobuf::Message>> m_merged;  // by message id
  std::set<int> m_unseen;
  bool m_claimsShare = false;  // its answer has not come yet
};

}  // namespace plorx
