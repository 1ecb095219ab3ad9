#pragma once

#include <string>

#include "engine/controls/Button.h"
#include "engine/controls/Text.h"

namespace plorx {

// The screen of the version check and of the preloading: a hint, a turning sign and a button that
// is hidden at first. It becomes the running scene.
struct WaitingScene {
  Ref<Text> hint;
  Ref<Button> ok;
};

WaitingScene showWaitingScene(const std::string& hint);

}  // namespace plorx
