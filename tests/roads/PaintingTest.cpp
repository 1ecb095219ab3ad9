// What the client shows where no graphics card helps.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstring>
#include <optional>

#include "drive/Monkey.h"
#include "drive/Play.h"
#include "engine/draw/SoftRenderer.h"

namespace plorx::drive {
namespace {

constexpr float kScale = 0.5f;
constexpr int kFramesATime = 20;

// Paints some frames a second time, from nothing.
class Doubter : public SoftRenderer {
 public:
  Doubter() : SoftRenderer(kScale) {}
  int compared = 0, different = 0;

 private:
  void begin() override {
    SoftRenderer::begin();
    // The second renderer lives for one frame in 20, the first time in the 20th. Having no earlier
    // picture, it cannot keep anything from one.
    m_anew.reset();
    if (++m_frames % kFramesATime == 0) m_anew.emplace(kScale);
  }
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>& clip, Blend blend) override {
    SoftRenderer::drawQuads(texture, vertices, clip, blend);
    if (m_anew) m_anew->drawQuads(texture, vertices, clip, blend);
  }
  void present() override {
    std::vector<PixelBox> changed;
    // Painted in the frames without a comparison too, so that the picture compared has been
    // carried through all those before it.
    const Bitmap& picture = paint(changed);
    if (!m_anew) return;
    ++compared;
    const Bitmap meant = m_anew->screenshot();
    // Both renderers have the same scale, so the sizes agree. A frame counts once, however many
    // pixels differ.
    different += std::memcmp(picture.pixels.data(), meant.pixels.data(),
                             sizeof(Color) * meant.pixels.size()) != 0;
  }

  int m_frames = 0;
  std::optional<SoftRenderer> m_anew;
};

TEST(PaintingTest, OnARandomWalkEachFrameLooksAsIfItWerePaintedAnew) {
  constexpr int kSteps = 60;
  // Declared before the play, which holds a pointer to it, and so outlives it.
  Doubter doubter;
  Play play({.source = PLORX_SOURCE_DIR, .pictures = false, .renderer = &doubter});
  play.playOther("veteran");
  playMonkey(play, 11, kSteps, {.troubles = false});
  play.playSteps("home\nbattle 1 3\nwait 4", "a battle");
  // Guards against a pass with nothing compared: 61 comparisons take at least 1220 frames.
  EXPECT_GT(doubter.compared, kSteps);
  EXPECT_EQ(doubter.different, 0);
}

}  // namespace
}  // namespace plorx::drive
