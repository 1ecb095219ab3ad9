#pragma once

#include <array>
#include <map>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "tables/Attributes.h"

namespace plorx {
class FightHero;
class FightLogicManager;
class MagicKey;
class Node;
}  // namespace plorx

namespace plorx::bouts {

// What must hold in every battle. Each call throws ScriptError with the first thing that does not.
class Referee {
 public:
  // Before the battle is set up.
  Referee();

  // Not for the frames in which the player holds it up.
  void afterFrame(FightLogicManager& battle);
  void afterResult(FightLogicManager& battle);
  // Once another scene has run for a frame.
  void afterRelease() const;

 private:
  using Attributes = std::array<double, ENM_ATTR_NOW_MAX + 1>;
  // Counts the frames for which something has been so.
  struct Lasting {
    int what = -1, frames = 0;
    int see(int now) { return frames = std::exchange(what, now) == now ? frames + 1 : 0; }
  };
  struct Known {
    Attributes bonded{};
    Lasting behaviour, hidden, displaced;
    int deaths = 0;  // since it last rose
  };
  void welcome(const std::vector<FightHero*>& side);
  void check(FightLogicManager& battle, FightHero& hero, Known& known);
  void check(FightLogicManager& battle, const MagicKey& treasure, Lasting& busy) const;
  void checkAttributes(const FightHero& hero, const Known& known) const;
  void checkDrops(FightLogicManager& battle) const;
  void remember(Node& node);

  int m_timers, m_listeners;
  Lasting m_state, m_frozen;
  std::map<FightHero*, Known> m_known;
  std::map<int, Lasting> m_treasures;  // by camp
  std::vector<Weak<Node>> m_nodes;
  bool m_swapped = false;
};

}  // namespace plorx::bouts
