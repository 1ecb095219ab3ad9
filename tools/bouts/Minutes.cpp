/*
 * Keeps a running hash, and on request a trace, of what happens to the objects in a battle. A
 * timer calls look, which numbers each object, compares it with what was known of it and sends the
 * changes through note. The counts of steps and random draws are mixed in as well, so the moment
 * of an event matters and not just the event.
 */
#include "bouts/Minutes.h"

#include <fmt/format.h>

#include <algorithm>
#include <bit>
#include <ostream>

#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "battle/fighters/MagicKey.h"
#include "battle/states/FuJiaZhuangTai.h"
#include "battle/states/StateSystem.h"
#include "tables/Random.h"

namespace plorx::bouts {

std::vector<FightObject*> objectsOf(FightLogicManager& battle) {
  const TeamManager& teams = battle.getTeamManager();
  std::vector<FightObject*> objects;
  for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
    objects.insert(objects.end(), teams.side(camp).begin(), teams.side(camp).end());
    if (MagicKey* treasure = teams.treasure(camp)) objects.push_back(treasure);
  }
  return objects;
}

Minutes::Minutes(std::ostream* trace)
    : m_trace(trace),
      m_earlierDraws(BattleRandom::getInstance().draws()),
      m_timer(0, [this](double) { look(); }) {}

void Minutes::look() {
  FightLogicManager* battle = FightLogicManager::living();
  if (m_closed || !battle) return;
  // Nothing counts before the first step with the battle in ZhanDouState and its clock running.
  // Once m_steps is above 0 this test no longer applies.
  if (m_steps == 0 && (battle->getGameState() != ZhanDouState || !battle->timeFlag)) return;
  // What follows the result runs by the window's clock.
  m_closed = battle->result.has_value();
  if (m_closed) return;
  m_steps += battle->timeFlag;
  m_draws = BattleRandom::getInstance().draws() - m_earlierDraws;
  for (FightObject* object : objectsOf(*battle)) {
    // Numbers follow the order of first sight; try_emplace leaves an entry that exists as it is,
    // so an object keeps its number.
    const Known first{static_cast<int>(m_known.size())};
    lookAt(*object, m_known.try_emplace(object, first).first->second);
  }
}

void Minutes::lookAt(FightObject& object, Known& known) {
  for (; known.hits < object.m_hurtRecordToSeverTable.size(); ++known.hits) {
    note(object, known, "hits for", object.m_hurtRecordToSeverTable[known.hits]);
  }
  const StateSystem::States& states = object.getStateSystem().getObjectStateArray();
  const auto same = [](const auto& now, const auto& before) { return now.get() == before.get(); };
  // States are compared by identity and order. Only new ones are noted; one that ends merely
  // changes the list kept for the next look.
  if (!std::ranges::equal(states, known.states, same)) {
    for (const Ref<FuJiaZhuangTai>& state : states) {
      if (std::ranges::none_of(known.states, [&](const auto& old) { return same(state, old); })) {
        note(object, known, "takes state", state->getStateId());
      }
    }
    known.states.clear();
    for (const Ref<FuJiaZhuangTai>& state : states) known.states.emplace_back(state.get());
  }
  const FightHero* hero = object.asHero();
  if (!hero) return;
  // hp starts at -1, so the first look notes the HP that a hero begins with.
  if (hero->getHp() != known.hp) note(object, known, "has HP", known.hp = hero->getHp());
  if (hero->getTargetIsDie() != known.dead) {
    known.dead = !known.dead;
    note(object, known, known.dead ? "dies at x" : "rises at x", hero->position().x);
  }
}

void Minutes::note(const FightObject& object, const Known& known, std::string_view what,
                   double value) {
  for (const uint64_t part : {uint64_t(m_steps), uint64_t(m_draws), uint64_t(known.number),
                              uint64_t(what[1]), std::bit_cast<uint64_t>(value)}) {
    // Multiplying carries a change only towards higher bits; the rotation brings it back down for
    // the next part.
    m_hash = std::rotl((m_hash ^ part) * 0x100000001B3, 29);
  }
  if (!m_trace) return;
  *m_trace << fmt::format("{:6} {:6} {} {}#{} {} {:g}\n", m_steps, m_draws,
                          object.isMyFriendCamp() ? "own" : "foe", object.getObjectId(),
                          known.number, what, value);
}

}  // namespace plorx::bouts
