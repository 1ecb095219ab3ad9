#pragma once

#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"
#include "ui/View.h"

namespace plorx {

class Scene;

// The marquee: the notices that wait in AnsDataManager scroll one after the other, in the scenes
// that show them. What covers the scene hides the bar, but for 20 seconds in all: then it lies over
// all that is open, and only what opens later hides it again.
class BroadcastManager : public Owner {
 public:
  static BroadcastManager& getInstance();

  // Once; it goes on until the logout.
  void startBroadcast();

  // Notices are read over this part of a screen as long as it stands.
  void goOnOver(const Node& cover) { m_below.emplace_back(&cover); }

 private:
  void update(double seconds);
  bool isInSight(const Scene& scene, double seconds);
  std::vector<const Node*> coversOf(const Scene& scene);

  Timer m_update;
  std::string m_notice;  // until it has been through; in a new scene it begins anew
  View m_bar;            // ends with its scene
  std::vector<Weak<const Node>> m_below;
  double m_hidden = 0;
};

}  // namespace plorx
