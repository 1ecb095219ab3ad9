#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/draw/Render.h"
#include "platform/FrameDemand.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace plorx {

// Draws in a window: the whole world, as large as it fits, with bars on the spare sides. Without a
// graphics card it paints only what differs from the frame before: the window keeps its pixels.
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

  // The window may have lost its pixels.
  void forget() { m_shown.clear(); }
  // Whether the desktop wants to show another frame.
  bool isAwaited() const { return m_demand.exists(); }
  Vec2 toPixels(Vec2 world) const;
  Vec2 toWorld(Vec2 pixels) const;

 private:
  // In pixels.
  struct Quad {
    std::shared_ptr<SDL_Texture> texture;
    Blend blend;
    Rect box;  // what can be seen of it
    std::array<Vertex, 4> corners;
    bool column, scaled;
    friend bool operator==(const Quad&, const Quad&) = default;
  };

  void fit();
  void keep(const std::shared_ptr<SDL_Texture>& texture, const Rect& clip, Blend blend);
  std::vector<Rect> changes() const;
  void paintChanges();
  void paint(SDL_Texture* texture, std::span<const Vertex> vertices, const Rect& clip, Blend blend);
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap, const Bitmap& original);

  std::shared_ptr<SDL_Renderer> m_renderer;
  FrameDemand m_demand;
  const bool m_isSoftware;
  float m_scale = 1;
  Vec2 m_corner;                   // of the world's upper left one, in pixels
  std::vector<Vertex> m_vertices;  // in pixels
  std::vector<int> m_indices;
  std::vector<Quad> m_quads, m_shown;  // of this frame and the one before
};

}  // namespace plorx
