#pragma once

#include "engine/draw/Render.h"

namespace plorx {

// Draws into memory, without a display: for screenshots of tools and tests.
class SoftRenderer : public Renderer {
 public:
  explicit SoftRenderer(float pixelsPerPoint = 1);

  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override;
  void begin() override;
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>& clip, Blend blend) override;
  void present() override {}
  float pixelsPerPoint() const override { return m_scale; }
  Vec2 snap(Vec2 world) const override;
  Bitmap screenshot() override;

 private:
  Vec2 toPixels(Vec2 world) const {
    return {world.x * m_scale, (kWorldSize.height - world.y) * m_scale};
  }

  float m_scale;
  Bitmap m_target;
};

}  // namespace plorx
