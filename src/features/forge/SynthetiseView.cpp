/*
 * Lets the player choose a recipe and a number of times, shows what that takes and makes, and
 * sends the request. Choosing a recipe stores it, redraws the list and goes back to one time;
 * every later change of the number runs through showTimes, which keeps the stored number and the
 * shown amounts alike. Stock is checked on the way, and again before sending. After a success the
 * effects play in a chain that ends with the award, and the list is then built again with the made
 * item first.
 */
#include "features/forge/SynthetiseView.h"

#include <algorithm>

#include "engine/controls/Button.h"
#include "features/campaign/Campaign.h"
#include "features/forge/EquipAttributes.h"
#include "features/forge/Forge.h"
#include "features/forge/ForgeEffects.h"
#include "features/forge/SynthetiseStrategyView.h"
#include "msgknapsack.pb.h"
#include "player/Holdings.h"
#include "player/ItemData.h"
#include "player/RoleRequest.h"
#include "runtime/Bounded.h"
#include "runtime/ErrorCodes.h"
#include "tables/ModuleId.h"
#include "ui/Grid.h"
#include "ui/ModulesManager.h"
#include "ui/QKTool.h"
#include "ui/ScreenTools.h"
#include "ui/Tell.h"
#include "widgets/icons/ItemIcon.h"
#include "widgets/popups/PopupWindow.h"
#include "widgets/Rewards.h"

