#pragma once

#include "features/explore/events/ExploreEventLayer.h"

namespace plorx {

class Random;

// Plays the event of the layer's type.
void startEvent(ExploreEventLayer& event);

// Those with a file of their own.
void startBlessing(ExploreEventLayer& event);
void startJigsaw(ExploreEventLayer& event);
void startTree(ExploreEventLayer& event);
void startInn(ExploreEventLayer& event);
// The opponents with a challenge button, or the change card's pass.
void startFight(ExploreEventLayer& event);

// Back from a battle that has brought something.
void showFightReward(Callback<> then);

// Whether a swipe over so many points brings the better fruit down.
bool fruitFalls(float distance, Random& random);
// What an answer at the inn adds to the chance of a fight; option 0 is a line without a choice.
int provocationOf(int option);
bool endsInFight(int provocation, Random& random);

}  // namespace plorx
