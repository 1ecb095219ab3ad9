#pragma once

#include <functional>
#include <string>

#include "engine/base/Ref.h"

namespace plorx {

class Button;
class Panel;
class Text;

// What a bound control does on a click. It belongs to the control; `cb_click` may be set at any
// time and runs in the frame after the click.
template <class W>
struct Bound {
  std::string qk_opname;  // for the operation log; empty: not bound yet
  Weak<const Counted> qk_listener;
  std::function<void(W&)> cb_click;
};

struct BoundButton : Bound<Button> {
  std::string qk_clickEffect;
  bool qk_effect_enable = true;

  void setClickEffect(std::string_view sound) {
    qk_clickEffect = sound;
    qk_effect_enable = true;
  }
};

// Any node with a size.
struct ImageTouch : Bound<class Node> {
  bool qk_enable = true;
  // Both run at once. An "ended" takes the place of the click, and also follows a cancelled press.
  std::function<void(Node&)> onBegan, onEnded;
};

}  // namespace plorx
