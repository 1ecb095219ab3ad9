#include "platform/SdlFonts.h"

#include <fcntl.h>
#include <SDL_ttf.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <sstream>
#include <utility>

#include "engine/base/DamagedFile.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Cover.h"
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
    "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf",
};

// Middle of the letters above the base line, as a share of their size: so that a text stands
// upright in the middle of its line, whatever room the font leaves above it.
constexpr float kMiddle = 0.36f;
// Sizes are kept in parts of a pixel, so that text grows evenly with the window.
constexpr float kParts = 72;
// Hinting takes time, and from so many pixels on nobody sees it.
constexpr float kUnhinted = 48;

// Null for an empty line.
SdlSurface write(TTF_Font* font, const std::u32string& line) {
  return SdlSurface(TTF_RenderUTF8_Blended(font, encodeUtf8(line).c_str(), {255, 255, 255, 255}));
}

bool isVisible(const SdlSurface& surface) {
  if (!surface) return false;
  const auto* pixels = static_cast<const uint32_t*>(surface->pixels);
  return std::any_of(pixels, pixels + surface->pitch / 4 * surface->h,
                     [](uint32_t pixel) { return pixel >> 24 > 0; });
}

// Empty for an empty line.
Cover coverOf(const SdlSurface& surface) {
  if (!surface) return {0, 0};
  Cover cover(surface->w, surface->h);
  for (int y = 0; y < cover.height; ++y) {
    const auto* pixels = reinterpret_cast<const uint32_t*>(
        static_cast<const char*>(surface->pixels) + y * surface->pitch);
    std::transform(pixels, pixels + cover.width, cover.row(y),
                   [](uint32_t pixel) { return static_cast<uint8_t>(pixel >> 24); });
  }
  return cover;
}

void paintLine(Bitmap& into, const Cover& line, int left, int top, Color color) {
  for (int y = std::max(0, -top); y < std::min(line.height, into.height - top); ++y) {
    const uint8_t* const row = line.row(y);
    for (int x = std::max(0, -left); x < std::min(line.width, into.width - left); ++x) {
      if (row[x] > 0) {
        over(into.at(left + x, top + y), faded(color, static_cast<float>(row[x]) / 255));
      }
    }
  }
}

// Read as a file, a font costs several calls to the system for each letter.
struct MappedFile {
  explicit MappedFile(const std::string& path) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    size = static_cast<size_t>(::lseek(file, 0, SEEK_END));
    bytes = ::mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    ::close(file);
    if (bytes == MAP_FAILED) throw ScriptError("cannot be read");
  }
  ~MappedFile() { ::munmap(bytes, size); }
  MappedFile(const MappedFile&) = delete;
  MappedFile& operator=(const MappedFile&) = delete;

  void* bytes;
  size_t size;
};

// One opened font serves all sizes: to open it takes milliseconds, and half a megabyte.
class Pen {
 public:
  Pen(const MappedFile& file, bool hinted)
      : m_font(TTF_OpenFontRW(SDL_RWFromConstMem(file.bytes, static_cast<int>(file.size)), 1, 1),
               TTF_CloseFont),
        m_hinted(hinted) {
    if (!m_font) throw ScriptError(std::string("is no font: ") + TTF_GetError());
  }

  // Holds until the next call.
  TTF_Font* at(float pixels) {
    const auto parts = static_cast<unsigned>(std::max(1l, std::lround(pixels * kParts)));
    if (std::exchange(m_parts, parts) != parts) {
      TTF_SetFontSizeDPI(m_font.get(), 1, parts, parts);
      const bool hinted = m_hinted && static_cast<float>(parts) < kUnhinted * kParts;
      TTF_SetFontHinting(m_font.get(), hinted ? TTF_HINTING_LIGHT_SUBPIXEL : TTF_HINTING_NONE);
    }
    return m_font.get();
  }

  bool has(char32_t letter) const { return TTF_GlyphIsProvided32(m_font.get(), letter) != 0; }

