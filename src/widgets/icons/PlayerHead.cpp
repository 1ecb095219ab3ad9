#include "widgets/icons/PlayerHead.h"

#include "engine/controls/Image.h"
#include "engine/controls/Text.h"
#include "ui/QKUI.h"
#include "widgets/icons/FrameIcons.h"

namespace plorx {

PlayerHead::PlayerHead(Ref<Panel> root)
    : m_root(root ? std::move(root) : cutOut("1commonresource/touxiangyuan", "root_pnl")) {
  for (const char* part : {"Image_6", "vip_lvl_lbl", "Text_1"}) {
    QKUI::need(*m_root, part).setVisible(false);
  }
}

void PlayerHead::setData(const Data& data) {
  if (!data.icon.empty()) QKUI::need<Image>(*m_root, "head_img").showPicture(data.icon);
  if (!data.lvl) return;
  auto& level = QKUI::need<Text>(*m_root, "lvl_lbl");
  level.setText(std::to_string(*data.lvl));
  level.setVisible(true);
}

}  // namespace plorx
