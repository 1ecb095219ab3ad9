#pragma once

#include <string>
#include <vector>

#include "player/Holdings.h"
#include "tables/Row.h"

namespace plorx {

class GameTables;

// What the tables say of one treasure. The development server goes by it, too.
class TreasureRules {
 public:
  static constexpr int kUniversalFragment = 30000;
  // Of its name and frame.
  enum Colour { White, Green, Blue, Purple, Orange };

  // The next step of growth. A break-through ends a colour and can fail, unless jade pays for it.
  struct Step {
    enum Kind { Growth, BreakThrough, AtTop } kind;
    ItemCost fragments, resource;
    int jade;
    int chance;  // per mille
  };
  // Either of the two.
  struct LevelPrice {
    int spiritPower, jade;
  };
  enum class LevelLimit { None, Team, Top };
  // A combination is activated once its children have grown so far.
  struct Child {
    int id, growth;
  };

  TreasureRules(GameTables& tables, int id);

  int id() const { return m_id; }
  bool isRegular() const;
  bool isCombination() const;
  std::string name() const;
  // With the colour that it has at this growth: "阴阳镜·紫".
  std::string nameAt(int growth) const;
  std::string description() const;
  std::string picture() const;
  std::string figure() const;

  // Its own fragments; none for a combination.
  ItemCost activationPrice() const;
  std::vector<Child> children() const;
  // The item of the fragments that its steps cost.
  int paidFragment() const;
  Step stepFrom(int growth) const;
  LevelPrice levelPrice(int level) const;
  LevelLimit levelLimit(int level, int teamLevel) const;
  Colour colourAt(int growth) const;
  int skillCountAt(int growth) const;
  // The level that a skill has when growth unlocks it; slots count from 0.
  int firstLevelOfSkill(int slot) const;

  // How far it is from one break-through to the next.
  double barPercent(int growth) const;
  // In tenths: "3.5", "3".
  static std::string growthText(int growth);

 protected:
  GameTables* m_tables;
  int m_id;
  Row m_row;

 private:
  Row growthRow(int growth) const;
};

// A treasure as the player has it now; it does not follow later answers. One that the server has
// not listed is inactive, at level and growth 0.
class OwnTreasure : public TreasureRules {
 public:
  static constexpr int kLines = 3;
  // Of an attribute or a skill; without words where the treasure has none.
  struct Line {
    std::string text;
    bool unlocked = false;
  };
  // Towards its activation: fragments, or children that have grown enough.
  struct Progress {
    int have, need;
  };
  enum class Section { Combinations, Regulars };

  explicit OwnTreasure(int id);
  // The active ones, those that can be activated, the rest; each group from the highest id down.
  static std::vector<OwnTreasure> listed(Section section);

  Colour colour() const { return colourAt(growth); }
  Step nextStep() const { return stepFrom(growth); }
  Progress progress() const;
  bool canActivate() const;
  // Slots count from 0.
  Line attribute(int slot, int levelsAhead = 0) const;
  int attributeCount() const;
  Line skill(int slot) const;

  bool isActive = false;
  int level = 0, growth = 0, fragments = 0;

 private:
  Row m_owned;
};

}  // namespace plorx
