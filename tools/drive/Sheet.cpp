/*
 * Shrinks each picture to two thirds and lays it under its caption on a page of two columns. add()
 * saves the full page when the next picture needs a new one, so the last page reaches the disk
 * only by a call of save() at the end.
 */
#include "drive/Sheet.h"

#include <fmt/format.h>

#include "engine/draw/Pixels.h"
#include "platform/SdlImages.h"

namespace plorx::drive {
namespace {

constexpr int kColumns = 2, kOnPage = 6;
constexpr int kGap = 6, kCaption = 22;
constexpr Color kGround = Color::rgb(0x202020);

// Two thirds of the size: of three pixels in a row, each outer one is mixed with the middle one.
Color shrunk(const Bitmap& picture, int x, int y) {
  // Two target pixels share three source pixels: x 0 and 1 both have middle 1, with outer 0 and 2;
  // x 2 has middle 4 and outer 3.
  const int middleX = x / 2 * 3 + 1, middleY = y / 2 * 3 + 1;
  const int outerX = middleX + (x % 2 ? 1 : -1), outerY = middleY + (y % 2 ? 1 : -1);
  const auto row = [&](int at) {
    return mix(picture.at(outerX, at), picture.at(middleX, at), 1.f / 3);
  };
  return mix(row(outerY), row(middleY), 1.f / 3);
}

}  // namespace

void Sheet::add(const Bitmap& picture, const std::string& name, FontSource& fonts) {
  // Dividing first keeps whole groups of three: a width of 640 gives 426, and the last pixel is
  // left out.
  const int width = picture.width / 3 * 2, height = picture.height / 3 * 2;
  const int place = m_pictures % kOnPage;
  if (place == 0) {
    save();
    m_page = Bitmap(kColumns * (width + kGap) - kGap, 0);
  }
  ++m_pictures;
  const int left = place % kColumns * (width + kGap), top = place / kColumns * (height + kCaption);
  // The page keeps its width and grows downwards, so resizing leaves the finished rows where they
  // are. Its width comes from its first picture, and the others must have the same size.
  m_page.height = top + kCaption + height;
  m_page.pixels.resize(static_cast<size_t>(m_page.width * m_page.height), kGround);

  const Bitmap caption = fonts.paint(name, {.size = 16}, 1);
  for (int y = 0; y < std::min(caption.height, kCaption); ++y) {
    for (int x = 0; x < std::min(caption.width, width); ++x) {
      over(m_page.at(left + x, top + y), caption.at(x, y));
    }
  }
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) m_page.at(left + x, top + kCaption + y) = shrunk(picture, x, y);
  }
}

void Sheet::save() {
  if (m_pictures == 0) return;
  // Six pictures give page 1, the seventh page 2. add() saves before it counts the new picture, so
  // the number is still that of the full page.
  SdlImages::savePng(m_page,
                     fmt::format("{}/sheet-{}.png", m_folder, (m_pictures - 1) / kOnPage + 1));
}

}  // namespace plorx::drive
