#pragma once

#include "engine/scene/Node.h"

namespace plorx {

// What fills the whole window. The director runs one at a time.
class Scene : public Node {
 public:
  explicit Scene(int tag = kNoTag) {
    setTag(tag);
    setContentSize(kWorldSize);
  }
};

// A part of a scene as large as the world.
class Layer : public Node {
 public:
  Layer() { setContentSize(kWorldSize); }
};

}  // namespace plorx
