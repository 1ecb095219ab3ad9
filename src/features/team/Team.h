#pragma once

#include <functional>

#include "player/TeamSettings.h"
#include "widgets/Screen.h"

namespace plorx {

class Node;

// The module ids of the two pickers.
void addTeam();

struct TeamRequest {
  int kind = LEVEL_NORMAL;
  int side = FIGHT_ATTACK;
  Node* parent = nullptr;  // null: in front on the running scene
  // For a defence: tells the server of the team in the scratch slot (LEVEL_TEMP, side). The screen
  // stays until it is taken, and after a refusal.
  std::function<void(const Reply&)> save;
  // A defence has been taken, and its screen has closed. Or an attack is in the scratch slot now;
  // its screen stays open, and may call again after a refusal.
  Callback<> onOk;
  Callback<> onCancel;
  // The figures have entered. What it is handed confirms the team, and asks nothing: nobody need be
  // there to answer.
  Callback<std::function<void()>> onShown;
  // For a mode in which forced guides are played: whether this one is. Others lead the player out.
  std::function<bool(int guide)> playsGuide;
};

// The screen on which every mode sets its team, starting from the one saved for kind and side. The
// mode tells its server and then calls acceptTeam().
//
//   openTeamSetup({.kind = LEVEL_ARENA, .onOk = {this, [this] { sendTeam(); }}});
void openTeamSetup(TeamRequest request);

// The server has taken the scratch team: it becomes the mode's, and an attack's treasure and rune
// become those of the next battle.
void acceptTeam(int kind, int side = FIGHT_ATTACK);

// A mode's way into its battle: the team setup, the mode's own request for the chosen team,
// acceptTeam(), and `start`. The setup stays open, so after a refusal the player can confirm again;
// a confirmation while the request is under way is ignored.
using SendTeam = std::function<void(const TeamSetting& team, const Reply& reply)>;
void challengeWithTeam(int kind, const Owner& screen, SendTeam send, std::function<void()> start,
                       Refused refused = CCMessageBoxForErrno);

// Popups to choose by id, with `current` chosen at first. Their close button calls nobody.
void openTreasurePicker(int current, Callback<int> onOk);
void openRunePicker(int current, Callback<int> onOk);

}  // namespace plorx
