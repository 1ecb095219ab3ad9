#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Action.h"

namespace plorx {

class Button;
class Node;
class Sprite;
class View;
class Widget;

// Small services that most screens need.

// The lighter binding: the sound on the press, and the call at once on every release.
void bindBtn(Widget& widget, std::function<void()> call, std::string opname = {});

// The selected button of a row: not bright and dead, its "highlight_lbl" shown, moved once.
void highlight(Button& button, std::optional<float> xOffset = {});
void cancelHighlight(Button& button, std::optional<float> xOffset = {});

// With all that is below it, as an icon needs it.
void greyOut(Node& node);

// Fills the direct child of that name, if there is one.
void setLabelText(Node& parent, std::string_view key, const std::string& text,
                  std::optional<Color> color = {}, float strokeSize = 0, Color strokeColor = {});

// Plays the pictures <prefix><number>.png once, both numbers included.
ActionRef getAnimation(std::string_view prefix, int first, int last,
                       std::function<void()> done = {}, double delay = 0.083);
// A new sprite in the middle of `place`, or so far above it, which goes when its motion ends.
Sprite& playOver(const View& place, ActionRef motion, int z, float rise = 0);

// For what is read: it takes as long in a battle, whose clock runs faster than the player reads.
ActionRef inRealTime(ActionRef motion);

// For a widget whose anchor is its lower left corner.
void setMidInScreen(Node& widget, Vec2 offset = {});

// Holds touches back while an effect plays; goes by itself 5 seconds after the first call.
void showMask();
void hideMask();

}  // namespace plorx
