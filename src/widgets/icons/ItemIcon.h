#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/controls/Panel.h"
#include "ui/View.h"

namespace plorx {

// The square icon of one item: picture, frame by quality, element and count. While a finger is on
// it, it can tell what the item is.
class ItemIcon : public Panel {
 public:
  using Callback = std::function<void(ItemIcon&)>;

  ItemIcon();
  // Without an item the icon is empty and hears no touch.
  static Ref<ItemIcon> create(int itemId = 0, std::optional<int> count = {});
  // Another icon of the same item, with its tip.
  Ref<ItemIcon> clone() const;

  // Fills it, and from then on it hears touches and shows its tip.
  void init(int itemId, std::optional<int> count = {});
  void setItemID(int itemId, std::optional<int> count = {});
  // As it is, without a short form. 0 hides the number, and so does none, which changes nothing
  // else.
  void setItemCount(std::optional<int> count);
  // The same, but shows a 0.
  void setCount(int count);
  void setItemCountVisible(bool visible);

  int getItemID() const { return m_item_id; }
  int getItemCount() const { return m_item_count.value_or(0); }
  int getItemQuality() const { return m_item_quality; }
  int getItemWuXing() const { return m_wuxing; }
  int getItemType() const { return m_item_type; }
  const std::string& getItemName() const { return m_item_name; }
  bool isSuipian() const { return m_is_suipian; }

  void showStrengthLevel(int level);  // from 1 on
  void showWuXingLevel(int level);
  void showItemName();
  void showDress(bool worn);
  void showUseImg(bool inUse);
  void showHighlightImg(bool visible);
  void setIconSelect(bool selected);
  // A glow that goes on; each call adds one.
  void addEffect();

  // Whether a finger on the icon opens the item's tip.
  void showTip(bool on) { m_is_show_tip = on; }
  void addTipLayer();
  // For an icon that was made with an item.
  void addTouchCallback(Callback ended, Callback began = {});
  void addClickCallback(Callback clicked);

  int equip_key = 0;  // kept for screens

 private:
  const View ui{*this};

  // What the layout gives a picture before an item changes it.
  struct Look {
    const Skin* skin = nullptr;
    Ref<SpriteFrame> picture;
  };
  static constexpr std::array kChanging{"image_bg", "image_select", "image_suipian"};

  void showLevel(int level, bool visible);
  void showFragment();

  std::array<Look, kChanging.size()> m_looks;
  std::optional<int> m_item_count;
  int m_item_id = 0, m_item_quality = 0, m_wuxing = 0, m_item_type = 0;
  std::string m_item_name;
  bool m_is_suipian = false, m_is_show_tip = false;
  Callback m_touchBegan, m_touchEnded;
};

}  // namespace plorx
