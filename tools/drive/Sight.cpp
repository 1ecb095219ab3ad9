/*
 * Walks the node trees below the director's roots to tell what is shown, what a finger can reach
 * and which words stand there. A place from a road is parsed into a Place, which findShown()
 * compares with shown nodes only and whyMissing() with hidden ones too, to explain an empty
 * result. Nothing is kept between calls, so a Sighting describes the moment at which it was made.
 */
#include "drive/Sight.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"
#include "engine/controls/Widget.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "net/NetDialogs.h"
#include "ui/Window.h"

namespace plorx::drive {

namespace {

// Centers that differ in height by no more than this are read as one line, from left to right.
constexpr float kSameLine = 12;

// A hidden node hides all below it, so the walk stops there. `window` is what the clipping nodes
// above have left open.
void look(const Ref<Node>& node, const Rect& window, int depth, std::vector<Sighting>& seen) {
  if (!node->visible()) return;
  const Rect box = node->worldBox();
  seen.push_back({node, box.intersection(window), depth});
  // A clipping node cuts its children, not itself, so the smaller window holds only from here
  // down.
  const Rect below = node->clipping() ? box.intersection(window) : window;
  for (const Ref<Node>& child : node->children()) look(child, below, depth + 1, seen);
}

// A place as it is written in a road.
struct Place {
  std::vector<std::string> names;
  int number = 0;  // from 1; 0: any

  // "list/row#2" gives the names list and row and the number 2. std::atoi returns 0 for text that
  // is no number, which is why anything below 1 is refused.
  explicit Place(std::string_view text) {
    if (const size_t mark = text.rfind('#'); mark != text.npos) {
      number = std::atoi(std::string(text.substr(mark + 1)).c_str());
      if (number < 1) throw ScriptError("no number in '" + std::string(text) + "'");
      text = text.substr(0, mark);
    }
    while (true) {
      const size_t slash = text.find('/');
      names.emplace_back(text.substr(0, slash));
      if (slash == text.npos) return;
      text = text.substr(slash + 1);
    }
  }

