// The heavenly official lets the player pick one of his gifts.
#include <memory>

#include "features/explore/events/Events.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

void startBlessing(ExploreEventLayer& event) {
  const View view = event.showView("1explore/xianguancifu"), glow = view["glow"];
  const Awards gifts = ExploreEventLayer::items();
  // Shared, because the icons' callbacks write it and the button's reads it after this function
  // has returned. 0 means no gift chosen.
  const auto picked = std::make_shared<int>(0);
  const std::vector<View> places = view.all("iconItem");
  for (size_t i = 0; i < places.size(); ++i) {
    // With two gifts and three places, the third place is hidden.
    const View place = places[i].setVisible(i < gifts.size());
    if (i >= gifts.size()) continue;
    ItemIcon& icon = place.put(ItemIcon::create(gifts[i].item_id, gifts[i].item_count));
    // The name labels count from 1, the places from 0.
    view.at("name_", static_cast<int>(i) + 1).setText(icon.getItemName());
    icon.addClickCallback([picked, place, glow](ItemIcon& tapped) {
      *picked = tapped.getItemID();
      glow.setVisible(true)->setPosition(place->getBoundingBox().center());
    });
  }
  view["shiYon_btn"].bindBTN("点击使用按钮", [&event, picked] {
    if (*picked == 0) return tell("txt_explore_xuanzeyige");
    // The item's id itself is the result that is reported.
    event.reportAndReward(*picked);
  });
  // Has to follow showView, which forbids closing when it removes the previous view.
  event.allowClosing();
}

}  // namespace plorx
