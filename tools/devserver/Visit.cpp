/*
 * Does to a player what the rules ask for: keeps his numbers, moments and messages, moves items
 * and tells listeners what happened. Whatever is given or taken ends in change(), which lets the
 * item's keeper, or else the bag, book it and then raises ItemChanged. m_asked decides what a
 * refusal does: during a request it ends the whole rule, while under unasked() it stays with the
 * one listener and gifts without room go to the mail.
 */
#include "devserver/Visit.h"

#include <fmt/format.h>

#include <algorithm>
#include <climits>
#include <utility>

#include "devserver/Calendar.h"
#include "devserver/Dice.h"
#include "devserver/families/Bag.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Mail.h"
#include "devserver/World.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"
#include "net/MessageFamily.h"
#include "player/ItemTypes.h"
#include "runtime/ErrorCodes.h"
#include "tables/columns/Items.h"

namespace plorx::devserver {
namespace {

Rules::Keeper keeperOf(Visit& visit, int item) {
  const Rules::Keeper* keeper = visit.world.rules().keeper(item, visit.typeOf(item));
  return keeper ? *keeper : bagKeeper();
}

// Order and length both count, as the start at 1 keeps leading zeros visible: {} gives 1 and {0}
// gives 1000003. Unsigned, so that overflow wraps.
int digestOf(const std::vector<int>& content) {
  unsigned digest = 1;
  for (const int part : content) digest = digest * 1'000'003 + static_cast<unsigned>(part);
  return static_cast<int>(digest);
}

}  // namespace

// The player's "clock" is an offset in seconds, which moves time for him alone.
Visit::Visit(World& world, Player& player, int zone)
    : world(world), player(player), zone(zone), now(world.now() + player.number("clock")) {}

GameTables& Visit::tables() const { return world.tables(); }
const Crowd& Visit::crowd() const { return world.crowd(); }
MsgRoleInfo& Visit::role() { return kept<MsgRoleInfo>("role"); }

// Finds the family by the address of its answer prototype, of which each message type has just
// one. The search goes on after a hit, since a type shared by two ids would leave open whose state
// is meant.
Message& Visit::state(const Message& prototype) {
  const MessageFamily* found = nullptr;
  for (const MessageFamily& family : MessageFamily::list()) {
    if (family.answer != &prototype) continue;
    if (found) throw ScriptError(prototype.GetTypeName() + " answers several ids: use kept()");
    found = &family;
  }
  if (!found) throw ScriptError(prototype.GetTypeName() + " answers no id: use kept()");
  return player.message(found->name, prototype, [&](Message& fresh) {
    world.files().read(found->name, gid(), now, fresh);
  });
}

// Writes the corrected time back. With now at 1000 and mostAhead at 0, 1200 becomes 1000 and 900
// stays.
int& Visit::moment(const std::string& name, int mostAhead) {
  int& time = number(name);
  return time = time > now + mostAhead ? now : time;
}

// moment() bounds the time from above, this from below. A number never set is 0 and so starts at
// the longest absence, not at 1970.
int& Visit::since(const std::string& name) {
  int& time = moment(name);
  return time = std::max(time, now - kLongestAbsence * kDay);
}

int Visit::endFight(const std::string& mode) {
  // Clears the moment, so one permission serves one end; without one, the fight counts as ended
  // now.
  const int allowed = std::exchange(moment(mode + ".allowed"), 0);
  return allowed == 0 ? now : allowed;
}

// A few logins are remembered, each with a digest of what it shows.
void Visit::showed(const std::string& name, const std::vector<int>& content) {
  // The list is flat, login and digest by turns, so four logins fill eight places. A known login
  // is overwritten where it stands; a fifth one pushes out the pair at the front.
  constexpr size_t kLogins = 4;
  std::vector<int>& shown = list(name + ".shown");
  for (size_t i = 0; i < shown.size(); i += 2) {
    if (shown[i] != login) continue;
    shown[i + 1] = digestOf(content);
    return;
  }
  if (shown.size() == 2 * kLogins) shown.erase(shown.begin(), shown.begin() + 2);
  shown.insert(shown.end(), {login, digestOf(content)});
}

// A login that was never noted, or has been pushed out, is refused just like one whose content has
// changed.
void Visit::needShown(const std::string& name, const std::vector<int>& content, int code) {
  const std::vector<int>& shown = list(name + ".shown");
  for (size_t i = 0; i < shown.size(); i += 2) {
    if (shown[i] == login && shown[i + 1] == digestOf(content)) return;
  }
  refuse(code);
}

int Visit::typeOf(int item) const {
  const Row row = tables().getDaoJuCSVFile().getRowDataByKey(item);
  if (row) return row.whole(DAOJU_LeiBie);
  return isCard(tables(), item) ? ITEM_TYPE_CARD : 0;
}

int Visit::amount(int item) { return keeperOf(*this, item).amount(*this, item); }

void Visit::change(int item, int count) {
  if (count == 0) return;
  // Type 0 means unknown only for ids from 0 up; the negative ones, such as kSkillPoints, are no
  // items but have keepers.
  const int type = typeOf(item);
  if (type == 0 && item >= 0) throw ScriptError("there is no item " + std::to_string(item));
  keeperOf(*this, item).add(*this, item, count);
  raise(ItemChanged{item, type, count});
}

// All or nothing: with room for 3, a gift of 5 is refused or mailed whole, not split.
void Visit::give(int item, int count) {
  if (count < 0) throw ScriptError("less than nothing of item " + std::to_string(item));
  if (count <= roomFor(item)) return change(item, count);
  need(!m_asked, errorcodes::ERROR_LIST_FULL);
  keepInMail(*this, {item, count});
}

int Visit::roomFor(int item) {
  const Rules::Keeper keeper = keeperOf(*this, item);
  // An overfull store may report less than nothing, which counts as no room.
  return keeper.room ? std::max(0, keeper.room(*this)) : INT_MAX;
}

void Visit::give(const Items& items) {
  for (const auto& [item, count] : items) give(item, count);
}

void Visit::give(const ItemUnits& items) {
  for (const MsgItemUnit& item : items) give(item.item_id(), item.item_num());
}

void Visit::take(int item, int count, int code) {
  // A negative count would pass the next check and add items instead of taking them.
  need(count >= 0, errorcodes::ERROR_PARAM_VALUE_INVALID);  // counts often come from the request
  need(amount(item) >= count, code != 0 ? code : keeperOf(*this, item).lessCode);
  change(item, -count);
  if (item == kGold && count > 0) did(deed::goldSpent, count);
  if (item == kStamina && count > 0) did(deed::staminaSpent, count);
}

// Each entry is checked after the one before is taken, so an item listed twice is counted right:
// of 5 held, 3 and 3 are refused at the second. The refusal then undoes the first.
void Visit::take(const Items& items, int code) {
  for (const auto& [item, count] : items) take(item, count, code);
}

void Visit::take(const ItemUnits& items, int code) {
  for (const MsgItemUnit& item : items) take(item.item_id(), item.item_num(), code);
}

void Visit::show(const Items& items, ItemUnits* list) const {
  for (const auto& [item, count] : items) {
    MsgItemUnit& unit = *list->Add();
    unit.set_item_id(item);
    unit.set_item_type(typeOf(item));
    unit.set_item_num(count);
  }
}

void Visit::award(const Items& items, ItemUnits* list) {
  give(items);
  show(items, list);
}

void Visit::raise(std::type_index type, const void* event) {
  for (const Rules::Listener& listener : world.rules().listeners(type)) {
    if (m_asked) {
      listener(*this, event);
      continue;
    }
    guarded([&] {
      try {
        listener(*this, event);
      } catch (const Refusal& refusal) {
        throw ScriptError(fmt::format("{} is refused with {}, though nobody has asked", type.name(),
                                      refusal.code));
      }
    });
  }
}

// Puts back the former value and not simply true, so a nested call leaves the outer one unasked.
void Visit::unasked(const std::function<void()>& happens) {
  const bool asked = std::exchange(m_asked, false);
  happens();
  m_asked = asked;
}

// Both counts are raised before the event, so a listener to Done already sees them with this deed.
void Visit::did(Deed deed, int times) {
  const std::string name = "did." + std::string(deed.name);
  number(name) += times;
  today(name) += times;
  raise(Done{deed, times});
}

int Visit::roll(int sides) {
  if (sides < 1) throw ScriptError("a die without sides");
  // Fixed rolls are used up first and cut to the die: 999 becomes 5 on six sides. Otherwise each
  // roll seeds new dice with the gid and a rising count, so a player's rolls can be repeated from
  // what is kept of him.
  std::vector<int>& fixed = list("rolls.fixed");
  if (fixed.empty()) return Dice({gid(), ++number("rolls")}).roll(sides);
  const int value = fixed.front();
  fixed.erase(fixed.begin());
  return std::clamp(value, 0, sides - 1);
}

}  // namespace plorx::devserver
