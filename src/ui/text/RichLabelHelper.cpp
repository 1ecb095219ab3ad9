/*
 * Turns a markup string into runs, from which a label or the bare words are made. parse() cuts out
 * the segments from '<' to '>', drops what stands between them, and looks up each property through
 * getValueByFormat(). That function returns views into the segment, so the markup must outlive
 * them; the words are copied when a run is built.
 */
#include "ui/text/RichLabelHelper.h"

#include <algorithm>
#include <cstdlib>

#include "engine/art/Art.h"
#include "engine/art/Letters.h"
#include "ui/QKTool.h"

namespace plorx {
namespace {

constexpr std::string_view kContent = "content";

// From 0 to `most`.
float numberOf(std::string_view segment, std::string_view key, float most) {
  const std::string value(RichLabelHelper::getValueByFormat(segment, key));
  char* end = nullptr;
  const float number = std::strtof(value.c_str(), &end);
  // The whole value must be a number: "22px" gives 0, as do a missing key and a negative number.
  // The negated comparison sends NaN to 0 too.
  return value.empty() || *end != '\0' || !(number > 0) ? 0 : std::min(number, most);
}

Color colorOf(std::string_view segment, std::string_view key) {
  const std::string_view value = RichLabelHelper::getValueByFormat(segment, key);
  return value.empty() ? Color{} : QKTool::CCColor3BFromString(value);
}

}  // namespace

// A key counts wherever its name first occurs, `color` also inside `stroke_color`, but not in the
// words: a player may be called like a key.
std::string_view RichLabelHelper::getValueByFormat(std::string_view segment, std::string_view key) {
  size_t name = segment.find(key);
  if (key != kContent && name != segment.npos) {
    const std::string_view words = getValueByFormat(segment, kContent);
    const size_t begin = words.empty() ? segment.size() : size_t(words.data() - segment.data());
    // The search goes on behind the words. In "<content=size,size=22>" the first "size" lies in
    // the words, so the second one counts.
    if (name >= begin) name = segment.find(key, begin + words.size());
  }
  if (name == segment.npos) return {};
  const size_t equals = segment.find('=', name + 1);
  if (equals == segment.npos) return {};
  // A value ends at the first comma, or at the bracket when it is the last. So words cannot hold
  // either sign as it is.
  size_t end = segment.find(',', equals);
  if (end == segment.npos) end = segment.find('>', equals);
  return segment.substr(equals + 1, end == segment.npos ? end : end - equals - 1);
}

std::vector<RichRun> RichLabelHelper::parse(std::string_view markup) {
  std::vector<RichRun> runs;
  for (size_t begin = markup.find('<'); begin != markup.npos;) {
    const size_t end = markup.find('>', begin);
    if (end == markup.npos) break;
    const std::string_view segment = markup.substr(begin, end + 1 - begin);
    // Moves on before the `continue` below; otherwise a line break would be read for ever.
    begin = markup.find('<', end);
    if (segment.find("<br>") != segment.npos) {
      runs.push_back({.text = {}, .style = {}, .newLine = true});
      continue;
    }
    TextStyle style = Art::get().theme().text();
    const float size = numberOf(segment, "size", kLargestFont);
    // Without a valid size the theme's stays. A missing colour or stroke is replaced by Color{} or
    // 0 instead, not by the theme's.
    if (size > 0) style.size = size;
    style.color = colorOf(segment, "color");
    style.stroke = colorOf(segment, "stroke_color");
    style.strokeWidth = numberOf(segment, "stroke_size", kWidestStroke);
    runs.push_back({std::string(getValueByFormat(segment, kContent)), std::move(style)});
  }
  return runs;
}

Ref<RichLabel> RichLabelHelper::createRichLabelByString(std::string_view markup, float lineWidth) {
  return make<RichLabel>(parse(markup), lineWidth);
}

std::string RichLabelHelper::plainText(std::string_view markup) {
  std::string text;
  for (const RichRun& run : parse(markup)) text += run.text;
  return text;
}

}  // namespace plorx
