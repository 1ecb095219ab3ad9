/*
 * Draws quads with the software renderer and compares screenshots or counts repainted pixels. A
 * frame is a list of pieces that draw() sends between begin() and present(), and Painter tells how
 * much of the window was painted again. The broadest test changes a random list step by step and
 * demands that painting only the changes gives the same picture as a new renderer painting all of
 * it. The others check one rule each with numbers worked out by hand: shared edges, stretched
 * textures, blending and the bars around the world.
 */
#include "engine/draw/SoftRenderer.h"

#include <gmock/gmock.h>

#include <cstring>
#include <numbers>
#include <random>

namespace plorx {
namespace {

constexpr Color kRed{255, 0, 0}, kBlue{0, 0, 255}, kBlack{0, 0, 0};

class Painter : public SoftRenderer {
 public:
  using SoftRenderer::resize;
  using SoftRenderer::SoftRenderer;
  // Pixels that the last frame has changed.
  int changed() {
    std::vector<PixelBox> boxes;
    paint(boxes);
    int sum = 0;
    for (const PixelBox& box : boxes) sum += box.width() * box.height();
    return sum;
  }
};

// Faster than their own comparison, which no test build optimises.
bool same(const Bitmap& one, const Bitmap& other) {
  // The sizes are compared first, as memcmp would otherwise read past the end of the shorter one.
  return one.pixels.size() == other.pixels.size() &&
         std::memcmp(one.pixels.data(), other.pixels.data(), sizeof(Color) * one.pixels.size()) ==
             0;
}

struct Piece {
  const DeviceTexture* picture = nullptr;
  std::array<Vertex, 4> corners;
  std::optional<Rect> clip;
  Blend blend = Blend::Normal;
};

// The corners run from bottom left to bottom right, top right and top left. World y goes up while
// texture y goes down, so the bottom corners take part.maxY().
std::array<Vertex, 4> corners(const Transform& place, Size size, Color color, const Rect& part) {
  return {Vertex{place.apply(Vec2{0, 0}), color, {part.x, part.maxY()}},
          {place.apply(Vec2{size.width, 0}), color, {part.maxX(), part.maxY()}},
          {place.apply(Vec2{size.width, size.height}), color, {part.maxX(), part.y}},
          {place.apply(Vec2{0, size.height}), color, {part.x, part.y}}};
}

void draw(Renderer& renderer, const std::vector<Piece>& pieces) {
  renderer.begin();
  for (const Piece& piece : pieces) {
    renderer.drawQuads(piece.picture, piece.corners, piece.clip, piece.blend);
  }
  renderer.present();
}

// Whatever a frame can hold, and whatever the next one can do with it.
class Chance {
 public:
  explicit Chance(unsigned seed) : m_random(seed) {}

