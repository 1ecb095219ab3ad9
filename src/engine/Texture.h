#pragma once

#include <memory>
#include <string>

#include "engine/Ref.h"
#include "engine/Render.h"

namespace plorx {

// A picture. Its size is known without a renderer; it reaches the device when it is first drawn.
class Texture : public Counted {
 public:
  // `size` in points; the bitmap may have more pixels for a sharper look.
  Texture(std::string name, Bitmap bitmap, Size size);

  const std::string& name() const { return m_name; }
  Size size() const { return m_size; }
  const Bitmap& bitmap() const { return m_bitmap; }
  const DeviceTexture* onDevice(Renderer& renderer) const;

 private:
  std::string m_name;
  Bitmap m_bitmap;
  Size m_size;
  mutable std::unique_ptr<DeviceTexture> m_device;
  mutable Renderer* m_renderer = nullptr;
};

}  // namespace plorx
