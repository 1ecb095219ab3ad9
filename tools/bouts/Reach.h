#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace plorx {
class FightLogicManager;
class FuJiaZhuangTai;
class Node;
class Skill;
}  // namespace plorx

namespace plorx::bouts {

// Which rows of the tables have done something in a battle, and so which mechanisms have.
class Reach {
 public:
  struct Seen {
    std::set<int> skills;  // that have hit somebody, or laid a state
    std::set<int> states, castStates, bullets, effects;
    std::set<int> units, summons;
    std::map<std::pair<std::string, std::string>, int> frames;  // the last, by figure and movement
    bool revival = false, enemyTreasure = false;
  };

  Reach();
  ~Reach();

  // After every frame.
  void look(FightLogicManager& battle);

  // The mechanisms that no battle has shown.
  std::vector<std::string> missing() const;
  // The skills, states and bullets that none has.
  std::vector<std::string> idleRows() const;

 private:
  void lookAt(const Skill& skill);
  void lookBelow(const Node& node);

  Seen m_seen;
  std::vector<Ref<FuJiaZhuangTai>> m_watched;  // of the last frame: some cast as they leave
};

}  // namespace plorx::bouts