namespace plorx {

SynthetiseView::SynthetiseView(Setting setting)
    : Screen("1forge/hecheng"),
      m_list(GridView::create(ui["ScrollView_Root"], ui["pnl_item"], 1, 6)) {
  if (setting == IN_HUB) {
    ui["close_btn_1"].bindBTN("关闭", [this] { close(); });
  } else {
    bindBack("close_btn_1", "关闭", [this] {
      close();
      // The hub is looked up only at this moment and may not be there.
      if (Node* hub = ModulesManager::getInstance().getLayerByID(MODULE_ZL)) closeBarSystem(*hub);
    });
  }
  // Adding checks first and leaves the number alone when an input is short. Subtracting shows the
  // smaller number first and then checks, since even that may still be too many.
  const auto add = [this] {
    if (const int more = boundedSum(m_times, 1); suffices(more)) showTimes(more);
  };
  const auto subtract = [this] {
    if (m_times == 1) return tell("txt_fewest_syntheses");
    showTimes(m_times - 1);
    suffices(m_times);
  };
  bindBtn(ui["button_add"].as<Button>(), add, "加");
  bindBtn(ui["button_sub"].as<Button>(), subtract, "减");
  ui["button_max"].bindBTN("最大", [this] {
    // mostTimes gives 1 even when nothing can be made, so the check after it is what tells the
    // player.
    showTimes(m_recipe.mostTimes());
    suffices(m_times);
  });
  ui["hebcheng_btn"].bindBTN("合成", [this] { synthesise(); });
  ui["Image_17"].bindBTN("help", [this] {
    addChild(
        make<SynthetiseStrategyView>(Callback<int>{this, [this](int id) { listRecipes(id); }}));
  });
  // Both bring what a recipe takes, and decomposing uses some of it up.
  for (const char* event : {kSweepClosedEvent, kResolveClosedEvent}) {
    // The old number may no longer fit what he holds, so the count starts over at 1, which also
    // refreshes the slots.
    on(event, [this] {
      m_list->reload();
      showTimes(1);
    });
  }
  listRecipes();
}

void SynthetiseView::listRecipes(int firstId) {
  std::vector<Recipe> recipes = allRecipes();
  if (recipes.empty()) return;
  // Stable, so the others keep the order of their table: ids 4, 7, 9 with 7 wanted become 7, 4, 9.
  // If no recipe has the id, nothing moves and the first of the table is chosen.
  std::ranges::stable_partition(recipes, [=](const Recipe& each) { return each.id == firstId; });
  m_list->show(recipes, [this](const View& row, const Recipe& recipe, int) {
    ItemIcon& icon = row["equip_pos"].put(ItemIcon::create(recipe.id));
    icon.setTouches(Widget::Touches::Off);
    row["name"].setText(icon.getItemName());
    row["number"].setText(ownedAmount(recipe.id));
    row["select_img"].setVisible(recipe.id == m_recipe.id);
    // Keeps a copy of the recipe, as the tap comes long after the row was filled.
    row.bindTouch("选择配方", [this, recipe] { choose(recipe); });
  });
  m_list->jumpToTop();
  choose(recipes.front());
}

void SynthetiseView::choose(const Recipe& recipe) {
  // Set before the reload, because the rows compare their id with it to show the selection.
  m_recipe = recipe;
  m_list->reload();
  ui["output_pos"].put(ItemIcon::create(recipe.id));
  showTimes(1);
}

void SynthetiseView::showTimes(int times) {
  m_times = times;
  ui["label_check_count"].setText(int64_t{m_recipe.count} * times);
  size_t index = 0;
  for (const View& slot : ui.all("equip_pnl_")) {
    const bool used = index < m_recipe.inputs.size();
    // Slots beyond the recipe's inputs show this mark instead of a count, and playSuccess reads it
    // to find the used ones.
    slot["suo"].setVisible(!used);
    slot["count"].setVisible(used);
    slot["pos"].clear();
    if (!used) continue;
    const ItemCount& input = m_recipe.inputs[index++];
    slot["pos"].put(ItemIcon::create(input.id));
    // Multiplied as a double, so a large product does not overflow an int.
    slot["count"].setText(isMoreThanTenThousand(ownedAmount(input.id)) + "/" +
                          isMoreThanTenThousand(1.0 * input.count * times));
  }
}

bool SynthetiseView::suffices(int times) const {
  const bool enough = m_recipe.shortInput(times) == 0;
  if (!enough) tell("txt_cai_liao_bu_zu");
  return enough;
}

void SynthetiseView::synthesise() {
  // Nothing is sent while an input is short; a popup opens for that item instead, the last short
  // one if there are several.
  if (const int missing = m_recipe.shortInput(m_times)) {
    PopupWindow::open(missing, ownedAmount(missing));
    return;
  }
  MsgReqKnapsack message = roleRequest<MsgReqKnapsack>(ItemData::BAG_RECIPE);
  message.set_item_id(m_recipe.id);
  message.set_item_num(m_times);
  // The player may choose another recipe while the effect plays.
  const ItemCount made{m_recipe.id, bounded(1.0 * m_recipe.count * m_times)};
  const auto refused = [](int code) {
    // This one refusal has its own handling in the forge; the other codes take the general way.
    code == errorcodes::ERROR_WORLD_EARTH_LESS ? refusedByForge(code) : CCMessageBoxForErrno(code);
  };
  ItemData::getInstance().sendKnapsack(message,
                                       onAnswer([this, made] { playSuccess(made); }, refused));
}

void SynthetiseView::playSuccess(ItemCount made) {
  for (const View& slot : ui.all("equip_pnl_")) {
    if (!slot["suo"]->visible()) playSparkle(slot["pos"]);
  }
  // Each step waits for the one before: an event in the circle's animation starts the light, and
  // the light's end shows the award and removes both.
  const View circle = ui["Panel_Pos_1"].addLayout("1forge/diwen").play("once");
  circle.onFrameEvent("show_lighting_ani", [this, circle, made] {
    const View light = ui["Panel_Pos_2"].addLayout("1forge/anniu").play("once");
    light.onFrameEvent("ani_end", [this, circle, light, made] {
      const auto award =
          showAward({{made.id, made.count}}, {this, [this, made] { listRecipes(made.id); }});
      if (award) award->setTitleTexture("img_zl_hccg.png");
      circle->removeFromParent();
      light->removeFromParent();
    });
  });
}

}  // namespace plorx
