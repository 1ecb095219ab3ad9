#include "drive/Road.h"

#include <fmt/format.h>

#include <sstream>

#include "engine/base/Guard.h"

namespace plorx::drive {

namespace {

constexpr const char* kBlank = " \t\r";

std::string trimmed(const std::string& text) {
  const size_t first = text.find_first_not_of(kBlank);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlank) - first + 1);
}

std::string withoutComment(const std::string& line) {
  for (size_t i = line.find('#'); i != line.npos; i = line.find('#', i + 1)) {
    if (i == 0 || line[i - 1] == ' ' || line[i - 1] == '\t') return line.substr(0, i);
  }
  return line;
}

}  // namespace

std::vector<Step> readRoad(std::string_view text) {
  std::vector<Step> steps;
  std::istringstream lines{std::string(text)};
  std::string line;
  for (int number = 1; std::getline(lines, line); ++number) {
    std::string rest = trimmed(withoutComment(line));
    const std::string verb = takeWord(rest);
    if (!verb.empty()) steps.push_back({number, verb, rest});
  }
  return steps;
}

void playRoad(std::string_view text, const std::string& name,
              const std::function<void(const Step&)>& play) {
  for (const Step& step : readRoad(text)) {
    try {
      play(step);
    } catch (const std::exception& error) {
      const std::string rest = step.rest.empty() ? "" : " " + step.rest;
      throw ScriptError(
          fmt::format("{}:{}: {}{}: {}", name, step.line, step.verb, rest, error.what()));
    }
  }
}

std::string takeWord(std::string& rest) {
  const size_t end = std::min(rest.find_first_of(kBlank), rest.size());
  const std::string word = rest.substr(0, end);
  rest = trimmed(rest.substr(end));
  return word;
}

}  // namespace plorx::drive
