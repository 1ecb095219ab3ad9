/*
 * Holds the tables that lead from a request, an item, an order or an event to the code that
 * handles it. The constructor lets each listed family enter its rules, and the lookups only read
 * them afterwards. A second rule for the same key is an error at that point, so the order of the
 * families cannot decide which one wins.
 */
#include "devserver/Rules.h"

#include <fmt/format.h>
#include <google/protobuf/message.h>

#include "engine/base/Guard.h"
#include "net/MessageFamily.h"

namespace plorx::devserver {
namespace {

template <class Map>
void addOnce(Map& map, typename Map::key_type key, typename Map::mapped_type value,
             const std::string& what) {
  // emplace() leaves an existing entry as it is and reports false, which becomes the error.
  if (!map.emplace(key, std::move(value)).second) throw ScriptError(what + " has two rules");
}

template <class Map>
const typename Map::mapped_type* find(const Map& map, const typename Map::key_type& key) {
  const auto found = map.find(key);
  return found == map.end() ? nullptr : &found->second;
}

}  // namespace

// The build lists the files of families/.
#define FAMILY(name) void add##name(Rules& rules);
#include "FamilyList.inc"
#undef FAMILY

// The same list is read twice with another meaning of FAMILY: above it declares the functions,
// here it calls them.
Rules::Rules() {
#define FAMILY(name) add##name(*this);
#include "FamilyList.inc"
#undef FAMILY
}

void Rules::addAnswerer(int id, std::initializer_list<int> opts, const Message& request,
                        const Message& answer, const Answerer& answerer) {
  const MessageFamily* family = MessageFamily::find(id);
  // The addresses are compared, not the types: both messages must be the very prototypes that the
  // family names.
  if (!family || family->request != &request || family->answer != &answer) {
    throw ScriptError(fmt::format("{} is not said with {} and {}", id, request.GetTypeName(),
                                  answer.GetTypeName()));
  }
  for (const int opt : opts) {
    addOnce(m_answerers, {id, opt}, answerer, fmt::format("request {} opt {}", id, opt));
  }
}

void Rules::tellState(int id, std::initializer_list<int> opts) {
  for (const int opt : opts) {
    // The null answerer is an entry like any other, so answerer() finds it and gives a pointer to
    // it. A caller must tell that from a null pointer, which means that there is no rule.
    addOnce(m_answerers, {id, opt}, nullptr, fmt::format("request {} opt {}", id, opt));
  }
}

void Rules::keepType(int type, Keeper keeper) {
  addOnce(m_types, type, std::move(keeper), fmt::format("item type {}", type));
}

void Rules::keepItem(int item, Keeper keeper) {
  addOnce(m_items, item, std::move(keeper), fmt::format("item {}", item));
}

void Rules::order(int opt, Order order) {
  addOnce(m_orders, opt, std::move(order), fmt::format("order {}", opt));
}

const Rules::Answerer* Rules::answerer(int id, int opt) const {
  const Answerer* own = find(m_answerers, {id, opt});
  // An exact opt goes before kAnyOpt, so a family can answer one opt specially and leave the rest
  // to a common rule.
  return own ? own : find(m_answerers, {id, kAnyOpt});
}

// A rule for the single item goes before the one for its type; null when there is neither.
const Rules::Keeper* Rules::keeper(int item, int type) const {
  const Keeper* own = find(m_items, item);
  return own ? own : find(m_types, type);
}

// The span looks into the stored entry and owns nothing, so it must not outlive these rules. It is
// empty for an event without listeners.
std::span<const Rules::Listener> Rules::listeners(std::type_index event) const {
  const auto* listeners = find(m_listeners, event);
  return listeners ? std::span(*listeners) : std::span<const Listener>();
}

}  // namespace plorx::devserver
