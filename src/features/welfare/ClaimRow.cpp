/*
 * Builds the row of one reward from the page's template and shows its parts according to the
 * status.
 */
#include "features/welfare/ClaimRow.h"

#include "player/RewardOrder.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

View ClaimRow::addTo(const View& page) const {
  const View row = page["rewards"].addItem(page["row"]);
  row["title"].setText(title);
  RewardSlots{"node_place_", 0.8f}.show(row, items);
  row["btn_claim"].bindBTN("领取按钮", claim);
  showClaimState(row["btn_claim"], row["claimed"], status);
  // Comes after showClaimState(), so the button's visibility is settled here: shown for a
  // claimable reward, hidden otherwise.
  row["btn_claim"].setVisible(status == REWARD_CLAIMABLE);
  row["waiting"].setVisible(status == REWARD_WAITING);
  return row;
}

}  // namespace plorx
