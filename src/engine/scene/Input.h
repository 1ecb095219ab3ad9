#pragma once

#include <string>

#include "engine/base/Geometry.h"

namespace plorx {

// What the player does, in world space. Text is what the input method gives while a field has the
// focus.
struct InputEvent {
  enum Kind { TouchBegan, TouchMoved, TouchEnded, TouchCancelled, Back, Text, Erase, Submit };
  Kind kind;
  Vec2 at = {};
  std::string text = {};
};

// Who takes typed text: the field that has the focus.
class TextReceiver {
 public:
  virtual ~TextReceiver() = default;
  virtual void insertText(const std::string& text) = 0;
  virtual void eraseText() = 0;
  virtual void submitText() = 0;
  // Another field has the focus now, or none.
  virtual void focusLost() = 0;
};

// Custom event of the back key, on its release.
inline constexpr const char* kBackKeyEvent = "key_back";

}  // namespace plorx
