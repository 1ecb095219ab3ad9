#include "widgets/icons/CostSlot.h"

#include "ui/QKTool.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Price.h"

namespace plorx {

CostSlot::CostSlot(ItemCost cost, std::function<int()> held)
    : m_cost(cost), m_held(std::move(held)) {
  const View ui = View(*this).addLayout("1commonresource/costSlot");
  setContentSize(ui->contentSize());
  m_amount = ui["amount"];
  ItemIcon& icon = ui["icon"].put(ItemIcon::create(cost.item_id));
  icon.showTip(false);
  icon.addClickCallback([id = cost.item_id](ItemIcon&) { PopupWindow::open(id, ownedAmount(id)); });
  showHeld();
  // Many answers change the bag without an event, so it looks for itself, as the resource bar does.
  ui.every("held", 0.1, [this] { showHeld(); });
}

void CostSlot::showHeld() {
  const int held = m_held ? m_held() : ownedAmount(m_cost.item_id);
  if (std::exchange(m_shown, held) == held) return;
  m_amount.setText(isMoreThanTenThousand(held) + "/" + isMoreThanTenThousand(m_cost.item_num))
      .setColor(held < m_cost.item_num ? kShortColor : Color::rgb(0x8FD6A0));
}

}  // namespace plorx
