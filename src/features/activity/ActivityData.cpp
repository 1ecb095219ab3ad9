#include "features/activity/ActivityData.h"

#include <algorithm>

#include "features/activity/CarnivalTasks.h"
#include "msgactred.pb.h"
#include "msgcardcollect.pb.h"
#include "msgcarnival.pb.h"
#include "msgchargegift.pb.h"
#include "msgchargerank.pb.h"
#include "msgconsumerank.pb.h"
#include "msgdaycharge.pb.h"
#include "msgdayfirst.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdaysconsume.pb.h"
#include "msgdiscount.pb.h"
#include "msgfightrank.pb.h"
#include "msgfund.pb.h"
#include "msgincreasedrop.pb.h"
#include "msgincreaseexp.pb.h"
#include "msgincreaseratio.pb.h"
#include "msgmonthwelfare.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgservercharge.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgtreasure.pb.h"
#include "msgwechat.pb.h"
#include "msgwelfare.pb.h"
#include "net/CMessageHandlerManager.h"
#include "net/MessageFamily.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "platform/Platform.h"
#include "platform/ShareKit.h"
#include "player/GameRole.h"
#include "player/RewardOrder.h"
#include "runtime/Bounded.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Activities.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// The shares that earn the reward.
constexpr int PlatformSubWechatSession = 22, PlatformSubWechatTimeline = 23;

// All requests of the activities are rows of numbers: the role, the operation, what it is about.
void send(int id, std::initializer_list<int> numbers, const Reply& reply) {
  const std::unique_ptr<Message> message(MessageFamily::find(id)->request->New());
  int field = 0;
  for (const int number : numbers) {
    message->GetReflection()->SetInt32(
        message.get(), message->GetDescriptor()->FindFieldByNumber(++field), number);
  }
  request(id, *message, reply);
}

int gid() { return static_cast<int>(GameRole::getRole().gid); }

void ask(int id, int opt, ActivityData::Tier tier, const Reply& reply) {
  if (tier) return send(id, {gid(), opt, *tier}, reply);
  send(id, {gid(), opt}, reply);
}

template <class Answer>
bool isOpen(const Answer& answer) {
  return answer.start_second() != 0 && answer.end_second() != 0;
}

}  // namespace

ActivityData::ActivityData() {
  for (int type = ACTIVITY_TYPE_TOTAL_COST; type <= ACTIVITY_TYPE_CONTAINU_CUSTOM; ++type) {
    m_unseen.insert(type);
  }
  for (const int type :
       {ACTIVITY_TYPE_DAILY_RECHARGE, ACTIVITY_TYPE_MONTH_CARD_WELFACE,
        ACTIVITY_TYPE_PEOPLE_RECHARGE, ACTIVITY_TYPE_FRIEND_LINE, ACTIVITY_TYPE_DISACCOUNT_SHOP}) {
    m_unseen.erase(type);
  }
}

ActivityData::~ActivityData() = default;

ActivityData& ActivityData::getInstance() { return ScriptMgr::current().get<ActivityData>(); }

// --- requests ---

void ActivityData::sendReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Fund, opt, index.value_or(0), reply);
}

void ActivityData::sendPeopleWelfaceReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Welfare, opt, index, reply);
}

void ActivityData::sendRechReqC2S(int opt, Tier index, const Reply& reply) {
  ask(msgType_Recharge, opt, index.value_or(0), reply);
}

void ActivityData::sendDayReqC2S(int opt, Tier index, const Reply& reply) {
  ask(msgType_Daycharge, opt, index.value_or(0), reply);
}

void ActivityData::sendMonthWelfareReqC2S(int opt, Tier index, const Reply& reply) {
  ask(msgType_MonthWelfare, opt, index.value_or(0), reply);
}

void ActivityData::sendPeopleRechargeReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_PeopleRecharge, opt, index, reply);
}

void ActivityData::sendGiftChargeReqC2S(int opt, Tier index, const Reply& reply) {
  ask(msgType_Giftcharge, opt, index.value_or(0), reply);
}

void ActivityData::sendWeekPartReqC2S(int opt, Tier index, const Reply& reply) {
  ask(msgType_Carnival, opt, index.value_or(0), reply);
}

