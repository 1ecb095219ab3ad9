#pragma once

#include "widgets/Screen.h"

namespace plorx {

inline constexpr int kFirstEmblem = 1;

// The first emblem stands in for an unknown one.
void showEmblem(const View& image, int emblem);

// The emblems that the guild's level allows. A tap on one tells it and closes.
class SelectHeadIconLayer : public Screen {
 public:
  explicit SelectHeadIconLayer(Callback<int> picked);
};

}  // namespace plorx
