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

}  // namespace plorx::gallery
