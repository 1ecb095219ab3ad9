#pragma once

#include <functional>
#include <string>

#include "engine/base/Geometry.h"

namespace plorx {

// What keys do in a text field.
enum class EditKey {
  Left,
  Right,
  Up,
  Down,
  LineStart,
  LineEnd,
  TextStart,
  TextEnd,
  All,
  EraseBack,
  EraseNext,
  NextField  // with the selecting key the one before
};

// What the player does, in world space. Text is what the input method gives, or what he pastes,
// while a field has the focus; before it gives any, some tell what is being composed.
struct InputEvent {
  enum Kind {
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCancelled,
    Wheel,
    Back,
    Text,
    Compose,
    Edit,
    Copy,
    Cut,
    Submit
  };
  Kind kind;
  Vec2 at = {};
  std::string text = {};
  Vec2 by = {};  // of the wheel: how far a finger would have dragged
  EditKey key = {};
  bool selects = false;  // the key moves only the selection's end
  std::function<void(const std::string&)> copied = {};
};

// Who takes typed text: the field that has the focus.
class TextReceiver {
 public:
  virtual ~TextReceiver() = default;
  virtual void insertText(const std::string& text) = 0;
  // To be shown, but no part of the text yet.
  virtual void compose(const std::string& text) = 0;
  virtual void edit(EditKey key, bool selects) = 0;
  virtual std::string selectedText() const = 0;
  // Where the next letter comes, in world space: the input method shows its choices below it.
  virtual Rect typingPlace() const = 0;
  virtual void submitText() = 0;
  // Another field has the focus now, or none.
  virtual void focusLost() = 0;
};

// Custom event of the back key, on its release.
inline constexpr const char* kBackKeyEvent = "key_back";

}  // namespace plorx
