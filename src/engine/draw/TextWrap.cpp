#include "engine/draw/TextWrap.h"

#include "engine/base/Utf8.h"

namespace plorx {
namespace {

constexpr std::u32string_view kClosing = U"，。、；：？！）》」』】”’,.;:?!)]}%…";

// Whether a line may end between two letters.
bool mayBreak(char32_t before, char32_t after) {
  if (after == U' ' || kClosing.find(after) != kClosing.npos) return false;
  return before == U' ' || isWide(before) || isWide(after);
}

// The letters of `line` that fit, at least one.
size_t fitting(std::u32string_view line, float width,
               const std::function<float(char32_t)>& advance) {
  float used = 0;
  size_t breakAt = 0;
  for (size_t i = 0; i < line.size(); ++i) {
    if (i > 0 && mayBreak(line[i - 1], line[i])) breakAt = i;
    used += advance(line[i]);
    if (used <= width || line[i] == U' ') continue;
    return breakAt > 0 ? breakAt : std::max<size_t>(i, 1);
  }
  return line.size();
}

// A sentence that ends with one letter in a line of its own takes the letter before along.
void keepPair(TextLine& lineBefore, TextLine& lastLine) {
  constexpr size_t kSentence = 8;  // a shorter line belongs to a name or a caption
  std::u32string &before = lineBefore.letters, &last = lastLine.letters;
  if (lineBefore.begin + before.size() < lastLine.begin) return;  // a blank parts them
  const bool alone = !last.empty() && last.find_first_not_of(kClosing, 1) == last.npos;
  if (!alone || before.size() < kSentence || !isWide(last[0]) || !isWide(before.back())) return;
  if (!mayBreak(before[before.size() - 2], before.back())) return;
  last.insert(last.begin(), before.back());
  before.pop_back();
  --lastLine.begin;
}

}  // namespace

std::vector<TextLine> wrapText(std::string_view text, float width,
                               const std::function<float(char32_t)>& advance) {
  const std::u32string letters = decodeUtf8(text);
  std::vector<TextLine> lines;
  std::u32string_view rest = letters;
  while (true) {
    const size_t end = rest.find(U'\n');
    std::u32string_view line = rest.substr(0, end);
    const size_t first = lines.size();
    do {
      const size_t count = width > 0 ? fitting(line, width, advance) : line.size();
      std::u32string_view part = line.substr(0, count);
      const auto begin = static_cast<size_t>(part.data() - letters.data());
      line.remove_prefix(count);
      if (!line.empty()) part = part.substr(0, part.find_last_not_of(U' ') + 1);
      lines.push_back({begin, std::u32string(part)});
    } while (!line.empty());
    if (lines.size() > first + 1) keepPair(*(lines.end() - 2), lines.back());
    if (end == rest.npos) return lines;
    rest.remove_prefix(end + 1);
  }
}

}  // namespace plorx
