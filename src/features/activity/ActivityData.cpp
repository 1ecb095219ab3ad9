/*
 * Sends the requests of the timed activities, finds their latest answers and derives from them
 * what the screens show. Requests named in PLORX_ACTIVITIES pass through ask to send, which fills
 * the message by field number. Answers that come in parts are gathered by merge in m_merged, and
 * answer prefers these to what the connection keeps. The red points combine the server's two lists
 * with m_unseen, the activities not yet looked at, and the rules work on the answers, the player's
 * role and the tables.
 */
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
#include "runtime/Enums.h"
#include "runtime/Find.h"
#include "runtime/ScriptMgr.h"
#include "tables/columns/Activities.h"
#include "tables/GameData.h"
#include "ui/Tell.h"

namespace plorx {
namespace {

bool earnsReward(SharePlatformType platform) {
  return platform == SharePlatformType::PlatformSubWechatSession ||
         platform == SharePlatformType::PlatformSubWechatTimeline;
}

// Their requests name a tier in every case, 0 for none.
constexpr int kAlwaysWithTier[] = {msgType_Fund,         msgType_Recharge,    msgType_Daycharge,
                                   msgType_MonthWelfare, msgType_Giftcharge,  msgType_Carnival,
                                   msgType_Consume,      msgType_CardCollect, msgType_FightRank};

// All requests of the activities are rows of numbers: the role, the operation, what it is about.
void send(int id, std::initializer_list<int> numbers, const Reply& reply) {
  // New gives an empty message that the caller owns, hence the unique_ptr. The id must belong to a
  // known family, as the result of find is used unchecked.
  const std::unique_ptr<Message> message(MessageFamily::find(id)->request->New());
  int field = 0;
  // The numbers land in fields 1, 2, 3 and so on: {gid, opt, tier} sets field 1 to the role, 2 to
  // the operation and 3 to the tier. The request type must have an int32 field for each number
  // passed.
  for (const int number : numbers) {
    message->GetReflection()->SetInt32(
        message.get(), message->GetDescriptor()->FindFieldByNumber(++field), number);
  }
  request(id, *message, reply);
}

int gid() { return static_cast<int>(GameRole::getRole().gid); }

// An answer without times, such as the empty one before the first reply, counts as closed. The
// clock is not consulted.
template <class Answer>
bool isOpen(const Answer& answer) {
  return answer.start_second() != 0 && answer.end_second() != 0;
}

}  // namespace

// Starts with types 1 to 23 as unseen and takes out five, which leaves 18 that show a red point
// until their first look. Types are only ever removed from the set afterwards, so one that has
// been seen stays so for the life of this object.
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

// --- requests and answers ---

void ActivityData::ask(int id, int opt, Tier tier, const Reply& reply) {
  // Without a tier the third field is left unset, except for the listed ids. A QUERY to the fund
  // sends {gid, 1, 0}, one to the welfare sends {gid, 1}.
  if (!tier && contains(kAlwaysWithTier, id)) tier = 0;
  if (tier) return send(id, {gid(), opt, *tier}, reply);
  send(id, {gid(), opt}, reply);
}

// An id that merge has handled is answered from the gathered state, since the connection's last
// message may hold just a part of it.
const Message& ActivityData::answer(int id) const {
  const auto merged = m_merged.find(id);
  return merged == m_merged.end() ? QKMessage::sharedMessage().answer(id) : *merged->second;
}

// Each row becomes a sender and a getter. The cast throws std::bad_cast if the Answer named in a
// row is not the type of the message held for its id.
#define PLORX_DEFINE(id, request, Answer, getter)                      \
  void ActivityData::request(int opt, Tier tier, const Reply& reply) { \
    ask(id, opt, tier, reply);                                         \
  }                                                                    \
  const Answer& ActivityData::getter() const { return dynamic_cast<const Answer&>(answer(id)); }
PLORX_ACTIVITIES(PLORX_DEFINE)
#undef PLORX_DEFINE

void ActivityData::sendDiscountShopReqC2S(Opt opt, int id, int num, const Reply& reply) {
  send(msgType_DiscountShop, {gid(), opt, id, num}, reply);
}

const MsgAnsDiscount& ActivityData::getDiscountShoMsg() const {
  return dynamic_cast<const MsgAnsDiscount&>(answer(msgType_DiscountShop));
}

void ActivityData::sendRedPointReq(RedOpt opt, const Reply& reply, bool isForever) {
  // The standing handler is in place before the request goes out, so it hears this answer too.
  // That is why the request itself then carries no reply. It listens by message id and so hears
  // answers to both operations, RED_LIST and VALID_LIST.
  if (reply && isForever) {
    CMessageHandlerManager::getInstance().addAnHandler(*reply.listener, reply.callback,
                                                       {{msgType_ActRed}}, true);
  }
  ask(msgType_ActRed, opt, {}, isForever ? Reply{} : reply);
}

const MsgAnsActRed& ActivityData::getActRedMsg() const {
  return dynamic_cast<const MsgAnsActRed&>(answer(msgType_ActRed));
}

void ActivityData::share(Callback<> rewarded) {
  ShareKit& kit = *Platform::current().shareKit;
  m_claimsShare = false;
  // Bound to this object rather than to the window that asked, so the claim goes out even if that
  // window is gone.
  const auto shared = [this, rewarded](int platform, bool success) {
    const bool counts = success && earnsReward(SharePlatformType{platform});
    // The exchange comes last, so that a failed share or one to another platform does not use up
    // the claim. The first share that counts finds false and goes on; a second before the answer
    // finds true and stops.
    if (!counts || isShareRewarded() || std::exchange(m_claimsShare, true)) return;
    sendShareReq(CLAIM, {}, {this, [this, rewarded] {
                               // The flag is cleared after a refusal as well, which lets a later
                               // share claim again; `rewarded` runs on success alone.
                               m_claimsShare = false;
                               if (QKMessage::sharedMessage().getErrorCode() == 0) rewarded();
                             }});
  };
  // Once the reward has been claimed, an empty result replaces the callback and sharing has no
  // further effect here.
  kit.setResult(isShareRewarded() ? ShareKit::Result{} : Callback<int, bool>{this, shared});
  if (!kit.openPanel()) tell("txt_cannot_share");
}

void ActivityData::merge(int id, const Message& answer) {
  std::unique_ptr<Message>& held = m_merged[id];
  // The first answer for an id starts from an empty message of the same type, so the rules below
  // need no case of their own for it.
  if (!held) held.reset(answer.New());
  if (id == msgType_Welfare) {
    takeAllBut(*held, answer, {MergeRule::always(MsgAnsWelfare::kAwardListFieldNumber)});
  } else if (id == msgType_ActRed) {
    // Both lists are held back here because an answer speaks for one of them. A VALID_LIST answer
    // must not wipe the red list, nor the other way round.
    takeAllBut(*held, answer,
               {MsgAnsActRed::kRedListFieldNumber, MsgAnsActRed::kValidListFieldNumber});
    // Each operation has the last word on its own list, also with an empty one.
    const int opt = pbnumber(answer, "opt");
    if (opt == RED_LIST) {
      takeFields(*held, answer, {MergeRule::always(MsgAnsActRed::kRedListFieldNumber)});
    } else if (opt == VALID_LIST) {
      takeFields(*held, answer, {MergeRule::always(MsgAnsActRed::kValidListFieldNumber)});
    }
  } else {
    takePresent(*held, answer);
    // Who has asked for the state is told all rewards: a new round has none yet. Other answers may
    // tell of what has changed alone.
    if (pbnumber(answer, "opt") != QUERY) return;
    // The answer types name their reward list differently. FindFieldByName gives null for a name
    // that the type lacks, and that one is skipped.
    for (const char* name : {"award_list", "sumaward_list"}) {
      const auto* rewards = answer.GetDescriptor()->FindFieldByName(name);
      if (rewards) takeFields(*held, answer, {MergeRule::always(rewards->number())});
    }
  }
}

// --- red points ---

bool ActivityData::isValid(int type) const { return contains(getActRedMsg().valid_list(), type); }
bool ActivityData::hasReward(int type) const { return contains(getActRedMsg().red_list(), type); }

// Needs the list of running activities first: while that is empty, each type counts as ended and
// all first looks are lost.
void ActivityData::forgetEnded() {
  std::erase_if(m_unseen, [this](int type) { return !isValid(type); });
}

bool ActivityData::isTabRed(int type) const {
  return type != ACTIVITY_TYPE_MONTH_CARD_WELFACE &&
         (getLocalRedPointFlag(type) || hasReward(type));
}

// A reward reported by the server is enough. Otherwise an unseen activity counts if it is running,
// so leftovers in m_unseen light nothing.
bool ActivityData::isEntryRed() const {
  return !getActRedMsg().red_list().empty() ||
         std::ranges::any_of(m_unseen, [this](int type) { return isValid(type); });
}

// --- rules ---

bool ActivityData::isDiscountShopOpen() const { return isOpen(getDiscountShoMsg()); }

bool ActivityData::isShareRewarded() const { return getActivityShareMsg().status() != 0; }

// Days still to come stay dark: on day 3 of the carnival, day 4 gives false whatever its tasks
// say. Half-price offers are left out even when their status is claimable.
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

// Whole-number division drops the rest: a drop ratio of 5000 gives 50 percent, and 5050 gives 50
// too. The sweep ratio has another scale, where 500 gives 50.
int ActivityData::dropBoostPercent() const { return getIncreaseDropMsg().ratio() / 100; }
int ActivityData::sweepBoostPercent() const { return getIncreaseRatioMsg().ratio() / 10; }

// The order of the checks decides which reason is told: a player short of both VIP level and
// currency hears of the level. Having exactly the cost is enough.
ActivityData::Refusal ActivityData::refusesFund() const {
  const MsgAnsFund& fund = getAnsMsg();
  const GameRole& role = GameRole::getRole();
  if (!fund.has_opt()) return Refusal::Unknown;
  if (fund.is_buy() == 1) return Refusal::Closed;
  if (role.vip < fund.vip_level()) return Refusal::VipLevel;
  return role.xianyu < fund.cost() ? Refusal::Gold : Refusal::None;
}

// Here currency is checked before the VIP level, the reverse of the fund.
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
  // The draws made so far pick the next row, so the table's keys must run from 1 without gaps.
  // With 8 rows, 3 draws made give row 4; 8 draws made would give 9, which is held at 8, and
  // `left` turns false.
  const Row tier = tiers.getRowDataByKey(std::min(boundedSum(made, 1), tiers.getRows()));
  return {tier.whole(Treasure_CONF_cost_num), tier.whole(Treasure_CONF_get_min),
          made < tiers.getRows()};
}

}  // namespace plorx
