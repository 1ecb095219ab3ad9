/*
 * Builds an item's icon from a layout and refills it whenever the item changes. create() calls
 * init() only for an id above 0; init() fills the icon through setItemID() and installs the touch
 * handler that runs the callbacks and opens or closes the tip. An item's kind, quality and element
 * are stored first, since the choice of pictures, showFragment() and addEffect() read them.
 */
#include "widgets/icons/ItemIcon.h"

#include "engine/controls/Image.h"
#include "engine/layout/LayoutLoader.h"
#include "names/ui_commonResource1.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/Rows.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {

ItemIcon::ItemIcon() {
  LayoutLoader::get().buildInto(*this, "1commonresource/daojukuang_0");
  // Remembers how the layout draws the parts that showFragment() may replace; m_looks and
  // kChanging share their indexes.
  for (size_t i = 0; i < kChanging.size(); ++i) {
    const Image& changing = ui[kChanging[i]].as<Image>();
    m_looks[i] = {changing.skin(), changing.picture()};
  }
}

Ref<ItemIcon> ItemIcon::create(int itemId, std::optional<int> count) {
  auto icon = make<ItemIcon>();
  if (itemId > 0) icon->init(itemId, count);
  return icon;
}

// Goes through create(), so the tip is on even if it was switched off here, and callbacks, levels
// and marks aren't carried over. A count of 0 that setCount() made visible is hidden in the copy.
Ref<ItemIcon> ItemIcon::clone() const { return create(m_item_id, m_item_count); }

void ItemIcon::setItemID(int itemId, std::optional<int> count) {
  m_item_id = itemId;
  setItemCount(count);
  const Row item = itemRow(itemId);
  m_item_type = item.whole(DAOJU_LeiBie);
  m_item_quality = item.whole(DAOJU_PinZhi);
  m_wuxing = item.whole(DAOJU_WuXing);
  m_item_name = item.text(DAOJU_MingZi);
  m_is_suipian = isFragment(m_item_type);

  // Puts the layout's looks back before the new item is drawn; without this an ordinary item would
  // keep the ground of a fragment shown before it.
  for (size_t i = 0; i < kChanging.size(); ++i) {
    Image& changing = ui[kChanging[i]].as<Image>();
    if (m_looks[i].picture) {
      changing.setPicture(m_looks[i].picture);
    } else {
      changing.setSkin(m_looks[i].skin);
    }
  }
  ui["image_icon"].setPicture(item ? itemPicture(item) : std::string(res::ty_xiaowenhao));
  ui["image_suipian"].setVisible(m_is_suipian);
  ui["image_wuxing"].setVisible(!m_is_suipian && m_wuxing != 0);
  const std::string frame = itemFrame(m_item_quality, m_is_suipian);
  if (!frame.empty()) ui["image_frame"].setPicture(frame);
  if (m_is_suipian) {
    showFragment();
  } else {
    ui["image_wuxing"].setPicture(pictureOf(ElementSprieteTable, m_wuxing));
  }
}

void ItemIcon::showFragment() {
  ui["image_select"].setPicture("img_suipianguang.png");
  ui["image_bg"].setPicture(kFragmentGround);
  // Element 3, for example, gives "img_ty_suipian_3.png". Other fragments keep the layout's
  // picture, which setItemID() has just restored.
  if (m_item_type == ITEM_TYPE_YUANSHEN && m_wuxing > 0) {
    ui["image_suipian"].setPicture("img_ty_suipian_" + std::to_string(m_wuxing) + ".png");
  }
}

void ItemIcon::setItemCount(std::optional<int> count) {
  if (count) setCount(*count);
  // Comes after setCount(), which shows the label every time. With 0 the number is stored but
  // hidden; with none the old number stays stored, and getItemCount() still returns it.
  setItemCountVisible(count.value_or(0) != 0);
}

void ItemIcon::setCount(int count) {
  m_item_count = count;
  ui["label_count"].setText(count);
  setItemCountVisible(true);
}

void ItemIcon::setItemCountVisible(bool visible) { ui["label_count"].setVisible(visible); }

// Strength and element level share one label, so the later call wins. At level 0
// showStrengthLevel() hides it, while showWuXingLevel() shows "+0".
void ItemIcon::showLevel(int level, bool visible) {
  ui["label_strenth_level"].setText(fill("+%d", level)).setVisible(visible);
}

void ItemIcon::showStrengthLevel(int level) { showLevel(level, level > 0); }
void ItemIcon::showWuXingLevel(int level) { showLevel(level, true); }

void ItemIcon::showItemName() { ui["label_item_name"].setText(m_item_name).setVisible(true); }

void ItemIcon::showDress(bool worn) { ui["image_dress"].setVisible(worn); }
void ItemIcon::showUseImg(bool inUse) { ui["use_img"].setVisible(inUse); }
void ItemIcon::showHighlightImg(bool visible) { ui["highlight_img"].setVisible(visible); }
void ItemIcon::setIconSelect(bool selected) { ui["image_select"].setVisible(selected); }

void ItemIcon::addEffect() {
  // Depends on the stored kind, so the item has to be set before the effect is added.
  const bool part = m_item_type == ITEM_TYPE_YUANSHEN || m_item_type == ITEM_TYPE_TRUMP_FRAGMENT;
  const Ref<Node> effect = QKUI::createForeverEffect(part ? "jpkuang" : "qd_wp", 0, 12);
  effect->setScale(1.1f);
  ui["node_effect_place"]->addChild(effect);
}

void ItemIcon::addTipLayer() {
  InfoLayerManager::getInstance().createItemInfoLayer(m_item_id, InfoLayerManager::Spot::of(*this));
}

// Replaces both callbacks: leaving out `began` drops an earlier one.
void ItemIcon::addTouchCallback(Callback ended, Callback began) {
  m_touchEnded = std::move(ended);
  m_touchBegan = std::move(began);
}

void ItemIcon::addClickCallback(Callback clicked) {
  setClickHandler([this, clicked = std::move(clicked)] {
    if (clicked) clicked(*this);
  });
}

void ItemIcon::init(int itemId, std::optional<int> count) {
  setItemID(itemId, count);
  m_is_show_tip = true;
  setTouchHandler([this](TouchEvent event, Touch&) {
    // A copy, so the callback may call addTouchCallback() and replace itself while it runs.
    const Callback call = event == TouchEvent::Began   ? m_touchBegan
                          : event == TouchEvent::Ended ? m_touchEnded
                                                       : nullptr;
    if (call) call(*this);
    // Read after the callback, which can thus still switch the tip off for this event. Any event
    // besides Began and Moved closes the tip, even one that has no callback.
    if (!m_is_show_tip || event == TouchEvent::Moved) return;
    if (event == TouchEvent::Began) {
      addTipLayer();
    } else {
      InfoLayerManager::getInstance().removeLayer();
    }
  });
}

}  // namespace plorx
