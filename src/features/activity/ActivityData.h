#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "ui/Callback.h"

// What the timed activities ask and are answered, as X(id, request, answer, getter). Two that ask
// in their own way follow below.
// clang-format off
#define PLORX_ACTIVITIES(X) \
  X(msgType_Fund, sendReq, MsgAnsFund, getAnsMsg) \
  X(msgType_Welfare, sendPeopleWelfaceReq, MsgAnsWelfare, getPeopleWelfaceMsg) \
  X(msgType_Recharge, sendRechReqC2S, MsgAnsSumCharge, getRechMsg) \
  X(msgType_Daycharge, sendDayReqC2S, MsgAnsDayCharge, getDayMsg) \
  X(msgType_MonthWelfare, sendMonthWelfareReqC2S, MsgAnsMonthWelfare, getMonthWelfareMsg) \
  X(msgType_PeopleRecharge, sendPeopleRechargeReq, MsgAnsServerCharge, getPeopleRechargeMsg) \
  X(msgType_Giftcharge, sendGiftChargeReqC2S, MsgAnsChargeGift, getGiftChargeMsg) \
  X(msgType_Carnival, sendWeekPartReqC2S, MsgAnsCarnival, getWeekPartMsg) \
  X(msgType_Treasure, sendTreasureReqS2C, MsgAnsTreasure, getTreasureMsg) \
  X(msgType_ActivityShare, sendShareReq, MsgAnsWechat, getActivityShareMsg) \
  X(msgType_Consume, reqSumConsume, MsgAnsSumConsume, getConsumeMsg) \
  X(msgType_Rechagre_Rank, sendRechargeRankReq, MsgAnsChargeRank, getActivityRechargeRankMsg) \
  X(msgType_Consume_Rank, sendConsumeRankReq, MsgAnsConsumeRank, getActivityConsumeRankMsg) \
  X(msgType_CardCollect, reqCardCollect, MsgAnsCardCollect, getCardCollectMsg) \
  X(msgType_RoleLevelUp, sendSevenLvlReq, MsgAnsRoleLevelUp, getSevenLvlReqMsg) \
  X(msgType_increasedrop, reqIncreaseDropMsg, MsgAnsIncreaseDrop, getIncreaseDropMsg) \
  X(msgType_increaseexp, reqIncreaseXpMsg, MsgAnsIncreaseExp, getIncreaseXpMsg) \
  X(msgType_increaseratio, reqIncreaseRatiotMsg, MsgAnsIncreaseRatio, getIncreaseRatioMsg) \
  X(msgType_Day_First, sendDayFirstReq, MsgAnsDayFirst, getDayFirstReqMsg) \
  X(msgType_Recharge_Continu, sendRechargeContinuReq, MsgAnsDaysCharge, getActivityRechargeContinuMsg) \
  X(msgType_FightRank, reqFightRank, MsgAnsFightRank, getFightRankMsg) \
  X(msgType_Consume_Continu, sendConsumeContinuReq, MsgAnsDaysConsume, getActivityConsumeContinuMsg)
// clang-format on

class MsgAnsActRed;
class MsgAnsDiscount;
#define PLORX_DECLARE(id, request, Answer, getter) class Answer;
PLORX_ACTIVITIES(PLORX_DECLARE)
#undef PLORX_DECLARE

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

  // Sends an operation of the activity with this message id, and gives the last answer, an empty
  // one before the first. The functions by name do the same for one activity each.
  void ask(int id, int opt, Tier tier = {}, const Reply& reply = {});
  const google::protobuf::Message& answer(int id) const;
#define PLORX_DECLARE(id, request, Answer, getter)                        \
  void request(int opt = QUERY, Tier tier = {}, const Reply& reply = {}); \
  const Answer& getter() const;
  PLORX_ACTIVITIES(PLORX_DECLARE)
#undef PLORX_DECLARE

  // Buys `num` bundles of the goods `id`.
  void sendDiscountShopReqC2S(Opt opt, int id = 0, int num = 0, const Reply& reply = {});
  const MsgAnsDiscount& getDiscountShoMsg() const;
  // Forever: the callback hears of all later answers, too.
  void sendRedPointReq(RedOpt opt, const Reply& reply = {}, bool isForever = false);
  const MsgAnsActRed& getActRedMsg() const;
  // Opens the share panel. The first share that counts claims the reward, also when whoever asked
  // has gone by then.
  void share(Callback<> rewarded);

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
  std::map<int, std::unique_ptr<google::protobuf::Message>> m_merged;  // by message id
  std::set<int> m_unseen;
  bool m_claimsShare = false;  // its answer has not come yet
};

}  // namespace plorx
