#pragma once

#include <functional>

#include "ui/Callback.h"

class MsgItemList;

namespace plorx {

class Node;
class Owner;
class QKMessage;

// Brings answers about the guild to who keeps them, and its contribution into the resource bar.
void addFairyauRoutes(QKMessage& connection);
// MODULE_XM. With a `varg1` other than 0 the hall goes on to the territory map.
void addFairyau();

// Others decide who is in a guild, and no message tells him: so the server is asked, and then a tip
// says why he may not enter, or `enter` runs.
void askToEnterGuild(const Owner& asker, std::function<void()> enter);

// The hub of the guild's dungeon. It stands in the campaign's scene in place of the map and of
// that scene's resource bar; each of its ways out removes it.
struct DungeonHubExits {
  Callback<> back, story, elite;
};
Ref<Node> createDungeonHub(const DungeonHubExits& exits);

// Over the victory screen of the guild's dungeon: what has fallen to the guild.
void showGuildSpoils(const MsgItemList& spoils);

// The territory war's auto-battle, for the fight's screens. They do nothing while it is off.
// Lays its overlay over the fight.
void coverWithAutoBattle(Node& fightScene);
// After a popup that belongs under that overlay; `press` is what it does next by itself.
void continueAutoBattle(Callback<> press = {});

}  // namespace plorx
