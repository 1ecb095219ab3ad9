#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Attachments.h"
#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/scene/Action.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/UpdateList.h"

namespace plorx {

class Canvas;
class TouchListener;
struct DrawItem;
struct NodeActions;

// A place in the scene: it has a parent, children in order, and hands its movement, scale, opacity
// and visibility on to them. Everything that is shown derives from it.
//
// A node works only while it is on stage, that is, below the running scene. Leaving the stage ends
// its timers and its update; its actions wait for it. A pause is another matter: it lasts, on stage
// or off, until it is lifted.
class Node : public Counted {
 public:
  static constexpr int kNoTag = -1;

  Node();
  ~Node() override;

  // --- family ---
  void addChild(Ref<Node> child, int z);
  void addChild(Ref<Node> child);
  // Right above a sibling, with the sibling's z.
  void addChildAbove(Ref<Node> child, const Node& sibling);
  // Leaves the parent. With cleanup the actions of the node and of all below it end, too.
  void removeFromParent(bool cleanup = true);
  void removeAllChildren();
  Node* parent() const { return m_parent; }
  // In drawing order. Walk a copy if the loop adds or removes children.
  const std::vector<Ref<Node>>& children() const;
  // The first direct child of that name or tag; null when there is none.
  template <class T = Node>
  T* getChildByName(std::string_view name) const {
    return dynamic_cast<T*>(childByName(name));
  }
  Node* getChildByTag(int tag) const;
  // This node or the first below it of that name: each child with all that is below it, in order.
  Node* findByName(std::string_view name);
  // A copy of the node and of what its layout made below it, as they look now. What code has added,
  // callbacks, actions and user data stay behind.
  template <class T = Node>
  Ref<T> clone() const {
    return Ref<T>(dynamic_cast<T*>(cloneNode().get()));
  }
  void setMadeByLayout() { m_madeByLayout = true; }
  bool onStage() const { return m_onStage; }
  bool isBelow(const Node& ancestor) const;

  // --- looks and place ---
  const std::string& name() const { return m_name; }
  void setName(std::string_view name) { m_name = name; }
  int tag() const { return m_tag; }
  void setTag(int tag) { m_tag = tag; }
  int localZ() const { return m_localZ; }
  // Among siblings; equal ones in the order in which they came or last changed.
  void setLocalZ(int z);
  int globalZ() const { return m_globalZ; }
  // Lifts the node's own picture, without its children, above or below the whole scene's order.
  void setGlobalZ(int z) { m_globalZ = z; }

  Vec2 position() const { return m_position; }
  void setPosition(Vec2 position);
  void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
  // As shares of the size: the point that stands at position() and about which the node turns.
  Vec2 anchor() const { return m_anchor; }
  void setAnchor(Vec2 anchor);
  Size contentSize() const { return m_contentSize; }
  virtual void setContentSize(Size size);
  float scaleX() const { return m_scaleX; }
  float scaleY() const { return m_scaleY; }
  void setScale(float x, float y);
  void setScale(float scale) { setScale(scale, scale); }
  // Clockwise degrees: x turns the upright axis, y the level one; y = x + 180 mirrors.
  float rotationX() const { return m_rotationX; }
  float rotationY() const { return m_rotationY; }
  void setRotation(float x, float y);
  void setRotation(float degrees) { setRotation(degrees, degrees); }
  bool visible() const { return m_visible; }
  void setVisible(bool visible) { m_visible = visible; }
  // Visible with all its ancestors.
  bool shown() const;
  int opacity() const { return m_opacity; }
  void setOpacity(int opacity);
  // Tints the node's own picture, not those of its children.
  virtual Color color() const { return m_color; }
  virtual void setColor(Color color) { m_color = color; }
  // Takes the colours out of the node's own picture; its children keep theirs.
  void setGrey(bool grey) { m_grey = grey; }
  bool grey() const { return m_grey; }
  // Shifts only what is drawn, in the parent's space: conversions and boxes do not know of it.
  Vec2 drawOffset() const { return m_drawOffset; }
  void setDrawOffset(Vec2 offset) { m_drawOffset = offset; }
  // Keeps the children's pictures and touches inside the node's own rectangle.
  void setClipping(bool clipping) { m_clipping = clipping; }
  bool clipping() const { return m_clipping; }

  // The words that the node itself shows: for tests and tools.
  virtual std::string shownText() const { return {}; }

  // What code keeps with the node, one of each type. It ends with the node; a clone has none.
  template <class T>
  T& attach() {
    return m_attached.get<T>();
  }
  // Null when nobody has attached one.
  template <class T>
  T* attached() const {
    return m_attached.find<T>();
  }

