#pragma once

#include <cstdint>
#include <iosfwd>
#include <map>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Scheduler.h"

namespace plorx {
class FightLogicManager;
class FightObject;
class FuJiaZhuangTai;
}  // namespace plorx

namespace plorx::bouts {

// The fighters and treasures on the field, the own side first.
std::vector<FightObject*> objectsOf(FightLogicManager& battle);

// Notes every hit, state and death of the battle that runs or comes next, from its first blow to
// its result. It looks after each step of the engine, and counts those in which the battle's
// clock runs: neither the speed of an arena fight nor a slow reader changes anything.
class Minutes {
 public:
  explicit Minutes(std::ostream* trace = nullptr);

  uint64_t hash() const { return m_hash; }
  int steps() const { return m_steps; }
  int64_t draws() const { return m_draws; }

 private:
  struct Known {
    int number;
    double hp = -1;
    size_t hits = 0;
    bool dead = false;
    std::vector<Weak<FuJiaZhuangTai>> states;
  };
  void look();
  void lookAt(FightObject& object, Known& known);
  void note(const FightObject& object, const Known& known, std::string_view what, double value);

  std::ostream* m_trace;
  int64_t m_earlierDraws;
  std::map<const FightObject*, Known> m_known;
  uint64_t m_hash = 0xCBF29CE484222325;
  int m_steps = 0;
  int64_t m_draws = 0;
  bool m_closed = false;
  Timer m_timer;
};

}  // namespace plorx::bouts