  // The last name must be the node's own; the others are looked for upwards, skipping nodes
  // between them, so "shop/buy" fits a buy in a panel in shop. Taking the nearest fitting ancestor
  // leaves the most nodes for the names before it.
  bool matches(const Node& node) const {
    if (node.name() != names.back()) return false;
    size_t left = names.size() - 1;
    for (const Node* above = node.parent(); above && left > 0; above = above->parent()) {
      if (above->name() == names[left - 1]) --left;
    }
    return left == 0;
  }
};

// Steps ask in every frame, so only what matches is measured.
void find(const Ref<Node>& node, const Place& place, std::vector<Sighting>& found) {
  if (!node->visible()) return;
  if (place.matches(*node)) {
    Rect inSight = node->worldBox().intersection(kWindow);
    // The walk down carries no window here, so the clipping is gathered upwards from the match.
    for (const Node* above = node->parent(); above; above = above->parent()) {
      if (above->clipping()) inSight = inSight.intersection(above->worldBox());
    }
    found.push_back({node, inSight});
  }
  for (const Ref<Node>& child : node->children()) find(child, place, found);
}

// Takes every touch that comes down to it: a popup's ground, a mask.
bool isWall(const Node& node) {
  const auto* widget = dynamic_cast<const Widget*>(&node);
  if (widget && widget->touches() == Widget::Touches::Through) return false;
  return coversWindow(node.worldBox()) &&
         std::ranges::any_of(node.touchListeners(), [](const Ref<TouchListener>& listener) {
           return listener->enabled && listener->swallow;
         });
}

// Unlike find(), this goes into hidden nodes as well, and it stops at the first match.
const Node* findHidden(const Node& node, const Place& place) {
  if (place.matches(node)) return &node;
  for (const Ref<Node>& child : node.children()) {
    if (const Node* found = findHidden(*child, place)) return found;
  }
  return nullptr;
}

bool readBefore(const Sighting& a, const Sighting& b) {
  const Vec2 left = a.node->worldBox().center(), right = b.node->worldBox().center();
  // y grows upwards, so the greater one is higher up and read first.
  return std::abs(left.y - right.y) > kSameLine ? left.y > right.y : left.x < right.x;
}

void gather(const Node& node, std::string& words) {
  if (!node.visible()) return;
  if (const std::string own = node.shownText(); !own.empty()) {
    words += (words.empty() ? "" : " ") + own;
  }
  for (const Ref<Node>& child : node.children()) gather(*child, words);
}

}  // namespace

// A node without a size, such as a mere group, never counts as out of sight, because there is
// nothing to cut off.
bool Sighting::outOfSight() const {
  const Size size = node->contentSize();
  return size.width > 0 && size.height > 0 && (inSight.width <= 0 || inSight.height <= 0);
}

std::vector<Sighting> lookAt(const Director& director) {
  std::vector<Sighting> seen;
  for (const Ref<Node>& root : director.roots()) look(root, kWindow, 0, seen);
  return seen;
}

std::vector<Sighting> findShown(const Director& director, std::string_view text) {
  const Place place(text);
  std::vector<Sighting> found;
  for (const Ref<Node>& root : director.roots()) find(root, place, found);
  if (place.number == 0) {
    // Found in drawing order, the last one lies on top, so turning the list round puts it first.
    std::ranges::reverse(found);
    return found;
  }
  // Nodes that neither comes before the other keep their drawing order, so #N means the same one
  // in each frame.
  std::ranges::stable_sort(found, readBefore);
  const auto number = static_cast<size_t>(place.number);
  if (found.size() < number) return {};
  return {found[number - 1]};
}

std::vector<Sighting> withinReach(const Director& director) {
  std::vector<DrawItem> items;
  for (const Ref<Node>& root : director.roots()) root->collect(items, {}, Node::Wanted::Touches);
  std::vector<Sighting> found;
  // The last drawn gets a touch first, so the items are taken from the end.
  for (const DrawItem& item : items | std::views::reverse) {
    const Rect box = item.node->worldBox().intersection(kWindow);
    const Rect inSight = item.clip ? box.intersection(*item.clip) : box;
    // What is skipped here is not tested as a wall either, so kNotiLayer never hides the controls
    // beneath it.
    if (inSight.width <= 0 || inSight.height <= 0 || item.node->name() == kNotiLayer) continue;
    found.push_back({item.node, inSight});
    // The wall itself is still listed, since it can be touched. A clipped item does not end the
    // search, however large its box is.
    if (!item.clip && isWall(*item.node)) break;
  }
  return found;
}

std::vector<std::string> screensShown(const Director& director) {
  std::vector<std::string> kinds;
  for (const Sighting& seen : lookAt(director)) {
    const Node* node = seen.node.get();
    if (dynamic_cast<const Scene*>(node) || dynamic_cast<const Window*>(node))
      kinds.push_back(kindOf(*node));
  }
  return kinds;
}

// One unit may be missing in each direction, so rounding in a scaled node does not matter.
bool coversWindow(const Rect& box) {
  const Rect part = box.intersection(kWindow);
  return part.width >= kWindow.width - 1 && part.height >= kWindow.height - 1;
}

// Only the names count here; a #N is parsed but does not narrow the match.
bool isAt(const Node& node, std::string_view place) { return Place(place).matches(node); }

std::string whyMissing(const Director& director, std::string_view text) {
  const Place place(text);
  for (const Ref<Node>& root : director.roots()) {
    const Node* node = findHidden(*root, place);
    if (!node) continue;
    // The climb starts at the node itself, so the nearest hidden node is named. If none is hidden,
    // the place exists, and it was the number that found nothing.
    for (const Node* above = node; above; above = above->parent()) {
      if (above->visible()) continue;
      return above == node ? "is hidden" : "is hidden with " + describe(*above);
    }
    return "is there fewer times";
  }
  return "is not there";
}

std::string kindOf(const Node& node) { return typeName(typeid(node)); }

// A node without a name is described by its parents up to the first that has one: "a Node in
// 'shop' (Window)".
std::string describe(const Node& node) {
  const std::string kind = kindOf(node);
  if (!node.name().empty()) return "'" + node.name() + "' (" + kind + ")";
  return node.parent() ? "a " + kind + " in " + describe(*node.parent()) : "a " + kind;
}

std::string textOf(const Node& node) {
  std::string words;
  gather(node, words);
  return words;
}

}  // namespace plorx::drive
