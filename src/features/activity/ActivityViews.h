#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "tables/Row.h"
#include "ui/Callback.h"
#include "ui/View.h"
#include "widgets/Rewards.h"

namespace plorx {

// What the screens of the activities share.

inline constexpr float kRewardScale = 0.85f;

Awards awardsFrom(const std::vector<ItemCount>& items);
// Without those whose count is 0.
Awards countedAwards(const std::vector<ItemCount>& items);
// Into the places "node_place_1" and so on of a row; a drag on them moves the list.
void showRowRewards(const View& row, const Awards& items);
// The same with a glow; the places that are used stand in the middle of all.
void showGlowingRewards(const View& parent, const RewardSlots& slots, const Awards& items);

// The time block below `title`, or in its place the note that the event is not open, where the
// layout has one. A time of 0 shows nothing.
void showEventTime(const View& title, int64_t start, int64_t end, bool isOpen);

// Sets each of them right behind the one before it.
void lineUp(const std::vector<View>& pieces);

// Buttons of which one is chosen, counted from 1. A tap only tells; showChoice() shows it.
void bindChoice(const std::vector<View>& buttons, std::string opname, Callback<int> tapped);
void showChoice(const std::vector<View>& buttons, int chosen);
// In its plain and in its chosen look.
void setChoiceText(const View& button, const std::string& text);

void openTopUp();

}  // namespace plorx
