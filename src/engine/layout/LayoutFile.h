#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/PaintedText.h"
#include "engine/controls/Widget.h"
#include "engine/draw/Render.h"
#include "engine/nodes/Sprite.h"

namespace plorx {

class TimelineData;
struct Skin;
class Theme;

// One element of a layout file. What a file does not say is left out and follows from the theme.
struct LayoutElement {
  // The last four are no nodes: they bring others, or place them.
  enum Kind : uint8_t {
    Node,
    Panel,
    Image,
    Button,
    Text,
    Digits,
    Bar,
    Slider,
    Check,
    Input,
    Scroll,
    List,
    Pages,
    Include,
    Row,
    Column,
    Grid
  };
  // The same point, as shares, of the parent and the node; without one the offset is the node's
  // position.
  struct Place {
    std::optional<Vec2> edge = Vec2{0.5f, 0.5f};
    Vec2 offset;
  };

  Kind kind = Node;
  int line = 0;
  std::string name;
  int tag = -1, z = 0;
  Place at;
  std::optional<Size> size;
  std::optional<Vec2> anchor;
  Vec2 scale{1, 1};
  float rotation = 0;
  int opacity = 255;
  bool hidden = false, clip = false, off = false;
  std::optional<Widget::Touches> touches;
  bool block = false, dim = false;  // of the root

  const Skin* skin = nullptr;
  std::string src;  // a picture; the layout of an include
  Caps caps;

  std::string text, textName;  // as written, or the name of a text
  std::optional<TextStyle> style;
  std::optional<Vec2> align;
  mutable PaintedText measured;  // how the words came out last

  Vec2 gap;         // between what a row, column, grid or list holds
  int columns = 1;  // of a grid
  float value = 0;  // of a bar, slider or check box; the longest text of an input
  bool masked = false, across = false;
  bool enter = false;  // a button that the return key presses

  std::vector<LayoutElement> children;
};

// A layout file, read and checked once; nodes are built from it any number of times.
struct LayoutFile {
  // Throws ScriptError with file and line for what is wrong or unknown.
  LayoutFile(std::string_view xml, std::string name, const Theme& theme);

  [[noreturn]] void fail(const LayoutElement& element, const std::string& what) const;

  std::string name;
  LayoutElement root;
  std::shared_ptr<const TimelineData> timeline;  // null when nothing moves
};

}  // namespace plorx
