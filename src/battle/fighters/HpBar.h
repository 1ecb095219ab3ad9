#pragma once

#include "engine/nodes/Sprite.h"

namespace plorx {

class ProgressBar;

// The bar over a fighter. What a hit has taken lingers a moment behind it; an empty bar fades away.
class HpBar : public Sprite {
 public:
  HpBar(bool ownSide, float percent);

  void show(float percent);
  // In a row above its middle, in place of earlier ones.
  void setCaptions(const std::vector<Ref<Node>>& captions);

 private:
  ProgressBar& addBar(std::string_view picture, float percent);

  ProgressBar *m_trailing, *m_front;
  Ref<Node> m_captions;
};

}  // namespace plorx
