#pragma once

#include "engine/scene/Node.h"
#include "records/HeroData.h"

namespace plorx {

// A card's figure that stands at the node's position, faces right and idles. It appears in a puff
// of light as soon as it is on stage.
class StandingFigure : public Node {
 public:
  static constexpr double kEffectSeconds = 0.35;

  explicit StandingFigure(Ref<HeroData> card);

  const Ref<HeroData>& card() const { return m_card; }
  void stepTo(Vec2 place);
  // Goes as it came, and then leaves its parent.
  void leave();

 private:
  void puff();

  Ref<HeroData> m_card;
  Ref<Node> m_body;
};

}  // namespace plorx
