/*
 * Shows the recipes of one category as rows, each with its output, its inputs and the plus signs
 * between them. A tab changes the category, and a tap on a row hands the recipe's id to the caller
 * as the screen closes.
 */
#include "features/forge/SynthetiseStrategyView.h"

#include "features/forge/Recipe.h"
#include "ui/Grid.h"
#include "widgets/icons/ItemIcon.h"

namespace plorx {
namespace {

// The order matters: a tab's place, counted from 1, is the category that it shows.
const std::vector<std::string> kTabs{"cailiao_btn", "xiaohao_btn", "baoshi_btn", "qita_btn"};

std::vector<Recipe> recipesOf(int category) {
  std::vector<Recipe> recipes = allRecipes();
  std::erase_if(recipes, [category](const Recipe& recipe) { return recipe.category != category; });
  return recipes;
}

void showItem(const View& place, ItemCount item) {
  ItemIcon& icon = place["icon"].put(ItemIcon::create(item.id, item.count));
  icon.setTouches(Widget::Touches::Off);
  place["caption"].setText(icon.getItemName());
}

void showRecipe(const View& row, const Recipe& recipe) {
  showItem(row["Panel_daoju_0"], {recipe.id, recipe.count});
  size_t index = 0;
  for (const View& place : row.all("Panel_daoju_")) {
    place.setVisible(index < recipe.inputs.size());
    if (index < recipe.inputs.size()) showItem(place, recipe.inputs[index]);
    ++index;
  }
  index = 0;
  // One plus fewer than inputs: with three inputs the index reaches 1 and 2 below 3, so two are
  // visible.
  for (const View& plus : row.all("jiahao_img_")) plus.setVisible(++index < recipe.inputs.size());
}

}  // namespace

SynthetiseStrategyView::SynthetiseStrategyView(Callback<int> chosen)
    : Screen("1forge/hechengpeifang"),
      m_chosen(std::move(chosen)),
      m_list(GridView::create(ui["ScrollView_Root"], ui["Panel_Item"], 1, 6)) {
  ui["close_btn"].bindBTN("关闭", [this] { close(); });
  ui.bindTabs(kTabs, 1, "tab", [this](int tab) {
    showCategory(tab);
    return true;
  });
  // A category without recipes hides its tab, so no tab leads to an empty list.
  for (int category = 0; const std::string& tab : kTabs) {
    ui[tab].setVisible(!recipesOf(++category).empty());
  }
  showCategory(1);
}

void SynthetiseStrategyView::showCategory(int category) {
  m_list->show(recipesOf(category), [this](const View& row, const Recipe& recipe, int) {
    showRecipe(row, recipe);
    // Keeps the id by value, so the tap does not depend on the list's recipe.
    row.bindTouch("选择配方", [this, id = recipe.id] { closeAfter([this, id] { m_chosen(id); }); });
  });
  m_list->jumpToTop();
}

}  // namespace plorx
