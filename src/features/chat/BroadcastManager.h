#pragma once

#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"
#include "ui/View.h"

namespace plorx {

class Scene;

// The marquee: the notices that wait in AnsDataManager scroll one after the other, in the scenes
// that show them. Each page or popup over the scene hides the bar for 20 seconds at most; then the
// notices lie over it for as long as it stands.
class BroadcastManager : public Owner {
 public:
  static BroadcastManager& getInstance();

  // Once; it goes on until the logout.
  void startBroadcast();

  // Notices are read over this part of a screen as long as it stands.
  void goOnOver(const Node& cover);
  // The page hides them as if it had just opened.
  void waitAnewFor(const Node& page);

 private:
  struct Cover {
    Weak<const Node> node;
    double seconds = 0;  // for which there were notices while it stood
  };

  void update(double seconds);
  bool isInSight(const Scene& scene, double seconds);

  Timer m_update;
  std::string m_notice;  // until it has been through; in a new scene it begins anew
  View m_bar;            // ends with its scene
  std::vector<Cover> m_covers;
};

}  // namespace plorx
