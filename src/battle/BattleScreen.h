#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "battle/driver/FightConstData.h"
#include "engine/scene/Node.h"

namespace plorx {

class FightHero;
class FightObject;
class Row;
class SkillData;
struct GroupSkillConstData;

// The only way from a battle up to whoever shows it. As it stands it shows nothing, ends plots at
// once and taps every tip: a battle without a window.
//
// A screen owns no timing. The battle waits as long as the constants below say, and the screen
// draws along. Points are in the map's space unless it says otherwise.
class BattleScreen {
 public:
  using Done = std::function<void()>;

  static constexpr double kOpeningSeconds = 1.2;  // real ones, at every speed
  // These are seconds of the engine's clock.
  static constexpr double kArrivalSeconds = 0.3;  // from a card's arrival effect to the card
  static constexpr double kWaveTipSeconds = 2;    // from a wave's banner to its enemies
  // A close-up: a flash, then the letters one by one, each growing for half of its share.
  static constexpr double kCloseUpFlashSeconds = 0.415, kCloseUpWordsSeconds = 1;
  // In the window: the icon of the chests' counter, to which they fly. In a city defence it stands
  // where others have their gold.
  static constexpr Vec2 kBoxCounter{250, 610}, kBoxCounterOfDefence{372, 610};

  virtual ~BattleScreen() = default;

  // --- the course of the battle ---
  virtual void startFightAnimation(double /*seconds*/) {}
  virtual void showEnemyWaveTip(int /*wave, from 1*/) {}
  virtual void showCardArrival(Vec2 /*foot*/, int /*z*/) {}
  virtual void closeUpBegan(FightHero& /*hero*/, const SkillData& /*skill*/) {}
  virtual void closeUpEnded() {}
  // The portraits and the name of a combined skill, which goes off after these seconds.
  virtual void showGroupSkillPrelude(const GroupSkillConstData& /*skill*/, double /*seconds*/) {}
  // The result is taken and everything stands still: report it. Once for each battle.
  virtual void battleOver() {}

  // --- displays ---
  virtual void setTime(double /*secondsLeft*/) {}
  virtual void setRound(int /*round, from 1*/, int /*total*/) {}
  virtual void setGoldCount(int /*gold*/) {}
  virtual void setBoxCount(int /*count*/) {}
  // A large bar that follows this fighter until the battle is over.
  virtual void addPXxueLiang(FightHero& /*beast*/) {}
  virtual void addWallxueLiang(FightHero& /*wall*/) {}

  // --- the row of heads ---
  // Builds it anew from the own side.
  virtual void addHeroIcon() {}
  // An aux card has joined and takes the placeholder.
  virtual void addAuxIcon(FightHero& /*hero*/) {}
  virtual void setHeroIconState(bool /*enabled*/) {}
  virtual void setHeroHp(FightHero& /*hero*/) {}
  virtual void setLengQueShiJian(FightHero& /*hero*/, double /*percent*/, bool /*allowRelease*/) {}
  virtual void setHeroDieIcon(FightHero& /*hero*/) {}

  // --- the rune's button ---
  // `always`: also while the opening fight keeps it shut.
  virtual void setFuLuState(FuLuState /*state*/, bool /*always*/) {}
  virtual void setFuLuCount(int /*left*/) {}
  virtual void openFuLu() {}   // a round's fighting begins
  virtual void closeFuLu() {}  // the round is won

  // --- words over a fighter ---
  // Colours: "lv", "hong", "fen", "huang", "jin".
  virtual void piaoZi(const FightObject& /*over*/, const std::string& /*text*/,
                      std::string_view /*colour*/, Vec2 /*start*/, Vec2 /*end*/, float /*scale*/) {}
  virtual void lifeLimitPiaoZi(const FightObject& /*over*/, const std::string& /*text*/,
                               std::string_view /*colour*/, Vec2 /*start*/, Vec2 /*end*/) {}
  // "qxzl_<content><colour>.png": the first rises, the second stays.
  virtual void captionsPiaoZi(const FightObject& /*over*/, std::string_view /*content*/,
                              std::string_view /*colour*/, Vec2 /*start*/) {}
  virtual void statePiaoZi(const FightObject& /*over*/, std::string_view /*content*/,
                           std::string_view /*colour*/, Vec2 /*start*/) {}
  virtual void stateShuXingPiaoZi(const FightObject& /*over*/, std::string_view /*picture*/,
                                  Vec2 /*start*/) {}
  // New captions for a fighter's bar: it resists that element, 1 to 5; it resists damage.
  virtual Ref<Node> getWuXingIcon(int /*element*/) { return nullptr; }
  virtual Ref<Node> getMianShangIcon() { return nullptr; }

  virtual void showTip(const std::string& /*text*/) {}
  virtual void vibrate() {}

  // --- plots and the tutorial: the battle waits until `done` is called ---
  virtual void playPlot(int /*plot*/, const Done& done) { done(); }
  // The opening fight's cut-scene.
  virtual void playGuideOpening(const Done& done) { done(); }
  // Points at the button of that forced guide, for auto fight or for speed, and presses it.
  virtual void guideAutoFight(int /*guide*/, const Done& done) { done(); }
  // Points at the button of a combined skill; the event is a row of guide_event_conf.
  virtual void guideCombineSkill(const Row& /*event*/, const Done& done) { done(); }
  // These hold nothing up. The first freezes the battle itself if it has something to point at.
  virtual void startGuideFulu() {}
  virtual void setGuideStartFight() {}  // the rune's button opens, for show
  virtual void effectEvent() {}
};

}  // namespace plorx
