/*
 * Checks when a picture is painted, uploaded, shown, shared and dropped. A Texture's function
 * hands out a paint job for a scale, and the finished bitmap reaches CountingRenderer, which
 * counts uploads and presented frames and keeps the size of the last quad. stage.frames() runs
 * ordinary frames that go on without an unfinished picture, director.draw() takes a shot that
 * waits for it, and easel().finish() waits without drawing. Latches hold a painter back where the
 * order must be certain.
 */
#include "engine/draw/Easel.h"

#include <gtest/gtest.h>

#include <atomic>
#include <latch>
#include <thread>

#include "engine/art/Art.h"
#include "engine/draw/Canvas.h"
#include "engine/nodes/FrameSeries.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Touch.h"
#include "support/SourceFiles.h"
#include "support/Stage.h"

namespace plorx {
namespace {

// Draws nothing, and like a real window takes no empty picture.
struct CountingRenderer : Renderer {
  float scale = 0.25f;
  int uploads = 0, drawnWidth = 0, presented = 0;
  float drawnHeight = 0;  // in points

  std::unique_ptr<DeviceTexture> upload(const Bitmap& bitmap) override {
    if (bitmap.pixels.empty()) throw ScriptError("an empty picture");
    ++uploads;
    return std::make_unique<DeviceTexture>(bitmap);
  }
  void begin() override { drawnWidth = 0; }
  // The last quad of a frame is what remains here; vertices 0 and 2 are opposite corners.
  void drawQuads(const DeviceTexture* texture, std::span<const Vertex> vertices,
                 const std::optional<Rect>&, Blend) override {
    drawnWidth = texture->width;
    drawnHeight = vertices[2].position.y - vertices[0].position.y;
  }
  void present() override { ++presented; }
  float pixelsPerPoint() const override { return scale; }
  Vec2 snap(Vec2 world) const override { return world; }
  Bitmap screenshot() override { return {}; }
};

struct EaselTest : testing::Test {
  EaselTest() {
    Art::get().setFiles(&files);
    stage.director.setRenderer(&renderer);
  }
  ~EaselTest() override { EXPECT_EQ(stage.errors, std::vector<std::string>()); }

  Ref<Sprite> show(Ref<Texture> texture) {
    const auto sprite = make<Sprite>();
    sprite->setFrame(make<SpriteFrame>(std::move(texture)));
    stage.scene().addChild(sprite);
    return sprite;
  }
  TextureCache& textures() { return Art::get().textures(); }

