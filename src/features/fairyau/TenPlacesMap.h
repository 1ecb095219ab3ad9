#pragma once

#include "ui/View.h"

namespace plorx {

// The land on which both the dungeon's chapters and the territory's castles lie: the included
// layout "1fairyauCopy/shidi". A place has its picture as "Button_1" and its name as "Text_1_2_0"
// on "Image_18_0"; a screen gives it marks of its own with addLayout().
struct TenPlacesMap {
  static constexpr int kPlaces = 10;

  View ui;

  // Ids count from 1.
  View place(int id) const;
  // Gives each place the picture and the name of the chapter of its id.
  void showPlaces() const;
};

}  // namespace plorx
