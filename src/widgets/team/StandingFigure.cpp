/*
 * Plays a card's figure on stage as timed actions: body fades and moves take half of
 * kEffectSeconds, while the puff of light lasts the whole of it.
 */
#include "widgets/team/StandingFigure.h"

#include "engine/nodes/Armature.h"
#include "engine/scene/Action.h"
#include "ui/View.h"

namespace plorx {

StandingFigure::StandingFigure(Ref<HeroData> card) : m_card(std::move(card)) {
  const Ref<Armature> body = Armature::create(m_card->m_armatureName);
  body->play("wait", Armature::Loop::Forever);
  body->setOpacity(0);
  body->runAction(action::fadeIn(kEffectSeconds / 2));
  addChild(body);
  m_body = body;
  puff();
}

void StandingFigure::stepTo(Vec2 place) {
  // Ends an earlier move, so that two do not pull at once. It would also cancel the removal queued
  // by leave(), so call this before leave().
  stopAllActions();
  runAction(action::moveTo(kEffectSeconds / 2, place));
}

void StandingFigure::leave() {
  m_body->stopAllActions();
  m_body->runAction(action::fadeOut(kEffectSeconds / 2));
  puff();
  runAction(action::sequence({action::delay(kEffectSeconds), action::removeSelf()}));
}

void StandingFigure::puff() {
  constexpr int kLastFrame = 8;
  const View light = View(*this).addLayout("1level/hero_un_embattle_effect");
  light.play(0, kLastFrame);
  light->runAction(action::sequence({action::delay(kEffectSeconds), action::removeSelf()}));
}

}  // namespace plorx
