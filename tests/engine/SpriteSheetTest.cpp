/*
 * Exercises the shared Art caches through real drawing, with files and pictures that live in
 * memory. The fixture gives Art a map of files and a decoder that turns letters into pixels, so a
 * test can add a sheet, put a sprite on the stage and compare a screenshot with a short string of
 * letters. Other tests check which frames outlive a sweep, on which thread a background load gives
 * its answer, and how bitmap fonts are measured. Art is one object for the whole program, so the
 * fixture sets its decoder and files anew for each test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <map>
#include <thread>

#include "engine/art/Art.h"
#include "engine/base/FileSource.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/nodes/BitmapLabel.h"
#include "engine/nodes/Sprite.h"
#include "support/Stage.h"

namespace plorx {
namespace {

constexpr const char* kSheet = R"(<?xml version="1.0"?><!DOCTYPE plist>
<plist version="1.0"><dict><key>frames</key><dict>
  <key>upright.png</key><dict><key>frame</key><string>{{0,0},{2,1}}</string>
    <key>offset</key><string>{1,0}</string><key>rotated</key><false/>
    <key>sourceSize</key><string>{4,1}</string></dict>
  <key>turned.png</key><dict><key>frame</key><string>{{2,0},{2,1}}</string>
    <key>offset</key><string>{0,0}</string><key>rotated</key><true/>
    <key>sourceSize</key><string>{2,1}</string></dict>
</dict><key>metadata</key><dict><key>textureFileName</key><string>s.png</string></dict></dict></plist>)";

// Files in memory; a picture's text lists its pixels, a letter each, a line for a row.
class Files : public FileSource {
 public:
  // The transparent std::less<> lets contains() and find() take a string_view without building a
  // string first.
  std::map<std::string, std::string, std::less<>> files;
  // An empty path is how a file that is not in the map is reported.
  std::string fullPath(std::string_view name) const override {
    return files.contains(name) ? std::string(name) : "";
  }
  std::optional<std::string> read(std::string_view name) const override {
    const auto file = files.find(name);
    return file == files.end() ? std::nullopt : std::optional(file->second);
  }
};

class LetterDecoder : public ImageDecoder {
 public:
  std::optional<Bitmap> decode(std::string_view file) const override {
    // The first line break gives the width. For "rgr\nbbg\n" that is 3, and 8 characters divided
    // by 4 make 2 rows. The last row needs its line break too, or the division loses it.
    const size_t width = file.find('\n');
    // Text without a line break is no picture. That is how broken.png is found but fails to
    // decode.
    if (width == file.npos) return {};
    Bitmap bitmap(static_cast<int>(width), static_cast<int>(file.size() / (width + 1)));
    for (int y = 0; y < bitmap.height; ++y) {
      for (int x = 0; x < bitmap.width; ++x) {
        bitmap.at(x, y) =
            colorOf(file[static_cast<size_t>(y) * (width + 1) + static_cast<size_t>(x)]);
      }
    }
    return bitmap;
  }
  static Color colorOf(char letter) {
    // Any letter other than r and g becomes blue, so a typing error in a picture shows up as b.
    return letter == 'r' ? Color{255, 0, 0} : letter == 'g' ? Color{0, 255, 0} : Color{0, 0, 255};
  }
};

class SpriteSheetTest : public testing::Test {
 protected:
  SpriteSheetTest() {
    // The sheet calls its texture just s.png, while the map holds a/s.png: the name is taken
    // relative to the folder of the sheet.
    files.files = {{"a/s.plist", kSheet}, {"a/s.png", "rgr\nbbg\n"}, {"broken.png", "no picture"}};
    art.setDecoder(std::make_shared<LetterDecoder>());
    art.setFiles(&files);
  }

  // The pixels of a sprite that stands with its lower left corner in that of the world.
  std::string drawn(const std::string& picture) {
    const Ref<Sprite> sprite = Sprite::create(picture);
    if (!sprite) return "missing";
    sprite->setAnchor({0, 0});
    stage.scene().addChild(sprite);
    SoftRenderer renderer;
    // The director is given the address of a local renderer, so it has to be reset before this
    // method returns.
    stage.director.setRenderer(&renderer);
    const Bitmap shot = stage.director.screenshot();
    stage.director.setRenderer(nullptr);
    std::string row;
    // The width is that of the whole sprite with its clear margins, so these appear in the result
    // as dots.
    for (int x = 0; x < static_cast<int>(sprite->contentSize().width); ++x) {
      // Row 0 of a bitmap is the top one. The sprite stands at the bottom of the world, so its
      // single row is the last of the shot.
      const Color color = shot.at(x, shot.height - 1);
      row += color == Color{255, 0, 0}   ? 'r'
             : color == Color{0, 255, 0} ? 'g'
             : color == Color{0, 0, 255} ? 'b'
                                         : '.';
    }
    sprite->removeFromParent();
    return row;
  }

  Files files;
  Stage stage;
  Art& art = Art::get();
};

TEST_F(SpriteSheetTest, FramesStandUprightWithTheirClearEdges) {
  EXPECT_EQ(drawn("upright.png"), "missing");
  EXPECT_TRUE(art.frames().addSheet("a/s.plist"));
  // The source is 4 wide and the frame 2, which leaves a margin of 1 on either side. The offset of
  // 1 shifts the frame right, so both clear pixels end up on the left.
  EXPECT_EQ(drawn("upright.png"), "..rg");
  // This frame is stored on its side, as the third column of the picture with r above g. Turned
  // back, it reads rg from left to right.
  EXPECT_EQ(drawn("turned.png"), "rg");
  EXPECT_FALSE(art.frames().addSheet("a/none.plist"));
}

TEST_F(SpriteSheetTest, ASweepKeepsWhatHasUsersOrIsShown) {
  SpriteFrameCache& frames = art.frames();
  frames.addSheet("a/s.plist");
  // Users are counted: two retains and one release leave one user, and the first sweep keeps the
  // frames.
  frames.retainSheet("a/s.plist");
  frames.retainSheet("a/s.plist");
  frames.releaseSheet("a/s.plist");
  frames.sweep();
  EXPECT_NE(frames.get("turned.png"), nullptr);
  frames.releaseSheet("a/s.plist");
  // Now the sheet has no user, but this reference still holds one frame. The sweep drops
  // turned.png and keeps upright.png, the very same object.
  const Ref<SpriteFrame> shown = frames.get("upright.png");
  frames.sweep();
  art.textures().sweep();
  EXPECT_EQ(frames.get("turned.png"), nullptr);
  EXPECT_EQ(frames.get("upright.png"), shown);
  // A sheet of which a part was swept can be added again, and that brings the dropped frame back.
  EXPECT_TRUE(frames.addSheet("a/s.plist"));
  EXPECT_NE(frames.get("turned.png"), nullptr);
}

TEST_F(SpriteSheetTest, BackgroundLoadingAlwaysAnswersOnTheGamesThread) {
  files.files["res/layout/theme.xml"] =
      "<theme><picture match='drawn.png' size='9 9' draw='drawings/gone.xml' tone='102030'/>"
      "</theme>";
  // The theme joined the map after the constructor had handed the files over, so they are handed
  // over once more for the theme to be read.
  art.setFiles(&files);
  Owner owner;
  std::vector<std::string> answers;
  const auto answer = [&](Ref<Texture> texture) {
    answers.push_back(texture ? texture->name() : "none");
  };
  art.textures().load("a/s.png", owner, answer);
  art.textures().load("broken.png", owner, answer);
  art.textures().load("missing.png", owner, answer);
  // A rule of the theme matches this name, but the drawing it asks for is not in the map either,
  // so the answer is still "none".
  art.textures().load("drawn.png", owner, answer);
  {
    // This owner is destroyed before its load can answer. Five loads are started, therefore, and
    // four answers expected.
    Owner gone;
    art.textures().load("a/s.png", gone, answer);
  }
  // load() itself does not call back, not even for a file that is plainly missing.
  EXPECT_TRUE(answers.empty());
  while (answers.size() < 4) stage.frames();
  // The extra frames give an unwanted fifth answer time to show itself.
  stage.frames(3);
  EXPECT_THAT(answers, testing::UnorderedElementsAre("a/s.png", "none", "none", "none"));
  EXPECT_NE(art.textures().find("a/s.png"), nullptr);
}

// What a callback holds is counted without locks.
TEST_F(SpriteSheetTest, BackgroundLoadingLeavesTheCallbackToTheGamesThread) {
  // Counts how often a copy of the callback's contents is made or destroyed away from the thread
  // that built the first one. The declared copy constructor leaves no implicit move, so a move is
  // counted as a copy as well.
  struct Held {
    Held() = default;
    // The copy takes over the home of the original instead of asking for the current thread, or a
    // copy made elsewhere would count as being at home.
    Held(const Held& other) : home(other.home), strangers(other.strangers) { look(); }
    ~Held() { look(); }
    void look() const { *strangers += std::this_thread::get_id() != home; }
    std::thread::id home = std::this_thread::get_id();
    // The counter is shared by the copies, so the test can read it from its own. It is atomic
    // because another thread might be the one to raise it.
    std::shared_ptr<std::atomic<int>> strangers = std::make_shared<std::atomic<int>>();
  };
  const Held held;
  bool done = false;
  art.textures().load("a/s.png", stage.scene(),
                      [held, &done](const Ref<Texture>&) { done = true; });
  while (!done) stage.frames();
  EXPECT_EQ(*held.strangers, 0);
}

TEST_F(SpriteSheetTest, ABitmapFontIsReadOrReplaced) {
  files.files["n.fnt"] =
      "common lineHeight=9 base=7\nchars count=1\n"
      "char id=49 x=0 y=0 width=2 height=1 xoffset=1 yoffset=0 xadvance=4 page=0\n";
  files.files["n.png"] = "rr\n";
  // Letter 49 is the digit 1. Two of them advance by 4 each, which makes 8, and the height is the
  // lineHeight of 9 rather than the picture's 1.
  EXPECT_EQ(BitmapLabel("n.fnt", "11").contentSize(), (Size{8, 9}));
  EXPECT_GT(BitmapLabel("none.fnt", "-120").contentSize().width, 30);
}

}  // namespace
}  // namespace plorx
