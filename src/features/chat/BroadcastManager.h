#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"
#include "ui/View.h"

namespace plorx {

class Scene;

// The marquee: scrolls the notices that wait in AnsDataManager, one after the other, in the scenes
// that show them.
class BroadcastManager : public Owner {
 public:
  static BroadcastManager& getInstance();

  // Once; it goes on until the logout.
  void startBroadcast();

  // Though it takes every touch, the scene stays in sight: notices go on.
  void goOnBehind(const Node& chatBar) { m_chatBar = &chatBar; }

 private:
  bool isBehind(const Scene& scene) const;
  bool mustWait(const Scene& scene) const;
  void update();
  void broadcast(Scene& scene, const std::string& markup);

  Timer m_update;
  bool m_is_start_update = false;
  View m_bar;  // ends with its scene, and its line with it
  Weak<const Node> m_chatBar;
  int m_waited = 0;  // seconds for which a notice has not been seen
};

}  // namespace plorx
