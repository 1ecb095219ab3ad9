/*
 * Cuts a road into lines, strips comments and blanks, and hands each line's first word to the
 * caller's function together with a Words that holds the rest. Words gives its text away from the
 * front, so a step reads its arguments in their order, and whatever it leaves makes the line fail.
 * Blemishes are gathered until the end; any other exception ends the road at once.
 */
#include "drive/Road.h"

#include <fmt/format.h>

#include <charconv>
#include <fstream>
#include <sstream>
#include <utility>

namespace plorx::drive {

namespace {

// std::getline leaves the \r of a Windows line end in the line; as a blank it is trimmed away.
constexpr const char* kBlank = " \t\r";

std::string trimmed(std::string_view text) {
  const size_t first = text.find_first_not_of(kBlank);
  if (first == text.npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(kBlank) - first + 1));
}

// A # inside a word stays, because places are written like `row#2`: "tap row#2 # the second"
// becomes "tap row#2 ".
std::string withoutComment(const std::string& line) {
  for (size_t i = line.find('#'); i != line.npos; i = line.find('#', i + 1)) {
    if (i == 0 || line[i - 1] == ' ' || line[i - 1] == '\t') return line.substr(0, i);
  }
  return line;
}

template <class Number>
std::optional<Number> parse(std::string_view word) {
  // std::from_chars takes a minus but no plus, and steps accept amounts like +5.
  if (word.starts_with('+')) word.remove_prefix(1);
  Number number{};
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  // The word must be used up, so "12x" is refused, and so is a number too large for its type.
  if (error != std::errc() || end != word.data() + word.size()) return {};
  return number;
}

}  // namespace

Words::Words(std::string_view text) : m_rest(trimmed(text)) {}

std::string Words::word() {
  if (empty()) throw ScriptError("a word is missing");
  const size_t end = std::min(m_rest.find_first_of(kBlank), m_rest.size());
  std::string word = m_rest.substr(0, end);
  m_rest = trimmed(m_rest.substr(end));
  return word;
}

// The default stands in only for a missing word; a word that is no number throws all the same.
int Words::number(std::optional<int> unsaid) {
  if (empty() && unsaid) return *unsaid;
  const std::string text = word();
  const std::optional<int> number = parse<int>(text);
  if (!number) throw ScriptError("'" + text + "' is no number");
  return *number;
}

double Words::seconds(std::optional<double> unsaid) {
  if (empty() && unsaid) return *unsaid;
  const std::string text = word();
  const std::optional<double> seconds = parse<double>(text);
  if (!seconds || *seconds < 0) throw ScriptError("'" + text + "' is no time");
  return *seconds;
}

bool Words::take(std::string_view expected) {
  // The look ahead works on a copy, so another word stays in place for the next attempt.
  if (empty() || Words(*this).word() != expected) return false;
  word();
  return true;
}

std::string Words::rest() { return std::exchange(m_rest, {}); }

void playRoad(std::string_view text, const std::string& name,
              const std::function<void(const std::string&, Words&)>& play) {
  std::istringstream lines{std::string(text)};
  std::string line, blemishes;
  // Blank lines and comments are counted too, so the number is that of the line in the file.
  for (int number = 1; std::getline(lines, line); ++number) {
    line = trimmed(withoutComment(line));
    if (line.empty()) continue;
    // The blemishes so far come first in the text, so an error that ends the road still reports
    // them.
    const auto located = [&](const std::exception& error) {
      return fmt::format("{}{}{}:{}: {}: {}", blemishes, blemishes.empty() ? "" : "\n", name,
                         number, line, error.what());
    };
    try {
      Words words(line);
      // A Blemish has to be caught before the general handler, which would end the road.
      play(words.word(), words);
      if (!words.empty()) throw ScriptError("'" + words.rest() + "' is too much");
    } catch (const Blemish& blemish) {
      // An assignment is enough, since the new text already contains the old one.
      blemishes = located(blemish);
    } catch (const std::exception& error) {
      throw ScriptError(located(error));
    }
  }
  if (!blemishes.empty()) throw Blemish(blemishes);
}

std::string readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw ScriptError("cannot read " + path);
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

void writeFile(const std::string& path, const std::string& text) {
  // Flushing here makes a failed write show in the stream's state; the destructor would drop it
  // silently.
  if (!(std::ofstream(path, std::ios::binary) << text).flush()) {
    throw ScriptError("cannot write " + path);
  }
}

}  // namespace plorx::drive
