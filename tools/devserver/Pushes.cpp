/*
 * Works out what the client must be told besides the answer, by comparing the player's present
 * state with that of his last commit. around() runs through the kinds of push in a fixed order;
 * each compares its own part and gives a null message when there is nothing to tell, and those are
 * dropped at the end. The four lists share one template, for which a small struct per list
 * supplies the access. All of it has to happen before the commit, since afterwards both states are
 * the same.
 */
#include "devserver/Pushes.h"

#include <map>

#include "devserver/families/Role.h"
#include "devserver/Visit.h"
#include "engine/base/Guard.h"
#include "msgcard.pb.h"
#include "msgequip.pb.h"
#include "msgknapsack.pb.h"
#include "msgnotify.pb.h"
#include "msgteamlevel.pb.h"
#include "msgtrump.pb.h"
#include "net/MessageFamily.h"
#include "net/MsgType.h"

namespace plorx::devserver {
namespace {

using Said = Pushes::Said;
constexpr int kUpdate = 2;  // the same operation in all four lists

// The lists that the client holds: their entries, an entry's key, and how its end is told.
struct Bag {
  using Answer = MsgAnsKnapsack;
  static constexpr int id = msgType_Napsack;
  static auto& of(const Answer& answer) { return answer.item_list(); }
  static auto& add(Answer& answer) { return *answer.add_item_list(); }
  static int key(const MsgExtendItemUnit& unit) { return unit.item_info().item_id(); }
  // The count of 0 is what tells the client that the entry has gone.
  static void end(MsgExtendItemUnit& unit) { unit.mutable_item_info()->set_item_num(0); }
  static void markNew(Answer& answer) { answer.set_with_new_item(1); }
};
struct Equipment {
  using Answer = MsgAnsEquip;
  static constexpr int id = msgType_Equip;
  static auto& of(const Answer& answer) { return answer.equip_list().equip_info(); }
  static auto& add(Answer& answer) { return *answer.mutable_equip_list()->add_equip_info(); }
  static int key(const MsgEquipUnit& unit) { return unit.key_id(); }
  static void markNew(Answer& answer) { answer.set_with_new_equip(1); }
};
struct Treasures {
  using Answer = MsgAnsTrump;
  static constexpr int id = msgType_Trump;
  static auto& of(const Answer& answer) { return answer.trump_info().trump_list(); }
  static auto& add(Answer& answer) { return *answer.mutable_trump_info()->add_trump_list(); }
  static int key(const MsgTrumpUnit& unit) { return unit.id(); }
};
struct Cards {
  using Answer = MsgAnsCard;
  static constexpr int id = msgType_Card;
  static auto& of(const Answer& answer) { return answer.card_list(); }
  static auto& add(Answer& answer) { return *answer.add_card_list(); }
  static int key(const MsgCardUnit& unit) { return unit.id(); }
};

// Tells the entries that are new or differ. With 1 held 5 times and 2 once before, and now 1 held
// 7 times and 3 once, the push has 1 with 7 and 3 with 1, and for the bag also 2 with 0. Without
// an earlier state there is nothing to compare, and only a forced push goes out, empty.
template <class List>
Said update(Visit& visit, const std::vector<Said>& told, bool forced) {
  using Answer = typename List::Answer;
  const auto* before =
      static_cast<const Answer*>(visit.player.before(MessageFamily::find(List::id)->name));
  const auto push = std::make_shared<Answer>();
  push->set_opt(kUpdate);
  if (before) {
    std::set<std::string> known;
    for (const Said& said : told) {
      // A forced push repeats even those entries that the answer or an added message has told.
      if (forced || said.id != List::id) continue;
      for (const auto& unit : List::of(static_cast<const Answer&>(*said.message))) {
        known.insert(unit.SerializeAsString());
      }
    }
    std::map<int, const Message*> old;
    for (const auto& unit : List::of(*before)) old[List::key(unit)] = &unit;
    for (const auto& unit : List::of(visit.state<Answer>())) {
      // Taking the entry out, even when it is then skipped as known or unchanged, leaves in the
      // map just those that the player no longer has.
      const auto was = old.extract(List::key(unit));
      const std::string bytes = unit.SerializeAsString();
      // Whole entries are compared as bytes, so one that was told with other values than it has
      // now is sent again.
      if (known.contains(bytes) || (was && was.mapped()->SerializeAsString() == bytes)) continue;
      List::add(*push) = unit;
      // Lists without such a flag compile without this step, and those without end() say nothing
      // here of entries that have gone.
      if constexpr (requires { List::markNew(*push); }) {
        if (!was) List::markNew(*push);
      }
    }
    if constexpr (requires { &List::end; }) {
      for (const auto& [key, gone] : old) {
        auto& unit = List::add(*push);
        unit.CopyFrom(*gone);
        List::end(unit);
      }
    }
  }
  return {List::id, forced || !List::of(*push).empty() ? push : nullptr};
}

// An update would leave a piece in the client's list with a count of 0. It lets go only of those
// that are told as taken apart.
Said gonePieces(Visit& visit, const std::vector<Said>& told) {
  constexpr int kTakenApart = 10;
  const auto* before = static_cast<const MsgAnsEquip*>(visit.player.before("Equip"));
  if (!before) return {};
  std::set<int> keys;
  for (const MsgEquipUnit& piece : Equipment::of(*before)) keys.insert(piece.key_id());
  for (const MsgEquipUnit& piece : Equipment::of(visit.state<MsgAnsEquip>())) {
    // What is left after this was there at the last commit and is no longer.
    keys.erase(piece.key_id());
  }
  for (const Said& said : told) {
    if (said.id != msgType_Equip) continue;
    // Pieces whose end the answer or an added message already tells are not told twice.
    for (const auto& deal : static_cast<const MsgAnsEquip&>(*said.message).equip_deal_result()) {
      keys.erase(deal.key_id());
    }
  }
  const auto push = std::make_shared<MsgAnsEquip>();
  push->set_opt(kTakenApart);
  for (const int key : keys) push->add_equip_deal_result()->set_key_id(key);
  return {msgType_Equip, keys.empty() ? nullptr : push};
}

// Both the push and the comparison use this, so a role field that is not copied here never causes
// a push.
MsgRoleChange valuesOf(const MsgRoleInfo& role) {
  MsgRoleChange values;
  values.set_gold(role.gold());
  values.set_silver(role.silver());
  values.set_wakan(role.wakan());
  values.set_vitality(role.vitality());
  values.set_energy(role.energy());
  values.set_skill_point(role.skill_point());
  values.set_lilian(role.lilian());
  values.set_world_earth(role.world_earth());
  values.set_total_fight(role.total_fight());
  *values.mutable_energy_tick() = role.energy_tick();
  *values.mutable_vitality_tick() = role.vitality_tick();
  *values.mutable_skill_point_tick() = role.skill_point_tick();
  *values.mutable_wakan_tick() = role.wakan_tick();
  return values;
}

// The role has to be asked for first: before() gives null for a message that nobody has asked for,
// and the result is dereferenced.
const MsgRoleInfo& roleBefore(Visit& visit) {
  visit.role();
  return static_cast<const MsgRoleInfo&>(*visit.player.before("role"));
}

Said roleChange(Visit& visit, bool forced) {
  const auto push = std::make_shared<MsgAnsNotify>();
  push->set_mask(1);
  *push->mutable_role_change() = valuesOf(visit.role());
  const bool changed =
      valuesOf(roleBefore(visit)).SerializeAsString() != push->role_change().SerializeAsString();
  return {msgType_Notify, forced || changed ? push : nullptr};
}

// The level before goes along with the present role, so that the message can be built from both. A
// new story position is enough to send it, even at the same level.
Said teamLevel(Visit& visit, bool forced) {
  const MsgRoleInfo &before = roleBefore(visit), &role = visit.role();
  const bool changed =
      before.team_level() != role.team_level() || before.now_story() != role.now_story();
  if (!forced && !changed) return {};
  return {msgType_TeamLevel,
          std::make_shared<MsgAnsTeamLevel>(teamLevelOf(role, before.team_level()))};
}

Said pushOf(Push push, Visit& visit, const std::vector<Said>& told, bool forced) {
  switch (push) {
    case Push::bag:
      return update<Bag>(visit, told, forced);
    case Push::equipment:
      return update<Equipment>(visit, told, forced);
    case Push::treasures:
      return update<Treasures>(visit, told, forced);
    case Push::teamLevel:
      return teamLevel(visit, forced);
    case Push::cards:
      return update<Cards>(visit, told, forced);
    case Push::role:
      return roleChange(visit, forced);
  }
  return {};
}

}  // namespace

// Keeps a copy, so the caller may change or drop his message afterwards. The type is checked here
// because the comparisons later cast by id alone, without a check.
void Pushes::add(int id, const Message& answer) {
  const MessageFamily* family = MessageFamily::find(id);
  if (!family || family->answer->GetDescriptor() != answer.GetDescriptor()) {
    throw ScriptError(answer.GetTypeName() + " is no answer of " + std::to_string(id));
  }
  m_added.push_back({id, std::shared_ptr<Message>(answer.New())});
  m_added.back().message->CopyFrom(answer);
}

// Advanced pushes come first, then the answer, then the others. With only the bag advanced the
// order is bag, answer, equipment, treasures, team level, cards, added messages, role.
std::vector<Said> Pushes::around(Visit& visit, const Said& answer) const {
  // Added messages count as told from the start, though they are sent late, so that no list
  // repeats their entries.
  std::vector<Said> told = m_added, first, after;
  if (answer.message) {
    told.push_back(answer);
    after.push_back(answer);
  }
  for (const Push push :
       {Push::bag, Push::equipment, Push::treasures, Push::teamLevel, Push::cards, Push::role}) {
    if (push == Push::role) after.insert(after.end(), m_added.begin(), m_added.end());
    std::vector<Said>& place = m_first.contains(push) ? first : after;
    // Goes directly before the equipment update and moves with it when that is advanced.
    if (push == Push::equipment) place.push_back(gonePieces(visit, told));
    place.push_back(pushOf(push, visit, told, m_forced.contains(push)));
  }
  first.insert(first.end(), after.begin(), after.end());
  std::erase_if(first, [](const Said& said) { return !said.message; });
  return first;
}

}  // namespace plorx::devserver
