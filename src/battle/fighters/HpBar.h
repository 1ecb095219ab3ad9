#pragma once

#include "engine/nodes/Sprite.h"

namespace plorx {

class ProgressBar;

// The bar over a fighter. What a hit has taken lingers a moment behind it; an empty bar fades away.
class HpBar : public Sprite {
 public:
  HpBar(bool ownSide, float percent);

  void show(float percent);

 private:
  ProgressBar& addBar(std::string_view picture, float percent);

  ProgressBar *m_trailing, *m_front;
};

}  // namespace plorx
