/*
 * Listens for the treasures' skills and shows them as signs: icons in the row of the side that
 * sent them, and entry pictures in numbered places. The icons fade in one after the other.
 */
#include "features/fight/hud/GameFbJnLayer.h"

#include "battle/fighters/MagicKey.h"
#include "widgets/icons/ItemLooks.h"

namespace plorx {
namespace {

constexpr int kSlots = 5;  // of a side
constexpr double kBetween = 0.5, kFade = 4;

}  // namespace

GameFbJnLayer::GameFbJnLayer() : Window("1gamelayer/fabaojineng") {
  on<TrumpAttrSkill>(TRUMP_ATTR_SKILL,
                     [this](const TrumpAttrSkill& skills) { listenerTrumpAttrSkill(skills); });
}

void GameFbJnLayer::listenerTrumpAttrSkill(const TrumpAttrSkill& skills) {
  // Friends fill slots 1 to 5, the other camp 6 to 10.
  const int first = skills.camp == CAMP_FRIEND ? 1 : kSlots + 1;
  int place = 0;
  for (const std::string& icon : skills.iconStr) {
    if (place == kSlots) break;
    const View slot = ui.at("Image_7_", first + place).setPicture(icon);
    // The fifth icon waits 2 seconds and is fully seen after 6.
    slot->runAction(action::sequence({action::delay(kBetween * place++), action::fadeIn(kFade)}));
  }
  int entry = 0;
  for (const std::string& picture : skills.pictures) {
    // Counted for empty pictures too, so the later ones keep their places.
    const View place = ui.find("Image_1_" + std::to_string(++entry));
    if (!picture.empty()) place.setPicture(pathIn("ui/icon/trumpIcon/", picture));
  }
}

}  // namespace plorx
