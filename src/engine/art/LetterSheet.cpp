/*
 * Fills one map from code points to places in a shared picture, either from the text of a bitmap
 * font or by laying out a fixed set of characters itself. In the second case the places are
 * settled at once in unscaled units, while the pixels come from a callback that is given the
 * scale. Lookups need nothing but the map, which no longer changes after construction.
 */
#include "engine/art/LetterSheet.h"

#include <sstream>

#include "engine/base/FileNumber.h"
#include "engine/base/Guard.h"
#include "engine/base/Utf8.h"
#include "engine/draw/Pixels.h"
#include "engine/scene/Director.h"

namespace plorx {
namespace {

// "char id=48 x=1 ..."
class Fields {
 public:
  // Reads what is left of the line, so its kind must have been taken off before. Values end at the
  // next blank, and of a name given twice the last value counts.
  Fields(std::istringstream& line, const std::string& file) : m_file(file) {
    std::string field;
    while (line >> field) {
      const size_t sign = field.find('=');
      if (sign == field.npos) throw ScriptError(file + ": '" + field + "' is no field");
      m_texts[field.substr(0, sign)] = field.substr(sign + 1);
    }
  }

  // 0 for one that is missing.
  float operator()(const char* name, Bounds bounds = kAnyPlace) const try {
    const auto text = m_texts.find(name);
    return text == m_texts.end() ? 0 : static_cast<float>(bounds.read(text->second));
  } catch (const ScriptError& error) {
    throw ScriptError(m_file + ": " + name + ": " + error.what());
  }

 private:
  // Only borrowed: the file name must outlive this object, as the constructor's parameter below
  // does.
  const std::string& m_file;
  std::map<std::string, std::string, std::less<>> m_texts;
};

}  // namespace

LetterSheet::LetterSheet(std::string_view font, const std::string& file, Ref<Texture> texture)
    : m_texture(std::move(texture)) {
  std::istringstream lines{std::string(font)};
  for (std::string text; std::getline(lines, text);) {
    std::istringstream line(text);
    std::string kind;
    line >> kind;
    if (kind == "common") m_lineHeight = Fields(line, file)("lineHeight", {0, 1000});
    if (kind != "char") continue;
    const Fields field(line, file);
    constexpr Bounds kLetters{0, 0x10FFFF}, kSides{0, 10'000};
    m_letters[static_cast<char32_t>(field("id", kLetters))] = {
        {field("x"), field("y"), field("width", kSides), field("height", kSides)},
        {field("xoffset"), field("yoffset")},
        field("xadvance")};
  }
  if (m_letters.empty()) throw ScriptError(file + ": a bitmap font without letters");
}

LetterSheet::LetterSheet(const TextStyle& style) : m_lineHeight(style.lineHeight()) {
  constexpr std::u32string_view kSigns = U"万亿×";
  std::u32string letters;
  for (char32_t letter = U'!'; letter < 0x7F; ++letter) letters += letter;
  letters += kSigns;

  FontSource& fonts = Director::get().fonts();
  // Rows of one height; between the letters a gap, so that none shows its neighbour.
  constexpr float kWidth = 512, kGap = 2;
  const float border = std::ceil(style.strokeWidth) + kGap;
  // The border stands on both sides: a stroke of 1.5 gives a border of 2 + 2 = 4, and a line
  // height of 20 then a row of 28.
  const float rowHeight = std::ceil(m_lineHeight) + 2 * border;
  Vec2 pen;
  for (const char32_t letter : letters) {
    const float advance = fonts.measure(encodeUtf8({&letter, 1}), style).width;
    const float width = std::ceil(advance) + 2 * border;
    // A letter that would cross the right rim starts the next row: at 500 with a width of 20 it
    // would end at 520, beyond 512.
    if (pen.x + width > kWidth) pen = {0, pen.y + rowHeight};
    // The negative offset takes the border back, so that the letter itself starts at the pen. The
    // advance stays unrounded and without borders, which keeps the spacing of the measured text.
    m_letters[letter] = {{pen.x, pen.y, width, rowHeight}, {-border, -border}, advance};
    pen.x += width;
  }
  m_letters[U' '] = {{}, {}, style.size * 0.3f};

  const Size size{kWidth, pen.y + rowHeight};
  // The callback holds copies of the style and the places, so it needs neither this sheet nor the
  // caller's style when it paints.
  m_texture = make<Texture>("letters", size, [=, places = m_letters](float scale) {
    Bitmap sheet(static_cast<int>(std::ceil(size.width * scale)),
                 static_cast<int>(std::ceil(size.height * scale)));
    for (const auto& [letter, place] : places) {
      // The blank's empty part lies at 0, 0, where the first letter stands.
      if (letter == U' ') continue;
      const Bitmap painted = Director::get().fonts().paint(encodeUtf8({&letter, 1}), style, scale);
      // The painted letter brings a border of its own, so only the rest is added: with a border of
      // 4, a scale of 2 and 3 pixels from the style, 4 * 2 - 3 = 5.
      const float inset = border * scale - static_cast<float>(style.border(scale));
      const int left = static_cast<int>(std::lround(place.part.x * scale + inset));
      const int top = static_cast<int>(std::lround(place.part.y * scale + inset));
      // Rounding may push a letter over the right or lower rim of the sheet; what lies beyond is
      // cut off.
      for (int y = 0; y < std::min(painted.height, sheet.height - top); ++y) {
        for (int x = 0; x < std::min(painted.width, sheet.width - left); ++x) {
          sheet.at(left + x, top + y) = painted.at(x, y);
        }
      }
    }
    return sheet;
  });
}

const LetterSheet::Letter* LetterSheet::find(char32_t letter) const {
  const auto found = m_letters.find(letter);
  return found == m_letters.end() ? nullptr : &found->second;
}

}  // namespace plorx
