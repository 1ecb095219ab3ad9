#pragma once

#include "engine/draw/Render.h"

namespace plorx::bench {

inline constexpr float kDesktop = 1.5f;  // pixels a point

// A graphics card that takes no time of the game's. It counts what its pictures would fill.
class IdealCard : public Renderer {
 public:
  double bytesHeld() const { return *m_bytes; }

 private:
  struct Place : DeviceTexture {
    Place(const Bitmap& bitmap, std::shared_ptr<double> sum) : DeviceTexture(bitmap), sum(sum) {
      *sum += bytes();
    }
    ~Place() override { *sum -= bytes(); }
    double bytes() const { return static_cast<double>(sizeof(Color)) * width * height; }
    std::shared_ptr<double> sum;
  };
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override {
    return std::make_unique<Place>(bitmap, m_bytes);
  }
  void begin() override {}
  void drawQuads(const DeviceTexture*, std::span<const Vertex>, const std::optional<Rect>&,
                 Blend) override {}
  void present() override {}
  float pixelsPerPoint() const override { return kDesktop; }
  Vec2 snap(Vec2 world) const override { return world; }
  Bitmap screenshot() override { return {}; }

  std::shared_ptr<double> m_bytes = std::make_shared<double>();  // pictures may outlive the card
};

// This one takes a copy of each picture on the game's thread.
class Card : public IdealCard {
  struct Picture : DeviceTexture {
    explicit Picture(const Bitmap& bitmap) : DeviceTexture(bitmap), copy(bitmap) {}
    Bitmap copy;
  };
  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override {
    return std::make_unique<Picture>(bitmap);
  }
};

}  // namespace plorx::bench
