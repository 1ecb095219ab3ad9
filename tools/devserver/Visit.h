#pragma once

#include <google/protobuf/repeated_field.h>

#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "devserver/Events.h"
#include "devserver/Player.h"
#include "devserver/Pushes.h"
#include "runtime/ErrorCodes.h"
#include "tables/Row.h"

class MsgItemUnit;
class MsgRoleInfo;

namespace plorx {
class GameTables;
}

namespace plorx::devserver {

class Crowd;
class World;

using Items = std::vector<ItemCount>;
using ItemUnits = google::protobuf::RepeatedPtrField<MsgItemUnit>;

// Items by id. The last two are none to the client, but the ledger keeps them all the same.
enum : int {
  kWakan = 8,
  kEnergy = 13,
  kHonor = 16,
  kSilver = 17,
  kGold = 18,
  kTeamExperience = 19,
  kStamina = 20,
  kLilian = 24,
  kContribution = 34,
  kGuildFunds = 35,
  kPlunderCoins = 38,
  kMountainCoins = 39,
  kWorldEarth = 45,
  kSkillPoints = -1,
  kMovePower = -2,
};

// Ends a rule: only the code goes out, and all that the rule has changed is undone.
struct Refusal {
  int code;
};
[[noreturn]] inline void refuse(int code) { throw Refusal{code}; }
inline void need(bool condition, int code) {
  if (!condition) refuse(code);
}

// One request on its way to its answer: the player who asks, and all that a rule can do to him.
class Visit {
 public:
  Visit(World& world, Player& player, int zone);

  World& world;
  Player& player;
  const int zone;
  int now;            // seconds since 1970, by this player's clock
  std::string token;  // for the answer's head
  int login = 0;      // the same for all that this login of his asks; 0 before it, and for an order

  GameTables& tables() const;
  const Crowd& crowd() const;
  int gid() const { return player.gid(); }
  MsgRoleInfo& role();

  // --- what is kept ---
  // The answer that tells all of a family. It begins as the family's file in answers/.
  template <class Answer>
  Answer& state() {
    return static_cast<Answer&>(state(Answer::default_instance()));
  }
  Message& state(const Message& prototype);
  // Any other message. Names begin with the family's: "arena.bestTeam".
  template <class Any>
  Any& kept(const std::string& name) {
    return static_cast<Any&>(player.message(name, Any::default_instance()));
  }
  int& number(const std::string& name) { return player.number(name); }
  // A number that is 0 again with each day.
  int& today(const std::string& name) { return player.number("today." + name); }
  std::vector<int>& list(const std::string& name) { return player.list(name); }

  // A number that is a moment. One that lies further ahead than it can, since the computer's clock
  // has been set back, counts as now.
  int& moment(const std::string& name, int mostAhead = 0);
  // One up to which something has been counted or paid. What fell due before the longest absence is
  // past, be it by a clock that stood at 1970.
  int& since(const std::string& name);

  // A fight belongs to the day on which it was allowed, its prize and its try, also when it ends
  // after midnight. The end gives the moment at which it was.
  void allowFight(const std::string& mode) { number(mode + ".allowed") = now; }
  int endFight(const std::string& mode);

  // --- what a request names by its place ---
  // What now stands in such a list, noted whenever this login is told of it. Another device of his
  // may have had it renewed since: then the place is refused, and the client asks anew.
  void showed(const std::string& list, const std::vector<int>& content);
  void needShown(const std::string& list, const std::vector<int>& content,
                 int code = errorcodes::ERROR_PLACE_RENEWED);

  // --- the ledger ---
  int amount(int item);
  // Refuses when he has no room. Where nobody has asked, it comes by letter then.
  void give(int item, int count);
  void give(const Items& items);
  void give(const ItemUnits& items);
  int roomFor(int item);
  // Refuses when something is short: with `code`, else with that thing's own.
  void take(int item, int count, int code = 0);
  void take(const Items& items, int code = 0);
  void take(const ItemUnits& items, int code = 0);
  // Lists items in an answer, with their types. award() gives them, too.
  void show(const Items& items, ItemUnits* list) const;
  void award(const Items& items, ItemUnits* list);
  // The small type; 0 for what is no item.
  int typeOf(int item) const;

  // --- hooks ---
  template <class Event>
  void raise(const Event& event) {
    raise(typeid(Event), &event);
  }
  // For what happens by itself, with nobody to hear a refusal: a fault then costs no more than what
  // one listener does.
  void unasked(const std::function<void()>& happens);
  void did(Deed deed, int times = 1);
  int total(Deed deed) { return number("did." + std::string(deed.name)); }
  int today(Deed deed) { return today("did." + std::string(deed.name)); }

  // --- chance ---
  // From 0 to sides - 1. A road's `roll VALUE` fixes the next one.
  int roll(int sides);
  // `roll 0` succeeds, `roll 999` fails.
  bool chance(int perMille) { return roll(1000) < perMille; }

  // --- what is sent besides the answer ---
  // Although nothing may have changed.
  void push(Push push) { pushes.force(push); }
  // Before the answer, not after it.
  void pushFirst(Push push) { pushes.advance(push); }
  // Another answer, after this one. Its gid is filled in.
  void also(int id, const Message& answer) { pushes.add(id, answer); }
  Pushes pushes;

 private:
  void raise(std::type_index type, const void* event);
  void change(int item, int count);

  bool m_asked = true;
};

}  // namespace plorx::devserver
