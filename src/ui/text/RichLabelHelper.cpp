#include "ui/text/RichLabelHelper.h"

#include <cstdlib>

#include "engine/art/Art.h"
#include "ui/QKTool.h"

namespace plorx {
namespace {

float numberOf(std::string_view segment, std::string_view key) {
  const std::string value(RichLabelHelper::getValueByFormat(segment, key));
  char* end = nullptr;
  const float number = std::strtof(value.c_str(), &end);
  return value.empty() || *end != '\0' ? 0 : number;
}

Color colorOf(std::string_view segment, std::string_view key) {
  const std::string_view value = RichLabelHelper::getValueByFormat(segment, key);
  return value.empty() ? Color{} : QKTool::CCColor3BFromString(value);
}

}  // namespace

// A key counts wherever its name first occurs: `color` also inside `stroke_color`.
std::string_view RichLabelHelper::getValueByFormat(std::string_view segment, std::string_view key) {
  const size_t name = segment.find(key);
  if (name == segment.npos) return {};
  const size_t equals = segment.find('=', name + 1);
  if (equals == segment.npos) return {};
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
    begin = markup.find('<', end);
    if (segment.find("<br>") != segment.npos) {
      runs.push_back({.text = {}, .style = {}, .newLine = true});
      continue;
    }
    TextStyle style = Art::get().theme().text();
    if (const float size = numberOf(segment, "size"); size > 0) style.size = size;
    style.color = colorOf(segment, "color");
    style.stroke = colorOf(segment, "stroke_color");
    style.strokeWidth = numberOf(segment, "stroke_size");
    runs.push_back({std::string(getValueByFormat(segment, "content")), std::move(style)});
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
