/*
 * Holds the table that ties each message id to its name and to empty protobuf messages of its
 * request and answer types. Three small templates build the entries, one for each way in which a
 * family is spoken. The table is put in order of id on first use and never changes afterwards, so
 * list() can hand out a view of it and find() can search it by halves. Whoever gets an entry may
 * keep the pointer for the rest of the program's run but owns nothing of it.
 */
#include "net/MessageFamily.h"

#include <algorithm>

#include "msgaccount.pb.h"
#include "msgact.pb.h"
#include "msgactivity.pb.h"
#include "msgactred.pb.h"
#include "msgarena.pb.h"
#include "msgcard.pb.h"
#include "msgcardcollect.pb.h"
#include "msgcarnival.pb.h"
#include "msgcastle.pb.h"
#include "msgcave.pb.h"
#include "msgchange.pb.h"
#include "msgchargegift.pb.h"
#include "msgchargerank.pb.h"
#include "msgchat.pb.h"
#include "msgconsumerank.pb.h"
#include "msgdaycharge.pb.h"
#include "msgdayfirst.pb.h"
#include "msgdayscharge.pb.h"
#include "msgdaysconsume.pb.h"
#include "msgdiscount.pb.h"
#include "msgdivine.pb.h"
#include "msgequip.pb.h"
#include "msgexchange.pb.h"
#include "msgexplore.pb.h"
#include "msgfairyau.pb.h"
#include "msgfightrank.pb.h"
#include "msgfightrecord.pb.h"
#include "msgfirst.pb.h"
#include "msgfriend.pb.h"
#include "msgfriendship.pb.h"
#include "msgfund.pb.h"
#include "msggm.pb.h"
#include "msggoddess.pb.h"
#include "msgguide.pb.h"
#include "msgincome.pb.h"
#include "msgincreasedrop.pb.h"
#include "msgincreaseexp.pb.h"
#include "msgincreaseratio.pb.h"
#include "msginfdefend.pb.h"
#include "msginstance.pb.h"
#include "msgknapsack.pb.h"
#include "msglogin.pb.h"
#include "msglottery.pb.h"
#include "msgmail.pb.h"
#include "msgmatrix.pb.h"
#include "msgmonthwelfare.pb.h"
#include "msgmountain.pb.h"
#include "msgnamebook.pb.h"
#include "msgnotice.pb.h"
#include "msgnotify.pb.h"
#include "msgonline.pb.h"
#include "msgotherinfo.pb.h"
#include "msgpush.pb.h"
#include "msgrank.pb.h"
#include "msgreave.pb.h"
#include "msgregister.pb.h"
#include "msgrisk.pb.h"
#include "msgrolelevelup.pb.h"
#include "msgservercharge.pb.h"
#include "msgseven.pb.h"
#include "msgshop.pb.h"
#include "msgsign.pb.h"
#include "msgsumcharge.pb.h"
#include "msgsumconsume.pb.h"
#include "msgtask.pb.h"
#include "msgteamlevel.pb.h"
#include "msgtitle.pb.h"
#include "msgtreasure.pb.h"
#include "msgtrump.pb.h"
#include "msgvip.pb.h"
#include "msgwechat.pb.h"
#include "msgwelfare.pb.h"
#include "net/MsgType.h"