 private:
  std::unique_ptr<TTF_Font, void (*)(TTF_Font*)> m_font;
  bool m_hinted;
  unsigned m_parts = 0;
};

int advanceOf(TTF_Font* font, char32_t letter) {
  int advance = 0;
  TTF_GlyphMetrics32(font, letter, nullptr, nullptr, nullptr, nullptr, &advance);
  return advance;
}

// Chinese letters, their signs and full-width Latin ones: each fills a square of the font's size.
// Not so the kana, whose marks join the letter before.
bool isSquare(char32_t letter) {
  return (letter >= 0x4E00 && letter < 0xA000) || (letter >= 0x3000 && letter <= 0x3020) ||
         (letter > 0xFF00 && letter < 0xFF5F);
}

// They add up to whole pixels alone.
bool isOfSquares(const std::u32string& line, float pixels) {
  return !line.empty() && pixels == std::floor(pixels) && std::ranges::all_of(line, isSquare);
}

// To look at a letter takes longer than all the rest.
int widthOf(TTF_Font* font, float pixels, const std::u32string& line) {
  if (isOfSquares(line, pixels)) return static_cast<int>(pixels) * static_cast<int>(line.size());
  int width = 0;
  TTF_SizeUTF8(font, encodeUtf8(line).c_str(), &width, nullptr);
  return width;
}

}  // namespace

class SdlFonts::Face {
  MappedFile m_file;
  bool m_hinted;

 public:
  Face(const std::string& path, bool hinted) : m_file(path), m_hinted(hinted) {
    // A file that is cut off opens all the same, and writes nothing.
    for (const char32_t letter : {U'一', U'A'}) {
      if (pen.has(letter) && !isVisible(write(pen.at(20), {letter})))
        throw ScriptError("is damaged");
    }
  }

  bool canWrite(std::string_view text) const {
    return std::ranges::all_of(decodeUtf8(text), [this](char32_t letter) {
      return letter == U'\n' || m_ruler.has(letter);
    });
  }

  // Lines break as measured, whatever the scale.
  std::vector<TextLine> linesOf(std::string_view text, const TextStyle& style) {
    return wrapText(text, style.wrapWidth, [&](char32_t letter) {
      if (style.wrapWidth <= 0) return 0.f;
      if (isSquare(letter)) letter = U'一';
      const auto [entry, isNew] = m_advances.try_emplace({style.size, letter});
      if (isNew) entry->second = advanceOf(m_ruler.at(style.size), letter);
      return static_cast<float>(entry->second);
    });
  }

  int measure(const std::u32string& line, float size) {
    constexpr size_t kMost = 4000;
    if (m_widths.size() > kMost) m_widths.clear();
    const auto [entry, isNew] = m_widths.try_emplace({size, line});
    if (isNew) entry->second = widthOf(m_ruler.at(size), size, line);
    return entry->second;
  }

  Pen pen{m_file, m_hinted};

 private:
  Pen m_ruler{m_file, false};  // hinting moves an edge by half a pixel, for ten times the work
  std::map<std::pair<float, char32_t>, int> m_advances;
  std::map<std::pair<float, std::u32string>, int> m_widths;
};

SdlFonts::SdlFonts(const FileSource& files, const std::string& preferred) : m_files(files) {
  m_system.assign(std::begin(kSystemFonts), std::end(kSystemFonts));
  m_system.insert(m_system.begin(), preferred);
  std::erase_if(m_system, [](const std::string& path) { return !std::filesystem::exists(path); });
  if (m_system.empty()) throw ScriptError("no Chinese font found: install fonts-wqy-microhei");
  if (TTF_Init() != 0) throw ScriptError(std::string("fonts: ") + TTF_GetError());
}

SdlFonts::~SdlFonts() {
  if (m_latest.valid()) std::exchange(m_latest, {}).wait();
  m_faces.clear();
  TTF_Quit();
}

