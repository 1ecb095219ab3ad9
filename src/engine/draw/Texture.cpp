/*
 * Turns the three things a picture can come from, a finished bitmap, a painter or a sketcher, into
 * one kind of job that yields the pixels.
 */
#include "engine/draw/Texture.h"

namespace plorx {

Texture::Texture(std::string name, Bitmap bitmap, Size size)
    : m_name(std::move(name)), m_bitmap(std::move(bitmap)), m_size(size) {}

Texture::Texture(std::string name, Size size, Painter painter)
    : m_name(std::move(name)), m_size(size), m_painter(std::move(painter)) {}

Texture::Texture(std::string name, Size size, Sketcher sketcher)
    : m_name(std::move(name)), m_size(size), m_sketcher(std::move(sketcher)) {}

Texture::Job Texture::job(float pixelsPerPoint) const {
  if (m_sketcher) return m_sketcher(pixelsPerPoint);
  // The painter runs here, while the job is made. The job only moves the bitmap out, so it is good
  // for one call.
  return [bitmap = m_painter ? m_painter(pixelsPerPoint) : m_bitmap]() mutable {
    return std::move(bitmap);
  };
}

size_t Texture::paintedBytes() const {
  if (!m_sketcher) return 0;
  const auto bytesOf = [](const Copy& copy) {
    return copy.device ? sizeof(Color) * size_t(copy.device->width * copy.device->height) : 0;
  };
  return bytesOf(m_colored) + bytesOf(m_grey);
}

}  // namespace plorx
