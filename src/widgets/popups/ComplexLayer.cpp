/*
 * Lets the player choose how many of a held item to turn into its product, sends that to the
 * server and keeps the shown count up to date.
 */
#include "widgets/popups/ComplexLayer.h"

#include "player/ItemData.h"
#include "runtime/Bounded.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {

ComplexLayer::ComplexLayer(int itemId, Callback<> made)
    : QuantityPopup(SYNTHESIS, itemId, {nullptr, [this](int spent) { synthesise(spent); }}),
      m_itemId(itemId),
      m_made(std::move(made)) {
  m_icon->setCount(held());
  on(kBagChangedEvent, [this] { m_icon->setCount(held()); });
  bindBack([this] { close(); });
}

void ComplexLayer::synthesise(int spent) {
  ItemData& bag = ItemData::getInstance();
  // Looked up again on confirming, as the entry may have gone since the popup opened; then a
  // message is shown and nothing is sent.
  const ItemDataUnit* input = bag.getItemByItemId(m_itemId);
  if (!input) return tell("txt_cai_liao_bu_zu");
  // The answer changes no count: the bag hears of that only afterwards.
  bag.spend(ItemData::BAG_HERB, *input, spent,
            onAnswer([this, left = boundedDifference(held(), spent)] {
              // `left` was worked out on sending: 10 held and 4 spent leave 6.
              setHeld(left);
              m_icon->setCount(left);
              m_made();
            }));
}

}  // namespace plorx
