/*
 * Presents awards in a popup or in the places of a layout, and sets the look of a claim button.
 * The popup is filled before it is shown; the places are matched to the items by order.
 */
#include "widgets/Rewards.h"

#include "player/RewardOrder.h"
#include "ui/WindowsManager.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

Ref<CommonAwardLayer> showAward(const Awards& items, Callback<> closed) {
  Ref<CommonAwardLayer> popup;
  for (const AwardItemStruct& item : items) {
    if (item.item_id == 0) continue;
    // Made at the first real item, so a list that is empty or holds only ids of 0 opens nothing.
    if (!popup) popup = CommonAwardLayer::create();
    popup->appendAwardItem(item);
  }
  if (!popup) {
    // With nothing to show, the caller's next step runs at once, and the result is null.
    closed();
    return nullptr;
  }
  popup->setBtnClickCallback(std::move(closed));
  popup->reloadData();
  WindowsManager::popup(popup);
  return popup;
}

std::vector<Ref<ItemIcon>> RewardSlots::show(const View& parent, const Awards& items) const {
  std::vector<Ref<ItemIcon>> icons;
  for (const View& place : parent.all(prefix)) {
    // The number of icons made so far is also the index of the next item. Places left over are
    // emptied and hidden; items beyond the last place are not shown.
    const bool used = icons.size() < items.size();
    place.clear().setVisible(used);
    if (!used) continue;
    const AwardItemStruct& item = items[icons.size()];
    icons.push_back(ItemIcon::create(item.item_id, item.item_count));
    icons.back()->setScale(scale);
    place.put(icons.back());
  }
  return icons;
}

std::vector<Ref<ItemIcon>> RewardSlots::show(const View& parent,
                                             std::span<const int> itemIds) const {
  Awards items;
  for (const int id : itemIds) items.push_back({id, 0});
  return show(parent, items);
}

void showClaimState(const View& button, const View& mark, int status) {
  mark.setVisible(status == REWARD_CLAIMED);
  // A reward that cannot be claimed yet keeps its button visible but disabled.
  button.setVisible(status != REWARD_CLAIMED).setEnabled(status == REWARD_CLAIMABLE);
  button.showEffect("lq_btn", status == REWARD_CLAIMABLE);
  if (const View light = button.find("effect lq_btn")) {
    // Stretches the effect over the button, each direction by itself: a drawing of 100 by 100 on a
    // button of 120 by 50 is scaled by 1.2 and 0.5.
    const Size wanted = button->contentSize(), drawn = light->contentSize();
    light->setScale(wanted.width / drawn.width, wanted.height / drawn.height);
  }
}

}  // namespace plorx
