#pragma once

#include <string>

#include "ui/Callback.h"

namespace plorx {

class QKMessage;

// The ways back from the campaign's battles.
void addCampaignRoutes(QKMessage& connection);
// MODULE_QXZL_PT, MODULE_QXZL_XZ and the ids of all stages: kind x 10000 + stage.
void addCampaign();

// What the campaign's scene shows: `openModule(MODULE_QXZL_XZ, {.varg1 = TYPE_LEVEL_PIXIU})`.
inline constexpr int TYPE_LEVEL_SELECT = 1;   // the map of the current plot type
inline constexpr int TYPE_LEVEL_DETAIL = 2;   // the same, with the detail of `curlevelId` open
inline constexpr int TYPE_LEVEL_PIXIU = 3;    // the money stages on offer
inline constexpr int TYPE_LEVEL_BOX = 4;      // the chest stages
inline constexpr int TYPE_LEVEL_FAIRYAU = 5;  // the hub of the guild's dungeon

// Custom event: the sweep screen has closed, and the bag may hold more.
inline constexpr const char* kSweepClosedEvent = "LevelCleanLayerClose";

// Through the loading scene to the map of the story, at its furthest open stage.
void enterCampaign();
// Has the land of that map painted ahead.
void paintCampaign();

// The path of a picture that the stage table names.
std::string stagePicture(const std::string& file);

// Announces the prize stage that the last stage answer has found; false when there is none. For a
// player who goes there at once, the plot type becomes plot_money or plot_box and `onGo` runs.
bool openPrizeLevel(Callback<> onGo);

}  // namespace plorx
