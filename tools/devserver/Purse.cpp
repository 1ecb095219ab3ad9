/*
 * Changes what a player owns while a request is answered. Currencies are plain fields of the role,
 * everything else is an entry in the knapsack message. A change to the bag queues its own update
 * on the visit, but a change to the role queues nothing, so pushRole() has to be called after the
 * last one for the client to hear of it.
 */
#include "devserver/Purse.h"

#include <algorithm>

#include "devserver/Answers.h"
#include "devserver/Player.h"
#include "msgknapsack.pb.h"
#include "msgnotify.pb.h"
#include "net/MsgType.h"
#include "runtime/ErrorCodes.h"

namespace plorx::devserver {
namespace {

// Item ids whose amounts stand on the role; they get no entry in the bag.
enum { kWakan = 8, kSilver = 17, kGold = 18 };

MsgExtendItemUnit& bagItem(MsgAnsKnapsack& bag, int itemId) {
  auto& items = *bag.mutable_item_list();
  const auto found = std::ranges::find_if(
      items, [&](const auto& item) { return item.item_info().item_id() == itemId; });
  if (found != items.end()) return *found;
  MsgExtendItemUnit& item = *bag.add_item_list();
  item.mutable_item_info()->set_item_id(itemId);
  return item;
}

}  // namespace

void give(Visit& visit, int itemId, int number) {
  MsgRoleInfo& role = visit.player->role;
  switch (itemId) {
    case kWakan:
      return role.set_wakan(role.wakan() + number);
    case kSilver:
      return role.set_silver(role.silver() + number);
    case kGold:
      return role.set_gold(role.gold() + number);
    default:
      break;
  }
  MsgExtendItemUnit& item = bagItem(visit.player->state<MsgAnsKnapsack>(msgType_Napsack), itemId);
  // A new entry starts with a count of 0, so 3 more of an item make 3 when none was held and 8
  // when 5 were. The update below copies the entry afterwards and thus tells the new total, not
  // the 3.
  item.mutable_item_info()->set_item_num(item.item_info().item_num() + number);
  item.set_update_time(static_cast<int>(visit.now));
  MsgAnsKnapsack update;
  update.set_gid(visit.player->gid);
  update.set_opt(2);
  *update.add_item_list() = item;
  visit.also(msgType_Napsack, update);
}

// A price equal to the balance is still paid, leaving 0. On false the role is unchanged and the
// code is set, so pay before changing anything else.
bool payGold(Visit& visit, int gold) {
  MsgRoleInfo& role = visit.player->role;
  if (role.gold() < gold) {
    visit.code = errorcodes::ERROR_GOLD_LESS;
    return false;
  }
  role.set_gold(role.gold() - gold);
  return true;
}

void pushRole(Visit& visit) {
  const MsgRoleInfo& role = visit.player->role;
  MsgAnsNotify push;
  push.set_gid(visit.player->gid);
  push.set_mask(1);
  MsgRoleChange& change = *push.mutable_role_change();
  change.set_gold(role.gold());
  change.set_silver(role.silver());
  change.set_wakan(role.wakan());
  change.set_vitality(role.vitality());
  change.set_energy(role.energy());
  change.set_skill_point(role.skill_point());
  change.set_total_fight(role.total_fight());
  visit.also(msgType_Notify, push);
}

}  // namespace plorx::devserver
