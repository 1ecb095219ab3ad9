#pragma once

#include <string>

#include "engine/controls/Text.h"

namespace plorx {

// A veil with a hint and a turning sign over the running scene, while pictures are loaded.
struct LoadingLayer {
  Ref<Node> layer;
  Ref<Text> hint;
};

LoadingLayer showLoadingLayer(const std::string& hint);

}  // namespace plorx
