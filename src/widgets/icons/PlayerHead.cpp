/*
 * Fills a player's head with picture and level, on the panel handed in or, for null, on one cut
 * from a layout; data left out keeps what is shown.
 */
#include "widgets/icons/PlayerHead.h"

#include "ui/View.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {

PlayerHead::PlayerHead(Ref<Panel> root)
    : m_root(root ? std::move(root) : cutOut("1commonresource/touxiangyuan", "root_pnl")) {
  for (const char* part : {"Image_6", "vip_lvl_lbl", "Text_1"}) {
    View(*m_root)[part].setVisible(false);
  }
}

void PlayerHead::setData(const Data& data) {
  if (!data.icon.empty()) View(*m_root)["head_img"].setPicture(data.icon);
  if (data.lvl) View(*m_root)["lvl_lbl"].setText(*data.lvl).setVisible(true);
}

}  // namespace plorx
