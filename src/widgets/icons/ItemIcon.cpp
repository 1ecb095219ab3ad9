#include "widgets/icons/ItemIcon.h"

#include "engine/controls/Image.h"
#include "engine/controls/Text.h"
#include "engine/layout/LayoutLoader.h"
#include "names/ui_commonResource1.h"
#include "player/ItemTypes.h"
#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "ui/QKUI.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/popups/InfoLayerManager.h"

namespace plorx {

ItemIcon::ItemIcon() {
  LayoutLoader::get().buildInto(*this, "1commonresource/daojukuang_0");
  for (size_t i = 0; i < kChanging.size(); ++i) {
    const Image& changing = image(kChanging[i]);
    m_looks[i] = {changing.skin(), changing.picture()};
  }
}

Ref<ItemIcon> ItemIcon::create(int itemId, std::optional<int> count) {
  auto icon = make<ItemIcon>();
  if (itemId > 0) {
    icon->setItemID(itemId, count);
    icon->listen();
  }
  return icon;
}

Ref<ItemIcon> ItemIcon::clone() const { return create(m_item_id, m_item_count); }

Image& ItemIcon::image(std::string_view name) const { return QKUI::need<Image>(*this, name); }
Text& ItemIcon::label(std::string_view name) const { return QKUI::need<Text>(*this, name); }

void ItemIcon::setItemID(int itemId, std::optional<int> count) {
  m_item_id = itemId;
  setItemCount(count);
  const Row item = GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(itemId);
  m_item_type = item.whole(DAOJU_LeiBie);
  m_item_quality = item.whole(DAOJU_PinZhi);
  m_wuxing = item.whole(DAOJU_WuXing);
  m_item_name = item.text(DAOJU_MingZi);
  m_is_suipian = isFragment(m_item_type);

  for (size_t i = 0; i < kChanging.size(); ++i) {
    Image& changing = image(kChanging[i]);
    if (m_looks[i].picture) {
      changing.setPicture(m_looks[i].picture);
    } else {
      changing.setSkin(m_looks[i].skin);
    }
  }
  image("image_icon").showPicture(item ? itemPicture(item) : std::string(res::ty_xiaowenhao));
  image("image_suipian").setVisible(m_is_suipian);
  image("image_wuxing").setVisible(!m_is_suipian && m_wuxing != 0);
  if (m_is_suipian) {
    showFragment();
  } else {
    const std::string_view frame = pictureOf(ItemColorMappingTable, m_item_quality);
    if (!frame.empty()) image("image_frame").showPicture(pathIn(kHeadFolder, frame));
    image("image_wuxing").showPicture(pictureOf(ElementSprieteTable, m_wuxing));
  }
}

void ItemIcon::showFragment() {
  image("image_frame").showPicture(fragmentFrame(m_item_quality));
  image("image_select").showPicture("img_suipianguang.png");
  image("image_bg").showPicture(kFragmentGround);
  if (m_item_type == ITEM_TYPE_YUANSHEN && m_wuxing > 0) {
    image("image_suipian").showPicture("img_ty_suipian_" + std::to_string(m_wuxing) + ".png");
  }
}

void ItemIcon::setItemCount(std::optional<int> count) {
  if (count) setCount(*count);
  setItemCountVisible(count.value_or(0) != 0);
}

void ItemIcon::setCount(int count) {
  m_item_count = count;
  label("label_count").setText(std::to_string(count));
  setItemCountVisible(true);
}

void ItemIcon::setItemCountVisible(bool visible) { label("label_count").setVisible(visible); }

void ItemIcon::showLevel(int level, bool visible) {
  Text& text = label("label_strenth_level");
  text.setText("+" + std::to_string(level));
  text.setVisible(visible);
}

void ItemIcon::showStrengthLevel(int level) { showLevel(level, level > 0); }
void ItemIcon::showWuXingLevel(int level) { showLevel(level, true); }

void ItemIcon::showItemName() {
  Text& name = label("label_item_name");
  name.setText(m_item_name);
  name.setVisible(true);
}

void ItemIcon::showDress(bool worn) { image("image_dress").setVisible(worn); }
void ItemIcon::showUseImg(bool inUse) { image("use_img").setVisible(inUse); }
void ItemIcon::showHighlightImg(bool visible) { image("highlight_img").setVisible(visible); }
void ItemIcon::setIconSelect(bool selected) { image("image_select").setVisible(selected); }

void ItemIcon::addEffect() {
  const bool part = m_item_type == ITEM_TYPE_YUANSHEN || m_item_type == ITEM_TYPE_TRUMP_FRAGMENT;
  const Ref<Node> effect = QKUI::createForeverEffect(part ? "jpkuang" : "qd_wp", 0, 12);
  effect->setScale(1.1f);
  QKUI::need(*this, "node_effect_place").addChild(effect);
}

void ItemIcon::addTipLayer() {
  InfoLayerManager::getInstance().createItemInfoLayer(m_item_id, InfoLayerManager::Spot::of(*this));
}

void ItemIcon::addTouchCallback(Callback ended, Callback began) {
  m_touchEnded = std::move(ended);
  m_touchBegan = std::move(began);
}

void ItemIcon::addClickCallback(Callback clicked) {
  setClickHandler([this, clicked = std::move(clicked)] {
    if (clicked) clicked(*this);
  });
}

void ItemIcon::listen() {
  m_is_show_tip = true;
  setTouchHandler([this](TouchEvent event, Touch&) {
    const Callback call = event == TouchEvent::Began   ? m_touchBegan
                          : event == TouchEvent::Ended ? m_touchEnded
                                                       : nullptr;
    if (call) call(*this);
    if (!m_is_show_tip || event == TouchEvent::Moved) return;
    if (event == TouchEvent::Began) {
      addTipLayer();
    } else {
      InfoLayerManager::getInstance().removeLayer();
    }
  });
}

}  // namespace plorx
