/*
 * Shows a frame from the art cache, either stretched whole or cut in nine so that its borders keep
 * their width. The frame sets the sprite's size unless told not to, and drawing fills whatever
 * size the sprite has then.
 */
#include "engine/Sprite.h"

#include "engine/Art.h"
#include "engine/Canvas.h"

namespace plorx {

Ref<Sprite> Sprite::create(std::string_view picture) {
  auto sprite = make<Sprite>();
  return sprite->setPicture(picture) ? sprite : nullptr;
}

bool Sprite::setPicture(std::string_view picture) {
  Ref<SpriteFrame> frame = Art::get().frames().get(picture);
  // An unknown picture leaves the old frame and size in place.
  if (!frame) return false;
  setFrame(std::move(frame));
  return true;
}

// Without a frame the size stays as it was.
void Sprite::setFrame(Ref<SpriteFrame> frame, bool resize) {
  m_frame = std::move(frame);
  if (m_frame && resize) setContentSize(m_frame->size);
}

void Sprite::copyLooks(const Node& from) {
  Node::copyLooks(from);
  // Needs a `Sprite` as its source; the cast doesn't check.
  const auto& sprite = static_cast<const Sprite&>(from);
  m_frame = sprite.m_frame;
  m_caps = sprite.m_caps;
  m_blend = sprite.m_blend;
}

void Sprite::draw(Canvas& canvas) {
  canvas.setBlend(m_blend);
  drawFrame(canvas, *m_frame, {0, 0, contentSize().width, contentSize().height}, m_caps);
}

void drawFrame(Canvas& canvas, const SpriteFrame& frame, const Rect& dest, const Caps& caps) {
  if (caps == Caps{}) {
    // The part may be smaller than the frame's full size. With a frame 100 wide, a part 60 wide
    // and a target of 200, the part is drawn 120 wide and its offset doubles too.
    const float kx = dest.width / frame.size.width, ky = dest.height / frame.size.height;
    const Size part{frame.part.width * kx, frame.part.height * ky};
    const Vec2 middle = dest.center() + Vec2{frame.offset.x * kx, frame.offset.y * ky};
    canvas.drawTexture(
        *frame.texture,
        {middle.x - part.width / 2, middle.y - part.height / 2, part.width, part.height},
        frame.part);
    return;
  }
  const Rect& part = frame.part;
  // Borders that don't fit shrink together: 30 and 30 in a width of 40 become 20 each. The floor
  // of 1 avoids dividing by zero.
  const float shrinkX = std::min(1.f, dest.width / std::max(1.f, caps.left + caps.right));
  const float shrinkY = std::min(1.f, dest.height / std::max(1.f, caps.top + caps.bottom));
  // Edges from the left and from the top, in the picture and on the screen.
  const float fromX[] = {part.x, part.x + caps.left, part.maxX() - caps.right, part.maxX()};
  const float fromY[] = {part.y, part.y + caps.top, part.maxY() - caps.bottom, part.maxY()};
  const float toX[] = {dest.x, dest.x + caps.left * shrinkX, dest.maxX() - caps.right * shrinkX,
                       dest.maxX()};
  // Falls from top to bottom, as y grows upwards on the screen but downwards in the picture.
  const float toY[] = {dest.maxY(), dest.maxY() - caps.top * shrinkY,
                       dest.y + caps.bottom * shrinkY, dest.y};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect to{toX[column], toY[row + 1], toX[column + 1] - toX[column],
                    toY[row] - toY[row + 1]};
      const Rect from{fromX[column], fromY[row], fromX[column + 1] - fromX[column],
                      fromY[row + 1] - fromY[row]};
      // A border of 0 leaves its row or column empty, and so does a target with no room for the
      // middle.
      if (to.width > 0 && to.height > 0) canvas.drawTexture(*frame.texture, to, from);
    }
  }
}

}  // namespace plorx
