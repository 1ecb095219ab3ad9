/*
 * Shows or hides layout nodes by the numbers a fight type has in its tables: a column above 0
 * shows its nodes, 0 or less hides them. Two constant lists pair a column with the nodes it rules,
 * one for the HUD and one for the result layouts, and the two methods walk them in the same way.
 */
#include "features/fight/FightSwitches.h"

#include <array>

#include "battle/driver/FightConstData.h"

namespace plorx {
namespace {

struct Switch {
  int column;
  // Places not filled in stay empty, and the loops skip them.
  std::array<std::string_view, 4> nodes;
};

constexpr Switch kHud[] = {
    {config_pauseMenu, {"Button_3"}},
    {config_changci, {"Image_36", "Text_1_0"}},
    {config_box, {"Image_146", "Text_1_0_0_0", "Image_34_0_0"}},
    {config_jinqian, {"Image_35", "Text_1_0_0", "Image_34_0"}},
    {config_player_info, {"player_info"}},
    {config_combine_skill, {"kuang", "BtnCombinedSkill"}},
    {config_skip_fight, {"btn_tiaoguo"}},
};

// Each of the two layouts has some of these.
constexpr Switch kResult[] = {
    {result_star, {"node_star_1", "node_star_2", "node_star_3"}},
    {result_back, {"BtnReturn", "Button_1_0"}},
    {result_replay, {"BtnReplay", "Button_1"}},
    {result_jinqian_exp, {"Text_gold", "gold_icon", "Text_exp", "exp_icon"}},
};

}  // namespace

void FightSwitches::applyToHud(const View& ui, int fightType) {
  for (const Switch& one : kHud) {
    for (const std::string_view node : one.nodes) {
      if (!node.empty()) ui[node].setVisible(FIGHT_CONF(fightType, one.column) > 0);
    }
  }
}

void FightSwitches::applyToResult(const View& ui, int fightType) {
  for (const Switch& one : kResult) {
    for (const std::string_view node : one.nodes) {
      // Looked up with find, since a result layout may lack the node.
      if (!node.empty()) ui.find(node).setVisible(RESULT_CONF(fightType, one.column) > 0);
    }
  }
}

}  // namespace plorx
