#pragma once

namespace plorx {

class FightHero;
class FightObject;

// What blows do to a fighter's figure, for the eye alone: where it stands, and with it the battle,
// knows nothing of it.

// It is pushed away from the attacker for a moment.
void jolt(FightHero& struck, const FightObject& attacker);
// It has just been set up or down by so much, and is drawn on its way there: it is lifted evenly,
// and it falls.
void followLeap(FightHero& fighter, float up);
// How far above the ground it now is; its shadow and its rings stay there.
float heightInTheAir(const FightHero& fighter);
// Goes on with both, in battle time.
void swayFigure(FightHero& fighter, double seconds);

}  // namespace plorx
