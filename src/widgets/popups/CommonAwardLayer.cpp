/*
 * Builds the award popup from the items gathered before reloadData(). Up to ten icons go into a
 * layout made for just that number, more go into a list with five in a row. The icons then pop up
 * one by one over a glow. The button and the back key run the same callback.
 */
#include "widgets/popups/CommonAwardLayer.h"

#include "engine/controls/Button.h"
#include "names/audio_sys.h"
#include "runtime/QKAudioManager.h"
#include "runtime/Texts.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/TeamLayer.h"

namespace plorx {
namespace {

constexpr int kMostPlaces = 10, kIconsInRow = 5;
constexpr float kStep = 100;  // between icons in a row; the first stands in the middle of its own

// One after the other, so that each is seen.
void popUp(ItemIcon& icon, int index) {
  constexpr double kApart = 0.06;
  icon.setScale(0);
  // Icon 3 waits 0.18 s. From index 10 on the wait stays at 0.6 s, so a long list doesn't keep the
  // player waiting. Each icon grows past its size to 1.15 and settles at 1.
  icon.runAction(action::sequence({action::delay(kApart * std::min(index, kMostPlaces)),
                                   action::scaleTo(0.12, 1.15f), action::scaleTo(0.08, 1)}));
}

}  // namespace

CommonAwardLayer::CommonAwardLayer() : Dialog("effects/ty_hdjl") {
  ui["queding_btn"].setText(txt("txt_que_ding"));
  bindAnswer("queding_btn", "点击领取按钮", [this] { m_clicked(); });
  bindBackAnswer([this] { m_clicked(); });
}

Button& CommonAwardLayer::getSureBtn() const { return ui["queding_btn"].as<Button>(); }

void CommonAwardLayer::reloadData() {
  // The type has to be set before this call; unless told otherwise it is eLINGQU, with the sound
  // and the level-up delay.
  if (m_type == eLINGQU) {
    QKAudioManager::sharedAudioManager().playeEffect(res::lingqu_mp3);
    delayLevelUp(this);
  }
  std::vector<Ref<ItemIcon>> icons;
  for (const AwardItemStruct& item : m_items) {
    // Entries without a positive id are dropped here, so the choice of layout below counts icons,
    // not entries.
    if (item.item_id > 0) icons.push_back(ItemIcon::create(item.item_id, item.item_count));
  }
  const bool rows = icons.size() > kMostPlaces;
  ui["item_list"].setVisible(rows);
  // This node serves only as the sample that showInRows() builds its rows from.
  ui["cell_size"].setVisible(false);
  if (rows) {
    showInRows(icons);
  } else if (!icons.empty()) {
    showInPlaces(icons);
  }
  for (int i = 0; i < static_cast<int>(icons.size()); ++i) popUp(*icons[static_cast<size_t>(i)], i);
  addEffects();
}

void CommonAwardLayer::showInPlaces(const std::vector<Ref<ItemIcon>>& icons) {
  // Three icons load "effects/ty_hdjl_3" and fill Node_1 to Node_3. An empty set must not come
  // here, and reloadData() sees to that.
  const View places = View(*this).addLayout("effects/ty_hdjl_" + std::to_string(icons.size()));
  int number = 0;
  for (const Ref<ItemIcon>& icon : icons) places.at("Node_", ++number)->addChild(icon);
}

void CommonAwardLayer::showInRows(const std::vector<Ref<ItemIcon>>& icons) {
  const View list = ui["item_list"].clear(), sample = ui["cell_size"];
  View row;
  for (int i = 0; i < static_cast<int>(icons.size()); ++i) {
    const int column = i % kIconsInRow;
    // Indexes 0, 5, 10 and so on begin a new row.
    if (column == 0) row = list.addItem(sample);
    const Ref<ItemIcon>& icon = icons[static_cast<size_t>(i)];
    icon->setTouches(Widget::Touches::Through);
    // Column 0 stands at x 50 and column 4 at 450, both at y 50.
    icon->setPosition(kStep * (static_cast<float>(column) + 0.5f), kStep / 2);
    row->addChild(icon);
  }
}

void CommonAwardLayer::addEffects() {
  const Ref<Node> glow = QKUI::createForeverEffect("ty_huodetexiao_1", 0, 22);
  glow->setScale(0.3f);
  glow->runAction(action::scaleTo(0.125, 1));
  ui["pos_node"]->addChild(glow);

  Node& above = ui["up_pos_node"].node();
  // This effect plays once, and its "end" event empties the node that holds it; the glow below
  // runs on.
  above.addChild(QKUI::createEffectWithEvent(
      "ty_huodetexiao_2", 0, 26, false, {{"end", [&above](int) { above.removeAllChildren(); }}}));
}

void CommonAwardLayer::setTitleTexture(std::string_view picture) {
  ui["Image_2"].setPicture(picture);
}

void CommonAwardLayer::setNote(const std::string& note) {
  ui["Panel_zengYiTiShi"].setVisible(!note.empty())["Text_1"].setText(note);
}

void CommonAwardLayer::setBuffStatus(int status) {
  // A status other than 1 or 2 gives an empty note, which hides the panel.
  setNote(status == 1   ? txt("txt_explore_shuaishenxiaoguo")
          : status == 2 ? txt("txt_explore_fushenxiaoguo")
                        : "");
}

}  // namespace plorx
