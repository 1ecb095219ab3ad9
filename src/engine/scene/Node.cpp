/*
 * Keeps the tree of the scene and ties each node to the director's actions, timers and updates.
 * addChild() and removeFromParent() change the tree and, on stage, send enter() or exit() through
 * the whole branch; handlers run inside these walks and may change the tree, hence the copied
 * lists and the second looks at flags. Order among children and the local transform are worked out
 * late, on first use after a change. collect() turns the branch into a flat list, from below, for
 * drawing or for touches.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Guard.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"
#include "engine/scene/Touch.h"

namespace plorx {

Node::Node() = default;

Node::~Node() {
  if (m_parent) {  // its constructor has failed after it was added
    beginEnd();
    std::erase_if(m_parent->m_children, [this](const Ref<Node>& child) { return child == this; });
  }
  for (const auto& hook : m_destroyed) guarded(hook);
  // A child that somebody else holds outlives this node and must not point back to it.
  for (const Ref<Node>& child : children()) child->m_parent = nullptr;
  if (Director* director = Director::living()) {
    director->actions().forget(*this);
    unscheduleAll();
    director->updates().remove(m_clock);
  }
}

// --- family ---

void Node::addChild(Ref<Node> child, int z) {
  // A node has one parent at a time, and neither itself nor an ancestor may come below it: a ring
  // would make the walks up and down the tree endless.
  if (!child || child->m_parent || child == this || isBelow(*child)) {
    throw ScriptError("node '" + m_name + "' cannot take '" + (child ? child->m_name : "nothing") +
                      "' as a child");
  }
  child->m_parent = this;
  child->m_localZ = z;
  child->m_arrival = ++m_arrivals;
  // The newest arrival belongs last among equals, so only a lower z than the last child's breaks
  // the order: 3 after 5 needs sorting, 5 after 5 does not.
  m_unsorted |= !m_children.empty() && m_children.back()->m_localZ > z;
  if (m_children.empty()) m_children.reserve(4);  // most have no more
  m_children.push_back(child);
  if (m_onStage) child->enter();
}

void Node::addChild(Ref<Node> child) {
  // Read before the move, since the order in which arguments are evaluated is open and the child
  // could be empty by then.
  const int z = child ? child->m_localZ : 0;
  addChild(std::move(child), z);
}

void Node::addChildAbove(Ref<Node> child, const Node& sibling) {
  addChild(child, sibling.m_localZ);
  sortChildren();
  const auto below = std::ranges::find(m_children, &sibling, &Ref<Node>::get);
  const auto added = std::ranges::find(m_children, child);
  if (below == m_children.end() || added == m_children.end()) return;
  // The newcomer stands last among those of its z and is turned back to the place after the
  // sibling: A B C D, with D added above A, becomes A D B C.
  if (added > below) std::rotate(below + 1, added, added + 1);
  // New numbers in the present order, or the next sort would put the child back behind its equals.
  for (const Ref<Node>& each : m_children) each->m_arrival = ++m_arrivals;
}

void Node::removeFromParent(bool cleanup) {
  if (!m_parent) return;
  // The parent's list may hold the last reference; this one keeps the node alive until the end of
  // the call.
  const Ref<Node> self(this);
  const Node* parent = m_parent;
  // Handlers still find the parent here: the link is cut only after onExit() and onCleanup() have
  // run.
  if (m_onStage) exit();
  if (cleanup) this->cleanup();
  if (m_parent != parent) return;  // an exit handler has done it already
  std::erase(m_parent->m_children, self);
  m_parent = nullptr;
}

void Node::removeAllChildren() {
  const std::vector<Ref<Node>> children = this->children();
  for (const Ref<Node>& child : children) child->removeFromParent();
}

const std::vector<Ref<Node>>& Node::children() const {
  sortChildren();
  return m_children;
}

void Node::sortChildren() const {
  if (!std::exchange(m_unsorted, false)) return;
  // This sort does not keep equals in order by itself; the arrival number, different for each
  // sibling, settles them.
  std::ranges::sort(m_children, {}, [](const Ref<Node>& child) {
    return std::pair(child->m_localZ, child->m_arrival);
  });
}

void Node::setLocalZ(int z) {
  // Setting the same z again keeps the place, while a new one puts the node last among its new
  // equals.
  if (std::exchange(m_localZ, z) == z || !m_parent) return;
  m_arrival = ++m_parent->m_arrivals;
  m_parent->m_unsorted = true;
}

Node* Node::childByName(std::string_view name) const {
  for (const Ref<Node>& child : children()) {
    if (child->m_name == name) return child.get();
  }
  return nullptr;
}

Node* Node::getChildByTag(int tag) const {
  for (const Ref<Node>& child : children()) {
    if (child->m_tag == tag) return child.get();
  }
  return nullptr;
}

Node* Node::findByName(std::string_view name) {
  if (m_name == name) return this;
  for (const Ref<Node>& child : children()) {
    if (Node* found = child->findByName(name)) return found;
  }
  return nullptr;
}

bool Node::isBelow(const Node& ancestor) const {
  for (const Node* node = m_parent; node; node = node->m_parent) {
    if (node == &ancestor) return true;
  }
  return false;
}

Ref<Node> Node::cloneNode() const {
  const Ref<Node> copy = newOfSameKind();
  copy->copyLooks(*this);
  copy->m_madeByLayout = m_madeByLayout;
  for (const Ref<Node>& child : children()) {
    // The copy has its z from copyLooks() already, so addChild() without a z puts it where the
    // original stands. A child added by code is skipped with all that is below it.
    if (child->m_madeByLayout) copy->addChild(child->cloneNode());
  }
  return copy;
}

void Node::copyLooks(const Node& from) {
  m_name = from.m_name;
  m_tag = from.m_tag;
  m_localZ = from.m_localZ;
  m_globalZ = from.m_globalZ;
  m_position = from.m_position;
  m_anchor = from.m_anchor;
  m_contentSize = from.m_contentSize;
  m_scaleX = from.m_scaleX;
  m_scaleY = from.m_scaleY;
  m_rotationX = from.m_rotationX;
  m_rotationY = from.m_rotationY;
  m_color = from.m_color;
  m_opacity = from.m_opacity;
  m_grey = from.m_grey;
  m_visible = from.m_visible;
  m_clipping = from.m_clipping;
  moved();
}

void Node::enter() {
  const Ref<Node> self(this);
  m_onStage = true;
  // A copy, since a handler may add or remove children during the walk. What it adds to this node
  // enters by addChild(), as the flag is already set.
  const std::vector<Ref<Node>> children = this->children();
  for (const Ref<Node>& child : children) {
    // One of them may have taken this node, or the whole scene, off the stage.
    if (m_onStage && child->m_parent == this && !child->m_onStage) child->enter();
  }
  if (m_onStage) guarded([this] { onEnter(); });
  // What takes every touch is a screen of its own.
  const auto isWall = [](const Ref<TouchListener>& listener) { return listener->wall; };
  if (!std::ranges::any_of(m_touchListeners, isWall)) return;
  if (Easel* easel = Director::get().easel()) easel->beginScreen();
}

// The node goes before its children, the reverse of enter(). The flag falls first, so a child that
// onExit() adds does not enter.
void Node::exit() {
  const Ref<Node> self(this);
  m_onStage = false;
  unscheduleAll();
  guarded([this] { onExit(); });
  const std::vector<Ref<Node>> children = this->children();
  for (const Ref<Node>& child : children) {
    // onExit() may have removed this one, which has then left already.
    if (child->m_onStage) child->exit();
  }
}

void Node::cleanup() {
  const Ref<Node> self(this);
  stopAllActions();
  guarded([this] { onCleanup(); });
  const std::vector<Ref<Node>> children = this->children();
  for (const Ref<Node>& child : children) child->cleanup();
}

// --- looks and place ---

void Node::setPosition(Vec2 position) {
  m_position = position;
  moved();
}

void Node::setAnchor(Vec2 anchor) {
  m_anchor = anchor;
  moved();
}

void Node::setContentSize(Size size) {
  m_contentSize = size;
  moved();
}

void Node::setScale(float x, float y) {
  m_scaleX = x;
  m_scaleY = y;
  moved();
}

void Node::setRotation(float x, float y) {
  m_rotationX = x;
  m_rotationY = y;
  moved();
}

// collect() squeezes the value into a byte, where 256 would wrap round to 0.
void Node::setOpacity(int opacity) { m_opacity = std::clamp(opacity, 0, 255); }

bool Node::shown() const {
  for (const Node* node = this; node; node = node->m_parent) {
    if (!node->m_visible) return false;
  }
  return true;
}

// --- spaces ---

const Transform& Node::toParent() const {
  // Only the node's own place is kept, so a move of an ancestor makes nothing stale here;
  // toWorld() multiplies the chain anew at each call.
  if (!std::exchange(m_transformStale, false)) return m_toParent;
  Transform t{m_scaleX, 0, 0, m_scaleY, 0, 0};
  if (m_rotationX != 0 || m_rotationY != 0) {
    const float radians = std::numbers::pi_v<float> / 180;
    const float rx = m_rotationX * radians, ry = m_rotationY * radians;
    t = {std::cos(ry) * m_scaleX,
         -std::sin(ry) * m_scaleX,
         std::sin(rx) * m_scaleY,
         std::cos(rx) * m_scaleY,
         0,
         0};
  }
  // The anchor after scale and turn; subtracting it makes that point land on the position. Size
  // 100 x 40, anchor (0.5, 0.5) and scale 2 give the pivot (100, 40), so at position (300, 200)
  // the corner lies at (200, 160).
  const Vec2 pivot =
      t.apply(Vec2{m_anchor.x * m_contentSize.width, m_anchor.y * m_contentSize.height});
  t.tx = m_position.x - pivot.x;
  t.ty = m_position.y - pivot.y;
  return m_toParent = t;
}

Transform Node::toWorld() const {
  Transform result = toParent();
  for (const Node* node = m_parent; node; node = node->m_parent) result = node->toParent() * result;
  return result;
}

Rect Node::getBoundingBox() const { return toParent().apply(contentBox()); }

Rect Node::worldBox() const { return toWorld().apply(contentBox()); }

bool Node::hits(Vec2 world) const {
  const Transform place = toWorld();
  // A flat transform, as scale 0 makes it, has no inverse to bring the point back with, so such a
  // node is never hit.
  return !place.isFlat() && contentBox().contains(place.inverse().apply(world));
}

void Node::collect(std::vector<DrawItem>& items, const DrawItem& parent, Wanted wanted) {
  if (!m_visible) return;
  DrawItem item{this, parent.toWorld * toParent(), parent.color, parent.clip, m_globalZ, m_grey};
  // Touches leave the offset out and so agree with hits() and worldBox(). For pictures it reaches
  // the children too, through `below`.
  if (m_drawOffset != Vec2{} && wanted == Wanted::Pictures) {
    item.toWorld =
        parent.toWorld * Transform{1, 0, 0, 1, m_drawOffset.x, m_drawOffset.y} * toParent();
  }
  Color own = m_color;
  own.a = static_cast<uint8_t>(m_opacity);
  item.color = parent.color * own;

  DrawItem below = item;
  // White carries no tint, so only the opacity goes down to the children.
  below.color = {255, 255, 255, item.color.a};
  if (m_clipping) {
    // The clip is the upright box around the rectangle, also for a turned node, and it can only
    // shrink on the way down. The node's own item was made before and keeps the parent's clip.
    const Rect box = item.toWorld.apply(Rect{0, 0, m_contentSize.width, m_contentSize.height});
    below.clip = below.clip ? below.clip->intersection(box) : box;
  }

  const std::vector<Ref<Node>>& children = this->children();
  auto child = children.begin();
  // Children with a negative z come under the node's own picture, the others over it.
  for (; child != children.end() && (*child)->m_localZ < 0; ++child) {
    (*child)->collect(items, below, wanted);
  }
  // A fully transparent node is not drawn but still takes touches.
  const bool takesPart =
      wanted == Wanted::Pictures ? item.color.a > 0 && hasPicture() : !m_touchListeners.empty();
  if (takesPart) items.push_back(item);
  for (; child != children.end(); ++child) (*child)->collect(items, below, wanted);
}

// --- actions ---

void Node::runAction(ActionRef action) { Director::get().actions().run(*this, std::move(action)); }

// What ends or pauses work also serves nodes that outlive the director: nothing runs then.

void Node::stopActionByTag(int tag) {
  if (Director* director = Director::living()) director->actions().stopByTag(*this, tag);
}

void Node::stopAllActions() {
  if (Director* director = Director::living()) director->actions().stopAll(*this);
}

int Node::runningActions() const {
  Director* director = Director::living();
  return director ? director->actions().countOf(*this) : 0;
}

void Node::scheduleOnce(std::function<void()> call, double delay) {
  // Being an action, the call waits with the node's other actions and is dropped by
  // stopAllActions().
  runAction(action::sequence({action::delay(delay), action::call(std::move(call))}));
}

void Node::pauseActions() { Director::get().actions().setPaused(*this, true); }
void Node::resumeActions() { Director::get().actions().setPaused(*this, false); }

void Node::pauseActionsAndUpdate() {
  pauseActions();
  m_update.paused = m_clock.paused = true;
}

void Node::resumeActionsAndUpdate() {
  resumeActions();
  m_update.paused = m_clock.paused = false;
}

void Node::renew() {
  Director& director = Director::get();
  director.actions().forget(*this);
  unscheduleAll();
  m_drawOffset = {};
  // Taking the clock out and starting it again moves it to the end of the order. A node that never
  // started one gets none.
  if (m_clock.taken()) {
    director.updates().remove(m_clock);
    startClock();
  }
  for (const Ref<Node>& child : children()) child->renew();
}

// --- timers ---

void Node::schedule(std::string_view name, std::function<void(double)> call, double interval,
                    int repeat) {
  unschedule(name);
  std::string key(name);
  if (repeat > 0) {
    call = [this, key, call = std::move(call), left = repeat](double seconds) mutable {
      // With a repeat of 2, `left` is 2, 1 and 0 at the three calls. The timer goes before the
      // last one, so that this call may schedule the same name anew.
      if (left-- == 0) unschedule(key);
      call(seconds);
    };
  }
  m_timers[std::move(key)] = Director::get().scheduler().add(this, interval, std::move(call));
}

void Node::scheduleReal(std::string_view name, std::function<void(double)> call, double interval) {
  unschedule(name);
  m_timers[std::string(name)] =
      Director::get().scheduler().add(this, interval, std::move(call), TimeBase::Real);
}

void Node::unschedule(std::string_view name) {
  const auto it = m_timers.find(name);
  if (it == m_timers.end()) return;
  if (Director* director = Director::living()) director->scheduler().remove(it->second);
  // The name may be a view of this very key, as it is from unscheduleAll(), so nothing reads it
  // after the erase.
  m_timers.erase(it);
}

void Node::scheduleUpdate() { Director::get().updates().add(*this, m_update); }

void Node::unscheduleUpdate() {
  if (Director* director = Director::living()) director->updates().remove(m_update);
}

void Node::unscheduleAll() {
  unscheduleUpdate();
  while (!m_timers.empty()) unschedule(m_timers.begin()->first);
}

void Node::startClock() { Director::get().updates().add(*this, m_clock); }

// The node's own update and clock run on; only those below it are paused.
void stopNode(Node& node) {
  node.pauseActions();
  for (const Ref<Node>& child : node.children()) {
    child->pauseActionsAndUpdate();
    stopNode(*child);
  }
}

// A pause of updates is a flag and not a count: this also lifts one that was set on a child before
// stopNode().
void resumeNode(Node& node) {
  node.resumeActions();
  for (const Ref<Node>& child : node.children()) {
    child->resumeActionsAndUpdate();
    resumeNode(*child);
  }
}

// --- touch and events ---

void Node::addTouchListener(Ref<TouchListener> listener) {
  m_touchListeners.push_back(std::move(listener));
}

void Node::listen(std::string_view event, std::function<void(const std::any&)> call) {
  Director::get().events().listen(event, *this, std::move(call));
}

}  // namespace plorx
