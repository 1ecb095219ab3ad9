/*
 * Writes a treasure's state into the nodes of a layout and maps its colour to a text colour and a
 * frame. show() lets showBare() set frame, picture and level, then adds name and progress.
 */
#include "widgets/icons/TreasureIcon.h"

#include "records/MagicKeyData.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// Colours count from 0 and files from 1: colour 4 gives img_ty_diban_5.png.
std::string frameOf(TreasureRules::Colour colour) {
  return fill("img_ty_diban_%d.png", colour + 1);
}

}  // namespace

Color treasureColor(TreasureRules::Colour colour) {
  static constexpr Color kColors[] = {
      {255, 255, 255}, {156, 228, 9}, {74, 204, 254}, {195, 92, 237}, {252, 197, 21}};
  // The table has five entries, so the colour must lie between 0 and 4.
  return kColors[colour];
}

std::string treasureFrame(const MagicKeyData& treasure) {
  const TreasureRules rules(GameData::getInstance(), treasure.getObjectId());
  return frameOf(rules.colourAt(treasure.mk_grow));
}

void TreasureIcon::show(const OwnTreasure& treasure) const {
  showBare(treasure);
  const auto [have, need] = treasure.progress();
  ui["name_lbl"].setText(treasure.name()).setColor(treasureColor(treasure.colour()));
  ui["daoJu_img"].setGrey(!treasure.isActive);
  ui["progress"].setVisible(!treasure.isActive);
  ui["num_lbl"]
      .setText(fill("%d/%d", have, need))
      .setColor(Color::rgb(treasure.canActivate() ? 0x8FF08A : 0xF1E6CF));
}

void TreasureIcon::showBare(const OwnTreasure& treasure, std::string_view levelFormat) const {
  ui["frame_img"].setPicture(frameOf(treasure.colour()));
  ui["daoJu_img"].setPicture(treasure.picture());
  // `levelFormat` needs one place for an integer: "Lv.%d" makes "Lv.3" of level 3. An inactive
  // treasure shows no level.
  ui["grade_lbl"].setText(fill(levelFormat, treasure.level)).setVisible(treasure.isActive);
}

void TreasureIcon::setChosen(bool chosen) const { ui["hightlight_img"].setVisible(chosen); }

}  // namespace plorx
