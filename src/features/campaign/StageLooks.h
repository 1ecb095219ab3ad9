#pragma once

#include <string>

#include "features/campaign/Campaign.h"
#include "features/campaign/CampaignStage.h"

namespace plorx {

class View;

// "3-12 落雁滩"
std::string stageTitle(CampaignStage stage);
// "7/10"
std::string attemptsLeft(const LevelData& level);
// Lights so many of "star_1" to "star_3".
void showStars(const View& parent, int stars);

}  // namespace plorx
