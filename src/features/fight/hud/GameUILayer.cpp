/*
 * Builds the battle HUD, shows the passing effects that the battle asks for, and runs the pause
 * and the change to a result window. The constructor applies the fight type's switches to the
 * layout before the parts receive it. A pause stops both the battle and this node, and goOnFight()
 * resumes both. Close-ups and other announcements hang under `shows`, which battleOver() empties.
 * Before a victory or fail window opens, makeRoomForResult() hides the controls that would lie
 * behind it.
 */
#include "features/fight/hud/GameUILayer.h"

#include <fmt/format.h>

#include "battle/driver/FightLogicManager.h"
#include "battle/scene/GameLayer.h"
#include "features/fairyau/Fairyau.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightSwitches.h"
#include "features/fight/hud/Flash.h"
#include "features/fight/hud/PauseMenu.h"
#include "features/fight/hud/SkillShows.h"
#include "features/fight/result/ArenaVictoryLayer.h"
#include "features/fight/result/FailLayer.h"
#include "features/fight/result/VictoryLayer.h"
#include "features/guide/Guide.h"
#include "tables/ForceType.h"
#include "ui/QKUI.h"
#include "widgets/guide/CPlotLayer.h"
#include "widgets/Screen.h"

namespace plorx {
namespace {

// Handed to showCaption() by captionsPiaoZi(); statePiaoZi() passes 0 instead.
constexpr float kCaptionRise = 100;

// The two parts are joined without a separator: "hit" and "red" would give "qxzl_hitred.png".
std::string captionOf(std::string_view content, std::string_view colour) {
  return fmt::format("qxzl_{}{}.png", content, colour);
}

}  // namespace

GameUILayer::GameUILayer(FightLogicManager& battle)
    : Window("1gamelayer/zhandou"),
      m_battle(&battle),
      m_displays(switched(), battle),
      m_controls(ui, battle),
      m_rune(ui, battle),
      m_heads(ui["skill_icon_pos"], battle),
      m_texts(battle.gameLayer()) {
  setName("GameUILayer");
  if (battle.setup().guideStep == ForceType_nvwa) ui["Button_3"].setVisible(false);
  ui["curtain"].setVisible(battle.levelType == fight_type_guideStart);
  bindBack("Button_3", "战役暂停", [this] { pauseOrContinue(); });
}

GameUILayer::~GameUILayer() = default;

// Runs inside the constructor's initializer list, so it may use just the base window's `ui` and
// m_battle, which are ready by then.
const View& GameUILayer::switched() const {
  FightSwitches::applyToHud(ui, m_battle->levelType);
  return ui;
}

// --- the pause ---

void GameUILayer::pauseOrContinue() {
  const bool open = m_pauseMenu && !m_pauseMenu->closed();
  // Nothing happens while a menu is open, once there is a result, or with Button_3 hidden. The
  // last check matters because the back key is bound to the same action and would otherwise pause
  // without a button.
  if (open || m_battle->result || !ui["Button_3"]->visible()) return;
  m_battle->pause();
  stopNode(*this);
  Callback<> again{this, [this] { retry(); }};
  // There a lost battle ends the day's run.
  if (m_battle->currentLevel.endlessDefense) again = {};
  m_pauseMenu = &popup<PauseMenu>(Callback<>{this, [this] { goOnFight(); }}, std::move(again),
                                  Callback<>{this, [this] { m_battle->endFight(); }});
}

void GameUILayer::goOnFight() {
  m_battle->goOnFight();
  resumeNode(*this);
}

// --- shows ---

void GameUILayer::startFightAnimation(double seconds) {
  playOnce(ui["shows"], "1gamelayer/zdks_tx", seconds);
}

// The light is a child of the battle's background, not of the HUD, so `foot` and `z` are taken in
// that node's space and the light can be ordered among what stands there.
void GameUILayer::showCardArrival(Vec2 foot, int z) {
  const View light = playOnce(View(m_battle->gameLayer().getBackground()), "effects/rc_gz");
  light->setPosition(foot);
  light->setLocalZ(z);
}

void GameUILayer::closeUpBegan(FightHero&, const SkillData& skill) {
  m_closeUp = showCloseUp(ui["shows"], skill);
}

// The finished name may be read a moment longer.
void GameUILayer::closeUpEnded() {
  if (!m_closeUp) return;
  // Emptying m_closeUp first makes a second call return at once; from here the view fades and
  // removes itself.
  std::exchange(m_closeUp, {})
      ->runAction(
          action::sequence({action::delay(0.2), action::fadeOut(0.2), action::removeSelf()}));
}

void GameUILayer::showGroupSkillPrelude(const GroupSkillConstData& skill, double seconds) {
  showPrelude(ui["shows"], skill, seconds);
}

void GameUILayer::captionsPiaoZi(const FightObject& over, std::string_view content,
                                 std::string_view colour, Vec2 start) {
  m_texts.showCaption(over, captionOf(content, colour), start, kCaptionRise);
}

void GameUILayer::statePiaoZi(const FightObject& over, std::string_view content,
                              std::string_view colour, Vec2 start) {
  m_texts.showCaption(over, captionOf(content, colour), start, 0);
}

void GameUILayer::showTip(const std::string& text) { TipsHelper::createPopTipsView(text); }

void GameUILayer::vibrate() { QKUI::vibrate(); }

void GameUILayer::playPlot(int plot, const Done& done) {
  const int guide = m_battle->setup().guideStep;
  CPlotLayer::createCPlotLayer(plot, {this, done}, guide == ForceType_fightJiangZiYa ? guide : 0);
}

// The constructor shows the curtain for the opening fight alone. It is hidden after the scene has
// been added, so the bare field is not uncovered first.
void GameUILayer::playGuideOpening(const Done& done) {
  addChild(createOpeningScene({this, done}));
  ui["curtain"].setVisible(false);
}

void GameUILayer::playGuideClosing(const Done& done) {
  WindowsManager::popup(createClosingScene({this, done}));
}

void GameUILayer::effectEvent() { playOnce(ui["shows"], "effects/kaichang_yanjin_01"); }

// --- the end ---

void GameUILayer::battleOver() {
  // Closing the menu from here runs none of its three callbacks, which belong to its buttons, so
  // the battle is not resumed by it.
  if (m_pauseMenu) m_pauseMenu->close();
  m_displays.stop();
  m_heads.setHeroIconState(false);
  ui["shows"]->removeAllChildren();
  ReportingScreen::battleOver();
}

void GameUILayer::makeRoomForResult() const {
  for (const char* part : {"hands", "large_bar", "Button_3", "btn_tiaoguo", "player_info"}) {
    ui[part].setVisible(false);
  }
}

void GameUILayer::addVictoryLayer() {
  makeRoomForResult();
  if (m_battle->levelType == fight_type_jingji) {
    popup<ArenaVictoryLayer>(*m_battle);
  } else {
    // Unlike the arena's window, this one is followed by continueAutoBattle(), which gets the way
    // back as its callback.
    popup<VictoryLayer>(*m_battle);
    continueAutoBattle(returnCB);
  }
}

void GameUILayer::addFailLayer() {
  makeRoomForResult();
  popup<FailLayer>(*m_battle);
}

}  // namespace plorx
