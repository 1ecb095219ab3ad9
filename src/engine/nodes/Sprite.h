#pragma once

#include <string_view>

#include "engine/draw/SpriteFrame.h"
#include "engine/scene/Node.h"

namespace plorx {

// The borders of a picture that keep their size while its middle is stretched.
struct Caps {
  float left = 0, right = 0, top = 0, bottom = 0;
  friend bool operator==(const Caps&, const Caps&) = default;
};

// Shows a picture. Its size is the picture's until another one is set.
class Sprite : public Node {
 public:
  Sprite() { setAnchor({0.5f, 0.5f}); }
  // A picture file or a sheet's frame; null when there is none and the theme draws none.
  static Ref<Sprite> create(std::string_view picture);

  // Takes the picture's size. False, and nothing changes, when there is no such picture.
  [[nodiscard]] bool setPicture(std::string_view picture);
  // Shows nothing when there is no such picture.
  void showPicture(std::string_view picture);
  void setFrame(Ref<SpriteFrame> frame, bool resize = true);
  const Ref<SpriteFrame>& frame() const { return m_frame; }
  void setCaps(Caps caps) { m_caps = caps; }
  void setBlend(Blend blend) { m_blend = blend; }

 protected:
  void draw(Canvas& canvas) override;
  bool hasPicture() const override { return m_frame.get() != nullptr; }
  Ref<Node> newOfSameKind() const override { return make<Sprite>(); }
  void copyLooks(const Node& from) override;

 private:
  Ref<SpriteFrame> m_frame;
  Caps m_caps;
  Blend m_blend = Blend::Normal;
};

// Draws a frame into a rectangle, its borders unstretched.
void drawFrame(Canvas& canvas, const SpriteFrame& frame, const Rect& dest, const Caps& caps = {},
               Color color = {});

}  // namespace plorx