  // Both ends are included, so upTo(1) is true half the time and upTo(3) three times out of four.
  // The largest size_t is not allowed: most + 1 would wrap to 0 and the remainder would divide by
  // zero.
  size_t upTo(size_t most) { return m_random() % (most + 1); }
  float within(float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(m_random);
  }
  Color color() {
    const auto part = [this] { return static_cast<uint8_t>(upTo(255)); };
    return upTo(2) ? Color{} : Color{part(), part(), part(), part()};
  }
  Bitmap bitmap() {
    Bitmap made(1 + static_cast<int>(upTo(60)), 1 + static_cast<int>(upTo(60)));
    for (Color& pixel : made.pixels) pixel = color();
    return made;
  }
  Piece piece(const std::vector<std::unique_ptr<DeviceTexture>>& pictures) {
    // Negative factors mirror the piece, and the ranges for its place reach beyond the world, so
    // cut and hidden pieces occur as well.
    const float wide = within(-2, 2), high = within(-2, 2);
    const float angle = upTo(1) ? 0 : within(0, 2 * std::numbers::pi_v<float>);
    const float c = std::cos(angle), s = std::sin(angle);
    const bool plain = upTo(1);  // as most things stand
    Transform place{c * wide, s * wide, -s * high, c * high, within(-100, 1200), within(-100, 700)};
    // Plain pieces stand upright on whole points and below take the size of their picture.
    if (plain) place = {1, 0, 0, 1, std::round(place.tx), std::round(place.ty)};
    Piece made{.blend = upTo(4) ? Blend::Normal : Blend::Add};
    Size size{within(0, 300), within(0, 300)};
    if (upTo(3)) {
      made.picture = pictures[upTo(pictures.size() - 1)].get();
      if (plain) {
        size = {static_cast<float>(made.picture->width), static_cast<float>(made.picture->height)};
      }
    }
    // One time in four the part has no width, so a single column of the picture is stretched over
    // the piece.
    const Rect part = upTo(3) ? Rect{0, 0, 1, 1} : Rect{within(0, 1), 0.5f, 0, 0.25f};
    made.corners = corners(place, size, color(), part);
    if (!upTo(3)) {
      made.clip = Rect{within(-50, 1000), within(-50, 600), within(0, 400), within(0, 400)};
    }
    return made;
  }
  void change(std::vector<Piece>& pieces,
              const std::vector<std::unique_ptr<DeviceTexture>>& pictures) {
    const auto any = [&] {
      return pieces.begin() + static_cast<std::ptrdiff_t>(upTo(pieces.size() - 1));
    };
    const auto fresh = piece(pictures);
    // An empty list can only be added to: any() would call upTo() with 0 - 1, which wraps to the
    // value that it cannot take. For the same reason the insertion uses end() there.
    switch (pieces.empty() ? 0 : upTo(5)) {
      case 0:
        pieces.insert(pieces.empty() ? pieces.end() : any(), fresh);
        return;
      case 1:
        pieces.erase(any());
        return;
      case 2:
        // Order decides what covers what, so a swap changes the picture where the two overlap.
        std::iter_swap(any(), any());
        return;
      case 3:
        any()->clip = fresh.clip;
        return;
      case 4:
        any()->blend = fresh.blend;
        return;
      default:
        for (Vertex& corner : any()->corners) corner.position += {0.5f, 3};
    }
  }

