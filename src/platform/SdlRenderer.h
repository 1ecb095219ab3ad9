#pragma once

#include <memory>

#include "engine/draw/Render.h"
#include "platform/FrameDemand.h"

struct SDL_Renderer;

namespace plorx {

// Draws in a window: the whole world, as large as it fits, with bars on the spare sides.
class SdlRenderer : public Renderer {
 public:
  // Pictures may outlive it; their pixels on the device do not.
  explicit SdlRenderer(std::shared_ptr<SDL_Renderer> renderer);

  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override;
  void begin() override;
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>& clip, Blend blend) override;
  void present() override;
  float pixelsPerPoint() const override { return m_scale; }
  Vec2 snap(Vec2 world) const override;
  Bitmap screenshot() override;

  // Whether the desktop wants to show another frame.
  bool isAwaited() const { return m_demand.exists(); }
  Vec2 toPixels(Vec2 world) const;
  Vec2 toWorld(Vec2 pixels) const;

 private:
  void fit();
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap, const Bitmap& original);

  std::shared_ptr<SDL_Renderer> m_renderer;
  FrameDemand m_demand;
  float m_scale = 1;
  Vec2 m_corner;                   // of the world's upper left one, in pixels
  std::vector<Vertex> m_vertices;  // in pixels
  std::vector<int> m_indices;
};

}  // namespace plorx