const SdlFonts::Opening& SdlFonts::open(const std::string& path, bool hinted) {
  Opening& face = m_faces[path];
  if (face.valid()) return face;
  // One after the other: the library can write with one font while it opens another, but no more.
  return m_latest = face = std::async(std::launch::async, [path, hinted, before = m_latest] {
           if (before.valid()) before.wait();
           std::unique_ptr<Face> face;
           try {
             face = std::make_unique<Face>(path, hinted);
           } catch (const ScriptError& error) {
             tellDamaged(path, error.what());
             SDL_TLSCleanup();  // the library keeps an error for each thread
           }
           return face;
         });
}

std::vector<std::string> SdlFonts::filesOf(const std::string& font) const {
  std::vector<std::string> files;
  std::istringstream names(font);
  std::string path;
  for (std::string name; std::getline(names, name, ';');) {
    if (!path.empty()) files.push_back(path);
    path = m_files.fullPath(name);
  }
  files.push_back(path.empty() ? m_system.front() : path);
  return files;
}

void SdlFonts::openAhead(const std::string& font) {
  const std::vector<std::string> files = filesOf(font);
  open(files.back(), true);
  if (files.size() > 1) open(files.front(), false);
}

SdlFonts::Face& SdlFonts::face(const std::string& font, std::string_view text) {
  const auto [choice, isNew] = m_choices.try_emplace(font);
  if (isNew) choice->second = filesOf(font);
  const std::vector<std::string>& files = choice->second;
  // Those before the last write titles, which are large and look better unhinted.
  for (size_t i = 0; i + 1 < files.size(); ++i) {
    if (const auto& face = open(files[i], false).get(); face && face->canWrite(text)) return *face;
  }
  if (const auto& face = open(files.back(), true).get()) return *face;
  for (const std::string& system : m_system) {
    if (const auto& face = open(system, true).get()) return *face;
  }
  throw ScriptError("no Chinese font can be read: install fonts-wqy-microhei anew");
}

Size SdlFonts::measure(std::string_view text, const TextStyle& style) {
  Face& face = this->face(style.font, text);
  const auto lines = face.linesOf(text, style);
  int widest = 0;
  for (const TextLine& line : lines)
    widest = std::max(widest, face.measure(line.letters, style.size));
  return {static_cast<float>(widest), static_cast<float>(lines.size()) * style.lineHeight()};
}

Bitmap SdlFonts::paint(std::string_view text, const TextStyle& style, float pixelsPerPoint) {
  Face& face = this->face(style.font, text);
  const auto lines = face.linesOf(text, style);
  const float pixels = style.size * pixelsPerPoint;
  const int border = style.border(pixelsPerPoint);
  TTF_Font* const font = face.pen.at(pixels);

  std::vector<Cover> written;
  int widest = 0;
  for (const TextLine& line : lines) {
    written.push_back(coverOf(write(font, line.letters)));
    widest = std::max(widest, written.back().width);
  }
  const float lineHeight = style.lineHeight() * pixelsPerPoint;
  Bitmap bitmap(
      widest + 2 * border,
      static_cast<int>(std::ceil(lineHeight * static_cast<float>(lines.size()))) + 2 * border,
      faded(border > 0 ? style.stroke : style.color, 0));
  for (size_t i = 0; i < lines.size(); ++i) {
    const int spare = widest - written[i].width;
    const int left = style.align == TextStyle::Align::Left     ? 0
                     : style.align == TextStyle::Align::Center ? spare / 2
                                                               : spare;
    const float baseLine = lineHeight * (static_cast<float>(i) + 0.5f) + kMiddle * pixels;
    const int top = static_cast<int>(std::lround(baseLine)) - TTF_FontAscent(font);
    // The library's own outlines take ten times as long.
    if (border > 0) paintLine(bitmap, written[i].withRim(border), left, top, style.stroke);
    paintLine(bitmap, written[i], left + border, top + border, style.color);
  }
  return bitmap;
}

}  // namespace plorx
