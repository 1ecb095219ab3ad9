/*
 * Draws through SDL without a graphics card and looks at the pixels, the events and the texts that
 * come out. The window tests drive a Director by hand: an event is put into SDL's queue, poll()
 * carries it to the scene, and step() lets the scene act and draw. The font tests paint the same
 * words with different lists of fonts and compare the pictures, since equal pixels mean that the
 * same font served. The last test sends a picture through a PNG file and back.
 */
#include <gmock/gmock.h>
#include <SDL2/SDL.h>

#include "engine/base/Guard.h"
#include "engine/controls/TextInput.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SoftRenderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Touch.h"
#include "platform/SdlFonts.h"
#include "platform/SdlImages.h"
#include "platform/SdlRenderer.h"
#include "platform/SdlWindow.h"
#include "support/SourceFiles.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

// A node that fills its whole area. The fill itself gets a default colour, so the red that the
// tests look for comes from setColor().
class Square : public Node {
 public:
  explicit Square(Color color) { setColor(color); }

 protected:
  bool hasPicture() const override { return true; }
  void draw(Canvas& canvas) override {
    canvas.fillRect({0, 0, contentSize().width, contentSize().height}, {});
  }
};

TEST(SdlDrawingTest, AWindowOfAnotherShapeShowsTheWholeWorldBetweenBars) {
  // The renderer paints into this surface, so the surface is declared first and outlives it.
  const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> surface(
      SDL_CreateRGBSurfaceWithFormat(0, 568, 568, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
  SdlRenderer renderer({SDL_CreateSoftwareRenderer(surface.get()), SDL_DestroyRenderer});
  Director director;
  director.setRenderer(&renderer);
  director.replaceScene(make<Scene>());
  const auto square = make<Square>(Color{255, 0, 0});
  square->setContentSize({4000, 4000});
  // Far larger than the world on all sides, so a black pixel can only be a bar and not an edge of
  // the square.
  square->setPosition(-1000, -1000);
  director.runningScene()->addChild(square);
  const Bitmap shot = director.screenshot();
  const Color black{0, 0, 0}, red{255, 0, 0};
  // The world is 1136 by 640. In 568 columns a pixel is two units, so the picture has 320 rows and
  // (568 - 320) / 2 = 124 are left above and below.
  EXPECT_EQ(shot.at(284, 120), black);
  EXPECT_EQ(shot.at(284, 126), red);
  EXPECT_EQ(shot.at(567, 441), red);
  EXPECT_EQ(shot.at(284, 447), black);
  // The first row below the upper bar is the top of the world, whose y grows upwards.
  EXPECT_EQ(WorldPlace(568, 568).toWorld({0, 124}), (Vec2{0, 640}));
  director.setRenderer(nullptr);
}

// Finds SDL's handle by trying the ids in turn, as an earlier window may have used up the first
// ones. It is null when no window is open.
SDL_Window* theWindow() {
  SDL_Window* handle = nullptr;
  for (uint32_t id = 1; !handle && id < 99; ++id) handle = SDL_GetWindowFromID(id);
  return handle;
}

TEST(SdlDrawingTest, WithoutAGraphicsCardTheWindowShowsTheLastFrameWhateverBefallsIt) {
  Director director;
  SdlWindow window("test");
  director.setRenderer(&window.renderer());
  director.replaceScene(make<Scene>());
  const auto square = make<Square>(Color{255, 0, 0});
  square->setContentSize({60, 40});
  director.runningScene()->addChild(square);
  // Draws one frame and tells whether the window shows exactly what the renderer holds.
  const auto stepTo = [&](float x) {
    square->setPosition(x, 200);
    window.poll(director);
    director.step(0);
    // Asked for anew in each step, because SDL replaces the surface when the window changes its
    // size and the old pointer is then dead.
    SDL_Surface* const surface = SDL_GetWindowSurface(theWindow());
    Bitmap shown(surface->w, surface->h);
    SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels,
                      surface->pitch, SDL_PIXELFORMAT_RGBA32, shown.pixels.data(), surface->w * 4);
    const Bitmap meant = window.renderer().screenshot();
    // Two empty pictures would be equal as well, so the square must really be there.
    EXPECT_GT(std::ranges::count(meant.pixels, Color{255, 0, 0}), 0);
    return shown.pixels == meant.pixels;
  };
  // The square is 60 wide: at 310 it still overlaps its place at 300, at 700 it has left it
  // altogether. Neither may leave a trace in the window.
  for (const float x : {300.f, 310.f, 700.f}) EXPECT_TRUE(stepTo(x)) << x;
  SDL_SetWindowSize(theWindow(), 1000, 900);
  EXPECT_TRUE(stepTo(700)) << "of another size";
  // The scene stays as it is, so nothing but the event tells the window to put its pixels back.
  SDL_FillRect(SDL_GetWindowSurface(theWindow()), nullptr, 0x123456);
  SDL_Event uncovered{.type = SDL_WINDOWEVENT};
  uncovered.window.event = SDL_WINDOWEVENT_EXPOSED;
  SDL_PushEvent(&uncovered);
  EXPECT_TRUE(stepTo(700)) << "after its pixels were lost";
  // The window is declared after the director and is destroyed before it, so the director first
  // gives up the scene and the window's renderer.
  director.clearStage();
  director.setRenderer(nullptr);
}

TEST(SdlDrawingTest, ClicksArriveInTheWorldAndTheBackKeyOnItsRelease) {
  Director director;
  SdlWindow window("test");
  director.replaceScene(make<Scene>());
  std::vector<std::string> heard;
  const auto listener = make<TouchListener>();
  listener->onBegan = [&](Touch& touch) {
    heard.push_back("touch " + std::to_string(std::lround(touch.at().x)) + " " +
                    std::to_string(std::lround(touch.at().y)));
    // Accepting the touch is what brings its end to this listener.
    return true;
  };
  listener->onEnded = [&](Touch&) { heard.push_back("end"); };
  director.runningScene()->addTouchListener(listener);
  director.runningScene()->listen(kBackKeyEvent, [&](const std::any&) { heard.push_back("back"); });

  int width = 0, height = 0;
  SDL_GetWindowSize(theWindow(), &width, &height);
  // Sends one event through a whole frame and returns what poll() says, which is false once the
  // window is to close.
  const auto send = [&](uint32_t type, auto fill) {
    SDL_Event event{};
    event.type = type;
    fill(event);
    SDL_PushEvent(&event);
    const bool open = window.poll(director);
    director.step(0);
    return open;
  };
  // SDL counts y from the top, the world from the bottom: a quarter of the way down is 640 * 3 / 4
  // = 480, and a quarter across is 1136 / 4 = 284.
  const auto click = [&](SDL_Event& event) {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = width / 4;
    event.button.y = height / 4;
  };
  const auto escape = [](SDL_Event& event) { event.key.keysym.sym = SDLK_ESCAPE; };
  send(SDL_MOUSEBUTTONDOWN, click);
  send(SDL_MOUSEBUTTONUP, click);
  send(SDL_KEYDOWN, escape);
  // A mark between the two halves of the key press: "back" must come after it.
  heard.push_back("release");
  send(SDL_KEYUP, escape);
  EXPECT_THAT(heard, testing::ElementsAre("touch 284 480", "end", "release", "back"));
  // Another window comes to the front while the key is held: SDL lets it go by itself.
  SDL_Event released{.type = SDL_KEYUP};
  escape(released);
  // Only queued, not polled: the release and the loss of focus then meet in the same poll, which
  // must not count such a release as the back key. The list keeps its four entries.
  SDL_PushEvent(&released);
  send(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_FOCUS_LOST; });
  EXPECT_EQ(heard.size(), 4u);

  const auto field = make<TextInput>();
  director.runningScene()->addChild(field);
  field->focus();
  SDL_SetClipboardText("昆仑");
  send(SDL_KEYDOWN, [](SDL_Event& event) {
    event.key.keysym.sym = SDLK_v;
    event.key.keysym.mod = KMOD_LCTRL;
  });
  EXPECT_EQ(field->text(), "昆仑");
  // On a Cyrillic keyboard the same key is another letter, which must not be typed as well.
  const auto letter = [](SDL_Event& event) { SDL_strlcpy(event.text.text, "м", 3); };
  // The key is known by its place, as its symbol, 0x43c, is the Cyrillic letter. The text event
  // behind it is swallowed once; the next one is typed as usual.
  send(SDL_KEYDOWN,
       [](SDL_Event& event) { event.key.keysym = {SDL_SCANCODE_V, 0x43c, KMOD_LCTRL, 0}; });
  send(SDL_TEXTINPUT, letter);
  EXPECT_EQ(field->text(), "昆仑昆仑");
  send(SDL_TEXTINPUT, letter);
  EXPECT_EQ(field->text(), "昆仑昆仑м");
  // AltGr, as for the @ of an address.
  send(SDL_KEYDOWN, [](SDL_Event& event) {
    event.key.keysym = {SDL_SCANCODE_Q, SDLK_q, KMOD_LCTRL | KMOD_RALT, 0};
  });
  send(SDL_TEXTINPUT, [](SDL_Event& event) { SDL_strlcpy(event.text.text, "@", 2); });
  EXPECT_EQ(field->text(), "昆仑昆仑м@");
  // Select all, then cut, with the right Ctrl key and with no place given: here the symbol alone
  // must do.
  for (const SDL_Keycode key : {SDLK_a, SDLK_x}) {
    send(SDL_KEYDOWN, [key](SDL_Event& event) {
      event.key.keysym = {SDL_SCANCODE_UNKNOWN, key, KMOD_RCTRL, 0};
    });
  }
  EXPECT_EQ(field->text(), "");
  // The text belongs to the caller and must go back through SDL_free.
  const std::unique_ptr<char, void (*)(void*)> cut(SDL_GetClipboardText(), SDL_free);
  EXPECT_STREQ(cut.get(), "昆仑昆仑м@");
  const auto home = [](SDL_Event& event) { event.key.keysym.sym = SDLK_HOME; };
  // A release moves nothing, and the letter after it is typed although the last key pressed was a
  // shortcut. Only the pressing of Home puts the @ in front of it.
  send(SDL_KEYUP, home);
  send(SDL_TEXTINPUT, letter);
  send(SDL_KEYDOWN, home);
  send(SDL_TEXTINPUT, [](SDL_Event& event) { SDL_strlcpy(event.text.text, "@", 2); });
  EXPECT_EQ(field->text(), "@м");
  field->setContentSize({400, 400});
  field->setText("a\nb");
  send(SDL_KEYDOWN, [](SDL_Event& event) {
    event.key.keysym.sym = SDLK_HOME;
    event.key.keysym.mod = KMOD_LCTRL;
  });
  send(SDL_KEYUP, home);
  send(SDL_TEXTINPUT, letter);
  EXPECT_EQ(field->text(), "мa\nb") << "with Ctrl to the text's beginning";
  EXPECT_FALSE(send(SDL_QUIT, [](SDL_Event&) {}));
}

