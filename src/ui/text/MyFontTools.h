#pragma once

#include <string>
#include <string_view>

#include "engine/nodes/Label.h"

namespace plorx {

class BitmapLabel;
class Text;

// Where a label stands that hangs on another one.
enum LinkUp { LinkUp_Left = 1, LinkUp_Rigth, LinkUp_Bottom, LinkUp_Up };

// Points of a size that is written for print.
constexpr float FONT_SIZE_CONVERT(float size) { return 300.f / 72 * size; }

// Labels that code makes, and places inside a parent. The anchor is set in any case, the position
// only below a parent.
class MyFontTools {
 public:
  static Ref<Label> getTTF(std::string text, Vec2 position, float size = 20,
                           Vec2 anchor = {0.5f, 0.5f});
  // In spite of its name plain, and centred on its position.
  static Ref<Label> getStrokeTTF(std::string text, Vec2 position, float size = 20) {
    return getTTF(std::move(text), position, size);
  }

  // Wraps in its box and begins at the top; `align` is the share of free room on the left.
  static Ref<Text> getTTFForDimensions(std::string text, Vec2 position, Size box, float align,
                                       float size = 20, Vec2 anchor = {0.5f, 0.5f});
  static Ref<BitmapLabel> getBM(std::string_view text, std::string_view fontFile, Vec2 position,
                                Vec2 anchor = {0.5f, 0.5f});
  // Adds a label of the same font, size and anchor to another one. Only the right side has a place
  // of its own; on the others it stands at the lower left corner.
  static Ref<Label> getTTFForLinkUpParent(Label& parent, std::string text, LinkUp side,
                                          Vec2 offset = {});

  static void setNodeToCenter(Node& node) { place(node, {0.5f, 0.5f}, {}); }
  static void setNodeToLeft(Node& node) { place(node, {0, 0.5f}, {5, 0}); }
  static void setNodeToRight(Node& node) { place(node, {1, 0.5f}, {}); }
  static void setNodeToTop(Node& node) { place(node, {0.5f, 1}, {}); }
  static void setNodeToBottom(Node& node) { place(node, {0.5f, 0}, {}); }

 private:
  static void place(Node& node, Vec2 edge, Vec2 offset);
};

// What the player typed, in bytes.
class InputTextHelper {
 public:
  static bool isEmpty(std::string_view text) { return text.empty(); }
  static bool isHasSpecialChar(std::string_view text) {
    return text.find_first_of(" \n") != text.npos;
  }
  static bool isEnoughWord(std::string_view text) { return text.size() >= 6 && text.size() <= 21; }
};

}  // namespace plorx
