#pragma once

#include "player/TreasureRules.h"
#include "ui/View.h"

namespace plorx {

// What the treasure house tells of the chosen treasure. Each fills one layout of "1magickeyHouse".

// "shuXing": the three attributes, also in the result dialogs.
void showAttributes(const View& block, const OwnTreasure& treasure, int levelsAhead = 0);
// "jiBenZiLiao1": its description, or what a combination needs, and its skills.
void showBasicInfo(const View& pane, const OwnTreasure& treasure);
// "shengJi1"
void showUpgradeInfo(const View& pane, const OwnTreasure& treasure);
// "chengzhang1"
void showGrowUpInfo(const View& pane, const OwnTreasure& treasure);
// "tuPoXiaoHao"
void showTuPoInfo(const View& pane, const OwnTreasure& treasure);

}  // namespace plorx
