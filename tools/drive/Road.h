#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Guard.h"

namespace plorx::drive {

// What stands behind a step's name, taken word by word. Each call throws ScriptError when the word
// is of another kind, or is missing and nothing stands in for it.
class Words {
 public:
  explicit Words(std::string_view text);

  bool empty() const { return m_rest.empty(); }
  std::string word();
  int number(std::optional<int> unsaid = {});
  double seconds(std::optional<double> unsaid = {});
  // Takes the next word if it is this one.
  bool take(std::string_view word);
  // All that is left, with its blanks; it may be nothing.
  std::string rest();

 private:
  std::string m_rest;
};

// Something that a player would frown at. The road goes on, and fails at its end with all of them.
class Blemish : public ScriptError {
 public:
  using ScriptError::ScriptError;
};

// Plays line after line; a # at the beginning of a word starts a comment. The error of a step names
// the road, the line and the step.
void playRoad(std::string_view text, const std::string& name,
              const std::function<void(const std::string& step, Words& words)>& play);

std::string readFile(const std::string& path);
void writeFile(const std::string& path, const std::string& text);

}  // namespace plorx::drive
