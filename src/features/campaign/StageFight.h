#pragma once

#include "features/campaign/CampaignStage.h"
#include "ui/Callback.h"

namespace plorx {

// In all of these `screen` is who asks: what is still to come ends with him.

// False when stamina or attempts are short: the player is then offered to buy them, and `bought`
// runs once he has new attempts.
bool readyToEnter(CampaignStage stage, const Owner& screen, std::function<void()> bought);

// The team setup, and from its OK on fightWithScratchTeam().
void startStageFight(CampaignStage stage, const Owner& screen);
// Saves the team, asks whether the stage can be entered, and enters the battle.
void fightWithScratchTeam(CampaignStage stage, const Owner& screen);

}  // namespace plorx
