#pragma once

#include <string>

#include "engine/Label.h"

namespace plorx {

// Labels that code makes, and places inside a parent. The anchor is set in any case, the position
// only below a parent.
class MyFontTools {
 public:
  static Ref<Label> getTTF(std::string text, Vec2 position, float size = 20,
                           Vec2 anchor = {0.5f, 0.5f});
  static Ref<Label> getStrokeTTF(std::string text, Vec2 position, float size = 20,
                                 Vec2 anchor = {0.5f, 0.5f});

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
