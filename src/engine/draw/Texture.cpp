#include "engine/draw/Texture.h"

namespace plorx {

Texture::Texture(std::string name, Bitmap bitmap, Size size)
    : m_name(std::move(name)), m_bitmap(std::move(bitmap)), m_size(size) {}

Texture::Texture(std::string name, Size size, Painter painter)
    : m_name(std::move(name)), m_size(size), m_painter(std::move(painter)) {}

Bitmap Texture::pixels(float pixelsPerPoint) const {
  return m_painter ? m_painter(pixelsPerPoint) : m_bitmap;
}

const DeviceTexture* Texture::onDevice(Renderer& renderer, bool grey) const {
  const float scale = renderer.pixelsPerPoint();
  if (m_renderer.get() != &renderer || (m_painter && m_scale != scale)) {
    m_device = nullptr;
    m_greyDevice = nullptr;
    m_renderer = &renderer;
    m_scale = scale;
  }
  if (grey && !m_greyDevice) {
    Bitmap bitmap = pixels(scale);
    for (Color& pixel : bitmap.pixels) pixel = pixel.grey();
    m_greyDevice = renderer.upload(bitmap);
  }
  if (!grey && !m_device) m_device = renderer.upload(m_painter ? m_painter(scale) : m_bitmap);
  return (grey ? m_greyDevice : m_device).get();
}

}  // namespace plorx
