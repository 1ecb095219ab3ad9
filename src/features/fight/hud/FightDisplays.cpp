/*
 * Writes the state of the battle onto the HUD's nodes. Clock, round, gold, chests and wave signs
 * change when their methods are called, while the large bar and the test values refresh themselves
 * through a repeating "update" entry. The constructor sets up what depends on the fight type, and
 * stop ends the bar's refresh and hides the last wave sign.
 */
#include "features/fight/hud/FightDisplays.h"

#include <fmt/format.h>

#include <algorithm>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "features/fight/FightRules.h"
#include "features/fight/hud/Flash.h"
#include "features/fight/VersusPlate.h"
#include "runtime/AppConfig.h"

namespace plorx {
namespace {

constexpr double kWallInDanger = 20;  // percent
// Ordered by wave, which counts from 1: wave 3 takes the entry at index 2.
constexpr std::string_view kWaves[] = {"img_zd_diyibo.png", "img_zd_dierbo.png",
                                       "img_zd_disanbo.png", "img_zd_disibo.png",
                                       "img_zd_diwubo.png"};
constexpr std::string_view kElements[] = {"lbl_jinMianYi", "lbl_MuMianYi", "lbl_ShuiMianYi",
                                          "lbl_HuoMianYi", "lbl_TuMianYi"};

}  // namespace

FightDisplays::FightDisplays(View hud, FightLogicManager& battle)
    : ui(std::move(hud)), m_battle(battle) {
  // currentRound counts from 0, so the first of three rounds reads "1/3".
  setRound(battle.currentRound + 1, battle.totalRound);
  if (battle.allows(config_player_info)) {
    VersusPlate{ui["FileNode_camp1"], ui["Name1"]}.show(battle.setup().player);
    VersusPlate{ui["FileNode_camp2"], ui["Name2"]}.show(battle.setup().opponent);
  }
  if (battle.levelType == fight_type_huodong1) {
    // On the gold's plate the chests are counted.
    for (const char* node : {"Image_35", "Text_1_0_0", "Image_34_0_0"}) ui[node].setVisible(false);
    // The hidden gold nodes still hold their positions, which the chest's icon and number take
    // over.
    ui["Image_146"]->setPosition(ui["Image_35"]->position());
    ui["Text_1_0_0_0"]->setPosition(ui["Text_1_0_0"]->position());
  }
  if (AppConfig::getInstance().m_net_conf.battle_test) {
    ui["inner_values"].setVisible(true).every("update", 0, [this] { showInnerValues(); });
  }
}

void FightDisplays::setTime(double secondsLeft) const {
  ui["Text_1"].setText(clockText(secondsLeft));
}

void FightDisplays::setRound(int round, int total) const {
  ui["Text_1_0"].setText(fmt::format("{}/{}", round, total));
}

void FightDisplays::setGoldCount(int gold) const {
  const View count = ui["Text_1_0_0"].setText(gold);
  // Gold can come again within the 0.8 seconds of a pulse. Stopping the old one keeps two from
  // pulling at the scale together, and the new one starts from the normal size.
  count->stopAllActions();
  count->setScale(1);
  count->runAction(action::sequence({action::scaleTo(0.5, 1.2f), action::scaleTo(0.3, 1)}));
}

void FightDisplays::setBoxCount(int count) const { ui["Text_1_0_0_0"].setText(count); }

void FightDisplays::addPXxueLiang(FightHero& beast) const {
  followHp(beast, "Image_32", "LoadingBar_11", false);
}

void FightDisplays::addWallxueLiang(FightHero& wall) const {
  followHp(wall, "chengqiang", "LoadingBar_chengqiang", m_battle.levelType == fight_type_huodong1);
}

void FightDisplays::followHp(FightHero& fighter, std::string_view icon, std::string_view bar,
                             bool warns) const {
  ui[icon].setVisible(true);
  // The fighter is held by reference, so he must outlive the refresh, which runs until stop or
  // until its node goes.
  const auto refresh = [&fighter, warns, bar = ui[bar].setVisible(true), danger = ui["danger"]] {
    bar.setProgress(fighter.getHpPercentage());
    // Asked again at each refresh: at 19.9 percent the effect is requested, at exactly 20 it is
    // not.
    if (warns && fighter.getHpPercentage() < kWallInDanger) danger.showEffect("pinxue");
  };
  // Drawn once right away, so the bar does not show the layout's own value until the first update.
  refresh();
  ui["Image_33"].setVisible(true).every("update", 0, refresh);
}

void FightDisplays::showEnemyWaveTip(int wave) {
  // Only waves 1 to 5 have a picture; another number shows nothing.
  if (wave < 1 || wave > std::ssize(kWaves)) return;
  // Kept so that stop can hide a sign that is still playing.
  m_waveTip = playOnce(ui, "1eventDefense/zaiLai");
  m_waveTip["Image_3"].setPicture(kWaves[wave - 1]);
}

Ref<Node> FightDisplays::getWuXingIcon(int element) const {
  if (element < 1 || element > std::ssize(kElements)) return nullptr;
  // Elements count from 1 to 5, and others give null. The caller gets a clone, so the HUD keeps
  // its own node to copy again.
  return ui[kElements[element - 1]]->clone();
}

Ref<Node> FightDisplays::getMianShangIcon() const { return ui["lbl_mianShang"]->clone(); }

void FightDisplays::stop() const {
  ui["Image_33"].stop("update");
  m_waveTip.setVisible(false);
}

void FightDisplays::showInnerValues() const {
  const auto side = [this](Camp camp) {
    const Fighters& all = m_battle.getTeamManager().side(camp);
    // Total first, then the fallen: five fighters of whom two are dead read "5 / 2".
    return fmt::format("{} / {}", all.size(),
                       std::ranges::count_if(all, &FightHero::getTargetIsDie));
  };
  ui["inner_values"].setText(fmt::format("{}\n我方：{}\n敌方：{}\n{}",
                                         gameStateLabel(m_battle.getGameState()), side(CAMP_FRIEND),
                                         side(CAMP_ENEMY), m_battle.result ? "" : " 未结算  "));
}

}  // namespace plorx
