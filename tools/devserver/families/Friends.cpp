/*
 * Plays the other side of the player's friendships with persons from the crowd. Its state is a set
 * of gid lists, and describe turns a list into message units with the marks for requests and
 * gifts. A request to a stranger waits in one list until the friends are next listed, which makes
 * the friendship; applicants wait in another until the player settles them. Gifts are tracked by
 * two lists that are emptied each new day. The black list keeps persons out of recommendations and
 * applications.
 */
#include "devserver/families/Friends.h"

#include "devserver/families/Aid.h"
#include "devserver/families/OtherInfo.h"
#include "devserver/families/Vip.h"
#include "devserver/Family.h"
#include "msgfriend.pb.h"
#include "tables/columns/Vip.h"

namespace plorx::devserver {
namespace {

// The values run without a gap from 1 to 18 and are compared with the request's opt, so a new name
// belongs at the end.
enum Opt {
  kList = 1,
  kStrangers,
  kSearch,
  kApply,
  kDelete,
  kSettle,
  kBlacken,
  kPardon,
  kApplications,
  kBlackList,
  kOtherStrangers,
  kApplyToAll,
  kSettleAll,
  kGive,
  kTake,
  kGiveToAll,
  kTakeFromAll,
  kRedPoints,
};
// Counted up from the last number given: kListFull is 901, kNoSuchPlayer 904, kAlreadyGiven 907.
enum Code {
  kAlreadyFriend = 900,
  kListFull,
  kNoFriend,
  kSelf,
  kNoSuchPlayer,
  kNoApplication = 906,
  kAlreadyGiven,
  kNothingToTake = 911,
  kNotBlack = 915,
  kIsBlack = 920,
};
// These numbers go out as the unit's get and send, so their order is part of the message.
enum Gift { kWaiting, kDone, kNone };
// Far more candidates than places are drawn, since friends, blocked persons and those long away
// are passed over.
constexpr int kCandidates = 90, kRecommended = 10, kMostFound = 50, kStaminaOfAGift = 2;

// Lists of gids.
constexpr const char *kFriends = "friends.list", *kApplicants = "friends.applicants",
                     *kAsked = "friends.asked", *kBlack = "friends.black",
                     *kShown = "friends.strangers", *kGiven = "friends.given",
                     *kTaken = "friends.taken";

using Units = google::protobuf::RepeatedPtrField<MsgFriendUnit>;

bool isIn(Visit& visit, const char* list, int gid) { return contains(visit.list(list), gid); }
// Keeps the gids unique and in order of arrival, on which orderNews relies when it takes the first
// friend.
void add(Visit& visit, const char* list, int gid) {
  if (!isIn(visit, list, gid)) visit.list(list).push_back(gid);
}
// The result tells whether the gid was there, so part and pardon remove and check in one step.
bool drop(Visit& visit, const char* list, int gid) { return std::erase(visit.list(list), gid) > 0; }
bool hasRoom(Visit& visit) {
  // With a limit of 30, the 29th friend leaves room for one more and the 30th none.
  return std::ssize(visit.list(kFriends)) < privilege(visit, VIP_FRIEND_COUNT);
}

// Every gid put into a list must be found here later: describe and friendsOf look each one up, and
// a single unknown one refuses the whole answer.
const Person& personOf(Visit& visit, int gid) {
  need(gid != visit.gid(), kSelf);
  const Person* person = visit.crowd().find(gid);
  need(person != nullptr, kNoSuchPlayer);
  return *person;
}

bool isGone(const Person& person) { return person.away >= 30 * kDay; }

// Whoever has played today has sent one; to those who are gone none can be sent.
Gift giftFrom(Visit& visit, const Person& person) {
  // Being away a day or more outweighs the list: such a person shows kNone even if a gift was
  // taken from him.
  return person.away >= kDay ? kNone : isIn(visit, kTaken, person.gid) ? kDone : kWaiting;
}
Gift giftTo(Visit& visit, const Person& person) {
  // Somebody away for ten days can still be sent a gift, though he has none to offer.
  return isGone(person) ? kNone : isIn(visit, kGiven, person.gid) ? kDone : kWaiting;
}

void describe(Visit& visit, const char* list, Units* units) {
  for (const int gid : visit.list(list)) {
    const Person& person = personOf(visit, gid);
    MsgFriendUnit& unit = *units->Add();
    unit.set_gid(gid);
    unit.set_icon(person.info.head());
    unit.set_name(person.info.nick_name());
    unit.set_level(person.info.team_level());
    unit.set_power(person.power);
    unit.set_fairyau_name(person.info.fairyau_name());
    unit.set_sign(person.signature);
    // The moment he was last there: away for 300 seconds gives now less 300.
    unit.set_time(visit.now - person.away);
    unit.set_vip_level(person.info.vip_level());
    unit.set_online(person.away == 0);
    // Set while the player's own request is still waiting, which is why apply and applyToAll
    // answer with the strangers again.
    unit.set_apply(isIn(visit, kAsked, gid));
    unit.set_get(giftFrom(visit, person));
    unit.set_send(giftTo(visit, person));
  }
}

void tellFriends(Visit& visit, MsgAnsFriend& answer) {
  describe(visit, kFriends, answer.mutable_friend_info()->mutable_friend_list());
  answer.mutable_friend_info()->set_friend_limit(privilege(visit, VIP_FRIEND_COUNT));
}

void tellStrangers(Visit& visit, MsgAnsFriend& answer) {
  describe(visit, kShown, answer.mutable_stranger_info()->mutable_stranger_list());
}

// Does not look at the limit; listFriends and settle ask hasRoom before each call.
void befriend(Visit& visit, int gid) {
  add(visit, kFriends, gid);
  drop(visit, kApplicants, gid);
  visit.raise(FriendMade{});
}

// --- lists ---

// The crowd accepts everybody.
void listFriends(Visit& visit, const MsgReqFriend&, MsgAnsFriend& answer) {
  // The list is emptied before the loop, so each request is decided once. Those for whom there is
  // no room are forgotten, not kept for the next listing.
  for (const int gid : std::exchange(visit.list(kAsked), {})) {
    if (hasRoom(visit)) befriend(visit, gid);
  }
  tellFriends(visit, answer);
}

void recommend(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  // A reference into the player's numbers, so the step to the next round lasts.
  int& round = visit.number("friends.round");
  if (request.opt() == kOtherStrangers) ++round;
  std::vector<const Person*> peers = peersOf(visit, kCandidates);
  // Seeded with the player and the round, the shuffle repeats itself: asking again with kStrangers
  // gives the same order, and only kOtherStrangers brings another.
  Dice({visit.gid(), round}).shuffle(peers);
  visit.list(kShown).clear();
  for (const Person* peer : peers) {
    if (isGone(*peer) || isIn(visit, kFriends, peer->gid) || isIn(visit, kBlack, peer->gid))
      continue;
    if (std::ssize(visit.list(kShown)) < kRecommended) add(visit, kShown, peer->gid);
  }
  tellStrangers(visit, answer);
}

void search(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  visit.list(kShown).clear();
  for (const Person& person : visit.crowd().all()) {
    // Any part of the name matches, so an empty search finds everybody, up to kMostFound.
    if (person.info.nick_name().find(request.target_name()) == std::string::npos) continue;
    if (std::ssize(visit.list(kShown)) < kMostFound) add(visit, kShown, person.gid);
  }
  tellStrangers(visit, answer);
}

void listApplications(Visit& visit, const MsgReqFriend&, MsgAnsFriend& answer) {
  describe(visit, kApplicants, answer.mutable_apply_info());
}

void listBlack(Visit& visit, const MsgReqFriend&, MsgAnsFriend& answer) {
  describe(visit, kBlack, answer.mutable_black_info());
}

void tellRedPoints(Visit& visit, const MsgReqFriend&, MsgAnsFriend& answer) {
  MsgRedTip& tips = *answer.mutable_tip_info();
  // Uses the same giftFrom as the list, so the red point goes out exactly when no friend's gift is
  // left to take.
  tips.set_vitality_tips(std::ranges::any_of(friendsOf(visit), [&](const Person* person) {
    return giftFrom(visit, *person) == kWaiting;
  }));
  tips.set_apply_tips(!visit.list(kApplicants).empty());
  tips.set_aid_tips(aidSilver(visit) > 0);
}

// --- making and ending friendships ---

void apply(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  // Looked up first, so the player himself or an unknown gid is refused before any list is asked.
  const int gid = personOf(visit, request.target_gid()).gid;
  need(!isIn(visit, kFriends, gid), kAlreadyFriend);
  need(!isIn(visit, kBlack, gid), kIsBlack);
  // Asked again in listFriends, as the list may have filled up by then.
  need(hasRoom(visit), kListFull);
  add(visit, kAsked, gid);
  tellStrangers(visit, answer);
}

void applyToAll(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  need(hasRoom(visit), kListFull);
  for (const int gid : request.id_list()) {
    // Friends and blocked persons are passed over here, where apply refuses them. More may be
    // asked than there is room for; listFriends sorts that out.
    if (isIn(visit, kFriends, gid) || isIn(visit, kBlack, gid)) continue;
    add(visit, kAsked, personOf(visit, gid).gid);
  }
  tellStrangers(visit, answer);
}

// Of many, those for whom there is no room go on waiting.
void settle(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  const bool one = request.opt() == kSettle, agreed = request.apply_result() == 1;
  need(!one || isIn(visit, kApplicants, request.target_gid()), kNoApplication);
  need(!agreed || hasRoom(visit), kListFull);
  // Both branches yield a vector of their own, so the loop runs over a copy and may drop from the
  // applicants on its way.
  for (const int gid : one ? std::vector{request.target_gid()} : visit.list(kApplicants)) {
    // With two places and five applicants, two become friends and three stay. A refusal never
    // stops here and clears them all.
    if (agreed && !hasRoom(visit)) break;
    if (agreed) befriend(visit, gid);
    // Needed for those turned down; befriend has already dropped the others.
    drop(visit, kApplicants, gid);
    answer.add_apply_delete(gid);
  }
  answer.set_friend_num(static_cast<int>(visit.list(kFriends).size()));
}

void part(Visit& visit, const MsgReqFriend& request, MsgAnsFriend&) {
  need(drop(visit, kFriends, request.target_gid()), kNoFriend);
}

void blacken(Visit& visit, const MsgReqFriend& request, MsgAnsFriend&) {
  const int gid = personOf(visit, request.target_gid()).gid;
  // The asked list matters too: listFriends would otherwise befriend him without a look at the
  // black list.
  for (const char* list : {kFriends, kApplicants, kAsked}) drop(visit, list, gid);
  add(visit, kBlack, gid);
}

void pardon(Visit& visit, const MsgReqFriend& request, MsgAnsFriend&) {
  // Lifts the block only; a friendship that it ended does not come back.
  need(drop(visit, kBlack, request.target_gid()), kNotBlack);
}

// --- stamina ---

void trade(Visit& visit, const MsgReqFriend& request, MsgAnsFriend& answer) {
  // Four requests come down to two questions: give or take, and one friend or all.
  const bool giving = request.opt() == kGive || request.opt() == kGiveToAll;
  const bool one = request.opt() == kGive || request.opt() == kTake;
  need(!one || isIn(visit, kFriends, request.target_gid()), kNoFriend);
  int gifts = 0;
  for (const Person* person : friendsOf(visit)) {
    if (one && person->gid != request.target_gid()) continue;
    // Passes over friends already served today and those with whom no gift is possible, so a
    // request for all handles just the rest.
    if ((giving ? giftTo : giftFrom)(visit, *person) != kWaiting) continue;
    add(visit, giving ? kGiven : kTaken, person->gid);
    ++gifts;
  }
  // A request that moves no gift is refused, also one for all friends.
  need(gifts > 0, giving ? kAlreadyGiven : kNothingToTake);
  if (giving) {
    visit.did(deed::staminaSent, gifts);
  } else {
    // Three gifts taken are worth 6 stamina. Giving costs the player nothing.
    visit.give(kStamina, gifts * kStaminaOfAGift);
  }
  tellFriends(visit, answer);
}

void hearFromStranger(Visit& visit) {
  for (const Person& person : visit.crowd().all()) {
    if (isIn(visit, kFriends, person.gid) || isIn(visit, kApplicants, person.gid) ||
        isIn(visit, kBlack, person.gid)) {
      continue;
    }
    // One applicant per order: the first in the crowd's order who is in none of the three lists.
    // If there is none, the red points are sent all the same.
    add(visit, kApplicants, person.gid);
    break;
  }
  MsgAnsFriend news;
  news.set_opt(kRedPoints);
  tellRedPoints(visit, {}, news);
  visit.also(msgType_Friend, news);
}

void orderNews(Visit& visit, Rules::Arguments which) {
  if (which.empty()) return hearFromStranger(visit);
  std::vector<int>& friends = visit.list(kFriends);
  // Any argument at all ends the oldest friendship; its value is not looked at.
  if (!friends.empty()) friends.erase(friends.begin());
}

// Without this each friend could be given to and taken from only once.
void forgetGifts(Visit& visit) {
  for (const char* list : {kGiven, kTaken}) visit.list(list).clear();
}

void meetPeers(Visit& visit) {
  constexpr size_t kMade = 12, kWaitingForHim = 11;
  std::vector<const Person*> peers = peersOf(visit, kMade + kWaitingForHim + 1);
  // The one who has been gone longest is a friend, too.
  std::swap(peers[kMade - 1], *std::ranges::max_element(peers, {}, &Person::away));
  // Stops before the last peer, who is kept for the black list. Of 24 peers, 0 to 11 become
  // friends and 12 to 22 applicants.
  for (size_t i = 0; i + 1 < peers.size(); ++i) {
    i < kMade ? befriend(visit, peers[i]->gid) : add(visit, kApplicants, peers[i]->gid);
  }
  add(visit, kBlack, peers.back()->gid);
  const auto online = std::ranges::find(peers, 0, &Person::away);
  for (const char* list : {kGiven, kTaken}) add(visit, list, (*online)->gid);
}

}  // namespace

bool isBlocked(Visit& visit, int gid) { return isIn(visit, kBlack, gid); }

std::vector<const Person*> friendsOf(Visit& visit) {
  std::vector<const Person*> friends;
  // The pointers lead into the crowd, but the vector is new, so callers may change the friends
  // list while they go through it.
  for (const int gid : visit.list(kFriends)) friends.push_back(&personOf(visit, gid));
  return friends;
}

void addFriends(Rules& rules) {
  rules.answer(msgType_Friend, {kList}, listFriends);
  rules.answer(msgType_Friend, {kStrangers, kOtherStrangers}, recommend);
  rules.answer(msgType_Friend, {kSearch}, search);
  rules.answer(msgType_Friend, {kApplications}, listApplications);
  rules.answer(msgType_Friend, {kBlackList}, listBlack);
  rules.answer(msgType_Friend, {kRedPoints}, tellRedPoints);
  rules.answer(msgType_Friend, {kApply}, apply);
  rules.answer(msgType_Friend, {kApplyToAll}, applyToAll);
  rules.answer(msgType_Friend, {kSettle, kSettleAll}, settle);
  rules.answer(msgType_Friend, {kDelete}, part);
  rules.answer(msgType_Friend, {kBlacken}, blacken);
  rules.answer(msgType_Friend, {kPardon}, pardon);
  rules.answer(msgType_Friend, {kGive, kTake, kGiveToAll, kTakeFromAll}, trade);
  rules.order(msgType_Friend,
              {"[1]    一位玩家申请加为好友；1 为第一位好友解除关系", 0, orderNews});
  rules.on<NewDay>(forgetGifts);
  rules.on<VeteranPlayed>(meetPeers);
}

}  // namespace plorx::devserver
