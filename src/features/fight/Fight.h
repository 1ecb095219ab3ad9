#pragma once

#include <functional>
#include <map>

#include "battle/BattleSetup.h"

namespace plorx {

// Loads and fights a battle, reports it, shows its result and leaves by the roads below.
//
// The mode has filled its share of the set-up and has either given the cards or marked its saved
// team with BattleTeam. The treasure and the rune are GameData's current ones.
void enterBattle(BattleSetup setup);

// Watches the arena's current recording again (FightRecordData); false when it is not held.
bool menuGetVideo();
// The same for the recording of that key, which is fetched first if need be.
void watchRecording(const std::string& key, const Owner& asker);

// Where the player goes after a battle, by fight type. A type without a road, and every battle
// during a guide, leads to the city. A mode adds its own beside its routes.
class FightRoads {
 public:
  // The battle is gone by then; this was its stage.
  using Road = std::function<void(const LevelData& level)>;

  static FightRoads& getInstance();

  // Without a road for the retry it is the way back.
  void provide(FightType type, Road back, Road retry = {});
  // Null without one.
  const Road* find(int type, bool retry) const;

 private:
  struct Roads {
    Road back, retry;
  };
  std::map<int, Roads> m_roads;
};

}  // namespace plorx
