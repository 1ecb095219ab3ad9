#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace plorx::drive {

// One line of a road: what to do, and the rest of the line.
struct Step {
  int line = 0;
  std::string verb, rest;
};

// The steps of a road file. A # at the beginning of a word starts a comment.
std::vector<Step> readRoad(std::string_view text);

// Plays step after step. The error of one names the road, the line and the step.
void playRoad(std::string_view text, const std::string& name,
              const std::function<void(const Step&)>& play);

// Takes the first word off; "" when there is none.
std::string takeWord(std::string& rest);

}  // namespace plorx::drive