namespace plorx {
namespace {

// The usual case: the client asks and the server answers. Both pointers lead to the default
// instances that protobuf keeps for its generated classes. They are shared and constant, so a
// message to fill in has to be made from them with New(), and they must not be deleted. Naming the
// classes as template arguments lets the compiler check that they exist. readInPlace keeps its
// default, false.
template <class Request, class Answer>
MessageFamily family(int id, const char* name) {
  return {id, name, &Request::default_instance(), &Answer::default_instance()};
}

// Same as family(), but with readInPlace set. The values are assigned by position, so a field put
// in the middle of MessageFamily would shift them in all three templates.
template <class Request, class Answer>
MessageFamily inPlace(int id, const char* name) {
  return {id, name, &Request::default_instance(), &Answer::default_instance(), true};
}

// Families of which the server speaks unasked.
template <class Answer>
MessageFamily push(int id, const char* name) {
  // With no request type the pointer is null, so code that walks the table must test request
  // before using it; answer is set in every entry.
  return {id, name, nullptr, &Answer::default_instance()};
}

// Takes the vector by value and sorts that copy. The order of equal ids isn't defined by this
// sort, and find() returns just one entry for an id, so an id must be listed only once.
std::vector<MessageFamily> sortedById(std::vector<MessageFamily> families) {
  std::ranges::sort(families, {}, &MessageFamily::id);
  return families;
}

// Built at the first call; the language makes this happen once even if several threads arrive
// together. The lines may stand in whatever order, since sortedById arranges them. The name
// follows the msgType_ constant and not the protobuf class: MsgReqLottery goes with "Bonus",
// MsgReqKnapsack with "Napsack". A class doesn't identify an id either, as MsgReqDiscount serves
// both DiscountShop and Treasure, and MsgReqServerCharge both PeopleRecharge and ActivityShare. A
// new family needs its generated header above and one line here.
const std::vector<MessageFamily>& all() {
  static const std::vector<MessageFamily> families = sortedById({
      family<MsgReqRoleBrief, MsgAnsRoleBrief>(msgType_RoleBrief, "RoleBrief"),
      family<MsgReqLogin, MsgAnsLogin>(msgType_Login, "Login"),
      family<MsgReqCheckName, MsgAnsCheckName>(msgType_CheckName, "CheckName"),
      family<MsgReqRegister, MsgAnsRegister>(msgType_Register, "Register"),
      family<MsgReqTrump, MsgAnsTrump>(msgType_Trump, "Trump"),
      family<MsgReqKnapsack, MsgAnsKnapsack>(msgType_Napsack, "Napsack"),
      family<MsgReqEquip, MsgAnsEquip>(msgType_Equip, "Equip"),
      family<MsgReqShop, MsgAnsShop>(msgType_Shop, "Shop"),
      family<MsgReqMail, MsgAnsMail>(msgType_Mail, "Mail"),
      push<MsgAnsNotify>(msgType_Notify, "Notify"),
      family<MsgReqChat, MsgAnsChat>(msgType_Chat, "Chat"),
      family<MsgReqFriend, MsgAnsFriend>(msgType_Friend, "Friend"),
      family<MsgReqSign, MsgAnsSign>(msgType_Sign, "Sign"),
      family<MsgReqFairyau, MsgAnsFairyau>(msgType_Fairyau, "Fairyau"),
      family<MsgReqInstance, MsgAnsInstance>(msgType_Instance, "Instance"),
      push<MsgAnsNotice>(msgType_Notice, "Notice"),
      family<MsgReqVip, MsgAnsVip>(msgType_Vip, "Vip"),
      family<MsgReqTask, MsgAnsTask>(msgType_Task, "Task"),
      family<MsgReqTeamLevel, MsgAnsTeamLevel>(msgType_TeamLevel, "TeamLevel"),
      family<MsgReqLottery, MsgAnsLottery>(msgType_Bonus, "Bonus"),
      family<MsgReqArena, MsgAnsArena>(msgType_Arena, "Arena"),
      family<MsgReqRank, MsgAnsRank>(msgType_Rank, "Rank"),
      family<MsgReqCard, MsgAnsCard>(msgType_Card, "Card"),
      family<MsgReqFirst, MsgAnsFirst>(msgType_FirstCharge, "FirstCharge"),
      family<MsgReqActivity, MsgAnsActivity>(msgType_EventDefense, "EventDefense"),
      family<MsgReqFairyauTask, MsgAnsFairyauTask>(msgType_FairyauTask, "FairyauTask"),
      family<MsgReqFairyauCopy, MsgAnsFairyauCopy>(msgType_FairyauCopy, "FairyauCopy"),
      family<MsgReqAuction, MsgAnsAuction>(msgType_FairyauAuction, "FairyauAuction"),
      family<MsgReqCastle, MsgAnsCastle>(msgType_FairyauCastle, "FairyauCastle"),
      family<MsgReqExplore, MsgAnsExplore>(msgType_Explore, "Explore"),
      family<MsgReqMatrix, MsgAnsMatrix>(msgType_Matrix, "Matrix"),
      family<MsgReqGoddess, MsgAnsGoddess>(msgType_EventRemains, "EventRemains"),
      family<MsgReqIncome, MsgAnsIncome>(msgType_Income, "Income"),
      family<MsgReqMountain, MsgAnsMountain>(msgType_Mountain, "Mountain"),
      inPlace<MsgReqOtherInfo, MsgAnsOtherInfo>(msgType_OtherInfo, "OtherInfo"),
      family<MsgReqCave, MsgAnsCave>(msgType_Cave, "Cave"),
      family<MsgReqReave, MsgAnsReave>(msgType_Reave, "Reave"),
      inPlace<MsgReqAct, MsgAnsAct>(msgType_Act, "Act"),
      family<MsgReqChange, MsgAnsChange>(msgType_Change, "Change"),
      family<MsgReqGuide, MsgAnsGuide>(msgType_Guide, "Guide"),
      family<MsgReqOnline, MsgAnsOnline>(msgType_Online, "Online"),
      inPlace<MsgReqExchange, MsgAnsExchange>(msgType_Exchange, "Exchange"),
      family<MsgReqSeven, MsgAnsSeven>(msgType_Seven, "Seven"),
      family<MsgReqPush, MsgAnsPush>(msgType_SystemSetting, "SystemSetting"),
      inPlace<MsgReqFund, MsgAnsFund>(msgType_Fund, "Fund"),
      family<MsgReqWelfare, MsgAnsWelfare>(msgType_Welfare, "Welfare"),
      family<MsgReqRisk, MsgAnsRisk>(msgType_Risk, "Risk"),
      family<MsgReqActRed, MsgAnsActRed>(msgType_ActRed, "ActRed"),
      inPlace<MsgReqSumCharge, MsgAnsSumCharge>(msgType_Recharge, "Recharge"),
      inPlace<MsgReqDayCharge, MsgAnsDayCharge>(msgType_Daycharge, "Daycharge"),
      inPlace<MsgReqMonthWelfare, MsgAnsMonthWelfare>(msgType_MonthWelfare, "MonthWelfare"),
      inPlace<MsgReqServerCharge, MsgAnsServerCharge>(msgType_PeopleRecharge, "PeopleRecharge"),
      inPlace<MsgReqChargeGift, MsgAnsChargeGift>(msgType_Giftcharge, "Giftcharge"),
      inPlace<MsgReqCarnival, MsgAnsCarnival>(msgType_Carnival, "Carnival"),
      inPlace<MsgReqDiscount, MsgAnsDiscount>(msgType_DiscountShop, "DiscountShop"),
      inPlace<MsgReqDiscount, MsgAnsTreasure>(msgType_Treasure, "Treasure"),
      inPlace<MsgReqServerCharge, MsgAnsWechat>(msgType_ActivityShare, "ActivityShare"),
      inPlace<MsgReqSumConsume, MsgAnsSumConsume>(msgType_Consume, "Consume"),
      family<MsgReqFightRecord, MsgAnsFightRecord>(msgType_FightRecord, "FightRecord"),
      family<MsgReqFriendship, MsgAnsFriendship>(msgType_Friendship, "Friendship"),
      family<MsgReqInfDefend, MsgAnsInfDefend>(msgType_EndLessDefense, "EndLessDefense"),
      family<MsgReqNameBook, MsgAnsNameBook>(msgType_NameBook, "NameBook"),
      family<MsgReqDivine, MsgAnsDivine>(msgType_Divine, "Divine"),
      family<MsgReqChargeRank, MsgAnsChargeRank>(msgType_Rechagre_Rank, "Rechagre_Rank"),
      family<MsgReqConsumeRank, MsgAnsConsumeRank>(msgType_Consume_Rank, "Consume_Rank"),
      inPlace<MsgReqCardCollect, MsgAnsCardCollect>(msgType_CardCollect, "CardCollect"),
      inPlace<MsgReqRoleLevelUp, MsgAnsRoleLevelUp>(msgType_RoleLevelUp, "RoleLevelUp"),
      inPlace<MsgReqIncreaseDrop, MsgAnsIncreaseDrop>(msgType_increasedrop, "increasedrop"),
      inPlace<MsgReqIncreaseExp, MsgAnsIncreaseExp>(msgType_increaseexp, "increaseexp"),
      inPlace<MsgReqIncreaseRatio, MsgAnsIncreaseRatio>(msgType_increaseratio, "increaseratio"),
      inPlace<MsgReqDayFirst, MsgAnsDayFirst>(msgType_Day_First, "Day_First"),
      family<MsgReqDaysCharge, MsgAnsDaysCharge>(msgType_Recharge_Continu, "Recharge_Continu"),
      inPlace<MsgReqFightRank, MsgAnsFightRank>(msgType_FightRank, "FightRank"),
      family<MsgReqDaysConsume, MsgAnsDaysConsume>(msgType_Consume_Continu, "Consume_Continu"),
      family<MsgReqTitle, MsgAnsTitle>(msgType_Title_Change, "Title_Change"),
      inPlace<MsgReqGM, MsgAnsGM>(msgType_Gm, "Gm"),
      family<MsgReqAccount, MsgAnsAccount>(msgType_Account, "Account"),
  });
  return families;
}

}  // namespace

// The span looks straight into the static table, so nothing is copied and it stays valid after the
// call.
std::span<const MessageFamily> MessageFamily::list() { return all(); }

// An unknown id is an ordinary result and not an error, so callers have to test for null before
// they read the entry.
const MessageFamily* MessageFamily::find(int id) {
  // This relies on the order made by sortedById. It stops at the first entry whose id isn't
  // smaller than the one asked for, which need not be a match. With ids 3, 7 and 9, asking for 7
  // and asking for 5 both stop at 7, and asking for 10 gives the end.
  const auto found = std::ranges::lower_bound(all(), id, {}, &MessageFamily::id);
  // The end is tested first because it can't be dereferenced; the comparison of ids then turns the
  // neighbour found for a missing id, 7 for 5 in that example, into null.
  return found != all().end() && found->id == id ? &*found : nullptr;
}

}  // namespace plorx