TEST(SdlDrawingTest, TheUsualFontServesWhereTheBrushOrOneOfItsLettersIsMissing) {
  const std::string file = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf";
  SourceFiles files;
  files.instead[file] = "";
  SdlFonts fonts(files);
  const auto painted = [&](std::string_view text, std::string font) {
    TextStyle style;
    style.font = std::move(font);
    return fonts.paint(text, style, 1).pixels;
  };
  const std::string usual = "fnt/HuaKangYuanTi.TTF";
  const std::string brush = file + ";" + usual;
  fonts.openAhead(brush);
  // This needs the brush font to be installed at that path; without it both pictures would be in
  // the usual font.
  EXPECT_NE(painted("背包", brush), painted("背包", usual));
  EXPECT_EQ(painted("背包", "/no/such.ttf;" + usual), painted("背包", usual));
  // The brush lacks the Thai letter, and the whole text changes its font, not just that letter:
  // the picture is the same as with the usual font alone.
  EXPECT_EQ(painted("背包ก", brush), painted("背包ก", usual));
}

// As after an update whose last bytes have not arrived, or on a disk that loses some.
TEST(SdlDrawingTest, TheSystemsFontServesForADamagedOne) {
  const TempDir dir;
  std::ostringstream whole;
  whole << std::ifstream("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf").rdbuf();
  dir.put("half.ttf", whole.str().substr(0, whole.str().size() / 2));
  dir.put("text.ttf", "no font at all");
  dir.put("empty.ttf", "");
  SourceFiles files;
  const auto painted = [&](const std::string& font, const std::string& preferred = "") {
    TextStyle style;
    style.font = font;
    // New SdlFonts for each picture, so that nothing learnt about one damaged font helps with the
    // next.
    return SdlFonts(files, preferred).paint("背包", style, 1).pixels;
  };
  const auto usual = painted("");
  for (const char* name : {"half.ttf", "text.ttf", "empty.ttf"}) {
    files.instead[dir / name] = "";
    // The damaged font is tried in three places: alone, at the head of a list, and as the
    // preferred one.
    EXPECT_EQ(painted(dir / name), usual) << name;
    EXPECT_EQ(painted(dir / name + ";fnt/HuaKangYuanTi.TTF"), usual) << name;
    EXPECT_EQ(painted("", dir / name), usual) << name;
  }
}

