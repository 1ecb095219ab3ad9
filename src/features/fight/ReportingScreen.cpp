/*
 * Takes a finished battle to what the player sees next. battleOver turns away a battle that
 * failed, and otherwise has report send the result; passGate then receives the answer and sorts
 * out refusals, the opening fight and the verdicts. When nothing is sent, showResult follows at
 * once with the battle's own outcome. A flag set by retry makes showResult go to the replay
 * instead of a result layer.
 */
#include "features/fight/ReportingScreen.h"

#include "battle/driver/FightLogicManager.h"
#include "engine/scene/Director.h"
#include "features/fairyau/Fairyau.h"
#include "features/fight/FightLeaving.h"
#include "features/fight/FightRequests.h"
#include "net/QKMessage.h"
#include "runtime/AppReport.h"
#include "runtime/ErrorCodes.h"
#include "runtime/Texts.h"
#include "ui/dialogs/CommonDialogLayer.h"
#include "ui/ModulesManager.h"
#include "ui/WindowsManager.h"

namespace plorx {
namespace {

void refuseThirdPartySoftware() {
  const auto dialog = CommonDialogLayer::create(txt("txt_do_not_use_third_party_software"),
                                                CommonDialogLayer::NONE_CALLBACK);
  // Both buttons end the application, so the dialog offers no way to play on.
  const Callback<> quit = [] { Director::get().end(); };
  dialog->setOKBtnClickFunction(quit);
  dialog->setCancelBtnClickFunction(quit);
  WindowsManager::popup(dialog);
}

}  // namespace

void ReportingScreen::retry() {
  // Set before the fight is ended, so that showResult finds it however soon it is reached.
  mIsLeadToReplay = true;
  FightLogicManager::getInstance().endFight();
}

void ReportingScreen::battleOver() {
  FightLogicManager& battle = FightLogicManager::getInstance();
  // A failed battle is not reported, and its result is not looked at.
  if (!battle.failure.empty()) return tellAndReturn(battle.failure, battle.currentLevel);
  userop(battle.result->won ? "dataForVictory" : "dataForFail");
  report();
}

void ReportingScreen::report() {
  FightLogicManager& battle = FightLogicManager::getInstance();
  if (!sendFightResult(battle, {&m_listener, [this] { passGate(); }})) {
    showResult(battle.result->won);
  }
}

void ReportingScreen::passGate() {
  FightLogicManager* battle = FightLogicManager::living();
  // The answer may arrive when the battle is gone or belongs to another screen; it is then
  // dropped.
  if (!battle || &battle->screen() != this) return;
  const LevelData& level = battle->currentLevel;
  QKMessage& connection = QKMessage::sharedMessage();
  if (const int code = connection.getErrorCode(); code > 0) {
    // m_repeats stands at 0, 1 and 2 for the first three busy answers, which lead to a new report;
    // a fourth leaves returnCB in place.
    constexpr int kMostRepeats = 3;
    std::function<void()> read = returnCB;
    // The server gets the result again once he has read that it was busy.
    if (code == errorcodes::RET_SYS_BUSY && m_repeats++ < kMostRepeats) {
      read = Callback<>{&m_listener, connection.onceMore([this] { report(); })};
    }
    connection.tellRefusal(std::move(read));
    return continueAutoBattle();
  }
  // The opening fight is closed without reading a verdict.
  if (battle->levelType == fight_type_guideStart) {
    battle->fightEnd();
    return playGuideClosing(returnCB);
  }
  const FightAnswer answer = takeFightAnswer(*battle);
  switch (answer.verdict) {
    case FightAnswer::STANDS:
      return showResult(answer.victoryScreen);
    case FightAnswer::TIMED_OUT:
      return tellAndReturn(txt("txt_tiao_zhan_chao_shi") + "!", level);
    case FightAnswer::NOT_GENUINE:
      return refuseThirdPartySoftware();
    default:
      return tellAndReturn(txt("txt_undefine_error"), level);
  }
}

void ReportingScreen::showResult(bool victoryScreen) {
  // A retry leaves before experience is given and before fightEnd.
  if (mIsLeadToReplay) return replayCB();
  FightLogicManager& battle = FightLogicManager::getInstance();
  if (victoryScreen) battle.giveExperience();
  // Comes after the experience and before the layers, which count on a fight that has ended.
  battle.fightEnd();
  victoryScreen ? addVictoryLayer() : addFailLayer();
}

}  // namespace plorx
