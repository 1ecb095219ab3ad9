/*
 * Puts windows above their siblings by local z order and animates how they open and close. popup()
 * adds a window to the running scene, raises it, raises news above it again, and then tells the
 * director.
 */
#include "ui/WindowsManager.h"

#include <algorithm>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "ui/News.h"

namespace plorx {
namespace {

constexpr double kSeconds = 0.1;

}  // namespace

int WindowsManager::getMaxZOrder(const Node& parent) {
  int highest = 0;
  for (const Ref<Node>& child : parent.children()) highest = std::max(highest, child->localZ());
  return highest;
}

// Goes up even when the node is the highest already: at 3 among siblings at 0 and 2 it moves to 4.
void WindowsManager::moveToFront(Node& node) {
  if (node.parent()) node.setLocalZ(getMaxZOrder(*node.parent()) + 1);
}

void WindowsManager::popup(Ref<Node> window) {
  // None runs while the old one is taken down, as when a field of it loses the focus and objects.
  Scene* scene = Director::get().runningScene();
  if (!scene) return;
  // A copy from before the window is added, so the loop leaves the window out and does not walk
  // the scene's own list while the order changes.
  const std::vector<Ref<Node>> before = scene->children();
  scene->addChild(window);
  moveToFront(*window);
  for (const Ref<Node>& other : before) {
    if (other->tag() == kNewsTag && window->tag() != kNewsTag) moveToFront(*other);
  }
  Director::get().popupOpened(*window);
}

void WindowsManager::enlargeWindow(Node& node, std::function<void()> opened) {
  node.setScale(0.2f);
  std::vector<ActionRef> steps{action::scaleTo(kSeconds, 1)};
  if (opened) steps.push_back(action::call(std::move(opened)));
  node.runAction(action::sequence(std::move(steps)));
}

void WindowsManager::narrowWindow(Node& node, Node* mask) {
  node.runAction(action::sequence({action::scaleTo(kSeconds, 0), action::removeSelf()}));
  if (mask) {
    // On a mask at scale 1 this step only waits, as long as the node takes to shrink, so both go
    // together.
    mask->runAction(action::sequence({action::scaleTo(kSeconds, 1), action::removeSelf()}));
  }
}

}  // namespace plorx
