#pragma once

#include <string>
#include <typeinfo>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

namespace plorx {

class Node;

// What was tapped last, where and when: to know the second half of a double tap.
class LastTap {
 public:
  // What a touch would reach; null where there is nothing.
  class Control {
   public:
    explicit Control(const Node* node);
    // The same one, or the one that a refresh of its screen has put into its place.
    bool isNow(const Node* node) const;

   private:
    Weak<const Node> m_node, m_screen;
    const std::type_info* m_kind;
    std::string m_path;  // of names, below the screen
  };

  // `again`: one of a row of quick taps, and the second half of one before.
  void set(Control control, Vec2 at, double time, bool again);
  // So soon and so near that it is the second half of a double tap.
  bool isFollowedBy(Vec2 at, double time) const;
  // The same for a control that counts every other one of a row of quick taps as a second half.
  bool isDoubledAt(double time) const;
  const Control& control() const { return m_control; }
  Vec2 at() const { return m_at; }

 private:
  Control m_control{nullptr};
  Vec2 m_at;
  double m_time = -1e9, m_firstHalf = -1e9;
};

// The child of the scene, or of what lies above the scenes, to which the node belongs.
const Node* windowOf(const Node& node);

}  // namespace plorx
