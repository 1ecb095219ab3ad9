#pragma once

#include <functional>

#include "engine/scene/Scene.h"

namespace plorx {

// Reminds a player without an account, before he enters the game, that he can bind one.
class WarmNotice : public Layer {
 public:
  WarmNotice(std::function<void()> enter, std::function<void()> bind);
};

}  // namespace plorx
