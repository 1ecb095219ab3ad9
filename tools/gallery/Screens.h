#pragma once

#include <functional>
#include <string>
#include <vector>

namespace plorx::gallery {

// A screen with sample data, opened in the running scene.
struct Sample {
  std::string name;
  std::function<void()> open;
};

std::vector<Sample> samples();
// What shows a player's things, with a player to show.
std::vector<Sample> widgetSamples();

}  // namespace plorx::gallery
