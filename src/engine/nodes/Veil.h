#pragma once

#include "engine/scene/Node.h"

namespace plorx {

// Darkens the whole picture below it, wherever it stands.
class Veil : public Node {
 protected:
  Ref<Node> newOfSameKind() const override { return make<Veil>(); }
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override;
};

}  // namespace plorx
