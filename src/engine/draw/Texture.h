#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/draw/Render.h"

namespace plorx {

// A picture. Its size is known without a renderer; it reaches the device when it is first drawn.
class Texture : public Counted {
 public:
  // Makes the pixels at the scale of the window.
  using Painter = std::function<Bitmap(float pixelsPerPoint)>;

  // `size` in points; the bitmap may have more pixels for a sharper look.
  Texture(std::string name, Bitmap bitmap, Size size);
  // Painted when it is first drawn, and again when the window's scale has changed.
  Texture(std::string name, Size size, Painter painter);

  const std::string& name() const { return m_name; }
  Size size() const { return m_size; }
  Bitmap pixels(float pixelsPerPoint) const;
  // The grey copy is made when it is first asked for.
  const DeviceTexture* onDevice(Renderer& renderer, bool grey = false) const;

 private:
  std::string m_name;
  Bitmap m_bitmap;
  Size m_size;
  Painter m_painter;
  mutable std::unique_ptr<DeviceTexture> m_device, m_greyDevice;
  mutable Weak<Renderer> m_renderer;
  mutable float m_scale = 0;
};

}  // namespace plorx
