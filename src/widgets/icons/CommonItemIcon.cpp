/*
 * Shows an item as an icon built from a layout: picture, frame, quality, count and name. After
 * setItemClickCB() a touch also brings up a note with the item's name and description, which fades
 * when the touch ends. m_note holds the current note between these calls.
 */
#include "widgets/icons/CommonItemIcon.h"

#include "engine/layout/LayoutLoader.h"
#include "player/ItemTypes.h"
#include "ui/QKUI.h"
#include "ui/ScreenTools.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {

CommonItemIcon::CommonItemIcon() { LayoutLoader::get().buildInto(*this, "texturePacker/item"); }

Ref<Node> CommonItemIcon::newOfSameKind() const {
  const auto copy = create();
  copy->removeAllChildren();  // it gets copies of this one's
  return copy;
}

void CommonItemIcon::setItemImgAndFrame(const std::string& picture, int itemType, int quality,
                                        int element) {
  ui["item_img"].setPicture(picture);
  const bool fragment = itemType == ITEM_TYPE_YUANSHEN || itemType == ITEM_TYPE_TRUMP_FRAGMENT;
  // The layout has a set of nodes for whole items and one with "Suipian" for fragments, and only
  // the fitting panel and ground are shown. The quality is set in both: 3 shows pinzhi3_img and
  // pinzhi3Suipian_img, and a number outside 1 to 5 shows none.
  for (const bool part : {false, true}) {
    const std::string kind = part ? "Suipian" : "";
    ui[part ? "suipianKuang_panel" : "Kuang_panel"].setVisible(part == fragment);
    ui["diban" + kind + "_img"].setVisible(part == fragment);
    for (int i = 1; i <= 5; ++i) {
      ui["pinzhi" + std::to_string(i) + kind + "_img"].setVisible(i == quality);
    }
  }
  // A fragment's tag takes the place of the element's sign.
  const std::string_view flag =
      fragment ? "ty_suipiansuipiankuangTag.png" : pictureOf(ElementSprieteTable, element);
  ui["wuxing_img"].setPicture(flag).setVisible(!flag.empty());
}

void CommonItemIcon::setItemNum(int count) {
  setLabelText(*this, "number_lbl", std::to_string(count));
}

void CommonItemIcon::setItemName(const std::string& name) {
  setLabelText(*this, "itemName_lbl", name);
}

void CommonItemIcon::setItemClickCB(std::string name, std::string intro,
                                    std::function<void()> pressed) {
  item_name = std::move(name);
  item_intro = std::move(intro);
  setTouches(Touches::On);
  setTouchHandler([this, pressed = std::move(pressed)](TouchEvent event, Touch&) {
    if (event == TouchEvent::Began) {
      if (pressed) pressed();
      showNote();
    } else if (event != TouchEvent::Moved) {
      fadeNote();
    }
  });
}

void CommonItemIcon::showNote() {
  // The last note may still be fading, and two would overlap.
  removeItemlayout();
  m_note = QKUI::getUI("texturePacker/touchItem");
  View(*m_note)["name_lbl"].setText(item_name);
  View(*m_note)["info_lbl"].setText(item_intro);
  m_note->setPosition(ui["item_img"]->position());
  addChild(m_note, 1);
}

void CommonItemIcon::fadeNote() {
  // m_note goes on holding the node after the fade, until removeItemlayout() lets go of it.
  if (m_note) m_note->runAction(action::sequence({action::fadeOut(1), action::removeSelf()}));
}

void CommonItemIcon::removeItemlayout() {
  if (m_note) m_note->removeFromParent();
  m_note = nullptr;
}

}  // namespace plorx
