#pragma once

#include "features/forge/Recipe.h"
#include "widgets/Screen.h"

namespace plorx {

class GridView;

// Makes items by recipe: the recipes on the left, the chosen one's inputs around its output.
class SynthetiseView : public Screen {
 public:
  // Alone, as an obtain way opens it, it takes the back key and closes the forge with itself.
  enum Setting { IN_HUB, ALONE };

  explicit SynthetiseView(Setting setting);

 private:
  // With that recipe first and chosen.
  void listRecipes(int firstId = 0);
  void choose(const Recipe& recipe);
  void showTimes(int times);
  // With a tip when an input is short.
  bool suffices(int times) const;
  void synthesise();
  void playSuccess(ItemCount made);

  Ref<GridView> m_list;
  Recipe m_recipe{};
  int m_times = 1;
};

}  // namespace plorx
