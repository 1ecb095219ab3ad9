/*
 * Produces repeatable numbers with SplitMix64, where one 64-bit state moves on by a constant at
 * each draw. Battles and looks have separate generators, held by the current ScriptMgr, so drawing
 * from one does not shift the other.
 */
#include "tables/Random.h"

#include <bit>
#include <random>

#include "runtime/ScriptMgr.h"

namespace plorx {

// Takes the bit pattern, not the value: 1.0 and the whole number 1 are different seeds.
void Random::seed(double value) { m_state = std::bit_cast<uint64_t>(value); }

double Random::draw() {
  ++m_draws;
  // Scripted draws are counted too, but leave the state untouched.
  if (!m_script.empty()) {
    const double next = m_script.back();
    m_script.pop_back();
    return next;
  }
  // SplitMix64
  m_state += 0x9E3779B97F4A7C15u;
  uint64_t bits = m_state;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9u;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EBu;
  bits ^= bits >> 31;
  // The upper 53 bits, as many as a double holds exactly, are scaled by 2^-53, so the result stays
  // below 1.
  return static_cast<double>(bits >> 11) * 0x1p-53;
}

int Random::between(int low, int high) {
  // From 3 to 5 there are 3 values: a draw of 0.99 gives 3 + 2 = 5.
  return low + static_cast<int>(draw() * (static_cast<double>(high) - low + 1));
}

BattleRandom& BattleRandom::getInstance() { return ScriptMgr::current().get<BattleRandom>(); }

LooksRandom::LooksRandom() { seed(static_cast<int64_t>(std::random_device()())); }
LooksRandom& LooksRandom::getInstance() { return ScriptMgr::current().get<LooksRandom>(); }

bool probility(double probability) { return BattleRandom::getInstance().draw() < probability; }

}  // namespace plorx
