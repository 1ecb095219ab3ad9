#pragma once

#include <array>

#include "engine/scene/Node.h"

namespace plorx {

class HeroData;

// The highest level that the protagonist has ever had in each element, as a five-cornered shape
// around the node's place. The device remembers them for each role.
class ElementChart : public Node {
 public:
  ElementChart();

  // Takes in the levels that the cards have now.
  void takeLevels();

 protected:
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override;

 private:
  std::array<int, 5> wuxingHistoryList{};  // from the top, clockwise
};

// The protagonist's card in an element, for the role's sex. The unit table must have it.
Ref<HeroData> protagonistOf(int element);

}  // namespace plorx
