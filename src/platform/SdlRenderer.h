#pragma once

#include <memory>

#include "engine/draw/Render.h"
#include "engine/draw/WorldPlace.h"

struct SDL_Renderer;

namespace plorx {

class FrameDemand;

// Draws in a window with the help of a graphics card: the whole world, as large as it fits, with
// bars on the spare sides.
class SdlRenderer : public Renderer {
 public:
  // Pictures may outlive it; their pixels on the device do not.
  explicit SdlRenderer(std::shared_ptr<SDL_Renderer> renderer, FrameDemand* demand = nullptr);

  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override;
  void begin() override;
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>& clip, Blend blend) override;
  void present() override;
  float pixelsPerPoint() const override { return m_place.pixelsPerPoint(); }
  Vec2 snap(Vec2 world) const override { return m_place.snap(world); }
  Bitmap screenshot() override;

 private:
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap, const Bitmap& original);

  std::shared_ptr<SDL_Renderer> m_renderer;
  FrameDemand* const m_demand;
  WorldPlace m_place;
  std::vector<Vertex> m_vertices;  // in pixels
  std::vector<int> m_indices;
};

}  // namespace plorx
