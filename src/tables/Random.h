#pragma once

#include <cstdint>
#include <vector>

namespace plorx {

// Uniform numbers whose sequence follows from the seed alone, on every machine and for good:
// recorded battles are played again from their seed.
class Random {
 public:
  void seed(int64_t value) { m_state = static_cast<uint64_t>(value); }
  // By all of its bits: a fraction is as good a seed as a whole number.
  void seed(double value);

  // In [0, 1).
  double draw();
  // A whole number from low to high, both included. One draw.
  int between(int low, int high);

  // How many there have been. Two runs of one battle agree in it.
  int64_t draws() const { return m_draws; }
  // The next draws, in this order; afterwards the sequence goes on where it was.
  void script(const std::vector<double>& draws) { m_script.assign(draws.rbegin(), draws.rend()); }

 private:
  uint64_t m_state = 0;
  int64_t m_draws = 0;
  std::vector<double> m_script;  // the next one last
};

// Decides battles. Whatever draws from it, or draws once more or less, changes the fight.
class BattleRandom : public Random {
 public:
  static BattleRandom& getInstance();
};

// For what only looks random: shaking, idle poses, which cheer is heard. Never seeded by a battle.
class LooksRandom : public Random {
 public:
  LooksRandom();
  static LooksRandom& getInstance();
};

// True with this probability. Always one draw of the battle's numbers, also when the outcome is
// certain.
bool probility(double probability);

}  // namespace plorx