  // --- spaces ---
  const Transform& toParent() const;
  Transform toWorld() const;
  Vec2 convertToWorldSpace(Vec2 point) const { return toWorld().apply(point); }
  Vec2 convertToNodeSpace(Vec2 world) const { return toWorld().inverse().apply(world); }
  // What the content covers of the node's own space: its size, or a figure's pose.
  virtual Rect contentBox() const { return {0, 0, m_contentSize.width, m_contentSize.height}; }
  // The upright box of the content in the parent's space.
  Rect getBoundingBox() const;
  // The same in world space.
  Rect worldBox() const;
  // Whether a point in world space lies on the content.
  bool hits(Vec2 world) const;

  // --- actions: they wait while the node is off stage or paused ---
  void runAction(ActionRef action);
  void stopActionByTag(int tag);
  void stopAllActions();
  int runningActions() const;
  void scheduleOnce(std::function<void()> call, double delay);

  // --- timers: not paused with the node, ended by leaving the stage, by name or with the node ---
  // Interval 0 is every frame. A count of N above 0 gives N + 1 calls. A new timer replaces the one
  // of the same name.
  void schedule(std::string_view name, std::function<void(double)> call, double interval = 0,
                int repeat = 0);
  // The same by real seconds, whatever the time scale.
  void scheduleReal(std::string_view name, std::function<void(double)> call, double interval = 0);
  void unschedule(std::string_view name);
  // Calls update() in every frame until the node leaves the stage; this one is paused with it.
  void scheduleUpdate();
  void unscheduleUpdate();
  void unscheduleAll();

  // What runs at this moment; work that starts later is not touched.
  void pauseActions();
  void resumeActions();
  void pauseActionsAndUpdate();
  void resumeActionsAndUpdate();
  // For what is taken from a pool. The node and all below it then work as if they had just been
  // made: no actions, timers or updates, no pause, and their clocks last in the order of updates.
  void renew();

  // --- touch and events ---
  void addTouchListener(Ref<TouchListener> listener);
  const std::vector<Ref<TouchListener>>& touchListeners() const { return m_touchListeners; }
  // Listens to a custom event for as long as the node lives.
  void listen(std::string_view event, std::function<void(const std::any&)> call);
  // Called when the node ends.
  void onDestroyed(std::function<void()> hook) { m_destroyed.push_back(std::move(hook)); }

  // Collects, of this node and all below it, what is drawn or what takes touches, from below.
  enum class Wanted { Pictures, Touches };
  void collect(std::vector<DrawItem>& items, const DrawItem& parent, Wanted wanted);

 protected:
  // The node is on stage, its children entered before it.
  virtual void onEnter() {}
  // The node leaves the stage; its timers have ended.
  virtual void onExit() {}
  virtual void onCleanup() {}
  virtual void update(double /*delta*/) {}
  // Draws the node's own content, (0, 0) being its lower left corner.
  virtual void draw(Canvas& /*canvas*/) {}
  // Whether draw() draws anything. Most nodes only hold others.
  virtual bool hasPicture() const { return false; }
  // A clock that runs as long as the node lives, waits while it is off stage and keeps its place in
  // the order of updates: for figures.
  void startClock();
  bool clockRuns() const { return m_onStage && !m_clock.paused; }
  virtual void tick(double /*delta*/) {}
  // Both for clone(): each kind of node makes an empty one of its own kind and copies its looks.
  virtual Ref<Node> newOfSameKind() const { return make<Node>(); }
  virtual void copyLooks(const Node& from);

 private:
  friend class ActionManager;
  friend class Director;
  friend class TouchDispatcher;
  friend class UpdateList;

  void enter();
  void exit();
  void cleanup();
  Node* childByName(std::string_view name) const;
  Ref<Node> cloneNode() const;
  void sortChildren() const;
  void moved() { m_transformStale = true; }

  Node* m_parent = nullptr;
  mutable std::vector<Ref<Node>> m_children;
  mutable bool m_unsorted = false;
  uint64_t m_arrival = 0;   // its number among its siblings
  uint64_t m_arrivals = 0;  // the last number among its children
  std::string m_name;
  int m_tag = kNoTag, m_localZ = 0, m_globalZ = 0;

  Vec2 m_position, m_anchor, m_drawOffset;
  Size m_contentSize;
  float m_scaleX = 1, m_scaleY = 1, m_rotationX = 0, m_rotationY = 0;
  mutable Transform m_toParent;
  mutable bool m_transformStale = true;

  Color m_color;
  int m_opacity = 255;
  bool m_visible = true, m_clipping = false;
  bool m_grey = false, m_onStage = false, m_madeByLayout = false;
  NodeActions* m_actions = nullptr;
  UpdateList::Seat m_update, m_clock;

  Attachments m_attached;
  std::map<std::string, TimerId, std::less<>> m_timers;
  std::vector<Ref<TouchListener>> m_touchListeners;
  std::vector<std::function<void()>> m_destroyed;
};

// Freezes a part of the scene: the actions of the node and, for all below it, actions and updates
// that run at this moment. What is started afterwards runs.
void stopNode(Node& node);
void resumeNode(Node& node);

}  // namespace plorx
