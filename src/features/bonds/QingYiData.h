#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/base/Ref.h"
#include "net/Request.h"
#include "tables/Row.h"

class MsgAnsFriendship;

namespace plorx {

// The affinities between two cards each, and how far the player has raised them.
class QingYiData : public Owner {
 public:
  enum Opt { LOAD = 1, RAISE };

  // What the next level costs. Without a next level nothing.
  struct Cost {
    ItemCount mainStones, secondStones;
    int silver;
  };

  static QingYiData& getInstance();

  void load(const Reply& reply);
  // The soul stones of which the player has too few, the main card's first, and nothing is asked;
  // else 0. Silver and ranks are the server's to judge.
  int raise(int affinity, const Reply& reply);

  void setFriendshipMsgData(const MsgAnsFriendship& answer);
  std::optional<int> getQingYiLvlById(int affinity) const;
  // What the table says of the level that is reached; empty before the first.
  Row getLevel(int affinity) const;
  // Of all levels so far, by attribute, in the order in which they were first gained.
  struct Gain {
    int attribute, amount;
    friend bool operator==(const Gain&, const Gain&) = default;
  };
  std::vector<Gain> getGains(int affinity) const;
  // What the table says of reaching the next level; empty after the last.
  Row getNextLevel(int affinity) const;
  Cost getCost(int affinity) const;

 private:
  std::map<int, int> m_levels;
};

}  // namespace plorx
