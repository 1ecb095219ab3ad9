#pragma once

#include "engine/draw/Render.h"

namespace plorx::bench {

inline constexpr float kDesktop = 1.5f;  // pixels a point

// A graphics card: it takes a copy of each picture, and draws in no time of the game's.
class Card : public Renderer {
  struct Picture : DeviceTexture {
    explicit Picture(const Bitmap& bitmap) : DeviceTexture(bitmap), copy(bitmap) {}
    Bitmap copy;
  };
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override {
    return std::make_unique<Picture>(bitmap);
  }
  void begin() override {}
  void drawQuads(const DeviceTexture*, std::span<const Vertex>, const std::optional<Rect>&,
                 Blend) override {}
  void present() override {}
  float pixelsPerPoint() const override { return kDesktop; }
  Vec2 snap(Vec2 world) const override { return world; }
  Bitmap screenshot() override { return {}; }
};

}  // namespace plorx::bench
