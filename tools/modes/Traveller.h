#pragma once

#include <functional>
#include <optional>

#include "devserver/Visit.h"
#include "devserver/World.h"
#include "engine/base/Guard.h"
#include "msgcomm.pb.h"

namespace plorx {
struct BattleSetup;
class FightLogicManager;
}  // namespace plorx

namespace plorx::bouts {
class Field;
}

namespace plorx::modes {

struct Tally {
  int power = 0;  // of his team
  int tries = 0;
  double won = 0;
};

// An ordinary player in front of the server's rules, without a client: as strong as the campaign
// has left him at that level, with its four heroes and a protagonist who follows from the seed.
class Traveller {
 public:
  Traveller(bouts::Field& field, const std::string& installed, int level, int seed);

  // What the server's rule tells him; a refusal is an error.
  template <class Answer, class Request>
  Answer ask(int id, const Request& request) {
    const devserver::Rules::Answerer* rule = m_world.rules().answerer(id, request.opt());
    if (!rule) throw ScriptError("the server has no such rule");
    Answer answer;
    with([&](devserver::Visit& visit) { (*rule)(visit, request, answer); });
    return answer;
  }
  void with(const std::function<void(devserver::Visit&)>& action);
  // Until he has energy, tokens and tries again.
  void rest(int seconds) { m_now += seconds; }

  // Whether he wins, on auto fight and without a rune. With his best team, unless the mode has set
  // other cards, and with his treasure. `told` looks at what the battle has left.
  bool fight(BattleSetup setup, const std::function<void(FightLogicManager&)>& told = {});
  // The same, and counts it.
  bool wins(BattleSetup setup, const std::function<void(FightLogicManager&)>& told = {});

  const MsgCopyTeam& team() const { return m_team; }
  int level() const { return m_level; }
  int seed() const { return m_seed; }
  Tally tally;

 private:
  void grow(devserver::Visit& visit);

  bouts::Field& m_field;
  int m_now, m_level, m_seed, m_fights = 0;
  devserver::World m_world;
  devserver::Player& m_player;
  MsgCopyTeam m_team;
  MsgCommTeam m_cards;  // the same, as they fight
};

}  // namespace plorx::modes
