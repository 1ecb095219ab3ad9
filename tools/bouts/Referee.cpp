/*
 * Follows one battle and throws at the first rule it breaks. The constructor notes how many timers
 * and listeners exist beforehand, and afterFrame checks each side's fighters and treasure while
 * the battle runs. afterResult checks the drops, ends the fight, compares attributes with their
 * starting values and takes weak references to the nodes. afterRelease then expects those nodes to
 * be gone and the counts to be no higher than at the start. The calls must come in this order,
 * since each relies on what the earlier ones stored.
 */
#include "bouts/Referee.h"

#include <fmt/format.h>

#include <cmath>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/HeroFactory.h"
#include "battle/fighters/MagicKey.h"
#include "battle/states/StateSystem.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "tables/SkillIds.h"

namespace plorx::bouts {
namespace {

// All three count frames, at 60 to the second: kLongest is 1200 and kMoment is 180.
constexpr int kSecond = 60, kLongest = 20 * kSecond, kMoment = 3 * kSecond;
constexpr double kSlack = 1e-6;

// The text is put together only on failure, but the arguments are worked out on every call. They
// must be valid to compute even when the rule holds.
template <class... Values>
void need(bool holds, fmt::format_string<Values...> complaint, Values&&... values) {
  if (!holds) throw ScriptError(fmt::format(complaint, std::forward<Values>(values)...));
}

bool mayStay(KaPaiState state) {
  return state == KaPaiDaiJiState || state == KaPaiSiWangState || state == KaPaiImDongHua;
}

}  // namespace

Referee::Referee()
    : m_timers(Director::get().scheduler().count()),
      m_listeners(Director::get().events().count()) {}

void Referee::afterFrame(FightLogicManager& battle) {
  const GameState state = battle.getGameState();
  // see stands to the left of || so that it runs in every frame. Behind the exemption it would be
  // skipped, and the counter would keep an outdated state. A state's first frame gives 0, so the
  // limit is hit on its 1201st frame in a row.
  need(m_state.see(state) < kLongest || state == ZhanDouState, "battle state {} does not end",
       int{state});
  need(m_frozen.see(battle.timeFlag) < kLongest || battle.timeFlag, "the battle stays frozen");
  for (const Camp camp : {CAMP_FRIEND, CAMP_ENEMY}) {
    const Fighters& side = battle.getTeamManager().side(camp);
    // Has to come before the checks, because m_known.at throws for a hero without an entry.
    welcome(side);
    for (FightHero* hero : side) check(battle, *hero, m_known.at(hero));
    if (const MagicKey* treasure = battle.getTeamManager().treasure(camp)) {
      check(battle, *treasure, m_treasures[camp]);
    }
  }
}

void Referee::check(FightLogicManager& battle, const MagicKey& treasure, Lasting& busy) const {
  // Frames outside the fight or while it is frozen leave the counter as it is: they neither add to
  // it nor reset it.
  if (battle.getGameState() != ZhanDouState || !battle.timeFlag) return;
  const int id = treasure.getObjectId();
  need(treasure.parent() != nullptr, "treasure {} has not entered", id);
  const bool waits = treasure.armature->currentMovement() == "wait";
  need(busy.see(waits) < kLongest || waits, "treasure {} is stuck in '{}'", id,
       treasure.armature->currentMovement());
}

// Auras are on them from the first moment, so fresh twins tell what they are without states.
void Referee::welcome(const Fighters& side) {
  Fighters newcomers, twins;
  for (FightHero* hero : side) {
    // try_emplace reports false for a hero who is already known, so each is welcomed once.
    // Summoned ones get an entry but no twin, and their bonded values stay 0.
    if (!m_known.try_emplace(hero).second || hero->isSummonObject()) continue;
    newcomers.push_back(hero);
    twins.push_back(HeroFactory::createFightHeroWithHero(&hero->getHeroData()).get());
  }
  if (twins.empty()) return;
  // The twins are passed together, since the bonuses are worked out for a group and not for one
  // hero alone.
  addJiBanAttr(twins);
  for (size_t i = 0; i < twins.size(); ++i) {
    for (int id = 1; id <= ENM_ATTR_NOW_MAX; ++id) {
      // Both lists were filled in step, so the same index means the same hero.
      m_known[newcomers[i]].bonded[id] = twins[i]->getObjectAttr(id);
    }
  }
}

void Referee::check(FightLogicManager& battle, FightHero& hero, Known& known) {
  const int id = hero.getObjectId();
  const double limit = hero.getObjectAttr(ENM_ATTR_HP);
  need(hero.getHp() >= 0 && hero.getHp() <= limit + kSlack, "{} has {} HP of {}", id, hero.getHp(),
       limit);
  double sum = hero.position().x + hero.position().y;
  // One infinite or undefined value spoils the whole sum, so a single test covers the place and
  // all attributes.
  for (int key = 1; key <= ENM_ATTR_NOW_MAX; ++key) sum += hero.getObjectAttr(key);
  need(std::isfinite(sum), "{} has a place or an attribute that is no number", id);
  // Stays true for the rest of the battle, because checkAttributes runs after it, when the state
  // may be gone.
  m_swapped = m_swapped || hero.getStateSystem().getStateByStateId(SK_NiXiMingGe);

  const KaPaiState state = hero.stateMachine().current();
  const int before = known.behaviour.what;
  if (state != before) {
    // Dying, rising and dying again counts 1, 0, 1 and passes. Two deaths without a rise between
    // them reach 2 and throw.
    if (state == KaPaiFuHuoZhongState) known.deaths = 0;
    if (state == KaPaiJiJiangSiWangState) ++known.deaths;
    need(known.deaths <= 1, "{} dies twice", id);
    need(known.deaths == 0 || hero.getTargetIsDie() || state == KaPaiSummonDisAppear,
         "{} is dead and enters state {}", id, int{state});
    // Must happen before the return below. Otherwise a death in a frozen frame would look like a
    // new change in the next frame and be counted twice.
    known.behaviour.see(state);
  }
  if (battle.getGameState() != ZhanDouState || !battle.timeFlag || !hero.parent()) return;

  need(known.behaviour.see(state) < kLongest || mayStay(state) || hero.isWall(),
       "{} does not leave state {}", id, int{state});
  const bool idle = state == KaPaiDaiJiState;
  if (!idle && state != KaPaiSeacherTargetState && state != KaPaiPuTongGongJiState) {
    // In other states a fighter may vanish or leave its place, so both counts start afresh
    // afterwards.
    known.hidden = known.displaced = {};
    return;
  }
  const bool seen = hero.visible() && hero.armature->visible() && hero.armature->opacity() > 0;
  // Allows 360 frames, twice as long as for standing beside its place.
  need(known.hidden.see(seen) < 2 * kMoment || seen, "{} fights unseen", id);
  const bool home = hero.armature->position() == Vec2{};
  need(known.displaced.see(home) < kMoment || home, "{} stands beside its place", id);
}

void Referee::afterResult(FightLogicManager& battle) {
  need(battle.failure.empty(), "{}", battle.failure);
  checkDrops(battle);
  battle.fightEnd();
  for (const auto& [hero, known] : m_known) {
    // Heroes are added one by one because the walk through the scene finds only those that still
    // hang in it.
    m_nodes.emplace_back(hero);
    // Summoned heroes had no twin, so there is nothing to compare them with.
    if (!hero->isSummonObject()) checkAttributes(*hero, known);
  }
  remember(*Director::get().runningScene());
}

void Referee::checkAttributes(const FightHero& hero, const Known& known) const {
  if (!hero.getStateSystem().getObjectStateArray().empty()) return;  // left behind with a wave
  for (int key = 1; key <= ENM_ATTR_NOW_MAX; ++key) {
    // The formation gives the range. Swapped values lose their states in their new owner's hands.
    if (key == ENM_ATTR_ATTACK_RANGE) continue;
    if (m_swapped && key >= ENM_ATTR_PHY_ATK && key <= ENM_ATTR_MAG_DEF) continue;
    const double now = hero.getObjectAttr(key);
    // The slack grows with the value: about 0.005 for a start of 5000, and 0.000001 for 0.
    const auto is = [now](double start) { return std::abs(now - start) < kSlack * (1 + start); };
    need(is(known.bonded[key]) || is(hero.getHeroData().getObjectAttr(key)),
         "attribute {} of {} ends at {}, not at {}", key, hero.getObjectId(), now,
         known.bonded[key]);
  }
}

void Referee::checkDrops(FightLogicManager& battle) const {
  const auto paid = [](const auto& entry) {
    const FightHero& hero = *entry.first;
    return hero.isMyFriendCamp() || hero.isSummonObject() || hero.m_can_get_gold;
  };
  // The full amount can be expected only after a win in which every enemy who was not summoned was
  // open to paying.
  if (!battle.result->won || !std::ranges::all_of(m_known, paid)) return;
  const BattleDrops& drops = battle.drops();
  const int gold = battle.currentLevel.goldItemCount;
  // The money beast has coins of its own, which it lets fall now and then.
  const bool more = battle.levelType == fight_type_piXiu && drops.jinqian > gold;
  // With 10 planned, 10 passes everywhere and 12 only in the money beast's level; 9 fails in both.
  need(drops.jinqian == gold || more, "{} of {} gold were picked up", drops.jinqian, gold);
  need(drops.collectedBoxes == drops.plannedBoxes(), "{} of {} chests were collected",
       drops.collectedBoxes, drops.plannedBoxes());
}

void Referee::remember(Node& node) {
  // The reference is weak, as a strong one would itself keep the node alive and make afterRelease
  // fail.
  m_nodes.emplace_back(&node);
  for (const Ref<Node>& child : node.children()) remember(*child);
}

void Referee::afterRelease() const {
  Director& director = Director::get();
  for (const Weak<Node>& node : m_nodes) {
    need(!node, "node '{}' with tag {} is left, and its actions", node ? node->name() : "",
         node ? node->tag() : 0);
  }
  // Fewer than at the start is fine, since older timers may have run out meanwhile.
  need(director.scheduler().count() <= m_timers, "a timer is left");
  need(director.events().count() <= m_listeners, "a listener is left");
  need(director.timeScale() == 1 && director.fixedStep() == 0, "the clock is still the battle's");
}

}  // namespace plorx::bouts
