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
// Each day that has passed since he was last heard of, at its last second and at the first of the
// next. Visit::now tells that moment, and the numbers of the day are forgotten in between.
struct DayEnds {};
struct NewDay {};
// Before every request, behind the days: for what grows or runs out with the clock.
struct TimePassed {};
// After every rule and before its pushes: for values that follow from others.
struct Settling {};
// Behind every answer while the disk takes nothing of what the player does.
struct Unsaved {};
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
inline constexpr Deed dayPlayed{"dayPlayed"};
inline constexpr Deed goldSpent{"goldSpent"};  // times: premium currency

inline constexpr Deed toppedUp{
    "toppedUp"};  // times: the premium currency of one top-up, without bonus
inline constexpr Deed drawn{"drawn"};
inline constexpr Deed signedIn{"signedIn"};
inline constexpr Deed silverConverted{"silverConverted"};
inline constexpr Deed wakanConverted{"wakanConverted"};
inline constexpr Deed staminaSpent{"staminaSpent"};  // times: points
inline constexpr Deed staminaBought{"staminaBought"};
inline constexpr Deed energyBought{"energyBought"};
inline constexpr Deed movePowerBought{"movePowerBought"};
inline constexpr Deed goodsBought{"goodsBought"};

inline constexpr Deed cardLevelled{"cardLevelled"};
inline constexpr Deed skillRaised{"skillRaised"};
inline constexpr Deed pieceStrengthened{"pieceStrengthened"};
inline constexpr Deed pieceRefined{"pieceRefined"};
inline constexpr Deed treasureGrown{"treasureGrown"};

inline constexpr Deed stageWon{"stageWon"};  // a swept one, too
inline constexpr Deed eliteStageWon{"eliteStageWon"};
inline constexpr Deed stageSwept{"stageSwept"};
inline constexpr Deed aidCardUsed{"aidCardUsed"};
inline constexpr Deed arenaFought{"arenaFought"};
inline constexpr Deed arenaWon{"arenaWon"};
inline constexpr Deed plunderFought{"plunderFought"};
inline constexpr Deed plunderWon{"plunderWon"};
inline constexpr Deed defenseFought{"defenseFought"};
inline constexpr Deed remainsFought{"remainsFought"};
inline constexpr Deed mountainFought{"mountainFought"};
inline constexpr Deed mountainHealed{"mountainHealed"};
inline constexpr Deed caveRaided{"caveRaided"};
inline constexpr Deed boardExplored{"boardExplored"};

inline constexpr Deed staminaSent{"staminaSent"};
inline constexpr Deed chatted{"chatted"};
inline constexpr Deed guildSoulBought{"guildSoulBought"};
}  // namespace deed

}  // namespace plorx::devserver
