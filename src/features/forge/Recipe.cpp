/*
 * Reads the recipes from their table and measures them against what the player holds.
 */
#include "features/forge/Recipe.h"

#include <algorithm>
#include <climits>

#include "player/Holdings.h"
#include "tables/columns/Recipes.h"
#include "tables/GameData.h"

namespace plorx {

int Recipe::shortInput(int times) const {
  int last = 0;
  for (const ItemCount& input : inputs) {
    // Widened before multiplying, so that a great number of times cannot overflow an int.
    if (int64_t{input.count} * times > ownedAmount(input.id)) last = input.id;
  }
  return last;
}

// The scarcest input decides: 7 held at 2 each and 20 at 5 each give min(3, 4) = 3. Inputs with
// count 0 are skipped, as they would divide by zero.
int Recipe::mostTimes() const {
  int most = INT_MAX;
  for (const ItemCount& input : inputs) {
    if (input.count > 0) most = std::min(most, ownedAmount(input.id) / input.count);
  }
  return most == INT_MAX ? 1 : std::max(most, 1);
}

std::vector<Recipe> allRecipes() {
  const QKCSVFile& table = GameData::getInstance().getCompose_confCSVFile();
  std::vector<Recipe> recipes;
  for (int i = 0; i < table.getRows(); ++i) {
    const Row row = *table.getRowData(i);
    recipes.push_back({row.whole(COMPOSE_id), row.whole(COMPOSE_count), row.whole(COMPOSE_category),
                       row.items(COMPOSE_item_id_1, kRecipeInputs)});
  }
  return recipes;
}

}  // namespace plorx
