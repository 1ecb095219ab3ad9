#pragma once

#include <cstdint>
#include <memory>
#include <memory_resource>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

// Pixels in memory, rows from the top, not premultiplied.
struct Bitmap {
  int width = 0, height = 0;
  std::pmr::vector<Color> pixels;

  Bitmap() = default;
  Bitmap(int w, int h, Color fill = {0, 0, 0, 0})
      : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h), fill) {}
  Color& at(int x, int y) {
    return pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
  }
  Color at(int x, int y) const {
    return pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
  }
};

enum class Blend { Normal, Add };

// Position in world space; u and v from 0 to 1, v from the top.
struct Vertex {
  Vec2 position;
  Color color;
  Vec2 uv;
  friend bool operator==(const Vertex&, const Vertex&) = default;
};

// A picture on the device's side.
class DeviceTexture {
 public:
  explicit DeviceTexture(const Bitmap& bitmap) : width(bitmap.width), height(bitmap.height) {}
  virtual ~DeviceTexture() = default;
  const int width, height;
};

// Draws triangles; the device layer implements it, in a window or into memory.
class Renderer : public Owner {
 public:
  virtual std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) = 0;
  virtual void begin() = 0;
  // Four vertices a quad, in the order lower left, lower right, upper right, upper left. A clip is
  // a rectangle in world space. No texture: plain colours.
  virtual void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                         const std::optional<Rect>& clip, Blend blend) = 0;
  virtual void present() = 0;
  // Pixels of the window for one point of the world: text and skins are made at this scale.
  virtual float pixelsPerPoint() const = 0;
  // The nearest point of the world that is a corner of the window's pixels.
  virtual Vec2 snap(Vec2 world) const = 0;
  // What has been drawn since begin().
  virtual Bitmap screenshot() = 0;
};

struct TextStyle {
  enum class Align { Left, Center, Right };
  std::string font;  // empty: the theme's
  float size = 20;
  float strokeWidth = 0;
  Color color, stroke;
  float wrapWidth = 0;  // 0: one line for each written one
  Align align = Align::Left;
  friend bool operator==(const TextStyle&, const TextStyle&) = default;

  float lineHeight() const { return size * 1.25f; }
  // Pixels of an outline, which stands outside the text's size.
  int border(float pixelsPerPoint) const {
    if (strokeWidth <= 0) return 0;
    return std::max(1, static_cast<int>(std::lround(strokeWidth * pixelsPerPoint)));
  }
};

// Reads packed picture files.
class ImageDecoder {
 public:
  virtual ~ImageDecoder() = default;
  // Nothing when the file is damaged. Called from any thread.
  virtual std::optional<Bitmap> decode(std::string_view file) const = 0;
};

// Measures and paints text.
class FontSource {
 public:
  virtual ~FontSource() = default;
  virtual Size measure(std::string_view text, const TextStyle& style) = 0;
  // What measure() tells, in pixels, with the outline's border on each side.
  virtual Bitmap paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) = 0;
};

}  // namespace plorx
