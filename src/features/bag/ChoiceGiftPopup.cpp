/*
 * Lays out a gift's options in up to four places and hands the number of the marked one to the
 * callback when the player confirms. Closing the popup by its other button reports nothing.
 */
#include "features/bag/ChoiceGiftPopup.h"

#include "tables/columns/Items.h"
#include "tables/GameData.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

constexpr int kPlaces = 4;

}  // namespace

ChoiceGiftPopup::ChoiceGiftPopup(int giftId, Callback<int> chosen) : Dialog("1bag/shiyon") {
  const Row gift =
      GameData::getInstance().getact_bag_choose_conf_CSVFileCSVFile().getRowDataByKey(giftId);
  const std::vector<ItemCount> options = gift.items(BAG_CHOOSE_Item_id_1, kPlaces);
  int number = 0;
  for (const auto& [item, count] : options) {
    const View place = ui.at("node_place_", ++number).setVisible(true);
    // Fewer than four still stand in the middle.
    const float unused = static_cast<float>(kPlaces - std::ssize(options));
    // Each missing option moves the places right by half a width: with three options by half of
    // one, with two by a whole one.
    place->setPosition(place->position() + Vec2{unused * place->contentSize().width / 2, 0});
    ItemIcon& icon = place["node_item"].put(ItemIcon::create(item, count));
    icon.addClickCallback([this, number](ItemIcon&) { choose(number); });
    place["label_option"].setText(icon.getItemName());
  }
  // Marks the first option at the start, so that confirming without a tap reports 1 and not the
  // initial 0.
  choose(1);
  bindAnswer("button_close", "关闭", [] {});
  bindAnswer("button_sure", "确定", [this, chosen = std::move(chosen)] { chosen(m_option); });
}

void ChoiceGiftPopup::choose(int option) {
  m_option = option;
  for (int place = 1; place <= kPlaces; ++place) {
    ui.at("node_place_", place)["image_select"].setVisible(place == option);
  }
}

}  // namespace plorx
