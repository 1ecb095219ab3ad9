/*
 * Gathers the paths of the loose pictures into one sorted array while compiling. It expands the
 * lists of the six included headers again, this time into array elements instead of constants, so
 * an F entry added to one of them turns up here by itself.
 */
#pragma once

#include <algorithm>
#include <array>
#include <string_view>

#include "names/originalRes.h"
#include "names/originalRes_background.h"
#include "names/originalRes_background_UI.h"
#include "names/originalRes_cardresources.h"
#include "names/originalRes_exploreIcon.h"
#include "names/originalRes_levelIcon.h"

namespace plorx::res {

// Every loose picture, relative to the layout folder, by folder and file name.
inline constexpr auto scatterPicConfig = [] {
// These paths start at originalRes/, unlike some constants: ty_loading2 itself begins with
// "layout/".
#define RES_LOOSE(name) "originalRes/" #name ".png",
#define RES_LOOSE_BACKGROUND(name) "originalRes/background/" #name ".png",
#define RES_LOOSE_BACKGROUND_UI(name) "originalRes/background_UI/" #name ".png",
#define RES_LOOSE_CARD(name) "originalRes/cardresources/" #name ".png",
#define RES_LOOSE_LEVEL(name) "originalRes/levelIcon/" #name ".png",
// Exploration icons already carry their whole path, so the value is used as it is.
#define RES_LOOSE_VALUE(name, value) value,
// Drops an entry: the V names of the screen backgrounds are bare frame names, not loose files.
#define RES_NOT_LOOSE(name, value)
  auto pictures = std::to_array<std::string_view>({
      "originalRes/background/ty_xingkonbeijing.png",
      RES_ORIGINAL_RES(RES_LOOSE, RES_NOT_LOOSE)
      RES_ORIGINAL_RES_BACKGROUND(RES_LOOSE_BACKGROUND, RES_NOT_LOOSE)
      RES_ORIGINAL_RES_BACKGROUND_UI(RES_LOOSE_BACKGROUND_UI, RES_NOT_LOOSE)
      RES_ORIGINAL_RES_CARDRESOURCES(RES_LOOSE_CARD, RES_NOT_LOOSE)
      RES_ORIGINAL_RES_EXPLORE_ICON(RES_LOOSE, RES_LOOSE_VALUE)
      RES_ORIGINAL_RES_LEVEL_ICON(RES_LOOSE_LEVEL, RES_NOT_LOOSE)
  });
#undef RES_LOOSE
#undef RES_LOOSE_BACKGROUND
#undef RES_LOOSE_BACKGROUND_UI
#undef RES_LOOSE_CARD
#undef RES_LOOSE_LEVEL
#undef RES_LOOSE_VALUE
#undef RES_NOT_LOOSE
  // Sorted by character, so "background/" comes before "background_UI/", as '/' is less than '_'.
  std::ranges::sort(pictures);
  return pictures;
}();

}  // namespace plorx::res
