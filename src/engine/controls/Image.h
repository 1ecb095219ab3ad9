#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// Shows a picture or a skin.
class Image : public Widget {
 public:
  Image() { setAnchor({0.5f, 0.5f}); }

 protected:
  Ref<Node> newOfSameKind() const override { return make<Image>(); }
};

}  // namespace plorx
