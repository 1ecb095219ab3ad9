#pragma once

namespace plorx::drive {

class Play;
class Words;

// "STAGE [careless|careful]": plays the story up to that stage by taps alone, with nothing but what
// the game gives. It follows the tutorial, grows its team, sweeps when it cannot get on, and sleeps
// for stamina.
void playCampaign(Play& play, Words& words);

}  // namespace plorx::drive