TEST(SdlDrawingTest, TextIsMeasuredAsItIsPaintedAtEveryScale) {
  const SourceFiles files;
  SdlFonts fonts(files);
  TextStyle style;
  style.font = "fnt/HuaKangYuanTi.TTF";  // not shipped: the system's font serves
  style.strokeWidth = 2;
  // A wrap width of 0 leaves the text on one line.
  for (const float wrap : {0.f, 130.f}) {
    style.wrapWidth = wrap;
    const Size size = fonts.measure("恭喜获得 3 个奖励，请到背包查看", style);
    if (wrap > 0) {
      EXPECT_LE(size.width, wrap);
    }
    for (const float scale : {1.f, 1.5f, 2.f}) {
      const Bitmap painted = fonts.paint("恭喜获得 3 个奖励，请到背包查看", style, scale);
      // A stroke of 2 stands out on both sides, which measure() leaves out: 4 units, or 6 pixels
      // at a scale of 1.5. The height must fit to a pixel, while the width may differ by as much
      // as the rim.
      EXPECT_NEAR(static_cast<float>(painted.width), size.width * scale + 4 * scale, 4 * scale);
      EXPECT_NEAR(static_cast<float>(painted.height), size.height * scale + 4 * scale, 1);
      EXPECT_TRUE(std::ranges::any_of(painted.pixels, [](Color c) { return c == Color{}; }));
    }
  }
}

