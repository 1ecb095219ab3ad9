#pragma once

#include "engine/scene/Scene.h"

namespace plorx {

// The note on a currency of the resource bar: how much there is and what it is for, or where it
// comes from.
class DetailInfoLayer : public Layer {
 public:
  enum View { USE_VIEW, GET_VIEW };

  static Ref<DetailInfoLayer> create(int currency, View view);
  // Where the middle of the frame's upper edge stands.
  void setDetailFramePosition(Vec2 position) { m_frame->setPosition(position); }

 private:
  void fillUses(int currency);
  void fillSources(int currency);
  void setLine(const char* name, const std::string& text);

  Ref<Node> m_frame;
};

}  // namespace plorx
