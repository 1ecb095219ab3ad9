/*
 * Gives the modes their way into the team setup and carries a confirmed team from the scratch slot
 * into the mode's settings. challengeWithTeam() joins the steps: setup, the mode's request,
 * acceptTeam() and the start of the battle.
 */
#include "features/team/Team.h"

#include "features/team/LevelReadyLayer.h"
#include "features/team/LoadoutPicker.h"
#include "net/UnderWay.h"
#include "tables/GameData.h"
#include "tables/ModuleId.h"
#include "ui/ModulesManager.h"

namespace plorx {

void addTeam() {
  ModulesManager& modules = ModulesManager::getInstance();
  // Opened by module id, the pickers get no current id and no callback, so a choice made there
  // changes no team.
  modules.addPopup(MODULE_ZD_FBCL, [](auto&) { return make<LevelTrumpSelectLayer>(0); });
  modules.addPopup(MODULE_ZD_FLCL, [](auto&) { return make<LevelRuneSelectLayer>(0); });
}

void openTeamSetup(TeamRequest request) {
  // Read before the request is moved into the screen, which leaves it emptied.
  Node* parent = request.parent;
  const auto screen = make<LevelReadyLayer>(std::move(request));
  if (!parent) return WindowsManager::popup(screen);
  parent->addChild(screen);
  WindowsManager::moveToFront(*screen);
}

void acceptTeam(int kind, int side) {
  levelReadyDataManager& teams = levelReadyDataManager::getInstance();
  teams.convertToRightSetting(kind, side);
  // A defence must not touch what is carried into the player's next battle.
  if (side != FIGHT_ATTACK) return;
  GameData::getInstance().curMagicKeyId = teams.at(kind, side).trump;
  GameData::getInstance().curRuneId = teams.at(kind, side).rune;
}

void challengeWithTeam(int kind, const Owner& screen, SendTeam send, std::function<void()> start,
                       Refused refused) {
  const auto accepted = [kind, start = std::move(start)] {
    acceptTeam(kind);
    start();
  };
  // Shared, because the callback may be copied and run repeatedly, and each run must see the same
  // request.
  const auto underWay = std::make_shared<UnderWay>();
  const auto confirmed = [&screen, accepted, underWay, send = std::move(send),
                          refused = std::move(refused)] {
    if (*underWay) return;
    // Only the success callback holds the ticket; once the answer is handled and the callback
    // gone, a new confirmation passes the check above.
    send(levelReadyDataManager::getInstance().at(LEVEL_TEMP, FIGHT_ATTACK),
         onAnswer(screen, [accepted, ticket = underWay->begin()] { accepted(); }, refused));
  };
  openTeamSetup({.kind = kind, .onOk = {&screen, confirmed}});
}

void openTreasurePicker(int current, Callback<int> onOk) {
  popup<LevelTrumpSelectLayer>(current, std::move(onOk));
}

void openRunePicker(int current, Callback<int> onOk) {
  popup<LevelRuneSelectLayer>(current, std::move(onOk));
}

}  // namespace plorx