// It is measured without a look at its letters, whose rims may stick out.
TEST(SdlDrawingTest, ALineOfChineseIsAsWideAsItsPicture) {
  const SourceFiles files;
  SdlFonts fonts(files);
  for (const float size : {14.f, 17.5f, 20.f, 31.f}) {
    TextStyle style;
    style.font = "fnt/HuaKangYuanTi.TTF";
    style.size = size;
    // Full-width digits and commas, a plain 3 between Chinese letters and a mark behind a kana are
    // here too, as a width reckoned letter by letter could go wrong at them.
    for (const char* text :
         {"绿", "敬请期待", "娲皇遗迹", "守卫西岐，", "一", "等级１２", "第3关", "ヴヸ゙"}) {
      EXPECT_NEAR(fonts.measure(text, style).width, fonts.paint(text, style, 1).width, 2)
          << text << " " << size;
    }
  }
}

TEST(SdlDrawingTest, PicturesSurviveTheirFile) {
  const TempDir dir;
  Bitmap bitmap(3, 2, {10, 20, 30, 255});
  bitmap.at(2, 1) = {200, 100, 50, 128};
  bitmap.at(0, 0) = {0, 0, 0, 0};
  EXPECT_THROW(SdlImages::savePng(bitmap, dir / "no folder/a.png"), ScriptError);
  SdlImages::savePng(bitmap, dir / "a.png");
  const std::string file = dir.get("a.png");
  const SdlImages images;
  const auto read = images.decode(file);
  ASSERT_TRUE(read);
  // The half clear pixel keeps its colour values; they are not multiplied by its alpha on the way.
  EXPECT_EQ(read->at(2, 1), bitmap.at(2, 1));
  // A clear pixel takes its neighbour's colour, so that the rim does not darken when scaled.
  EXPECT_EQ(read->at(0, 0), (Color{10, 20, 30, 0}));
  // Even a file that is short of its last byte must be refused, not shown in part.
  for (size_t length = 0; length < file.size(); ++length) {
    EXPECT_FALSE(images.decode(file.substr(0, length))) << length;
  }
}

}  // namespace
}  // namespace plorx
