#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {
class Node;
}

namespace plorx::gallery {

// A screen with sample data, opened in the running scene.
struct Sample {
  std::string name;
  std::function<void()> open;
};

// What knows no player, and what shows a player's things, with a player to show.
std::vector<Sample> dialogSamples();
std::vector<Sample> widgetSamples();
std::vector<Sample> samples();  // all of them

// The sample in a scene of its own.
void open(const Sample& sample);
Ref<Node> background();

}  // namespace plorx::gallery