void ActivityData::reqSumConsume(int opt, Tier index, const Reply& reply) {
  ask(msgType_Consume, opt, index.value_or(0), reply);
}

void ActivityData::sendRechargeRankReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Rechagre_Rank, opt, index, reply);
}

void ActivityData::sendConsumeRankReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Consume_Rank, opt, index, reply);
}

void ActivityData::reqCardCollect(int opt, Tier obj_id, const Reply& reply) {
  ask(msgType_CardCollect, opt, obj_id.value_or(0), reply);
}

void ActivityData::sendSevenLvlReq(int opt, Tier obj_id, const Reply& reply) {
  ask(msgType_RoleLevelUp, opt, obj_id, reply);
}

void ActivityData::sendDayFirstReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Day_First, opt, index, reply);
}

void ActivityData::sendRechargeContinuReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Recharge_Continu, opt, index, reply);
}

void ActivityData::reqFightRank(int opt, Tier obj_id, const Reply& reply) {
  ask(msgType_FightRank, opt, obj_id.value_or(0), reply);
}

void ActivityData::sendConsumeContinuReq(int opt, Tier index, const Reply& reply) {
  ask(msgType_Consume_Continu, opt, index, reply);
}

void ActivityData::sendTreasureReqS2C(int opt, const Reply& reply) {
  ask(msgType_Treasure, opt, {}, reply);
}

void ActivityData::sendShareReq(int opt, const Reply& reply) {
  ask(msgType_ActivityShare, opt, {}, reply);
}

void ActivityData::reqIncreaseDropMsg(const Reply& reply) {
  ask(msgType_increasedrop, QUERY, {}, reply);
}

void ActivityData::reqIncreaseXpMsg(const Reply& reply) {
  ask(msgType_increaseexp, QUERY, {}, reply);
}

void ActivityData::reqIncreaseRatiotMsg(const Reply& reply) {
  ask(msgType_increaseratio, QUERY, {}, reply);
}

void ActivityData::sendDiscountShopReqC2S(int opt, int id, int num, const Reply& reply) {
  send(msgType_DiscountShop, {gid(), opt, id, num}, reply);
}

void ActivityData::sendRedPointReq(int opt, const Reply& reply, bool isForever) {
  if (reply && isForever) {
    CMessageHandlerManager::getInstance().addAnHandler(*reply.listener, reply.callback,
                                                       {{msgType_ActRed}}, true);
  }
  ask(msgType_ActRed, opt, {}, isForever ? Reply{} : reply);
}

void ActivityData::share(Callback<> rewarded) {
  ShareKit& kit = *Platform::current().shareKit;
  m_claimsShare = false;
  const auto shared = [this, rewarded](int platform, bool success) {
    const bool counts =
        platform == PlatformSubWechatSession || platform == PlatformSubWechatTimeline;
    if (!success || !counts || isShareRewarded() || std::exchange(m_claimsShare, true)) return;
    sendShareReq(CLAIM, {this, [this, rewarded] {
                           m_claimsShare = false;
                           if (QKMessage::sharedMessage().getErrorCode() == 0) rewarded();
                         }});
  };
  kit.setResult(isShareRewarded() ? ShareKit::Result{} : Callback<int, bool>{this, shared});
  kit.openPanel();
}

// --- answers ---

template <class Answer>
const Answer& ActivityData::held(int id) const {
  const auto merged = m_merged.find(id);
  const Answer& last = QKMessage::sharedMessage().answer<Answer>(id);
  return merged == m_merged.end() ? last : static_cast<const Answer&>(*merged->second);
}

