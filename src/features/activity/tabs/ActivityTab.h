#pragma once

#include "features/activity/ActivityViews.h"
#include "features/activity/RewardEvent.h"
#include "widgets/Screen.h"

namespace plorx {

// The page of an activity with reward tiers. It asks for their state when it is made.
class ActivityTab : public Screen {
 protected:
  // What it shows when its question is refused.
  enum class IfRefused { ShowHeld, ShowNothing };

  ActivityTab(std::string_view layout, int type, IfRefused ifRefused = IfRefused::ShowHeld);

  // It asks again at each such custom event.
  void refreshOn(std::string_view event);
  // Once the server has given the tier's rewards they are shown. After a refusal it asks again.
  void claim(int opt, const RewardTier& tier);
  void query();
  // After each answer to its question.
  void refresh();

  virtual void showTitle(const RewardEvent& event);
  virtual void showTiers(const RewardEvent& event) = 0;
  virtual void showClaimed(const RewardEvent& event) { showTiers(event); }
  // After a refusal: the player keeps his place.
  virtual void showChanged(const RewardEvent& event) { showClaimed(event); }

 private:
  const int m_type;
  const IfRefused m_ifRefused;
};

}  // namespace plorx
