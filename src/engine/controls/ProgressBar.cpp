/*
 * Draws its background through Widget and then the fill, a picture or else a skin, cut off at the
 * percentage.
 */
#include "engine/controls/ProgressBar.h"

#include "engine/art/Art.h"
#include "engine/draw/Canvas.h"

namespace plorx {

ProgressBar::ProgressBar() : m_fill(Art::get().theme().findSkin("barfill")) {
  setAnchor({0.5f, 0.5f});
}

void ProgressBar::setPercent(float percent) { m_percent = std::clamp(percent, 0.f, 100.f); }

void ProgressBar::setFill(std::string_view skin) {
  m_fill = &Art::get().theme().skin(skin);
  // draw() prefers a picture, so it has to go for the skin to show.
  m_fillPicture = nullptr;
}

bool ProgressBar::setFillPicture(std::string_view picture) {
  Ref<SpriteFrame> frame = Art::get().frames().get(picture);
  if (!frame) return false;
  fitTo(frame->size);
  m_fillPicture = std::move(frame);
  return true;
}

void ProgressBar::draw(Canvas& canvas) {
  Widget::draw(canvas);
  if (m_percent == 0) return;
  const Size size = contentSize();
  // At 25 percent of a width of 200 the clip ends at x = 50; the fill keeps its full size and is
  // cut, not squeezed.
  if (m_percent < 100) canvas.clipItem(Rect{0, 0, size.width * m_percent / 100, size.height});
  if (m_fillPicture) {
    drawFrame(canvas, *m_fillPicture, {0, 0, size.width, size.height});
  } else if (m_fill) {
    Art::get().skins().draw(canvas, *m_fill, size, look());
  }
}

void ProgressBar::copyLooks(const Node& from) {
  Widget::copyLooks(from);
  const auto& bar = static_cast<const ProgressBar&>(from);
  m_fill = bar.m_fill;
  m_fillPicture = bar.m_fillPicture;
  m_percent = bar.m_percent;
}

}  // namespace plorx
