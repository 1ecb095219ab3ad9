#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Ref.h"
#include "engine/draw/Render.h"

namespace plorx {

// A picture. Its size is known without a renderer; an `Easel` brings it to the device.
class Texture : public Counted {
 public:
  // Makes the pixels at the scale of the window.
  using Painter = std::function<Bitmap(float pixelsPerPoint)>;
  // For slow pictures: does on the game's thread what needs it, and leaves the rest as a job that
  // any thread can do. So the job holds nothing but plain values.
  using Job = std::function<Bitmap()>;
  using Sketcher = std::function<Job(float pixelsPerPoint)>;

  // `size` in points; the bitmap may have more pixels for a sharper look.
  Texture(std::string name, Bitmap bitmap, Size size);
  // Painted when it is first drawn, and again when the window's scale has changed.
  Texture(std::string name, Size size, Painter painter);
  // The same, but no frame waits for it.
  Texture(std::string name, Size size, Sketcher sketcher);

  const std::string& name() const { return m_name; }
  Size size() const { return m_size; }
  Job job(float pixelsPerPoint) const;
  Bitmap pixels(float pixelsPerPoint) const { return job(pixelsPerPoint)(); }

  // Memory of the device that slow painting has gone into, and the frame that last asked for it.
  size_t paintedBytes() const;
  uint64_t lastUse() const { return m_lastUse; }

 private:
  friend class Easel;
  struct Copy {
    std::unique_ptr<DeviceTexture> device;
    float scale = 0;  // at which it was last painted, be it in vain
    bool ordered = false;
  };

  std::string m_name;
  Bitmap m_bitmap;
  Size m_size;
  Painter m_painter;
  Sketcher m_sketcher;
  mutable Copy m_colored, m_grey;
  mutable Weak<Renderer> m_renderer;
  mutable uint64_t m_lastUse = 0;
};

}  // namespace plorx
