#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "battle/driver/FightConstData.h"
#include "records/HeroData.h"
#include "records/LevelData.h"
#include "records/MagicKeyData.h"

class MsgFightRecordData;

namespace plorx {

// What all the treasures of a side give the team, through the one that fights.
struct AttributeSkills {
  std::vector<int> attributes;  // ids, for the banner
  std::vector<MagicKeyData::Skill> skills;

  static AttributeSkills of(const MsgCommTeam& team);
};

// All that a battle knows of the world. Nothing in it asks a manager.
//
// A mode fills the first group; enterBattle() adds the rest from the player's state.
struct BattleSetup {
  struct Plate {
    std::string nick_name;
    int head = 0;
  };
  struct Carried {
    int health, charge;
  };
  struct Rune {
    int id = 0, count = 0;
  };
  static constexpr int kWaveSeconds = 90;
  static constexpr int kSpeeds = 3;  // x1 to x3

  BattleSetup();
  explicit BattleSetup(const LevelData& stage);
  BattleSetup(const BattleSetup& other);
  BattleSetup(BattleSetup&& other) noexcept;
  BattleSetup& operator=(const BattleSetup& other);
  BattleSetup& operator=(BattleSetup&& other) noexcept;
  ~BattleSetup();

  // These waves, 90 s each, on this map (a whole path, as res::cj_004).
  static BattleSetup ofWaves(FightType type, std::span<const MsgCommTeam> waves,
                             std::string_view map);
  static BattleSetup against(FightType type, const MsgCommTeam& team, std::string_view map);
  // An arena fight as it was: nothing of it comes from the viewer but his titles.
  static BattleSetup ofRecording(const MsgFightRecordData& recording);
  // The six lowest digits of the time, read backwards.
  static int seedOfTime(int64_t seconds);

  // Cards, treasure and attribute skills of the own side, from a message.
  void setTeam(const MsgCommTeam& team);

  // --- the mode's ---
  // Its type is the fight type. In a fight against a player, his team lists all his treasures.
  LevelData level;
  std::vector<Ref<HeroData>> cards;  // the own side; a marked team replaces them
  Ref<HeroData> wall;                // own in a defence, the enemy's in the war for a wall
  Plate opponent;
  std::vector<MsgCommTeam> guideTeams;  // the opening fight's own side, by round

  // --- the player's ---
  Plate player;
  std::map<int, Carried> carried;  // from their last battle, by card id; the others enter fresh
  Ref<MagicKeyData> treasure;
  AttributeSkills attributeSkills;
  std::vector<int> titles;  // count in the arena and in plunder
  std::optional<Rune> rune;
  bool runesOpen = true;        // the tutorial's step, or the player's level, allows them
  int guideStep = 0;            // the forced guide that runs
  bool inForcedGuides = false;  // some are left: a stage's aux cards come
  bool autoFight = false;
  int speed = 0;  // below kSpeeds
  std::optional<int> seed;
};

}  // namespace plorx
