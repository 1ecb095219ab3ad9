#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/base/Ref.h"

// The rules by which a card grows. Red points, buttons, requests and the development server all ask
// here. What takes the tables knows no player; what takes a card looks at his role and bag.
namespace plorx {

class EquipDataUnit;
class GameTables;
class HeroData;

int soulItemOf(GameTables& tables, int cardId);

// --- levels ---

inline constexpr std::array kPotions{22001, 22002, 22003};
int experienceOfPotion(GameTables& tables, int itemId);

struct LevelState {
  int level, exp;
  int need;   // what fills this level
  bool full;  // more experience would be lost
  friend bool operator==(const LevelState&, const LevelState&) = default;
};
// Where potions take a card: no higher than the team, nor than the game has opened.
LevelState predictLevel(GameTables& tables, int level, int exp, int64_t added, int teamLevel);

// --- training of the element ---

inline constexpr int kTrainingSteps = 5;  // of one element level
constexpr int trainingIndex(int level, int step) { return (level - 1) * kTrainingSteps + step; }

struct TrainingCost {
  int luck;  // that the step needs in all
  int stoneItem, stones;
};
// Nothing once the training is complete.
std::optional<TrainingCost> trainingCost(GameTables& tables, int cardId, int index, int luck);

// --- ranks ---

inline constexpr int kFragmentOffset = 1000;  // from a material's id to its fragment's

struct RankNeeds {
  std::vector<int> materials;
  int wakan, soulItem, souls, elementLevel;
};
// To leave the rank; nothing at the highest.
std::optional<RankNeeds> rankNeeds(GameTables& tables, int cardId, int rank);

enum class MaterialState { Absorbed, Held, Makeable, Missing };
MaterialState materialState(const HeroData& card, int material);
// What the next rank adds to an attribute, as the server has told it.
int nextRankGain(const HeroData& card, int attribute);

// --- skills ---

inline constexpr int kRaisableSkills = 4;

struct SkillPress {
  int slot;  // from 0
  int level, cardLevel;
  int points, silver;
};
// The first that holds, in this order.
enum class SkillRefusal { None, Locked, CardTooLow, AtCap, AtCardLevel, NoPoint, NoSilver };
SkillRefusal skillRefusal(GameTables& tables, const SkillPress& press);
// Silver; nothing for a level that cannot be left.
std::optional<int> skillCost(GameTables& tables, int slot, int level);
// By so many levels the skill of a slot stays behind its card.
int skillLag(GameTables& tables, int slot);

// --- equipment; slots are ITEM_TYPE_WEAPON to ITEM_TYPE_NECKLACE ---

bool canWear(GameTables& tables, int cardId, int cardLevel, int itemId);
bool canWear(const HeroData& card, int itemId);
// What an empty slot shows; 0 for a card without equipment.
int defaultPiece(GameTables& tables, int cardId, int slot);
// Null for an empty slot.
EquipDataUnit* wornPiece(const HeroData& card, int slot);
// The unworn pieces that are made for the card's slot, also those above its level; the best first.
std::vector<Ref<EquipDataUnit>> candidatesFor(const HeroData& card, int slot);
bool hasBetterPiece(const HeroData& card, int slot);
// Whether it is the best one that is left for some card of his, and better than what that wears.
bool isWanted(const EquipDataUnit& piece);

// --- red points ---

// With the potions that he holds.
bool canGainLevel(const HeroData& card);
bool checkEquipRedTips(const HeroData& card);
// A material can be absorbed, or the rank be raised.
bool isCardCanUpgrade(const HeroData& card);
bool isCardCanUpgradeSkill(const HeroData& card);
bool isCardCanActivate(const HeroData& card);

}  // namespace plorx
