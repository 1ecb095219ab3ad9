#include "widgets/popups/CommonAwardLayer.h"

#include "engine/controls/Button.h"
#include "engine/controls/Image.h"
#include "engine/controls/ListView.h"
#include "engine/controls/Text.h"
#include "names/audio_sys.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "ui/dialogs/DialogButton.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr int kMostPlaces = 10, kIconsInRow = 5;
constexpr float kStep = 100;  // between icons in a row; the first stands in the middle of its own

}  // namespace

CommonAwardLayer::CommonAwardLayer() : m_ui(QKUI::getUI("effects/ty_hdjl")) {
  addChild(m_ui);
  Button& sure = getSureBtn();
  QKUI::need<Text>(sure, "Text_1_1").setText(txt("txt_que_ding"));
  bindAnswer(*this, "queding_btn", "点击领取按钮", [this] {
    if (const auto clicked = m_clicked) clicked();
  });
}

Button& CommonAwardLayer::getSureBtn() const { return QKUI::need<Button>(*m_ui, "queding_btn"); }

void CommonAwardLayer::reloadData() {
  if (m_type == eLINGQU) QKAudioManager::sharedAudioManager().playeEffect(res::lingqu_mp3);
  std::vector<Ref<ItemIcon>> icons;
  for (const AwardItemStruct& item : m_items) {
    if (item.item_id > 0) icons.push_back(ItemIcon::create(item.item_id, item.item_count));
  }
  const bool rows = icons.size() > kMostPlaces;
  QKUI::need(*m_ui, "item_list").setVisible(rows);
  QKUI::need(*m_ui, "cell_size").setVisible(false);
  if (rows) {
    showInRows(icons);
  } else if (!icons.empty()) {
    showInPlaces(icons);
  }
  addEffects();
}

void CommonAwardLayer::showInPlaces(const std::vector<Ref<ItemIcon>>& icons) {
  const Ref<Node> places = QKUI::getUI("effects/ty_hdjl_" + std::to_string(icons.size()));
  for (size_t i = 0; i < icons.size(); ++i) {
    QKUI::need(*places, "Node_" + std::to_string(i + 1)).addChild(icons[i]);
  }
  addChild(places);
}

void CommonAwardLayer::showInRows(const std::vector<Ref<ItemIcon>>& icons) {
  auto& list = QKUI::need<ListView>(*m_ui, "item_list");
  const Node& sample = QKUI::need(*m_ui, "cell_size");
  list.removeAllItems();
  Ref<Node> row;
  for (int i = 0; i < static_cast<int>(icons.size()); ++i) {
    const int column = i % kIconsInRow;
    if (column == 0) {
      row = sample.clone();
      row->setVisible(true);
      list.addItem(row);
    }
    const Ref<ItemIcon>& icon = icons[static_cast<size_t>(i)];
    icon->setTouches(Widget::Touches::Through);
    icon->setPosition(kStep * (static_cast<float>(column) + 0.5f), kStep / 2);
    row->addChild(icon);
  }
}

void CommonAwardLayer::addEffects() {
  const Ref<Node> glow = QKUI::createForeverEffect("ty_huodetexiao_1", 0, 22);
  glow->setScale(0.3f);
  glow->runAction(action::scaleTo(0.125, 1));
  QKUI::need(*m_ui, "pos_node").addChild(glow);

  Node& above = QKUI::need(*m_ui, "up_pos_node");
  above.addChild(QKUI::createEffectWithEvent(
      "ty_huodetexiao_2", 0, 26, false, {{"end", [&above](int) { above.removeAllChildren(); }}}));
}

void CommonAwardLayer::setTitleTexture(std::string_view picture) {
  QKUI::need<Image>(*m_ui, "Image_2").setPicture(picture);
}

void CommonAwardLayer::setBuffStatus(int status) {
  Node& panel = QKUI::need(*m_ui, "Panel_zengYiTiShi");
  panel.setVisible(status != 0);
  auto& text = QKUI::need<Text>(panel, "Text_1");
  if (status == 1) text.setText(txt("txt_explore_shuaishenxiaoguo"));
  if (status == 2) text.setText(txt("txt_explore_fushenxiaoguo"));
}

}  // namespace plorx
