// The guild's beast. Most of the other members have fed it by the time the player comes.
#include "devserver/families/Fairyau.h"
#include "devserver/families/Profile.h"
#include "devserver/Family.h"
#include "tables/columns/Fairyau.h"

namespace plorx::devserver {
namespace {

using namespace errorcodes;

// Feeds the guild's beast and opens the day's chests, then tells the whole state anew and passes
// the answer to the guild. The day's counters decide how much feeding is left and which chests can
// be claimed; experience and the total of feedings are counted apart from them. Entering a guild
// sets the experience from the guild's level.
enum Opt { kInfo = 16, kFeed, kOpenChest };
enum ChestState { kShut, kClaimable, kClaimed };
constexpr int kNotClaimable = 504, kNoFeedingLeft = 712, kRedChest = 4;
constexpr int kChests = 4, kFeedingsPerChest = 10, kFeedingsOfKind = 3, kVipLevel = 4;
constexpr int kExperiencePerLevel = 1000;
constexpr int kFriendsTitle = 11, kFeedingsOfAFriend = 200;

struct Feeding {
  ItemCount price;
  int experience;
};
// A kind in a request is the index here plus one. The last entry is the one that feed keeps for
// VIPs, so a kind appended here takes over that limit.
constexpr Feeding kFeedings[] = {{{kSilver, 10000}, 10}, {{kGold, 50}, 30}, {{kGold, 200}, 120}};
constexpr int kKinds = std::size(kFeedings);

int& fed(Visit& visit, int kind) { return visit.today("fairyau.fed." + std::to_string(kind)); }
int& opened(Visit& visit, int chest) {
  return visit.today("fairyau.chest." + std::to_string(chest));
}
int& experience(Visit& visit) { return visit.number("fairyau.beast"); }

// The chests come first, the kinds of feeding after them.
Items rewardsOf(Visit& visit, int row) {
  // With four chests, chest 2 reads row 2 and feeding of kind 2 reads row 6.
  return visit.tables().getFairyauBlessCSFile().getRowDataByKey(row).items(FBLESS_ITEM_ID_1, 3);
}

// Who leaves has fed it before.
int feedingsToday(Visit& visit) {
  int& members = visit.today("fairyau.mostMembers");
  // The highest count of the day is kept, so a chest that was within reach does not shut again
  // when somebody leaves.
  members = std::max(members, ownGuild(visit).fairyau_unit().now_num());
  // Four in five of the others count as having fed it: 24 members give 23 * 4 / 5 = 18.
  int feedings = (members - 1) * 4 / 5;
  for (int kind = 1; kind <= kKinds; ++kind) feedings += fed(visit, kind);
  return feedings;
}

ChestState stateOf(Visit& visit, int chest) {
  if (opened(visit, chest)) return kClaimed;
  // Chest 2 needs 20 feedings, so with 18 by the others the player has to add two.
  return feedingsToday(visit) >= chest * kFeedingsPerChest ? kClaimable : kShut;
}

void feed(Visit& visit, int kind) {
  need(kind >= 1 && kind <= kKinds, ERROR_PARAM_VALUE_INVALID);
  need(kind < kKinds || visit.role().vip_level() >= kVipLevel, ERROR_VIP_LEVEL_LESS);
  // The old count is compared: 0, 1 and 2 pass, and the fourth feeding of a kind is refused.
  need(fed(visit, kind)++ < kFeedingsOfKind, kNoFeedingLeft);
  const Feeding& feeding = kFeedings[kind - 1];
  visit.take({feeding.price});
  if (feeding.price.id == kGold) visit.did(kGoldFedToBeast, feeding.price.count);
  visit.give(rewardsOf(visit, kChests + kind));
  experience(visit) += feeding.experience;
  // Equality gives the title once, at the 200th feeding, and not again after it.
  if (++visit.number("fairyau.feedings") == kFeedingsOfAFriend) giveTitle(visit, kFriendsTitle);
  // The news for the kinds must follow GuildNews::fed in the order of kFeedings.
  noteInGuild(visit, static_cast<GuildNews>(static_cast<int>(GuildNews::fed) + kind - 1),
              visit.role().nick_name());
}

void openChest(Visit& visit, int chest) {
  need(chest >= 1 && chest <= kChests, ERROR_PARAM_VALUE_INVALID);
  need(stateOf(visit, chest) == kClaimable, kNotClaimable);
  opened(visit, chest) = 1;
  visit.give(rewardsOf(visit, chest));
}

void setPair(MsgAttrUnit& pair, int key, int value) {
  pair.set_attr_key(key);
  pair.set_attr_value(value);
}

void serve(Visit& visit, const MsgReqFairyau& request, MsgAnsFairyau& answer) {
  need(hasGuild(visit), kNoGuild);
  // The operation comes before the telling, so that the answer already shows its effect.
  if (request.opt() == kFeed) feed(visit, request.bless_type());
  if (request.opt() == kOpenChest) openChest(visit, request.bless_reward());

  MsgBlessData& beast = *answer.mutable_bless_data();
  beast.set_bless_num(feedingsToday(visit));
  beast.set_vip_limit(kVipLevel);
  for (int chest = 1; chest <= kChests; ++chest) {
    beast.add_reward_stage(stateOf(visit, chest));
    visit.show(rewardsOf(visit, chest), beast.add_reward_list()->mutable_item_info());
  }
  for (int kind = 1; kind <= kKinds; ++kind) {
    beast.add_consume(kFeedings[kind - 1].price.count);
    setPair(*beast.add_bless_times(), fed(visit, kind), kFeedingsOfKind);
    visit.show(rewardsOf(visit, kChests + kind), beast.add_bless_list()->mutable_item_info());
  }
  // 2500 experience make level 3 with 500 towards the next.
  const int level = 1 + experience(visit) / kExperiencePerLevel;
  beast.set_animal_level(level);
  beast.set_animal_exp(experience(visit) % kExperiencePerLevel);
  beast.set_need_exp(kExperiencePerLevel);
  for (const auto& [key, perLevel] :
       {std::pair{1, 60000}, {3, 420}, {4, 260}, {5, 380}, {6, 240}}) {
    setPair(*beast.mutable_attr_list()->add_key_value(), key, perLevel * level);
  }
  tellGuild(visit, answer);
}

}  // namespace

void addFairyauBeast(Rules& rules) {
  rules.answer(msgType_Fairyau, {kInfo, kFeed, kOpenChest}, serve);
  rules.on<GuildEntered>([](Visit& visit) {
    // Guild level 3 gives 2 * 1640 = 3280, a beast of level 4 with 280 over.
    experience(visit) = (ownGuild(visit).fairyau_unit().level() - 1) * 1640;
  });
  rules.on<GuildRedPoints>([](Visit& visit, const GuildRedPoints& points) {
    for (int chest = 1; chest <= kChests; ++chest) {
      if (stateOf(visit, chest) == kClaimable) points.kinds.insert(kRedChest);
    }
  });
}

}  // namespace plorx::devserver