const MsgAnsFund& ActivityData::getAnsMsg() const { return held<MsgAnsFund>(msgType_Fund); }
const MsgAnsWelfare& ActivityData::getPeopleWelfaceMsg() const {
  return held<MsgAnsWelfare>(msgType_Welfare);
}
const MsgAnsActRed& ActivityData::getActRedMsg() const {
  return held<MsgAnsActRed>(msgType_ActRed);
}
const MsgAnsSumCharge& ActivityData::getRechMsg() const {
  return held<MsgAnsSumCharge>(msgType_Recharge);
}
const MsgAnsDayCharge& ActivityData::getDayMsg() const {
  return held<MsgAnsDayCharge>(msgType_Daycharge);
}
const MsgAnsMonthWelfare& ActivityData::getMonthWelfareMsg() const {
  return held<MsgAnsMonthWelfare>(msgType_MonthWelfare);
}
const MsgAnsServerCharge& ActivityData::getPeopleRechargeMsg() const {
  return held<MsgAnsServerCharge>(msgType_PeopleRecharge);
}
const MsgAnsChargeGift& ActivityData::getGiftChargeMsg() const {
  return held<MsgAnsChargeGift>(msgType_Giftcharge);
}
const MsgAnsCarnival& ActivityData::getWeekPartMsg() const {
  return held<MsgAnsCarnival>(msgType_Carnival);
}
const MsgAnsDiscount& ActivityData::getDiscountShoMsg() const {
  return held<MsgAnsDiscount>(msgType_DiscountShop);
}
const MsgAnsTreasure& ActivityData::getTreasureMsg() const {
  return held<MsgAnsTreasure>(msgType_Treasure);
}
const MsgAnsWechat& ActivityData::getActivityShareMsg() const {
  return held<MsgAnsWechat>(msgType_ActivityShare);
}
const MsgAnsSumConsume& ActivityData::getConsumeMsg() const {
  return held<MsgAnsSumConsume>(msgType_Consume);
}
const MsgAnsChargeRank& ActivityData::getActivityRechargeRankMsg() const {
  return held<MsgAnsChargeRank>(msgType_Rechagre_Rank);
}
const MsgAnsConsumeRank& ActivityData::getActivityConsumeRankMsg() const {
  return held<MsgAnsConsumeRank>(msgType_Consume_Rank);
}
const MsgAnsCardCollect& ActivityData::getCardCollectMsg() const {
  return held<MsgAnsCardCollect>(msgType_CardCollect);
}
const MsgAnsRoleLevelUp& ActivityData::getSevenLvlReqMsg() const {
  return held<MsgAnsRoleLevelUp>(msgType_RoleLevelUp);
}
const MsgAnsIncreaseDrop& ActivityData::getIncreaseDropMsg() const {
  return held<MsgAnsIncreaseDrop>(msgType_increasedrop);
}
const MsgAnsIncreaseExp& ActivityData::getIncreaseXpMsg() const {
  return held<MsgAnsIncreaseExp>(msgType_increaseexp);
}
const MsgAnsIncreaseRatio& ActivityData::getIncreaseRatioMsg() const {
  return held<MsgAnsIncreaseRatio>(msgType_increaseratio);
}
const MsgAnsDayFirst& ActivityData::getDayFirstReqMsg() const {
  return held<MsgAnsDayFirst>(msgType_Day_First);
}
const MsgAnsDaysCharge& ActivityData::getActivityRechargeContinuMsg() const {
  return held<MsgAnsDaysCharge>(msgType_Recharge_Continu);
}
const MsgAnsFightRank& ActivityData::getFightRankMsg() const {
  return held<MsgAnsFightRank>(msgType_FightRank);
}
const MsgAnsDaysConsume& ActivityData::getActivityConsumeContinuMsg() const {
  return held<MsgAnsDaysConsume>(msgType_Consume_Continu);
}

