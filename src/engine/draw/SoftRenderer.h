#pragma once

#include <vector>

#include "engine/draw/Changes.h"
#include "engine/draw/WorldPlace.h"

namespace plorx {

// Draws into memory, without a graphics card. A frame costs only what differs from the last one,
// and looks to the pixel as if all of it had been painted anew.
class SoftRenderer : public Renderer {
 public:
  explicit SoftRenderer(float pixelsPerPoint = 1);
  SoftRenderer(int width, int height);

  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override;
  void begin() override;
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>& clip, Blend blend) override;
  // Nothing is painted before somebody wants to see it.
  void present() override {}
  float pixelsPerPoint() const override { return m_place.pixelsPerPoint(); }
  Vec2 snap(Vec2 world) const override { return m_place.snap(world); }
  Bitmap screenshot() override;

 protected:
  // Begins with a black picture, unless it has this size.
  void resize(int width, int height);
  // The last frame; tells where it differs from the one that was last asked for.
  const Bitmap& paint(std::vector<PixelBox>& changed);

 private:
  void paintChanges();

  WorldPlace m_place;
  Bitmap m_picture;
  std::vector<PixelQuad> m_frame, m_painted;  // from below; `m_picture` shows the latter
  Changes m_changes, m_unseen;
};

}  // namespace plorx
