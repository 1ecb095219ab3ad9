#pragma once

#include <algorithm>

namespace plorx {

// The entry of a list whose `key` is this value, or null: findIn(cards, &MsgCardUnit::id, 9001).
template <class List, class Key, class Value>
auto* findIn(List& list, Key key, const Value& value) {
  const auto found = std::ranges::find(list, value, key);
  return found == list.end() ? nullptr : &*found;
}

template <class List, class Value>
bool contains(const List& list, const Value& value) {
  return std::ranges::find(list, value) != std::ranges::end(list);
}

}  // namespace plorx
