#pragma once

namespace plorx {

class FightHero;

// Whoever walks into a crowd is drawn a few points beside his place, so that one can tell who is
// there. For the eye alone, once a frame: his place, and with it the battle, knows nothing of it.
void takeElbowRoom(FightHero& fighter);

}  // namespace plorx
