#pragma once

#include <string_view>

namespace plorx::devserver {

// What families hear of through Rules::on(). Any struct can be an event: one that concerns few
// stands in the header of the family that raises it.

// A role has been made, be it a player's first or the veteran.
struct NewRole {};
// The veteran is made in two rounds, after NewRole. First what he has: cards, equipment, treasures,
// stages, a guild. Then what he has done with it: teams, ranks, logs.
struct VeteranOwns {};
struct VeteranPlayed {};

// A device asks for the role that it has here: the step before a login.
struct Returned {};
// The player has logged in. Nothing is pushed with that answer.
struct LoggedIn {};
// Before the first request after midnight, once however many days have passed.
struct NewDay {
  int daysPassed;
};
// Before every request: for what grows or runs out with the clock.
struct TimePassed {};
// After every rule and before its pushes: for values that follow from others.
struct Settling {};
// About once a minute while somebody plays in a window; never in tests and roads.
struct Idle {};

// The ledger has given (above 0) or taken an item.
struct ItemChanged {
  int item, type, change;
};
struct LevelGained {
  int from, to;
};

// Something that tasks and activities count. The name is its key in the player's file.
struct Deed {
  std::string_view name;
  friend bool operator==(const Deed&, const Deed&) = default;
};
// Raised by Visit::did(), which has counted it by then.
struct Done {
  Deed deed;
  int times;
};

namespace deed {
// Counted by the server itself.
constexpr Deed dayPlayed{"dayPlayed"};
constexpr Deed goldSpent{"goldSpent"};  // times: premium currency

constexpr Deed toppedUp{"toppedUp"};  // times: the premium currency of one top-up, without bonus
constexpr Deed drawn{"drawn"};
constexpr Deed signedIn{"signedIn"};
constexpr Deed silverConverted{"silverConverted"};
constexpr Deed wakanConverted{"wakanConverted"};
constexpr Deed staminaSpent{"staminaSpent"};  // times: points
constexpr Deed staminaBought{"staminaBought"};
constexpr Deed energyBought{"energyBought"};
constexpr Deed movePowerBought{"movePowerBought"};
constexpr Deed goodsBought{"goodsBought"};

constexpr Deed cardLevelled{"cardLevelled"};
constexpr Deed skillRaised{"skillRaised"};
constexpr Deed pieceStrengthened{"pieceStrengthened"};
constexpr Deed pieceRefined{"pieceRefined"};
constexpr Deed treasureGrown{"treasureGrown"};

constexpr Deed stageWon{"stageWon"};  // a swept one, too
constexpr Deed eliteStageWon{"eliteStageWon"};
constexpr Deed stageSwept{"stageSwept"};
constexpr Deed aidCardUsed{"aidCardUsed"};
constexpr Deed arenaFought{"arenaFought"};
constexpr Deed arenaWon{"arenaWon"};
constexpr Deed plunderFought{"plunderFought"};
constexpr Deed plunderWon{"plunderWon"};
constexpr Deed defenseFought{"defenseFought"};
constexpr Deed remainsFought{"remainsFought"};
constexpr Deed mountainFought{"mountainFought"};
constexpr Deed mountainHealed{"mountainHealed"};
constexpr Deed caveRaided{"caveRaided"};
constexpr Deed boardExplored{"boardExplored"};

constexpr Deed staminaSent{"staminaSent"};
constexpr Deed chatted{"chatted"};
constexpr Deed guildSoulBought{"guildSoulBought"};
}  // namespace deed

}  // namespace plorx::devserver
