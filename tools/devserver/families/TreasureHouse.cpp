// Activating treasures and raising them.
#include "devserver/families/Treasures.h"
#include "devserver/Family.h"
#include "msgtrump.pb.h"
#include "player/TreasureData.h"
#include "player/TreasureRules.h"

namespace plorx::devserver {
namespace {

// Values without a number follow the one before: kNotActive is 351, kAtTopGrowth 354, kAtTeamLevel
// 355, kWakanLess 358 and kChildrenLess 359. A new name in between would shift those after it.
enum Code {
  kNoSuchTreasure = 350,
  kNotActive,
  kAtTopLevel = 353,
  kAtTopGrowth,
  kAtTeamLevel,
  kActiveAlready = 357,
  kWakanLess,
  kChildrenLess,
};
using Step = TreasureRules::Step;

void activate(Visit& visit, const TreasureRules& rules, MsgTrumpUnit& treasure) {
  need(!treasure.is_active(), kActiveAlready);
  // The children need only have grown far enough; whether they are active is not asked. All of
  // them are tested before the price is taken.
  for (const auto [id, growth] : rules.children()) {
    const MsgTrumpUnit* child = treasureOf(visit, id);
    need(child && child->grow_up() >= growth, kChildrenLess);
  }
  if (const ItemCost price = rules.activationPrice(); price.item_num > 0) {
    visit.take(price.item_id, price.item_num);
  }
  treasure.set_is_active(1);
}

void levelUp(Visit& visit, const TreasureRules& rules, MsgTrumpUnit& treasure, bool withJade) {
  using enum TreasureRules::LevelLimit;
  // Two limits can stop a level: the treasure's own top and the team level. Each has its code.
  const auto limit = rules.levelLimit(treasure.level(), visit.role().team_level());
  need(limit == None, limit == Top ? kAtTopLevel : kAtTeamLevel);
  const TreasureRules::LevelPrice price = rules.levelPrice(treasure.level());
  if (withJade) {
    visit.take(kGold, price.jade);
  } else {
    visit.take(kWakan, price.spiritPower, kWakanLess);
  }
  // Comes last, since the limit and the price both go by the level before the step.
  treasure.set_level(treasure.level() + 1);
}

void grow(Visit& visit, const TreasureRules& rules, MsgTrumpUnit& treasure, bool withJade) {
  const Step step = rules.stepFrom(treasure.grow_up());
  need(step.kind != Step::AtTop, kAtTopGrowth);
  // Jade can pay for a break-through only. It replaces the fragments and the resource, and no dice
  // are thrown.
  if (withJade) {
    need(step.kind == Step::BreakThrough, errorcodes::ERROR_PARAM_VALUE_INVALID);
    visit.take(kGold, step.jade);
  } else {
    visit.take(step.fragments.item_id, step.fragments.item_num);
    visit.take(step.resource.item_id, step.resource.item_num,
               step.kind == Step::Growth ? kWakanLess : 0);
    // A failed break-through has still cost the fragments and the resource, but growth stays and
    // no deed is counted. Ordinary growth is never left to chance.
    if (step.kind == Step::BreakThrough && !visit.chance(step.chance)) return;
  }
  treasure.set_grow_up(treasure.grow_up() + 1);
  visit.did(deed::treasureGrown);
}

void improve(Visit& visit, const MsgReqTrump& request, MsgAnsTrump& answer) {
  using enum TreasureData::Opt;
  MsgTrumpUnit* treasure = treasureOf(visit, request.trump_id());
  need(treasure, kNoSuchTreasure);
  const TreasureRules rules(visit.tables(), request.trump_id());
  const int opt = request.opt();
  if (opt == ACTIVATE) {
    activate(visit, rules, *treasure);
  } else {
    need(treasure->is_active(), kNotActive);
    // Both functions take the same arguments, so one call serves four options. The comparison in
    // it needs the two gold options to have the highest numbers in Opt.
    const auto step = opt == LEVEL_UP || opt == LEVEL_UP_WITH_GOLD ? levelUp : grow;
    step(visit, rules, *treasure, opt >= LEVEL_UP_WITH_GOLD);
  }
  // Activation, level and growth all change what is worked out from them, so this comes before the
  // answer is copied.
  remakeTreasure(visit, *treasure);
  *answer.mutable_trump_info()->add_trump_list() = *treasure;
}

}  // namespace

void addTreasureHouse(Rules& rules) {
  using enum TreasureData::Opt;
  rules.answer(msgType_Trump, {ACTIVATE, LEVEL_UP, GROW, LEVEL_UP_WITH_GOLD, GROW_WITH_GOLD},
               improve);
}

}  // namespace plorx::devserver
