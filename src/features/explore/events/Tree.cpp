// One swipe shakes the tree: the longer it is, the likelier the better fruit.
#include <cmath>

#include "engine/controls/Widget.h"
#include "engine/scene/Touch.h"
#include "features/explore/board/PlayOnce.h"
#include "features/explore/events/Events.h"
#include "tables/Random.h"

namespace plorx {

// A swipe of 750 points gives 50 and wins on rolls below 50. Under 15 points it gives 0 and can't
// win; from 1515 points on it gives 101, above the highest roll.
bool fruitFalls(float distance, Random& random) {
  constexpr float kPointsPerPercent = 15;
  return static_cast<int>(distance / kPointsPerPercent) > random.between(0, 100);
}

void startTree(ExploreEventLayer& event) {
  const View view = event.showView("1explore/tree");
  view["light"].put(QKUI::createEffectPathWithEvent("1explore/tree_light", {}, true));
  const auto shake = [&event, view](Vec2 swipe) {
    // The swipe area is hidden first, as the event takes a single swipe.
    view["swipe"].setVisible(false);
    view["hint"].setVisible(false);
    view["tree"]->runAction(action::shake(0.4, {10, 2}));
    // Decided before the effect plays, so that the fruit shown and the result reported agree.
    const bool falls = fruitFalls(std::hypot(swipe.x, swipe.y), LooksRandom::getInstance());
    playOnce(
        view["fruit"], falls ? "1explore/tree_renshenguo" : "1explore/tree_zaozi", [&event, falls] {
          event.reportAndReward(falls ? ExploreEventLayer::kDone : ExploreEventLayer::kOtherwise);
        });
  };
  view["swipe"].as<Widget>().setTouchHandler([view, shake](Widget::TouchEvent what, Touch& touch) {
    using enum Widget::TouchEvent;
    view["highlight"].setVisible(what == Began || what == Moved);
    // Only an ended touch shakes the tree, by the way from its start to its end. The highlight
    // goes out on whatever is neither Began nor Moved.
    if (what == Ended) shake(touch.at() - touch.start());
  });
}

}  // namespace plorx
