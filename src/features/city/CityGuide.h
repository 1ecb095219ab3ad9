#pragma once

#include "features/city/TipAwardClaims.h"
#include "ui/View.h"
#include "widgets/guide/GuideFollower.h"

namespace plorx {

class CityScene;
class GuideTip;

// Carries the tutorial through the city: a story, a prize, the pan, or the finger on a building or
// on a button of the bar.
class CityGuide : public GuideFollower {
 public:
  explicit CityGuide(CityScene& city);

  // The player wants to see the function of the tip that he has chosen to follow.
  void startTipGuide();
  // Asks for the award of a tip, and shows it.
  void claimTipAward(int tip);

 private:
  bool isReady(int guide) override;
  bool lead(int guide) override;
  void playStep(int guide);
  void leadToTip(int tip);
  void pointAtFunction(int guide);

  void playPlot(int guide, View::Call then);
  void moveScreen();
  void getGuidePrize(int guide);
  void showMagicKeyItem();
  void systemModuleGuide(int guide);
  void functionBarGuide(int guide);
  void guideGetPrize();
  void report(int guide, View::Call then = {});
  void point(const View& button, View::Call action);
  void restAfterTap();

  CityScene& m_city;
  int m_placedFor = 0;  // the guide for which the land has been scrolled
  bool m_isResting = false;
  bool m_tipShown = false;
  TipAwardClaims m_tipAwards{{this, [this] { again(); }}};
  Weak<GuideTip> m_finger;
};

}  // namespace plorx
