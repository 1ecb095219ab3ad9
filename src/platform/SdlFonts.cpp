#include "platform/SdlFonts.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <filesystem>
#include <unordered_map>

#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/TextWrap.h"
#include "platform/SdlSurface.h"

namespace plorx {
namespace {

constexpr const char* kSystemFonts[] = {
    "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
    "/usr/share/fonts/wenquanyi/wqy-microhei/wqy-microhei.ttc",
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
    "/usr/share/fonts/noto-cjk/NotoSansCJK-Regular.ttc",
    "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf",
};

// Middle of the letters above the base line, as a share of their size: so that a text stands
// upright in the middle of its line, whatever room the font leaves above it.
constexpr float kMiddle = 0.36f;
// Sizes are kept in parts of a pixel, so that text grows evenly with the window.
constexpr float kParts = 72;
// Hinting costs milliseconds for each new size, and from so many pixels on nobody sees it.
constexpr float kUnhinted = 48;

void paintLine(Bitmap& into, TTF_Font* font, const std::string& line, int left, int top,
               Color color) {
  const SdlSurface surface(TTF_RenderUTF8_Blended(font, line.c_str(), {255, 255, 255, 255}));
  if (!surface) return;  // an empty line
  for (int y = std::max(0, -top); y < std::min(surface->h, into.height - top); ++y) {
    const auto* row = reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface->pixels) +
                                                        y * surface->pitch);
    for (int x = std::max(0, -left); x < std::min(surface->w, into.width - left); ++x) {
      const uint32_t cover = row[x] >> 24;
      if (cover > 0) {
        over(into.at(left + x, top + y), faded(color, static_cast<float>(cover) / 255));
      }
    }
  }
}

}  // namespace

struct SdlFonts::Face {
  Face(const std::string& file, int parts, int outline)
      : font(TTF_OpenFontDPI(file.c_str(), 1, static_cast<unsigned>(parts),
                             static_cast<unsigned>(parts))) {
    if (!font) throw ScriptError("font " + file + ": " + TTF_GetError());
    const bool large = static_cast<float>(parts) >= kUnhinted * kParts;
    TTF_SetFontHinting(font, large ? TTF_HINTING_NONE : TTF_HINTING_LIGHT_SUBPIXEL);
    TTF_SetFontOutline(font, outline);
  }
  ~Face() { TTF_CloseFont(font); }
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;

  float advance(char32_t letter) {
    const auto [entry, isNew] = m_advances.try_emplace(letter);
    if (isNew) {
      int width = 0;
      TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, nullptr, &width);
      entry->second = static_cast<float>(width);
    }
    return entry->second;
  }

  TTF_Font* const font;

 private:
  std::unordered_map<char32_t, float> m_advances;
};

SdlFonts::SdlFonts(const FileSource& files, const std::string& preferred) : m_files(files) {
  const auto exists = [](const std::string& path) { return std::filesystem::exists(path); };
  if (!preferred.empty() && exists(preferred)) m_system = preferred;
  const auto known = std::ranges::find_if(kSystemFonts, exists);
  if (m_system.empty() && known != std::end(kSystemFonts)) m_system = *known;
  if (m_system.empty()) throw ScriptError("no Chinese font found: install fonts-wqy-microhei");
  if (TTF_Init() != 0) throw ScriptError(std::string("fonts: ") + TTF_GetError());
}

SdlFonts::~SdlFonts() {
  m_faces.clear();
  TTF_Quit();
}

std::string SdlFonts::fileOf(const std::string& font) const {
  const std::string own = font.empty() ? "" : m_files.fullPath(font);
  return own.empty() ? m_system : own;
}

SdlFonts::Face& SdlFonts::face(const std::string& font, float pixels, int outline) {
  const int parts = std::max(1, static_cast<int>(std::lround(pixels * kParts)));
  std::unique_ptr<Face>& face = m_faces[{font, parts, outline}];
  if (!face) face = std::make_unique<Face>(fileOf(font), parts, outline);
  return *face;
}

// A window that is being dragged to another size asks for every size on the way.
void SdlFonts::tidy() {
  constexpr size_t kMost = 100;
  if (m_faces.size() > kMost) m_faces.clear();
}

Size SdlFonts::measure(std::string_view text, const TextStyle& style) {
  tidy();
  Face& face = this->face(style.font, style.size, 0);
  const auto lines =
      wrapText(text, style.wrapWidth, [&](char32_t letter) { return face.advance(letter); });
  int widest = 0;
  for (const std::u32string& line : lines) {
    int width = 0;
    TTF_SizeUTF8(face.font, encodeUtf8(line).c_str(), &width, nullptr);
    widest = std::max(widest, width);
  }
  return {static_cast<float>(widest), static_cast<float>(lines.size()) * style.lineHeight()};
}

Bitmap SdlFonts::paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) {
  tidy();
  // Lines break as measured, whatever the scale.
  Face* measured = style.wrapWidth > 0 ? &face(style.font, style.size, 0) : nullptr;
  const auto lines = wrapText(text, style.wrapWidth, [&](char32_t letter) {
    return measured ? measured->advance(letter) : 0;
  });
  const float pixels = style.size * pixelsPerPoint;
  const int border = style.border(pixelsPerPoint);
  TTF_Font* fill = face(style.font, pixels, 0).font;
  TTF_Font* stroke = border > 0 ? face(style.font, pixels, border).font : nullptr;

  std::vector<int> widths;
  for (const std::u32string& line : lines) {
    TTF_SizeUTF8(fill, encodeUtf8(line).c_str(), &widths.emplace_back(), nullptr);
  }
  const int widest = std::ranges::max(widths);
  const float lineHeight = style.lineHeight() * pixelsPerPoint;
  Bitmap bitmap(
      widest + 2 * border,
      static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size()))) + 2 * border,
      faded(border > 0 ? style.stroke : style.color, 0));
  for (size_t i = 0; i < lines.size(); ++i) {
    const int spare = widest - widths[i];
    const int left = style.align == TextStyle::Align::Left     ? 0
                     : style.align == TextStyle::Align::Center ? spare / 2
                                                               : spare;
    const float baseLine = lineHeight * (static_cast<float>(i) + 0.5f) + kMiddle * pixels;
    const int top = static_cast<int>(std::lround(baseLine)) - TTF_FontAscent(fill);
    const std::string line = encodeUtf8(lines[i]);
    if (stroke) paintLine(bitmap, stroke, line, left, top, style.stroke);
    paintLine(bitmap, fill, line, left + border, top + border, style.color);
  }
  return bitmap;
}

}  // namespace plorx
