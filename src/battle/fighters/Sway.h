#pragma once

namespace plorx {

class FightHero;
class FightObject;

// What blows do to a fighter's figure, for the eye alone: where it stands, and with it the battle,
// knows nothing of it.

// It is pushed away from the attacker for a moment.
void jolt(FightHero& struck, const FightObject& attacker);
// It has just been set up by so much, and is drawn rising evenly.
void followLift(FightHero& fighter, float up);
// Sets it back on its own place. Out of the air it is drawn falling.
void land(FightHero& fighter);
// How far above the ground it now is; its shadow and its rings stay there.
float heightInTheAir(const FightHero& fighter);
// Goes on with both, in battle time.
void swayFigure(FightHero& fighter, double seconds);

}  // namespace plorx
