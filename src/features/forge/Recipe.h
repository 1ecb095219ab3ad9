#pragma once

#include <vector>

#include "tables/Row.h"

namespace plorx {

// Makes `count` of an item from up to five others.
struct Recipe {
  int id, count, category;
  std::vector<ItemCount> inputs;

  // Of what the player holds, for so many times the recipe: the last input that is short, else 0.
  int shortInput(int times) const;
  // How often he can follow it; 1 when he cannot at all.
  int mostTimes() const;
};

// In the order of their table.
std::vector<Recipe> allRecipes();

}  // namespace plorx
