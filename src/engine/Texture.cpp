/*
 * Keeps a bitmap and uploads it when first needed, and again only if a different renderer asks.
 */
#include "engine/Texture.h"

namespace plorx {

Texture::Texture(std::string name, Bitmap bitmap, Size size)
    : m_name(std::move(name)), m_bitmap(std::move(bitmap)), m_size(size) {}

const DeviceTexture* Texture::onDevice(Renderer& renderer) const {
  if (m_renderer != &renderer) {
    m_device = renderer.upload(m_bitmap);
    m_renderer = &renderer;
  }
  return m_device.get();
}

}  // namespace plorx
