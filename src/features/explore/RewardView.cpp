/*
 * Shows an event's words above a centred row of item icons, with the same callback for OK and for
 * going back.
 */
#include "features/explore/RewardView.h"

#include <algorithm>

#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr float kIconStep = 96, kRowWidth = 540;

}  // namespace

RewardView::RewardView(const std::string& text, const Awards& items, Callback<> then)
    : Dialog("1explore/jianglitanchuang") {
  bindAnswer("sure_btn_2", "queding", then);
  bindBackAnswer(then);
  const View words = ui["equipName_lbl"].setText(text), row = ui["equip_pos"];
  if (items.empty()) words->setPosition(ui["words_alone"]->position());
  if (items.empty()) return;

  const float width = kIconStep * static_cast<float>(items.size());
  // Eight items need 768 and shrink to 540 / 768, about 0.7; up to five keep their size.
  row->setScale(std::min(1.f, kRowWidth / width));
  // Three icons stand at -96, 0 and 96.
  float x = (kIconStep - width) / 2;
  for (const AwardItemStruct& item : items) {
    const Ref<ItemIcon> icon = ItemIcon::create(item.item_id, item.item_count);
    icon->setPosition(x, 0);
    row->addChild(icon);
    x += kIconStep;
  }
}

}  // namespace plorx
