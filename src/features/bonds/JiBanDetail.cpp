/*
 * Shows the bonds of a list one at a time, starting with the given one. The pager calls back with
 * an index, and show() redraws the same widgets for the bond found there.
 */
#include "features/bonds/JiBanDetail.h"

#include "tables/AttributeTexts.h"
#include "tables/columns/Cards.h"
#include "tables/GameData.h"
#include "widgets/cards/CardLooks.h"
#include "widgets/icons/FrameIcons.h"
#include "widgets/lists/Pager.h"

namespace plorx {

JiBanDetail::JiBanDetail(int bondId, const std::vector<Tie>& active) : Screen("1fetter/qingYi") {
  ui["bianBi_btn"].bindBTN("JiBanDetail bianBi_btn", [this] { close(); });
  // The list is captured by value, so paging does not depend on the caller's vector staying alive.
  const auto turned = [this, active](int index) { show(active.at(static_cast<size_t>(index))); };
  const int position = positionOf(active, bondId);
  Pager{ui["zuo_btn"], ui["you_btn"], "JiBanDetail"}.bind(static_cast<int>(active.size()), position,
                                                          turned);
  turned(position);
}

void JiBanDetail::show(const Tie& bond) {
  size_t slot = 0;
  for (const View& place : ui.all("kaPai_Panel_")) {
    const bool taken = slot < bond.cards.size();
    place["image_lock_frame_3"].setVisible(!taken);
    const CardFace face{place["face"].setVisible(taken)};
    // The slot moves on only when a card is placed. With three cards, the first three places show
    // faces and the others the lock frame.
    if (taken) face.show(*getCardData(bond.cards[slot++]).card);
  }
  const Row row = GameData::getInstance().getYokeCSVFile().getRowDataByKey(bond.id);
  ui["qingYi_lbl"].setText(bond.name);
  ui["jiaCheng_lbl"].setText(
      fill("%s+%d%%", attributeName(row.whole(YC_ATTR1)), row.whole(YC_ATTR1_JIA_CHENG)));
}

}  // namespace plorx
