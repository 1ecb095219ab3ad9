/*
 * Shows a SpriteFrame stretched to the node's content size. Pictures are looked up by name among
 * the art's frames and go through setFrame, which also takes over the frame's size unless told not
 * to. draw hands the frame to drawFrame, which cuts it into one piece or up to nine and gives each
 * to drawPart. draw counts on hasPicture, which is false without a frame.
 */
#include "engine/nodes/Sprite.h"

#include "engine/art/Art.h"
#include "engine/draw/Canvas.h"

namespace plorx {

Ref<Sprite> Sprite::create(std::string_view picture) {
  auto sprite = make<Sprite>();
  return sprite->setPicture(picture) ? sprite : nullptr;
}

bool Sprite::setPicture(std::string_view picture) {
  Ref<SpriteFrame> frame = Art::get().frames().get(picture);
  if (!frame) return false;
  setFrame(std::move(frame));
  return true;
}

void Sprite::showPicture(std::string_view picture) {
  if (picture.empty() || !setPicture(picture)) setFrame(nullptr);
}

void Sprite::setFrame(Ref<SpriteFrame> frame, bool resize) {
  m_frame = std::move(frame);
  if (m_frame && resize) setContentSize(m_frame->size);
}

void Sprite::copyLooks(const Node& from) {
  Node::copyLooks(from);
  // `from` must be a Sprite, as the cast does not check it.
  const auto& sprite = static_cast<const Sprite&>(from);
  m_frame = sprite.m_frame;
  m_caps = sprite.m_caps;
  m_blend = sprite.m_blend;
}

void Sprite::draw(Canvas& canvas) {
  canvas.setBlend(m_blend);
  drawFrame(canvas, *m_frame, {0, 0, contentSize().width, contentSize().height}, m_caps);
}

namespace {

// `from` is a part of the upright picture, from its upper left corner.
void drawPart(Canvas& canvas, const SpriteFrame& frame, const Rect& to, const Rect& from,
              Color color) {
  const Rect& part = frame.part;
  if (frame.turned) {
    // The sheet holds the picture a quarter turn clockwise, so its top lies on the right. For a
    // part 10 wide and 20 high at {100, 50}, the top 5 rows are read from {115, 50}, 5 wide and 10
    // high.
    canvas.drawTurned(
        *frame.texture, to,
        {part.x + part.height - from.maxY(), part.y + from.x, from.height, from.width}, color);
  } else {
    canvas.drawTexture(*frame.texture, to,
                       Rect{part.x + from.x, part.y + from.y, from.width, from.height}, color);
  }
}

}  // namespace

void drawFrame(Canvas& canvas, const SpriteFrame& frame, const Rect& dest, const Caps& caps,
               Color color) {
  const Size part{frame.part.width, frame.part.height};
  if (caps == Caps{}) {
    const float kx = dest.width / frame.size.width, ky = dest.height / frame.size.height;
    const Size size{part.width * kx, part.height * ky};
    // The offset leads from the middle of the full picture to the middle of its part, so it is
    // stretched along with it.
    const Vec2 middle = dest.center() + Vec2{frame.offset.x * kx, frame.offset.y * ky};
    drawPart(canvas, frame,
             {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height},
             {0, 0, part.width, part.height}, color);
    return;
  }
  // Caps that do not fit are squeezed: 20 + 20 into a width of 30 gives 0.75, so both become 15
  // and the middle column, now 0 wide, is skipped below.
  const float shrinkX = std::min(1.f, dest.width / std::max(1.f, caps.left + caps.right));
  const float shrinkY = std::min(1.f, dest.height / std::max(1.f, caps.top + caps.bottom));
  // Edges from the left and from the top, in the picture and on the screen.
  const float fromX[] = {0, caps.left, part.width - caps.right, part.width};
  const float fromY[] = {0, caps.top, part.height - caps.bottom, part.height};
  const float toX[] = {dest.x, dest.x + caps.left * shrinkX, dest.maxX() - caps.right * shrinkX,
                       dest.maxX()};
  // From the top down, since y grows upwards on the screen but downwards in the picture.
  const float toY[] = {dest.maxY(), dest.maxY() - caps.top * shrinkY,
                       dest.y + caps.bottom * shrinkY, dest.y};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const Rect to{toX[column], toY[row + 1], toX[column + 1] - toX[column],
                    toY[row] - toY[row + 1]};
      const Rect from{fromX[column], fromY[row], fromX[column + 1] - fromX[column],
                      fromY[row + 1] - fromY[row]};
      if (to.width > 0 && to.height > 0) drawPart(canvas, frame, to, from, color);
    }
  }
}

}  // namespace plorx
