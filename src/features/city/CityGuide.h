#pragma once

#include <optional>

#include "ui/View.h"

namespace plorx {

class CityScene;
class GuideTip;

// Carries the tutorial through the city: a story, a prize, the pan, or the finger on a building or
// on a button of the bar. One step runs at a time, and only while nothing lies over the city; the
// next begins by itself when another guide has become the active one.
class CityGuide : public Node {
 public:
  explicit CityGuide(CityScene& city);

  // The active forced guide's step is due, also if it has been played in this city before.
  void startGuide() { m_served.reset(); }
  // Points at the function of the tip that the player has chosen to follow.
  void startTipGuide();
  // Asks for the award of a tip, and shows it.
  void claimTipAward(int tip);

 private:
  void watch();
  bool isIdle() const;
  void playStep(int guide);
  void updateTabelPosition() const;
  // False while the step needs a bar that is folded away; `retry` runs when it is back.
  bool checkBarState(View::Call retry);

  void playPlot(int guide, View::Call then);
  void moveScreen();
  void getGuidePrize(int guide);
  void showMagicKeyItem(bool isForceGuide);
  void systemModuleGuide(int guide);
  void functionBarGuide(int guide);
  void guideGetPrize();
  void report(int guide, View::Call then = {});
  void point(const View& button, View::Call action);
  void restAfterTap();

  CityScene& m_city;
  std::optional<int> m_served;  // the guide whose step has run; 0 is none
  bool m_busy = false;          // with something that nothing on the screen tells of
  Weak<GuideTip> m_finger;
};

}  // namespace plorx
