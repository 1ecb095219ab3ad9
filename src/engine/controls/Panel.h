#pragma once

#include "engine/controls/Widget.h"

namespace plorx {

// Holds other nodes, and can keep them inside its edges.
class Panel : public Widget {
 protected:
  Ref<Node> newOfSameKind() const override { return make<Panel>(); }
};

}  // namespace plorx