void ActivityData::merge(int id, const Message& answer) {
  std::unique_ptr<Message>& held = m_merged[id];
  if (!held) held.reset(answer.New());
  if (id == msgType_Welfare) {
    takePresent(*held, answer,
                {MsgAnsWelfare::kGidFieldNumber, MsgAnsWelfare::kOptFieldNumber,
                 MsgAnsWelfare::kBuyNumFieldNumber,
                 MergeRule::always(MsgAnsWelfare::kAwardListFieldNumber)});
  } else if (id == msgType_ActRed) {
    takePresent(*held, answer, {MsgAnsActRed::kGidFieldNumber, MsgAnsActRed::kOptFieldNumber});
    // Each operation has the last word on its own list, also with an empty one.
    const int opt = pbnumber(answer, "opt");
    if (opt == RED_LIST) {
      takePresent(*held, answer, {MergeRule::always(MsgAnsActRed::kRedListFieldNumber)});
    } else if (opt == VALID_LIST) {
      takePresent(*held, answer, {MergeRule::always(MsgAnsActRed::kValidListFieldNumber)});
    }
  } else {
    takePresent(*held, answer);
    // Where it does not tell of the places alone, it tells all rewards: a new round has none yet.
    const bool ranking = answer.GetDescriptor()->FindFieldByName("rank_list") != nullptr;
    const int opt = pbnumber(answer, "opt");
    if (opt == 0 || (ranking && opt == RANK_LIST)) return;
    for (const char* name : {"award_list", "sumaward_list"}) {
      const auto* rewards = answer.GetDescriptor()->FindFieldByName(name);
      if (rewards) takePresent(*held, answer, {MergeRule::always(rewards->number())});
    }
  }
}

// --- red points ---

bool ActivityData::isValid(int type) const { return contains(getActRedMsg().valid_list(), type); }
bool ActivityData::hasReward(int type) const { return contains(getActRedMsg().red_list(), type); }

void ActivityData::forgetEnded() {
  std::erase_if(m_unseen, [this](int type) { return !isValid(type); });
}

bool ActivityData::isTabRed(int type) const {
  return type != ACTIVITY_TYPE_MONTH_CARD_WELFACE &&
         (getLocalRedPointFlag(type) || hasReward(type));
}

bool ActivityData::isEntryRed() const {
  return !getActRedMsg().red_list().empty() ||
         std::ranges::any_of(m_unseen, [this](int type) { return isValid(type); });
}

// --- rules ---

bool ActivityData::isDiscountShopOpen() const { return isOpen(getDiscountShoMsg()); }

bool ActivityData::isShareRewarded() const { return getActivityShareMsg().status() != 0; }

bool ActivityData::isCarnivalDayRed(int day) const {
  const MsgAnsCarnival& carnival = getWeekPartMsg();
  const QKCSVFile& tasks = GameData::getInstance().getact_weekpart_conf_CSVFile();
  return isOpen(carnival) && day <= carnival.day() &&
         std::ranges::any_of(carnival.award_list(), [&](const MsgCarnivalAward& award) {
           const Row task = tasks.getRowDataByKey(award.index());
           return award.status() == REWARD_CLAIMABLE &&
                  task.whole(WEEK_PART_CONF_open_day) == day && !isHalfPrice(task);
         });
}

int ActivityData::dropBoostPercent() const { return getIncreaseDropMsg().ratio() / 100; }
int ActivityData::sweepBoostPercent() const { return getIncreaseRatioMsg().ratio() / 10; }

ActivityData::Refusal ActivityData::refusesFund() const {
  const MsgAnsFund& fund = getAnsMsg();
  const GameRole& role = GameRole::getRole();
  if (!fund.has_opt()) return Refusal::Unknown;
  if (fund.is_buy() == 1) return Refusal::Closed;
  if (role.vip < fund.vip_level()) return Refusal::VipLevel;
  return role.xianyu < fund.cost() ? Refusal::Gold : Refusal::None;
}

ActivityData::Refusal ActivityData::refusesDraw() const {
  const MsgAnsTreasure& bowl = getTreasureMsg();
  const GameRole& role = GameRole::getRole();
  const Draw draw = nextDraw();
  if (!bowl.has_opt()) return Refusal::Unknown;
  if (!isOpen(bowl) || !draw.left) return Refusal::Closed;
  if (role.xianyu < draw.cost) return Refusal::Gold;
  return role.vip < bowl.vip_level() ? Refusal::VipLevel : Refusal::None;
}

ActivityData::Draw ActivityData::nextDraw() const {
  const QKCSVFile& tiers = GameData::getInstance().getact_treasure_conf_CSVFile();
  const int made = getTreasureMsg().index();
  const Row tier = tiers.getRowDataByKey(std::min(boundedSum(made, 1), tiers.getRows()));
  return {tier.whole(Treasure_CONF_cost_num), tier.whole(Treasure_CONF_get_min),
          made < tiers.getRows()};
}

}  // namespace plorx