 private:
  std::mt19937 m_random;
};

TEST(SoftRendererTest, AFramePaintedInPiecesLooksAsIfItWerePaintedAnew) {
  // The fixed seed repeats the same frames in each run of a build, so a failure can be found
  // again.
  Chance chance(7);
  Painter painter(284, 160);
  std::vector<std::unique_ptr<DeviceTexture>> pictures;
  for (int i = 0; i < 12; ++i) pictures.push_back(painter.upload(chance.bitmap()));
  std::vector<Piece> pieces;
  // These sizes include shapes that leave bars and scales below and above 1. The pieces stay in
  // the list when the window is resized.
  for (const auto& [width, height] : {std::pair(284, 160), {301, 333}, {900, 250}, {1704, 1100}}) {
    painter.resize(width, height);
    for (int frame = 0; frame < 20; ++frame) {
      for (size_t changes = chance.upTo(4); changes > 0; --changes) {
        chance.change(pieces, pictures);
      }
      draw(painter, pieces);
      // After a skipped frame, the next screenshot has to make up for the changes of several
      // frames.
      if (chance.upTo(3) == 0) continue;  // nobody looks at every frame
      SoftRenderer anew(width, height);
      draw(anew, pieces);
      ASSERT_TRUE(same(painter.screenshot(), anew.screenshot()))
          << width << " x " << height << ", frame " << frame;
    }
  }
}

TEST(SoftRendererTest, OnlyWhatChangesIsPaintedAnew) {
  Painter painter(1136, 640);
  const auto square = [](float x) {
    return Piece{.corners = corners({1, 0, 0, 1, x, 300}, {20, 20}, kRed, {})};
  };
  std::vector<Piece> pieces{square(40), square(600), square(1000)};
  draw(painter, pieces);
  EXPECT_EQ(painter.changed(), 1136 * 640) << "a new window shows nothing yet";
  draw(painter, pieces);
  EXPECT_EQ(painter.changed(), 0);
  pieces[1] = square(610);
  draw(painter, pieces);
  // The first call paints the move of the square, and the second finds nothing left to do.
  EXPECT_GT(painter.changed(), 0);
  EXPECT_EQ(painter.changed(), 0);
  // Inserting at the front shifts the index of each piece behind it. The new square has just 400
  // pixels, so comparing pieces by index would repaint far more than needed.
  pieces.insert(pieces.begin(), square(300));
  draw(painter, pieces);
  EXPECT_LT(painter.changed(), 10'000) << "what lies above it has only moved up in the list";
}

// Where the pieces meet in the middle of pixels, none may be missed and none painted twice.
TEST(SoftRendererTest, NeighboursShareOutThePixelsOnTheirEdge) {
  Painter painter(1136, 640);
  // White at alpha 100 over black gives exactly 100. A pixel painted twice would be brighter and a
  // missed one black, so counting the value 100 finds both.
  const Color half{255, 255, 255, 100};
  // In each pair the squares meet at 53.5, the middle of a pixel: side by side, one above the
  // other, with the left one mirrored, and both turned by a quarter.
  const std::vector<std::array<Transform, 2>> pairs{
      {Transform{1, 0, 0, 1, 20.5f, 20}, Transform{1, 0, 0, 1, 53.5f, 20}},
      {Transform{1, 0, 0, 1, 20, 20.5f}, Transform{1, 0, 0, 1, 20, 53.5f}},
      {Transform{-1, 0, 0, 1, 53.5f, 20}, Transform{1, 0, 0, 1, 53.5f, 20}},
      {Transform{0, 1, -1, 0, 53.5f, 20}, Transform{0, 1, -1, 0, 86.5f, 20}}};
  for (const auto& [one, other] : pairs) {
    draw(painter, {{.corners = corners(one, {33, 33}, half, {})},
                   {.corners = corners(other, {33, 33}, half, {})}});
    const Bitmap shot = painter.screenshot();
    const auto once = std::ranges::count(shot.pixels, Color{100, 100, 100});
    EXPECT_EQ(once, 2 * 33 * 33) << one.ty;
    EXPECT_EQ(std::ranges::count(shot.pixels, kBlack), std::ssize(shot.pixels) - once) << one.ty;
  }
}

TEST(SoftRendererTest, TheMiddleColumnOfASkinKeepsItsColourWhenItIsStretched) {
  Painter painter(1136, 640);
  Bitmap bitmap(3, 1, kRed);
  bitmap.at(1, 0) = kBlue;
  const auto picture = painter.upload(bitmap);
  // The part has no width and lies at 0.5, the centre of the blue column, so a trace of red would
  // mean that a neighbour was mixed in.
  draw(painter, {{picture.get(), corners({}, kWorldSize, {}, {0.5f, 0, 0, 1})}});
  EXPECT_THAT(painter.screenshot().pixels, testing::Each(kBlue));
}

TEST(SoftRendererTest, LightAddsUpAndClearPixelsLendNoColour) {
  Painter painter(1136, 640);
  const Color dim{100, 200, 0, 128};
  const auto light = [&](Blend blend) {
    return Piece{.corners = corners({}, kWorldSize, dim, {}), .blend = blend};
  };
  // Each layer adds its colour times 128 / 255, about 50 and 100. Three give 150 in red, while
  // green would be 300 and has to stop at 255 instead of wrapping.
  draw(painter, {light(Blend::Add), light(Blend::Add), light(Blend::Add)});
  EXPECT_EQ(painter.screenshot().at(5, 5), (Color{150, 255, 0}));
  draw(painter, {light(Blend::Normal)});
  EXPECT_EQ(painter.screenshot().at(5, 5), (Color{50, 100, 0}));
  Bitmap bitmap(2, 1, kRed);
  // The clear pixel is white on purpose: if its colour were blended without regard to alpha, green
  // and blue would rise above 0 between the two.
  bitmap.at(1, 0) = {255, 255, 255, 0};
  const auto picture = painter.upload(bitmap);
  draw(painter, {{picture.get(), corners({}, kWorldSize, {}, {0, 0, 1, 1})}});
  for (const Color pixel : painter.screenshot().pixels) {
    ASSERT_EQ(pixel, (Color{pixel.r, 0, 0})) << "between red and clear is only less red";
  }
}

TEST(SoftRendererTest, AWindowOfAnotherShapeShowsTheWholeWorldBetweenBars) {
  Painter painter(568, 568);
  draw(painter, {{.corners = corners({1, 0, 0, 1, -500, -500}, {4000, 4000}, kRed, {})}});
  const Bitmap shot = painter.screenshot();
  // The world of 1136 x 640 is halved to 568 x 320, which leaves bars of (568 - 320) / 2 = 124
  // rows. Rows 124 to 443 show the world, and the bars stay black although the quad reaches far
  // past its edges.
  EXPECT_EQ(shot.at(284, 123), kBlack);
  EXPECT_EQ(shot.at(284, 124), kRed);
  EXPECT_EQ(shot.at(567, 443), kRed);
  EXPECT_EQ(shot.at(284, 444), kBlack);
}

}  // namespace
}  // namespace plorx
