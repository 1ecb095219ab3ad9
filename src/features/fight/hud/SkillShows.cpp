/*
 * Draws the two announcements of great skills from their layouts. showCloseUp() returns its view
 * for the caller to remove, while showPrelude() hands its view to playOnce() with the given time.
 */
#include "features/fight/hud/SkillShows.h"

#include "battle/BattleScreen.h"
#include "battle/effects/GroupSkill.h"
#include "battle/skills/SkillData.h"
#include "features/fight/hud/Flash.h"

namespace plorx {
namespace {

constexpr float kLetterStep = 76, kLetterStartScale = 3;

}  // namespace

View showCloseUp(const View& parent, const SkillData& skill) {
  const View show = parent.addLayout("1gamelayer/zdtx").play("show");
  show["banner"].setVisible(!skill.closeUpWords.empty());
  if (!skill.closeUpHead.empty()) {
    show["portrait"].setPicture("texturePacker/touXiang/" + skill.closeUpHead);
  }
  // Counts the letters and sets both position and delay. If four pictures shared 2 seconds, each
  // would have 0.5: they would start 0, 0.5, 1 and 1.5 seconds after the flash, and each would
  // take 0.25 to fade in and shrink from triple size.
  float place = 0;
  for (const std::string& picture : skill.closeUpWords) {
    const double share =
        BattleScreen::kCloseUpWordsSeconds / static_cast<double>(skill.closeUpWords.size());
    const View letter = show["words"].addItem(show["letter"]).setPicture(picture);
    letter->setPosition(kLetterStep * place, 0);
    letter->setScale(kLetterStartScale);
    letter->setOpacity(0);
    letter->runAction(action::sequence(
        {action::delay(BattleScreen::kCloseUpFlashSeconds + share * place++),
         action::together({action::fadeIn(share / 2), action::scaleTo(share / 2, 1)})}));
  }
  return show;
}

void showPrelude(const View& parent, const GroupSkillConstData& skill, double seconds) {
  // The layout numbers its places in another order: the first picture goes to img_name_2, the
  // second to img_name_1. The table covers four pictures.
  constexpr int kLetterPlaces[] = {2, 1, 4, 3};
  const View show = playOnce(parent, GroupSkillConstData::kLayout, seconds);
  show["img_lihui_2"].setPicture(skill.portraits[0]);
  show["img_lihui_1"].setPicture(skill.portraits[1]);
  for (size_t i = 0; i < skill.name.size(); ++i) {
    show.at("img_name_", kLetterPlaces[i]).setPicture(skill.name[i]);
  }
}

}  // namespace plorx
