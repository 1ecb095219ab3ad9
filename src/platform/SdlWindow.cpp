/*
 * Opens the game's window, picks what draws in it and turns SDL's events into the game's input.
 * The constructor starts SDL's video, makes the window and then a renderer: SdlRenderer on a real
 * graphics card, else SdlPainter. After that, poll() does the work: it first tells the input
 * method where the focused text field is, then passes the waiting events through handle(), which
 * queues InputEvents at the Director. Positions go from desktop points to pixels to the world on
 * the way in, and back for the caret.
 */
#include "platform/SdlWindow.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <optional>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Node.h"
#include "platform/FrameDemand.h"
#include "platform/Noise.h"
#include "platform/SdlPainter.h"
#include "platform/SdlRenderer.h"

namespace plorx {
namespace {

// SDL keeps only its latest error, so call this straight after the call that failed.
[[noreturn]] void fail(const char* what) {
  throw ScriptError(std::string(what) + ": " + SDL_GetError());
}

// In steps of a quarter, as large as fits comfortably on the screen.
float comfortableScale() {
  SDL_Rect usable{};
  if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return 1;
  // A tenth of the screen stays free. A fit of 1.37 gives floor(5.48) / 4 = 1.25; the result stays
  // between 0.5 and 2.
  const float fit = 0.9f * std::min(static_cast<float>(usable.w) / kWorldSize.width,
                                    static_cast<float>(usable.h) / kWorldSize.height);
  return std::clamp(std::floor(fit * 4) / 4, 0.5f, 2.f);
}

// Of a list, when the wheel turns by a notch.
constexpr float kPointsANotch = 80;

// Where no desktop answers, SDL falls back to windows that nobody sees, unless somebody wants that.
bool isBlind() {
  return !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
         std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen";
}

// Ctrl and Alt together are the key AltGr on some systems, which types.
bool isShortcut(const SDL_Keysym& key) { return (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT); }

// Some layouts have letters of their own in place of the Latin ones: there the key's place counts.
SDL_Keycode latinLetter(const SDL_Keysym& key) {
  // Codes below 128 are ASCII, and keys without a character, such as the arrows, carry the mask
  // bit. A Cyrillic letter has neither: on the key where C sits it becomes SDLK_a + 2, which is
  // SDLK_c, so that Ctrl+C works there too.
  const bool latin = key.sym < 128 || (key.sym & SDLK_SCANCODE_MASK);
  const bool letter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  return latin || !letter ? key.sym : SDLK_a + (key.scancode - SDL_SCANCODE_A);
}

bool isBack(const SDL_Keysym& key) { return key.sym == SDLK_ESCAPE || key.sym == SDLK_AC_BACK; }

std::string pasted() {
  const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

constexpr std::pair<SDL_Keycode, EditKey> kEditKeys[] = {
    {SDLK_LEFT, EditKey::Left},
    {SDLK_RIGHT, EditKey::Right},
    {SDLK_UP, EditKey::Up},
    {SDLK_DOWN, EditKey::Down},
    {SDLK_HOME, EditKey::LineStart},
    {SDLK_END, EditKey::LineEnd},
    {SDLK_BACKSPACE, EditKey::EraseBack},
    {SDLK_DELETE, EditKey::EraseNext},
    {SDLK_TAB, EditKey::NextField},
};

// What a key does in a text field; most only type.
std::optional<InputEvent> editing(const SDL_Keysym& key) {
  const bool shift = key.mod & KMOD_SHIFT, shortcut = isShortcut(key);
  // Without Ctrl this matches none of the letters below, so a plain "a" is left to be typed.
  const SDL_Keycode letter = shortcut ? latinLetter(key) : SDLK_UNKNOWN;
  const auto copy = [](InputEvent::Kind kind) {
    return InputEvent{.kind = kind, .copied = [](const std::string& text) {
                        SDL_SetClipboardText(text.c_str());
                      }};
  };
  const auto edit = [&](EditKey does) {
    return InputEvent{.kind = InputEvent::Edit, .key = does, .selects = shift};
  };
  if (letter == SDLK_a) return edit(EditKey::All);
  // Has to come before the table, where Home and End without Ctrl mean the line. The same holds
  // for Shift with Delete below, which would otherwise erase instead of cut.
  if (letter == SDLK_HOME) return edit(EditKey::TextStart);
  if (letter == SDLK_END) return edit(EditKey::TextEnd);
  if (letter == SDLK_c || letter == SDLK_INSERT) return copy(InputEvent::Copy);
  if (letter == SDLK_x || (shift && key.sym == SDLK_DELETE)) return copy(InputEvent::Cut);
  if (letter == SDLK_v || (shift && key.sym == SDLK_INSERT)) {
    return InputEvent{.kind = InputEvent::Text, .text = pasted()};
  }
  if (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER) return InputEvent{InputEvent::Submit};
  const auto known =
      std::ranges::find(kEditKeys, key.sym, [](const auto& one) { return one.first; });
  // No edit; what the key types arrives as an SDL_TEXTINPUT event of its own.
  if (known == std::end(kEditKeys)) return std::nullopt;
  return edit(known->second);
}

// A shared_ptr made from a null pointer with a deleter still calls that deleter, hence the test in
// it. Callers have to check the result for null.
std::shared_ptr<SDL_Renderer> cardOf(SDL_Window* window) {
  return {SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC),
          [](SDL_Renderer* card) { card ? SDL_DestroyRenderer(card) : void(); }};
}

// Without a graphics card, OpenGL has the processor draw each frame as a whole.
bool isPretended(SDL_Renderer* card) {
  SDL_RendererInfo info{};
  SDL_GetRendererInfo(card, &info);
  if (info.flags & SDL_RENDERER_SOFTWARE) return true;
  if (SDL_GetHint(SDL_HINT_RENDER_DRIVER)) return false;  // somebody wants it so
  // The name can be asked for only while the renderer's OpenGL context is current, as it is just
  // after its creation. A renderer that gives no name counts as a real card.
  const auto get = reinterpret_cast<decltype(&glGetString)>(SDL_GL_GetProcAddress("glGetString"));
  const GLubyte* const name = get ? get(GL_RENDERER) : nullptr;
  const std::string_view device = name ? reinterpret_cast<const char*>(name) : "";
  constexpr std::string_view kKnown[] = {"llvmpipe", "softpipe", "Software Rasterizer"};
  return std::ranges::any_of(kKnown, [=](auto known) { return device.find(known) != device.npos; });
}

}  // namespace

SdlWindow::SdlWindow(const std::string& title) : m_window(nullptr, SDL_DestroyWindow) {
  // The input method shows by itself what is being composed, where the desktop lets it.
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // Long compositions then come as SDL_TEXTEDITING_EXT, which handle() takes as well.
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  hushWayland(true);
  // The result is kept until after the second hushWayland(), so that this one also runs when there
  // is no display.
  const bool isThere = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  hushWayland(false);
  if (!isThere) fail("no display");
  if (isBlind()) throw ScriptError("no display: start the game on a desktop");
  const float scale = comfortableScale();
  m_window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  static_cast<int>(kWorldSize.width * scale),
                                  static_cast<int>(kWorldSize.height * scale),
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (!m_window) fail("no window");
  makeRenderer();
  // On a desktop SDL begins with text input switched on. followTextField() switches it on again
  // when a field gets the focus.
  SDL_StopTextInput();
}

void SdlWindow::makeRenderer() {
  SDL_Window* const window = m_window.get();
  std::shared_ptr<SDL_Renderer> card = cardOf(window);
  if (card && !isPretended(card.get())) {
    // Made before the renderer, which is given a plain pointer to it.
    m_demand = std::make_unique<FrameDemand>(window);
    m_renderer = std::make_unique<SdlRenderer>(card, m_demand.get());
    return;
  }
  // A window can have only one renderer at a time, so this one goes before another way is tried.
  // From here on, card stays null unless the window gives no surface.
  card = nullptr;
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  if (!SDL_GetWindowSurface(window) && !(card = cardOf(window))) fail("no renderer");
  m_demand = std::make_unique<FrameDemand>(window);
  m_renderer = std::make_unique<SdlPainter>(*window, card, *m_demand);
}

SdlWindow::~SdlWindow() {
  // The order matters: the renderer uses the demand and the window, and all of it has to be gone
  // before SDL's video ends. Left to the members' own destructors, that would happen after
  // SDL_QuitSubSystem().
  m_renderer = nullptr;
  m_demand = nullptr;
  m_window = nullptr;
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Renderer& SdlWindow::renderer() { return *m_renderer; }

bool SdlWindow::poll(Director& director) {
  followTextField(director);
  SDL_Event event;
  while (SDL_PollEvent(&event)) handle(event, director);
  // Queued after the whole batch, so a loss of focus later in the same batch still takes it back.
  // Several releases in one batch give one Back.
  if (std::exchange(m_back, false)) director.queueInput({InputEvent::Back});
  return m_open;
}

bool SdlWindow::isMinimised() const {
  return SDL_GetWindowFlags(m_window.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
}

bool SdlWindow::wantsFrame() const { return !isMinimised() && m_demand->exists(); }

WorldPlace SdlWindow::place() const {
  int width = 0, height = 0;
  SDL_GetWindowSizeInPixels(m_window.get(), &width, &height);
  return {width, height};
}

// Mouse and input method count in the desktop's points, of which each may have several pixels.
float SdlWindow::pixelsPerDesktopPoint() const {
  // A window 800 points wide with 1600 pixels gives 2.
  int width = 1, pixels = 1;
  SDL_GetWindowSize(m_window.get(), &width, nullptr);
  SDL_GetWindowSizeInPixels(m_window.get(), &pixels, nullptr);
  return static_cast<float>(pixels) / static_cast<float>(width);
}

Vec2 SdlWindow::toWorld(int x, int y) const {
  const float dense = pixelsPerDesktopPoint();
  return place().toWorld({static_cast<float>(x) * dense, static_cast<float>(y) * dense});
}

void SdlWindow::handle(const SDL_Event& event, Director& director) {
  // The flag holds for just one event: each event clears it, and only a key press may set it
  // again.
  const bool followsShortcut = std::exchange(m_shortcut, false);
  switch (event.type) {
    case SDL_QUIT:
      m_open = false;
      return;
    case SDL_WINDOWEVENT:
      if (event.window.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
      director.queueInput({InputEvent::Compose});
      m_back = false;  // keys that are held count as released when the window loses them
      if (std::exchange(m_pressed, false)) director.queueInput({InputEvent::TouchCancelled});
      return;
    // A finger counts as the mouse.
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) return;
      m_pressed = true;
      // Moves and the release then reach the window even when the pointer has left it.
      SDL_CaptureMouse(SDL_TRUE);
      director.queueInput({InputEvent::TouchBegan, toWorld(event.button.x, event.button.y)});
      return;
    case SDL_MOUSEMOTION:
      if (!m_pressed) return;
      director.queueInput({InputEvent::TouchMoved, toWorld(event.motion.x, event.motion.y)});
      return;
    case SDL_MOUSEBUTTONUP:
      // The button is tested first, so releasing another one does not end the touch. A release
      // after TouchCancelled finds m_pressed false and is dropped.
      if (event.button.button != SDL_BUTTON_LEFT || !std::exchange(m_pressed, false)) return;
      SDL_CaptureMouse(SDL_FALSE);
      director.queueInput({InputEvent::TouchEnded, toWorld(event.button.x, event.button.y)});
      return;
    case SDL_MOUSEWHEEL: {
      const SDL_MouseWheelEvent& wheel = event.wheel;
      // SDL counts a turn away from the user as positive. One such notch gives -80 vertically,
      // half a notch on a fine wheel -40.
      director.queueInput({InputEvent::Wheel,
                           toWorld(wheel.mouseX, wheel.mouseY),
                           {},
                           Vec2{-wheel.preciseX, -wheel.preciseY} * kPointsANotch});
      return;
    }
    case SDL_KEYUP:
      // Or-ed in, so that another key's release in the same batch does not clear it.
      m_back |= isBack(event.key.keysym);
      return;
    case SDL_KEYDOWN:
      m_shortcut = isShortcut(event.key.keysym);
      if (auto input = editing(event.key.keysym)) director.queueInput(std::move(*input));
      return;
    case SDL_TEXTEDITING:
      director.queueInput({InputEvent::Compose, {}, event.edit.text});
      return;
    case SDL_TEXTEDITING_EXT: {  // a longer one
      // SDL leaves this text to the receiver of the event, who has to free it.
      const std::unique_ptr<char, void (*)(void*)> text(event.editExt.text, SDL_free);
      director.queueInput({InputEvent::Compose, {}, text.get()});
      return;
    }
    case SDL_TEXTINPUT:
      if (followsShortcut) return;  // the letter of its key
      director.queueInput({InputEvent::Text, {}, event.text.text});
      return;
    default:
      return;
  }
}

// The input method opens with the field that has the focus, and shows its choices at the caret,
// also when that has moved or the window has another size.
void SdlWindow::followTextField(const Director& director) {
  const Node* field = director.textField();
  const bool isNew = std::exchange(m_field, field) != field;
  if (!field) {
    if (isNew) SDL_StopTextInput();
    return;
  }
  const Rect box = director.typingPlace();
  // SDL's rectangle begins at its upper left corner, hence maxY().
  const Vec2 corner = place().toPixels({box.x, box.maxY()});
  // With 3 pixels to a world point and 2 to a desktop point, scale is 1.5: a caret 20 high in the
  // world is 30 high on the desktop.
  const float dense = pixelsPerDesktopPoint(), scale = place().pixelsPerPoint() / dense;
  const Rect caret{corner.x / dense, corner.y / dense, box.width * scale, box.height * scale};
  // The exchange stands first so that the new place is remembered in either case. A new field at
  // the very place of the last one must still go on, or text input would not start for it.
  if (std::exchange(m_fieldPlace, caret) == caret && !isNew) return;
  const SDL_Rect whole{static_cast<int>(caret.x), static_cast<int>(caret.y),
                       static_cast<int>(caret.width), static_cast<int>(caret.height)};
  SDL_SetTextInputRect(&whole);
  if (isNew) SDL_StartTextInput();
}

}  // namespace plorx
