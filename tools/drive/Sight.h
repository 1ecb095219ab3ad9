#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {
class Director;
class Node;
}  // namespace plorx

namespace plorx::drive {

inline constexpr Rect kWindow{0, 0, kWorldSize.width, kWorldSize.height};
bool coversWindow(const Rect& box);

// A node that is shown, and the part of it that no edge of the window or of a list cuts off.
struct Sighting {
  Ref<Node> node;
  Rect inSight;
  int depth = 0;
  bool outOfSight() const;
};

// All that is shown, in drawing order.
std::vector<Sighting> lookAt(const Director& director);

// The shown nodes at `place`: a name or a path `parent/child`, in which names may be left out
// between two others. The topmost one comes first. With #N only the Nth in reading order.
std::vector<Sighting> findShown(const Director& director, std::string_view place);

// The kinds of the scene and of the windows in it, in drawing order.
std::vector<std::string> screensShown(const Director& director);

bool isAt(const Node& node, std::string_view place);

// What listens for touches, from the top down to the first that keeps them all to itself.
std::vector<Sighting> withinReach(const Director& director);

// Why findShown() finds nothing there.
std::string whyMissing(const Director& director, std::string_view place);

// Name and kind, for messages.
std::string describe(const Node& node);
std::string kindOf(const Node& node);

// What the node and all below it say.
std::string textOf(const Node& node);

}  // namespace plorx::drive
