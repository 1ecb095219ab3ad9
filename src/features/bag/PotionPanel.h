#pragma once

#include <vector>

#include "widgets/Screen.h"

namespace plorx {

class GridView;
class HeroData;
class ItemIcon;
struct LevelState;

// Feeds one kind of potion to the cards. All is a preview until the close button sends it, as one
// request.
class PotionPanel : public Screen {
 public:
  PotionPanel(int potionId, Callback<> fed);

 private:
  struct Meal {
    Ref<HeroData> card;
    int potions = 0;
    double shown = 0;   // of the potions' experience, what the bar has reached
    int stepsLeft = 0;  // until it has reached all
  };

  static LevelState after(const Meal& meal, int64_t experience);
  int64_t experienceOf(const Meal& meal) const { return int64_t{meal.potions} * m_experience; }
  void showCard(const View& cell, size_t index);
  static void showGrowth(const View& cell, const Meal& meal);
  void showLeft();
  bool feed(Meal& meal);
  void follow();
  void moveBars();
  void finish();

  int m_potionId, m_experience, m_left;
  Callback<> m_fed;
  std::vector<Meal> m_meals;
  Ref<GridView> m_grid;
  ItemIcon* m_icon;
};

}  // namespace plorx
