#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class MsgCardUnit;
class MsgCommSummon;
class MsgCommTeam;
class MsgItemUnit;
class MsgSectionUnit;

namespace plorx {

class Row;

// One stage: what its screens show, and what a battle needs to fight it. The campaign's come from
// the stage table and learn the rest from the server; every other mode fills a blank one. A battle
// works on a copy.
class LevelData {
 public:
  enum Status { STATUS_LOCKED, STATUS_UN_LOCKED, STATUS_INCOMPLETE, STATUS_COMPLETED };
  // The stage table's kinds. Prize stages are filed one higher, as their fight types.
  enum { NORMAL_LEVEL = 1, BOSS_LEVEL, REWARD_LEVEL_1, REWARD_LEVEL_2 };
  static constexpr int kMostWaves = 5;

  struct Castle {
    int id = 0;
    std::string castle_name;
    int time_limit = 0;
    std::string castle_fight_img;
    int mon_id_1 = 0;
    std::vector<int> item_ids;
  };
  // An enemy whose wounds the server keeps from one battle to the next.
  struct EnemyStart {
    int index = 0, hp = 0;
  };

  LevelData();
  explicit LevelData(const Row& stage);
  explicit LevelData(const Castle& castle);
  LevelData(const LevelData& other);
  LevelData& operator=(const LevelData& other);
  ~LevelData();

  // A picture of the folder of battle maps.
  static std::string mapPath(std::string_view file);

  // Drops that a section leaves out stay.
  void setSectionUnit(const MsgSectionUnit& section);
  void setSummonInfo(const MsgCommSummon& summons);

  // Waves count from 0 here. What is not there is 0, a plot -1.
  int getTimeLimit(int wave) const;
  int getPlotID(int wave) const;
  std::optional<EnemyStart> getEnemyStart(int wave, int place) const;
  // Of the first so many waves.
  int getMonsterCount(int waves) const;
  // The server's figure among the drops replaces the table's, and is no drop any more.
  void takeExpItem();

  // --- which ---
  int chapterID = 0, levelID = 0;
  int levelType = 0;  // the battle's fight type
  bool isElit = false;

  // --- shown ---
  std::string chapterName, chapterNamePic, chapterIcon;
  std::string levelName, levelDesc, levelOpenedIcon, levelLockedIcon, levelCardIcon;
  std::string levelIconArea;  // on the chapter's map: "{{1250,20},{233,322}}"
  std::vector<int> enemyIDs;  // of all waves; the last is the boss
  std::vector<int> itemIDs;   // what can drop
  int power = 0;              // stamina for one entry
  int recommondFightValue = 0;
  int percent = 0;  // progress in the guild's dungeon
  int castleTimeLimit = 0;

  // --- the player's progress ---
  int status = STATUS_LOCKED;
  int score = 0;  // stars, 0 to 3
  int lessTimes = 0, timesLimit = 0;
  int buyTimesCost = 0, lessBuyTimes = 0, buyTimesLimit = 0;

  // --- the battle ---
  std::string levelMap, levelMusic;
  int totalRound = 0, initRound = 0;
  std::vector<int> timeLimits;  // seconds, by wave
  std::vector<int> plots;       // by wave
  std::vector<MsgCommTeam> monster_list_;
  std::array<std::vector<EnemyStart>, kMostWaves> enemyStarts;  // by wave, in the team's order
  std::vector<MsgCardUnit> aux_card_list;                       // who comes to the player's help
  std::vector<MsgCardUnit> mine_card_list, enemy_card_list;     // whom each side can summon
  bool endlessDefense = false;                                  // of the two kinds of defence
  int battle_type = 0;  // of a castle: 0 against its monsters, else against a player

  // --- what it pays ---
  std::vector<MsgItemUnit> item_list_;
  int experience = 0;     // for each card
  int goldItemCount = 0;  // shared out among the enemies
  int baseGold = 0;
  int attrGold = 0, attrExp = 0;                   // flat bonuses
  int rightGold = 0, trumpGold = 0, trumpExp = 0;  // per mille
};

}  // namespace plorx
