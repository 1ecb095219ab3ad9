/*
 * Finds the nodes under a finger from the top downwards, asks their listeners who claims the
 * touch, and passes later events to the claimers only. One touch runs from began through moved to
 * ended or cancelled, and m_claims holds its nodes and listeners alive meanwhile. Callbacks can
 * change the tree, the listeners and the claims, so lists are copied before they are walked and
 * hears is asked again before an event is told. The free functions answer what a touch would meet
 * by means of takes, without calling onBegan.
 */
#include "engine/scene/Touch.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Node.h"

namespace plorx {
namespace {

// A handler may take a node off the stage, or its listener away.
bool hears(const Ref<Node>& node, const Ref<TouchListener>& listener) {
  return node->onStage() && std::ranges::count(node->touchListeners(), listener) > 0;
}

// What takes touches, from below.
std::vector<DrawItem> listening(const std::vector<Ref<Node>>& roots) {
  std::vector<DrawItem> items;
  for (const Ref<Node>& root : roots) root->collect(items, {}, Node::Wanted::Touches);
  // Stable, so that nodes with the same globalZ keep the order in which collect has delivered
  // them.
  std::ranges::stable_sort(items, {}, &DrawItem::globalZ);
  return items;
}

// Held, from above: a listener may remove the next one.
std::vector<Ref<Node>> listeningAt(const std::vector<Ref<Node>>& roots, Vec2 at) {
  std::vector<Ref<Node>> nodes;
  for (const DrawItem& item : listening(roots) | std::views::reverse) {
    if (!item.clip || item.clip->contains(at)) nodes.push_back(item.node);
  }
  return nodes;
}

// A forecast for callers that have no touch to offer. Without onBegan a listener could never
// claim, so it takes nothing, whatever `swallow` says.
bool takes(const TouchListener& listener, Vec2 at) {
  if (!listener.enabled || !listener.onBegan) return false;
  return listener.takes ? listener.takes(at) : listener.swallow;
}

// The one that would keep a touch from all others.
const Node* takerOf(const std::vector<Ref<Node>>& nodes, Vec2 at) {
  for (const Ref<Node>& node : nodes) {
    if (std::ranges::any_of(node->touchListeners(),
                            [&](const Ref<TouchListener>& each) { return takes(*each, at); })) {
      return node.get();
    }
  }
  return nullptr;
}

std::vector<Ref<Node>> above(const Node& node) {
  std::vector<Ref<Node>> nodes;
  for (Node* parent = node.parent(); parent; parent = parent->parent()) nodes.push_back(parent);
  return nodes;
}

// What a tap anywhere in the node's place meets.
struct Obstacle {
  explicit Obstacle(const DrawItem& item) {
    constexpr Rect kWorld{0, 0, kWorldSize.width, kWorldSize.height};
    const Rect box = item.node->worldBox();
    Rect seen = box.intersection(kWorld);
    if (item.clip) seen = seen.intersection(*item.clip);
    // Less than one unit left inside the world and the clip counts as nothing to tap, so both
    // flags stay false.
    if (seen.width < 1 || seen.height < 1) return;
    for (const Ref<TouchListener>& listener : item.node->touchListeners()) {
      // The middle of the visible part stands for the whole of it.
      if (!takes(*listener, seen.center())) continue;
      isControl |= !listener->wall;
      // A wall holds everything back only if it spans the world, give or take one unit; a smaller
      // one leaves room to tap beside it and is neither control nor wall.
      isWall |=
          listener->wall && seen.width >= kWorld.width - 1 && seen.height >= kWorld.height - 1;
    }
  }
  bool isControl = false, isWall = false;
};

}  // namespace

// Starts at the node that would take a touch here and climbs through its parents until an onWheel
// returns true. Where nothing would take a touch, the wheel does nothing, even if a node there has
// an onWheel.
void turnWheel(const std::vector<Ref<Node>>& roots, Vec2 at, Vec2 by) {
  const std::vector<Ref<Node>> nodes = listeningAt(roots, at);
  const auto taker = std::ranges::find(nodes, takerOf(nodes, at),
                                       [](const Ref<Node>& node) { return node.get(); });
  if (taker == nodes.end()) return;
  const auto tell = [&](Vec2 way) {
    // Holds the node by Ref, since a handler may remove it before its parent is read.
    for (Ref<Node> node = *taker; node; node = node->parent()) {
      const std::vector<Ref<TouchListener>> listeners = node->touchListeners();
      for (const Ref<TouchListener>& listener : listeners) {
        if (listener->enabled && listener->onWheel && listener->onWheel(way)) return true;
      }
    }
    return false;
  };
  // Most wheels only turn up and down: that leads back and on where everything lies across.
  if (!tell(by) && by.x == 0) tell({-by.y, 0});
}

const Node* takerAt(const std::vector<Ref<Node>>& roots, Vec2 at) {
  return takerOf(listeningAt(roots, at), at);
}

bool covers(const std::vector<Ref<Node>>& roots, const Node& popup, Vec2 at) {
  const Node* taker = takerAt(roots, at);
  return taker && (taker == &popup || taker->isBelow(popup));
}

bool withinReach(const std::vector<Ref<Node>>& roots, const Node* node) {
  const std::vector<DrawItem> items = listening(roots);
  const Node* wanted = node ? windowOf(*node) : nullptr;
  // What a scene itself shows lies lowest.
  const bool isScene = node && !wanted;
  // The lowest item tells which window stands for the scene's own content; this may be null as
  // well.
  if (isScene && !items.empty()) wanted = windowOf(*items.front().node);
  std::vector<const Node*> alive;  // windows with something to be tapped
  for (const DrawItem& item : items | std::views::reverse) {
    const Node* window = windowOf(*item.node);
    const Obstacle obstacle(item);
    if (obstacle.isControl) {
      // Walking from above, a control of the wanted window that is reached before any blocking
      // wall settles it.
      if (!node || window == wanted) return true;
      alive.push_back(window);
    }
    // A wall stops the search only if its window has shown no control above it. A popup with a
    // button over its own wall is thus passed by, and the walk goes on below. For a scene,
    // reaching its own wall still counts as within reach if some window above can be tapped.
    if (obstacle.isWall && std::ranges::count(alive, window) == 0) {
      return isScene && window == wanted && !alive.empty();
    }
  }
  return true;
}

void Touch::takeOver(const TouchListener& listener) { m_only = &listener; }

void TouchDispatcher::began(const std::vector<Ref<Node>>& roots, Vec2 at, double earliest) {
  // A second finger changes nothing: the first touch keeps its claims and positions.
  if (std::exchange(m_active, true)) return;
  m_touch = {};
  m_touch.m_start = m_touch.m_previous = m_touch.m_at = at;
  m_repeats = false;
  m_tapped.reset();

  const std::vector<Ref<Node>> asked = listeningAt(roots, at);
  const Node* taker = takerOf(asked, at);
  // A quick second tap must meet what the first one met. If the taker differs here and the old
  // spot has a new taker too, the screen has changed under the finger, and the touch stays active
  // without claims or a tap, so ended returns false. If the old spot still has its control, the
  // finger simply went elsewhere and is served as usual.
  if (m_lastTap.isFollowedBy(at, earliest)) {
    const LastTap::Control& before = m_lastTap.control();
    const bool same = before.isNow(taker);
    // Where nothing has changed, the finger means another control close by.
    const Vec2 there = m_lastTap.at();
    if (!same && !before.isNow(takerAt(roots, there))) return;
    m_repeats = same && m_lastTap.isDoubledAt(earliest);
  }
  m_tapped.emplace(taker);
  for (const Ref<Node>& node : asked) {
    const std::vector<Ref<TouchListener>> listeners = node->touchListeners();
    for (const Ref<TouchListener>& listener : listeners | std::views::reverse) {
      // An earlier listener may have hidden the node; its remaining listeners are skipped, and the
      // nodes below are still asked.
      if (!node->shown()) break;
      // A claim without `swallow` lets the search go on, so one touch can have several claimers.
      if (!ask(node, listener) || !listener->swallow) continue;
      askAbove(node);
      return;
    }
  }
}

bool TouchDispatcher::ask(const Ref<Node>& node, const Ref<TouchListener>& listener) {
  // A copy, so that the running callback may replace or clear onBegan on its listener.
  const auto began = listener->onBegan;
  if (!listener->enabled || !began || !hears(node, listener)) return false;
  bool claimed = false;
  guarded([&] { claimed = began(m_touch); });
  if (claimed) m_claims.push_back({node, listener, above(*node)});
  return claimed;
}

// Climbs from the node that swallowed the touch, so a surrounding list can claim it as well and
// take it over once it is dragged.
void TouchDispatcher::askAbove(const Ref<Node>& claimer) {
  m_touch.m_fromInside = true;
  for (Ref<Node> node = claimer->parent(); node; node = node->parent()) {
    const std::vector<Ref<TouchListener>> listeners = node->touchListeners();
    for (const Ref<TouchListener>& listener : listeners) {
      // A listener that has already claimed the touch must not get a second claim, or it would
      // hear each later event twice.
      const bool known = std::ranges::any_of(
          m_claims, [&](const Claim& claim) { return claim.listener == listener; });
      if (listener->fromInside && !known) ask(node, listener);
    }
  }
}

std::vector<Ref<Node>> TouchDispatcher::claimers() const {
  std::vector<Ref<Node>> nodes;
  for (const Claim& claim : m_claims) nodes.push_back(claim.node);
  return nodes;
}

void TouchDispatcher::tell(std::function<void(Touch&)> TouchListener::* what) {
  handOver();  // when somebody has taken the touch over while he was being asked
  // A callback may drop claims, which would upset a walk over m_claims itself.
  const std::vector<Claim> claims = m_claims;
  for (const Claim& claim : claims) {
    if (hears(claim.node, claim.listener)) callBack((*claim.listener).*what, m_touch);
    // After a takeover the others have been told "cancelled" and must not get this event too.
    if (handOver()) return;
  }
}

// All but the one who has taken the touch over let go of it.
bool TouchDispatcher::handOver() {
  // Cleared on reading, so one request is carried out once.
  const TouchListener* only = std::exchange(m_touch.m_only, nullptr);
  if (!only) return false;
  // A touch that was taken over is no tap: ended finds nothing here, returns false and leaves
  // m_lastTap as it was.
  m_tapped.reset();
  const std::vector<Claim> claims = m_claims;
  // Narrowed before anyone is told, so that the callbacks already meet the new state. If `only`
  // has no claim, none remains.
  std::erase_if(m_claims, [&](const Claim& claim) { return claim.listener != only; });
  for (const Claim& claim : claims) {
    if (claim.listener == only || !hears(claim.node, claim.listener)) continue;
    callBack(claim.listener->onCancelled, m_touch);
  }
  return true;
}

void TouchDispatcher::moved(Vec2 at) {
  if (!m_active) return;
  m_touch.m_previous = std::exchange(m_touch.m_at, at);
  tell(&TouchListener::onMoved);
}

bool TouchDispatcher::ended(Vec2 at, double latest) {
  if (!std::exchange(m_active, false)) return false;
  m_touch.m_previous = std::exchange(m_touch.m_at, at);
  tell(&TouchListener::onEnded);
  // Read after onEnded has been told, because a takeover in there still turns the tap into none.
  const std::optional<LastTap::Control> tapped = std::exchange(m_tapped, std::nullopt);
  if (tapped) m_lastTap.set(*tapped, at, latest, m_repeats);
  m_claims.clear();
  return tapped.has_value();
}

void TouchDispatcher::cancelled() {
  if (!m_active) return;
  // Told while the claims still stand, since tell works from them. m_lastTap is not touched, so a
  // cancelled press is no first half of a double tap.
  tell(&TouchListener::onCancelled);
  m_claims.clear();
  m_active = false;
}

void TouchDispatcher::dropAbsent() {
  drop([](const Claim& claim) { return !claim.node->onStage(); });
}

void TouchDispatcher::cover(const std::vector<Ref<Node>>& roots, const Node& popup) {
  if (!m_active || m_claims.empty() || !covers(roots, popup, m_touch.at())) return;
  drop([](const Claim&) { return true; });
}

// Takes the claims out first and tells them afterwards, so a callback that leads to another drop
// does not get the same claim cancelled twice. It does not ask hears, which would refuse the very
// nodes that have left the stage.
void TouchDispatcher::drop(bool (*which)(const Claim&)) {
  std::vector<Claim> dropped;
  std::ranges::copy_if(m_claims, std::back_inserter(dropped), which);
  std::erase_if(m_claims, which);
  for (const Claim& claim : dropped) callBack(claim.listener->onCancelled, m_touch);
}

}  // namespace plorx