  // Members are destroyed in reverse order, so files and renderer outlive the stage that uses
  // them.
  const SourceFiles files;
  CountingRenderer renderer;
  Stage stage;
};

TEST_F(EaselTest, NoFrameWaitsForASlowPictureButAShotDoes) {
  std::latch go(1);
  std::atomic<int> painted = 0;
  const auto slow = make<Texture>("slow", Size{1000, 1000}, [&](float scale) {
    // scale is copied, since the outer call has returned by the time a painter runs this; go and
    // painted live in the test and may be references.
    return [&, scale] {
      go.wait();
      ++painted;
      return Bitmap(static_cast<int>(scale * 100), 1);
    };
  });
  show(slow);
  // A frame that waited for the picture would hang here, since the latch is still closed.
  stage.frames(3);
  EXPECT_EQ(renderer.drawnWidth, 0);
  EXPECT_FALSE(stage.director.easel()->isReady(*slow));
  go.count_down();
  stage.director.draw();
  EXPECT_TRUE(stage.director.easel()->isReady(*slow));
  EXPECT_EQ(renderer.drawnWidth, 25);

  renderer.scale = 0.5f;
  stage.frames();
  EXPECT_EQ(renderer.drawnWidth, 25) << "the old one is stretched meanwhile";
  stage.director.draw();
  EXPECT_EQ(renderer.drawnWidth, 50);
  EXPECT_EQ(painted, 2);
}

TEST_F(EaselTest, ANewScreenIsSeenOnceItIsPaintedOrAfterAMoment) {
  // Both passes hold the frames back while slow is unpainted. In the first, painting ends the
  // wait; in the second, 0.2 more seconds do, with the latch still closed.
  for (const bool inTime : {true, false}) {
    std::latch go(1);
    const auto slow = make<Texture>("slow", Size{1000, 1000}, [&](float) {
      return [&] {
        go.wait();
        return Bitmap(1, 1);
      };
    });
    const auto screen = make<Node>();
    const auto wall = make<TouchListener>();
    wall->wall = true;
    int touches = 0;
    wall->onBegan = [&](Touch&) { return ++touches > 0; };
    screen->addTouchListener(wall);
    stage.frames(2);
    show(slow);
    renderer.presented = 0;
    stage.frames(2);
    EXPECT_EQ(renderer.presented, 2) << "an icon of a screen that stands holds nothing up";

    stage.scene().addChild(screen);
    stage.frames(10);
    stage.press({100, 100});
    stage.release({100, 100});
    EXPECT_EQ(renderer.presented, 2);
    EXPECT_EQ(touches, 0) << "the finger means the screen that is still seen";
    const auto popup = make<Node>();
    popup->addTouchListener(wall);
    stage.scene().addChild(popup);
    if (!inTime) stage.seconds(0.2);
    EXPECT_EQ(renderer.presented > 2, !inTime);
    // The latch must open before finish(), which would otherwise wait for ever. finish() also ends
    // the use of go before the pass destroys it.
    go.count_down();
    stage.director.easel()->finish();
    stage.frames(1);
    EXPECT_GT(renderer.presented, 2);
    stage.press({100, 100});
    stage.release({100, 100});
    EXPECT_EQ(touches > 0, !inTime) << "the finger has come down before that frame was there";
    stage.tap({100, 100});
    EXPECT_GT(touches, 0);
    stage.scene().removeAllChildren();
  }
}

TEST_F(EaselTest, PanelsAndTextsKeepTheirSizeUntilTheyArePaintedForANewWindow) {
  const auto panel = make<Texture>("panel", Size{1000, 500}, [](float scale) {
    return
        [scale] { return Bitmap(static_cast<int>(scale * 1000), static_cast<int>(scale * 500)); };
  });
  Canvas canvas(renderer);
  const auto draw = [&](bool stretched) {
    canvas.beginFrame();
    stretched ? canvas.drawSharp(*panel, {0, 500}, 1000) : canvas.drawSharp(*panel, {0, 500});
    canvas.flush();
  };
  draw(false);
  canvas.easel().finish();
  // Painted at 0.25, the panel is 250 pixels wide. With the scale at 0.5 that picture is still
  // drawn, and 0.5 * 500 is 250; finish() then brings the 500 wide one for the next round.
  for (const bool stretched : {false, true}) {
    renderer.scale *= 2;
    draw(stretched);
    EXPECT_EQ(renderer.drawnWidth, renderer.scale * 500) << "still the old one";
    EXPECT_EQ(renderer.drawnHeight, 500);
    canvas.easel().finish();
  }
}

TEST_F(EaselTest, AScreenOfNewTextsIsSpreadOverFramesButNotInAShot) {
  constexpr int kTexts = 30;
  const auto showTexts = [this] {
    for (int i = 0; i < kTexts; ++i) {
      show(make<Texture>("text", Size{10, 10}, [](float) {
        // Thirty of these add up to at least 30 ms of painting, so one frame is not expected to
        // get through them.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return Bitmap(1, 1);
      }));
    }
  };
  showTexts();
  stage.frames();
  EXPECT_GT(renderer.uploads, 0);
  EXPECT_LT(renderer.uploads, kTexts);
  stage.frames(kTexts);
  EXPECT_EQ(renderer.uploads, kTexts);

  showTexts();
  stage.director.draw();
  EXPECT_EQ(renderer.uploads, 2 * kTexts);
}

TEST_F(EaselTest, TextsThatLookAlikeShareAPictureAndTheNextScreenFindsIt) {
  for (int screen = 0; screen < 2; ++screen) {
    for (const Color color : {Color::rgb(0xF0C568), Color::rgb(0xFFFFFF), Color::rgb(0xF0C568)}) {
      stage.scene().addChild(make<Label>("领取", TextStyle{.color = color}));
    }
    stage.director.draw();
    // The first and third label share one picture. uploads is not reset, so 2 after the second
    // screen means that nothing was painted again.
    EXPECT_EQ(renderer.uploads, 2);
    stage.scene().removeAllChildren();
    stage.frames();
  }
  Art::get().sweep();
  stage.scene().addChild(make<Label>("领取", TextStyle{}));
  stage.director.draw();
  EXPECT_EQ(renderer.uploads, 3);
}

TEST_F(EaselTest, PaintsNothingThatIsEmptyOrOutOfSight) {
  // Three reasons to paint nothing: a bitmap without width, a place at x 2000, and one at 300,
  // outside the clip of 200.
  show(make<Texture>("empty", Size{10, 10}, [](float) { return Bitmap(0, 12); }));
  show(textures().get("itemIcon/1.png"))->setPosition(2000, 100);
  show(textures().get("itemIcon/2.png"))->setPosition(300, 100);
  stage.scene().setContentSize({200, 200});
  stage.scene().setClipping(true);
  stage.director.draw();
  EXPECT_EQ(renderer.uploads, 0);
}

TEST_F(EaselTest, LoadingPaintsAndTheLastUsedOutliveASweep) {
  for (const char* name : {"cj_001.png", "cj_002.png"}) {
    size_t bytes = 0;
    textures().load(name, stage.scene(),
                    [&](Ref<Texture> texture) { bytes = texture->paintedBytes(); });
    stage.frames();
    stage.director.easel()->finish();
    stage.frames();
    ASSERT_GT(bytes, 0u);
    // The budget now fits just the picture loaded last, so the sweep must choose between the two.
    stage.director.easel()->setBudget(bytes);
  }
  Art::get().sweep();
  stage.frames(3);
  EXPECT_FALSE(textures().find("cj_001.png"));
  EXPECT_TRUE(textures().find("cj_002.png"));
}

TEST_F(EaselTest, BeyondTheBudgetOnlyWhatNobodyShowsIsPaintedAgain) {
  stage.director.easel()->setBudget(0);
  const Ref<Sprite> hidden = show(textures().get("cj_001.png"));
  const Ref<Sprite> gone = show(textures().get("cj_002.png"));
  stage.director.draw();
  // A hidden sprite still holds its texture and keeps it painted, while cj_002 has lost its sprite
  // and goes. The fourth upload is cj_002 coming back.
  hidden->setVisible(false);
  gone->setFrame(make<SpriteFrame>(textures().get("cj_003.png")));
  stage.director.draw();
  stage.frames(3);
  EXPECT_GT(textures().find("cj_001.png")->paintedBytes(), 0u);
  EXPECT_EQ(textures().find("cj_002.png")->paintedBytes(), 0u);
  show(textures().get("cj_002.png"));
  stage.director.draw();
  EXPECT_EQ(renderer.uploads, 4);
}

TEST_F(EaselTest, ASweepTakesASeriesThatNobodyHoldsWithItsPictures) {
  stage.director.setRenderer(nullptr);
  // held keeps its series alive through the sweep; the result of the next call is thrown away, so
  // nobody holds that one.
  const auto held = AnimationHelper::animationWithFrame("itemIcon/held_", 1, 0.1);
  AnimationHelper::animationWithFrame("itemIcon/idle_", 1, 0.1);
  Art::get().sweep();
  stage.frames(3);
  EXPECT_TRUE(textures().find("itemIcon/held_0.png"));
  EXPECT_FALSE(textures().find("itemIcon/idle_0.png"));
}

}  // namespace
}  // namespace plorx
