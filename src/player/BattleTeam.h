#pragma once

#include <array>
#include <functional>
#include <map>
#include <optional>

#include "engine/base/Ref.h"
#include "player/CardDataManager.h"

namespace plorx {

// The player's side of the next battle, from which the battle makes its fighters.
//
// Before a battle the mode's screen only marks that the team saved for its mode is to fight. Once
// the battle has loaded, handOver() brings the marked teams here.
class BattleTeam : public Owner {
 public:
  // In the order in which they are handed over: of two that are marked the later one fights.
  enum Mode {
    LevelDetailLayer,
    AreaScene,
    EventDefenseScene,
    ExploreEventLayer,
    Reave,
    Cave,
    FairyauCopyDetail,
    FairyauTerritoryDetail,
    Mountain,
    kModes
  };

  static BattleTeam& getInstance();

  // `kind` says whose team it is where a mode has several; others have one.
  void mark(Mode mode, int kind = 1) { m_marks.at(mode) = kind; }
  // What a mode brings besides its saved team, or instead of it.
  void provide(Mode mode, std::function<void(BattleTeam&)> bring) {
    m_bring.at(mode) = std::move(bring);
  }
  void handOver();

  CardList cards;
  // What cards bring from their last battle, by card id: the health that is left, and the charge of
  // the active skill. The others enter fresh.
  struct Carried {
    int health, charge;
  };
  std::map<int, Carried> carried;
  Ref<HeroData> wall;  // of the city defence; stands until the battle lets go of it

 private:
  void take(Mode mode, int kind);

  std::array<std::optional<int>, kModes> m_marks;
  std::array<std::function<void(BattleTeam&)>, kModes> m_bring;
};

}  // namespace plorx
