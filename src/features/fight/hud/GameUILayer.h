/*
 * Joins a window to the interface through which a battle reports. Most overrides pass their
 * arguments straight to one of five parts: displays, controls, rune button, heads or floating
 * texts. What needs the window itself, such as close-ups, plots, the pause and the results, is
 * written out in the source file. The parts are plain members that share the layout or the battle,
 * so they live exactly as long as this window, and the order in which they are declared counts.
 */
#pragma once

#include "features/fight/hud/FightControls.h"
#include "features/fight/hud/FightDisplays.h"
#include "features/fight/hud/FloatingTexts.h"
#include "features/fight/hud/GameUIHeadIconLayer.h"
#include "features/fight/hud/RuneButton.h"
#include "features/fight/ReportingScreen.h"
#include "ui/Window.h"

namespace plorx {

// The HUD of every battle. It draws what the battle tells it and hands the player's taps down; its
// parts do most of that. The pause and the results are its own.
class GameUILayer : public Window, public ReportingScreen {
 public:
  explicit GameUILayer(FightLogicManager& battle);
  ~GameUILayer() override;

  // The shows draw over the battle or in its field. A close-up comes as a pair of calls, since
  // closeUpEnded() takes away what closeUpBegan() has put up.
  void startFightAnimation(double seconds) override;
  void showEnemyWaveTip(int wave) override { m_displays.showEnemyWaveTip(wave); }
  void showCardArrival(Vec2 foot, int z) override;
  void closeUpBegan(FightHero& hero, const SkillData& skill) override;
  void closeUpEnded() override;
  void showGroupSkillPrelude(const GroupSkillConstData& skill, double seconds) override;
  void battleOver() override;

  // Standing figures and bars go to m_displays.
  void setTime(double secondsLeft) override { m_displays.setTime(secondsLeft); }
  void setRound(int round, int total) override { m_displays.setRound(round, total); }
  void setGoldCount(int gold) override { m_displays.setGoldCount(gold); }
  void setBoxCount(int count) override { m_displays.setBoxCount(count); }
  void addPXxueLiang(FightHero& beast) override { m_displays.addPXxueLiang(beast); }
  void addWallxueLiang(FightHero& wall) override { m_displays.addWallxueLiang(wall); }

  // The card heads keep their own state, so these calls need just the fighter concerned.
  void addHeroIcon() override { m_heads.addHeroIcon(); }
  void addAuxIcon(FightHero& hero) override { m_heads.addAuxIcon(hero); }
  void setHeroIconState(bool enabled) override { m_heads.setHeroIconState(enabled); }
  void setHeroHp(FightHero& hero) override { m_heads.setHeroHp(hero); }
  void setLengQueShiJian(FightHero& hero, double percent, bool allowRelease) override {
    m_heads.setLengQueShiJian(hero, percent, allowRelease);
  }
  void setHeroDieIcon(FightHero& hero) override { m_heads.setHeroDieIcon(hero); }

  // `always` lets the state through in the opening fight too, where RuneButton otherwise ignores
  // it.
  void setFuLuState(FuLuState state, bool always) override { m_rune.setFuLuState(state, always); }
  void setFuLuCount(int left) override { m_rune.setCount(left); }
  void openFuLu() override { m_rune.open(); }
  void closeFuLu() override { m_rune.close(); }

  void piaoZi(const FightObject& over, const std::string& text, std::string_view colour, Vec2 start,
              Vec2 end, float scale) override {
    m_texts.piaoZi(over, text, colour, start, end, scale);
  }
  void lifeLimitPiaoZi(const FightObject& over, const std::string& text, std::string_view colour,
                       Vec2 start, Vec2 end) override {
    m_texts.lifeLimitPiaoZi(over, text, colour, start, end);
  }
  void captionsPiaoZi(const FightObject& over, std::string_view content, std::string_view colour,
                      Vec2 start) override;
  void statePiaoZi(const FightObject& over, std::string_view content, std::string_view colour,
                   Vec2 start) override;
  // Takes the picture's name as it is, whereas the two caption methods above build it from content
  // and colour.
  void stateShuXingPiaoZi(const FightObject& over, std::string_view picture, Vec2 start) override {
    m_texts.showCaption(over, picture, start, 0);
  }
  Ref<Node> getWuXingIcon(int element) override { return m_displays.getWuXingIcon(element); }
  Ref<Node> getMianShangIcon() override { return m_displays.getMianShangIcon(); }
  void showTip(const std::string& text) override;
  void vibrate() override;

  void playPlot(int plot, const Done& done) override;
  void playGuideOpening(const Done& done) override;
  // `done` is handed on to the controls together with the step; this class keeps no copy of it.
  void guideAutoFight(int guide, const Done& done) override {
    m_controls.guideAutoFight(guide, done);
  }
  void guideCombineSkill(const Row& event, const Done& done) override {
    m_controls.guideCombineSkill(event, done);
  }
  void startGuideFulu() override { m_rune.startGuideFulu(); }
  void setGuideStartFight() override { m_rune.setGuideStartFight(); }
  void effectEvent() override;

 protected:
  void addVictoryLayer() override;
  void addFailLayer() override;
  void playGuideClosing(const Done& done) override;

 private:
  // The layout, once the fight type's switches are set.
  const View& switched() const;
  // Bound to Button_3 and the back key. It opens the menu, whose callbacks go on, retry or quit.
  void pauseOrContinue();
  void goOnFight();
  void makeRoomForResult() const;

  // Held, so that what the parts point at outlives a battle that has been left.
  Ref<FightLogicManager> m_battle;
  // Must stay after m_battle and before the other parts. Its initializer calls switched(), which
  // reads the battle and sets the layout that the others are then built on.
  FightDisplays m_displays;
  FightControls m_controls;
  RuneButton m_rune;
  GameUIHeadIconLayer m_heads;
  FloatingTexts m_texts;
  // Set between closeUpBegan() and closeUpEnded(), and empty once the fading has been started.
  View m_closeUp;
  // Weak because the menu closes itself from its own buttons; test it before use.
  Weak<Window> m_pauseMenu;
};

}  // namespace plorx
