#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/CommonAwardLayer.h"

namespace plorx {

class View;

using Awards = std::vector<AwardItemStruct>;

// The items of a message's list, whose entries have `item_id` and `item_num`.
template <class List>
Awards awardsOf(const List& list) {
  Awards items;
  for (const auto& item : list) items.push_back({item.item_id(), item.item_num()});
  return items;
}

// The popup of what has been received, over everything. Awards of id 0 are left out, and without
// any nothing opens: null. `closed` runs when the player closes it, or at once when nothing opened.
Ref<CommonAwardLayer> showAward(const Awards& items, Callback<> closed = {});

// Icons in the places `prefix`1, `prefix`2, ... as far as the layout has them; places that are left
// over are emptied and hidden. A count of 0 shows no number.
struct RewardSlots {
  std::string_view prefix;
  float scale = 1;

  std::vector<Ref<ItemIcon>> show(const View& parent, const Awards& items) const;
  std::vector<Ref<ItemIcon>> show(const View& parent, std::span<const int> itemIds) const;
};

// By RewardStatus: a grey button, a shining one, or the mark in its place.
void showClaimState(const View& button, const View& mark, int status);

}  // namespace plorx
