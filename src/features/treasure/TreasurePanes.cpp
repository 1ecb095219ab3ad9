/*
 * Writes the state of one treasure into the layouts of the treasure house. The functions keep
 * nothing between calls and send no requests: each sets texts, colours and visibility from the
 * OwnTreasure it is given, so calling one again is how a pane is brought up to date. Growth and
 * break-through share the same block of prices, and the attribute block serves the stand, the
 * level pane and the dialogs alike.
 */
#include "features/treasure/TreasurePanes.h"

#include <fmt/format.h>

#include "player/GameRole.h"
#include "player/ItemTypes.h"
#include "runtime/Texts.h"
#include "widgets/icons/CostSlot.h"
#include "widgets/icons/ItemLooks.h"
#include "widgets/Price.h"

namespace plorx {
namespace {

constexpr Color kUnlocked{255, 255, 255}, kLockedAttribute{132, 120, 140}, kLocked{158, 157, 157};

// A combination needs other treasures at a certain growth. Each is named as it is called at the
// growth required, in white once the player's own has reached it. With two children the first two
// places are filled and the rest hidden.
void showNeeds(const View& panel, const OwnTreasure& treasure) {
  const std::vector<TreasureRules::Child> children = treasure.children();
  for (size_t i = 0; const View& place : panel.all("jiBen_icon_pnl_")) {
    place.setVisible(i < children.size());
    // Once the children are used up the index stays at the end, so this keeps the remaining places
    // from reading past the vector.
    if (i == children.size()) continue;
    const auto [id, growth] = children[i++];
    const OwnTreasure child(id);
    place["picture"].setPicture(child.picture());
    place["name"]
        .setText(child.nameAt(growth))
        .setColor(child.growth >= growth ? kUnlocked : kLocked);
  }
}

// The layout "xiaoHao": the two prices of a step, and the universal fragments that are held.
void showCosts(const View& pane, const OwnTreasure& treasure) {
  const TreasureRules::Step step = treasure.nextStep();
  pane["image_frame"].put(CostSlot::create(step.resource));
  std::function<int()> own;
  // Captures the id, not the treasure, so each call counts the fragments held at that time. A
  // combination passes an empty function instead.
  if (!treasure.isCombination()) own = [id = treasure.id()] { return OwnTreasure(id).fragments; };
  pane["suiPian_icon_pnl"].put(make<CostSlot>(step.fragments, own));
  pane["wanNeng_pnl"].setVisible(!treasure.isCombination());
  pane["suiPian_lbl"].setText(ownedAmount(TreasureRules::kUniversalFragment));
}

}  // namespace

// `levelsAhead` looks past the current level: the level pane passes 1 to show what the next level
// brings, the others take the default of 0. The order of the labels is the order of the slots.
void showAttributes(const View& block, const OwnTreasure& treasure, int levelsAhead) {
  for (int slot = 0; const char* label : {"gongJi_lbl", "baoJi_lbl", "mingZhong_lbl"}) {
    const OwnTreasure::Line line = treasure.attribute(slot++, levelsAhead);
    block[label].setText(line.text).setColor(line.unlocked ? kUnlocked : kLockedAttribute);
  }
}

void showBasicInfo(const View& pane, const OwnTreasure& treasure) {
  pane["faBaoJieShao_pnl"].setVisible(!treasure.isCombination());
  pane["liang_content_lbl"].setText(treasure.description());
  showNeeds(pane["faBaoJiHuo_pnl"].setVisible(treasure.isCombination()), treasure);

  // Added to a skill that is still locked, by slot: a locked second skill gets the purple hint.
  // There must be at least kLines entries here, or the loop below reads past the end.
  const std::string hints[] = {txt("txt_active_unlock"), txt("txt_purple_unlock"), ""};
  for (int slot = 0; slot < OwnTreasure::kLines; ++slot) {
    const OwnTreasure::Line skill = treasure.skill(slot);
    // Slots count from 0 and the layout's names from 1; a skill without text hides its panel.
    pane.at("content_pnl_", slot + 1).setVisible(!skill.text.empty());
    pane.at("content_lbl_", slot + 1)
        .setText(skill.unlocked ? skill.text : skill.text + hints[slot])
        .setColor(skill.unlocked ? kUnlocked : kLocked);
  }
}

void showUpgradeInfo(const View& pane, const OwnTreasure& treasure) {
  using enum TreasureRules::LevelLimit;
  const TreasureRules::LevelPrice price = treasure.levelPrice(treasure.level);
  showPrice(pane["lingLi_lbl"], ITEM_TYPE_WAKAN, price.spiritPower, fill("x%d", price.spiritPower));
  showPrice(pane["xianYu_lbl"], ITEM_TYPE_GOLD_VALUE, price.jade, fill("x%d", price.jade));
  showAttributes(pane, treasure, 1);
  // The panels follow from this limit and the activation. An active treasure held back by the
  // team's level shows the prices' panel and the hint but no level-up panel; at the top the
  // closing panel replaces the prices.
  const auto limit = treasure.levelLimit(treasure.level, GameRole::getRole().teamLevel);
  pane["shengJiQian_pnl"].setVisible(limit != Top);
  pane["faBaoDingJi_pnl"].setVisible(limit == Top);
  pane["weiJiHuo_lbl"].setVisible(!treasure.isActive);
  pane["dengJiTiShi_lbl"].setVisible(limit == Team);
  // The level-up controls need both conditions, so a treasure that is not yet active cannot be
  // levelled from here.
  pane["shengJi_pnl"].setVisible(treasure.isActive && limit == None);
}

void showGrowUpInfo(const View& pane, const OwnTreasure& treasure) {
  pane["chengZhang_pnl"].setVisible(treasure.isActive);
  pane["weiJiHuo_lbl"].setVisible(!treasure.isActive);
  pane["jinJie_prg"].setProgress(treasure.barPercent(treasure.growth));
  showCosts(pane, treasure);
}

// Also covers a treasure at the top, where the note replaces the block of prices.
void showTuPoInfo(const View& pane, const OwnTreasure& treasure) {
  const TreasureRules::Step step = treasure.nextStep();
  const bool atTop = step.kind == TreasureRules::Step::AtTop;
  pane["faBaoJingJie_lbl"].setVisible(atTop);
  pane["tuPoXiaoHao_pnl"].setVisible(!atTop);
  // The chance is kept in tenths of a percent: 125 is shown as 12.5%.
  pane["chance_lbl"].setText(fmt::format("{}%", step.chance / 10.0));
  showCosts(pane, treasure);
  if (treasure.isCombination()) {
    // Must follow showCosts, which puts a new slot into this panel and would discard the picture.
    pane["suiPian_icon_pnl"]["image_icon"].setPicture(pathIn(kItemFolder, "cbg_baoshi2.png"));
  }
}

}  // namespace plorx
