// The role's own values: currencies, what grows back with the clock, the team level.
#include "devserver/families/Role.h"

#include "devserver/Family.h"
#include "msgteamlevel.pb.h"
#include "net/WrittenTexts.h"
#include "tables/ModuleId.h"
#include "tables/ModuleTable.h"

namespace plorx::devserver {
namespace {

// gainExperience gives this for each level, and teamLevelOf subtracts the same amount to tell the
// stamina from before the rise, so both must use one value.
constexpr int kLevelUpStamina = 20;
constexpr int kMovePowerInterval = 1800;

using Getter = int (MsgRoleInfo::*)() const;
using Setter = void (MsgRoleInfo::*)(int);

// However much is given, a value stays within its field.
int sum(int value, int change) {
  // Added in 64 bits, because 2'000'000'000 and 500'000'000 together would overflow an int; the
  // result is then cut to 2'000'000'000. A negative change passes through, and there is no floor
  // at zero here.
  return static_cast<int>(std::min<int64_t>(int64_t{value} + change, 2'000'000'000));
}

// A keeper holds a reader, an adder and the code for too little. The item's id is ignored here,
// since the two member pointers already pick the field.
Rules::Keeper inRole(Getter get, Setter set, int lessCode) {
  return {[get](Visit& visit, int) { return (visit.role().*get)(); },
          [get, set](Visit& visit, int, int change) {
            (visit.role().*set)(sum((visit.role().*get)(), change));
          },
          lessCode};
}

// Its time begins to run when it falls below the limit.
template <class Tick>
Rules::Keeper growing(Rules& rules, Getter get, Setter set, Tick* (MsgRoleInfo::*tickOf)(),
                      Rate rate, int lessCode) {
  // Besides returning a keeper, growing() registers this handler, so calling it twice for one
  // field would let it grow twice.
  rules.on<TimePassed>([=](Visit& visit) {
    MsgRoleInfo& role = visit.role();
    Tick& tick = *(role.*tickOf)();
    // The unit goes to the client alone: the regrowth below is given just the interval and the
    // limit, so another unit than 1 would need a change there too.
    rate.tell(tick);
    const Regrowth grown =
        Regrowth{(role.*get)(), tick.last_update_time()}.at(visit.now, rate.interval, rate.limit);
    (role.*set)(grown.value);
    // The moment is stored along with the value; otherwise the next TimePassed would count the
    // same stretch again.
    tick.set_last_update_time(grown.since);
  });
  Rules::Keeper keeper = inRole(get, set, lessCode);
  // The capture copies the plain adder before the assignment replaces it, so the new one wraps the
  // old one instead of calling itself.
  keeper.add = [=, add = keeper.add](Visit& visit, int item, int change) {
    Tick& tick = *(visit.role().*tickOf)();
    // This must look at the value before the change. Whoever spends 20 of 120 after hours at the
    // limit starts waiting now, and isn't paid for the hours when nothing could grow.
    if ((visit.role().*get)() >= rate.limit) tick.set_last_update_time(visit.now);
    add(visit, item, change);
  };
  return keeper;
}

// What only one mode shows. Its family puts amount() into its answers.
Rules::Keeper asNumber(int lessCode) {
  // The name is built from the item's id, so this one pair of functions serves whatever item it is
  // registered for. It returns a reference because the adder writes through it.
  const auto held = [](Visit& visit, int item) -> int& {
    return visit.number("item." + std::to_string(item));
  };
  return {held,
          [held](Visit& visit, int item, int change) {
            held(visit, item) = sum(held(visit, item), change);
          },
          lessCode};
}

// The counterpart of growing() for a value without a field or a tick in the role: the value and
// its starting moment are two named numbers.
Rules::Keeper movePower(Rules& rules) {
  // Must be the same name that asNumber() builds, because the handler below writes the number
  // directly while the keeper reads it by item.
  const auto name = "item." + std::to_string(kMovePower);
  rules.on<NewRole>([](Visit& visit) { visit.give(kMovePower, kMovePowerLimit); });
  rules.on<TimePassed>([name](Visit& visit) {
    int &value = visit.number(name), &since = visit.number("movePower.since");
    const Regrowth grown =
        Regrowth{value, since}.at(visit.now, kMovePowerInterval, kMovePowerLimit);
    value = grown.value;
    since = grown.since;
  });
  Rules::Keeper keeper = asNumber(kMovePowerLess);
  keeper.add = [add = keeper.add](Visit& visit, int item, int change) {
    // As in growing(), the clock restarts before the change, while the old amount can still be
    // seen.
    if (visit.amount(item) >= kMovePowerLimit) visit.number("movePower.since") = visit.now;
    add(visit, item, change);
  };
  return keeper;
}

int topLevel(Visit& visit) {
  return static_cast<int>(visit.tables().getOpenMaxLevel().value_or(100));
}

// Works from the sum of old and new experience, as setTeamLevel clears the stored one. At level 1
// with 4 of 6, a gain of 10 makes 14: two levels at 6 each, 2 left over and 40 stamina, as long as
// the daily tasks are closed.
void gainExperience(Visit& visit, int, int experience) {
  MsgRoleInfo& role = visit.role();
  const int from = role.team_level();
  int left = sum(role.now_story(), experience);
  // Each turn compares with the price of the level just reached, which setTeamLevel has written.
  // That price is at least 6, so the rest shrinks with each turn.
  while (left >= role.level_story() && role.team_level() < topLevel(visit)) {
    left -= role.level_story();
    setTeamLevel(visit, role.team_level() + 1);
    visit.give(kStamina, kLevelUpStamina);
  }
  // Matters at the top level, where the rest may exceed the price: the bar then stays full.
  role.set_now_story(std::min(left, role.level_story()));
  // One event covers the whole rise, so a listener must compare both ends and not expect single
  // steps. It comes last, when the role's values are settled.
  if (role.team_level() > from) visit.raise(LevelGained{from, role.team_level()});
}

// May also lower the level, but then no event is raised. Either way the experience towards the
// next level is lost.
void orderLevel(Visit& visit, Rules::Arguments level) {
  need(level[0] >= 1 && level[0] <= topLevel(visit), errorcodes::RET_SYS_GM_PAPA);
  const int from = visit.role().team_level();
  setTeamLevel(visit, level[0]);
  if (level[0] > from) visit.raise(LevelGained{from, level[0]});
}

// With the present level as the old one, the gift comes out as 0 and both sides of the answer
// agree.
void answerTeamLevel(Visit& visit, const MsgReqTeamLevel&, MsgAnsTeamLevel& answer) {
  answer = teamLevelOf(visit.role(), visit.role().team_level());
}

void makeRich(Visit& visit) {
  visit.give({{kGold, 50'000},
              {kSilver, 5'000'000},
              {kWakan, 500'000},
              {kWorldEarth, 50'000},
              {kLilian, 300}});
}

}  // namespace

void checkRoleName(const std::string& name) {
  need(!name.empty() && fits(name, kRoleName), errorcodes::ERROR_ROLE_NAME_LEN);
}

// The tutorial counts on one stage for each of the first levels. Once the daily tasks are open, a
// level costs more than one of them brings, so that functions open one by one.
int experienceToLeave(GameTables& tables, int level) {
  constexpr int kMoreThanATask = 100;
  // Level 4 costs 6 and level 5 costs 12. With the tasks open, the floor of 100 counts up to level
  // 19 (6 * 16 = 96); from level 20 (102) the slope alone decides.
  const bool tasks = level >= getModuleOpenLevel(tables.getUINumCSVFile(), MODULE_RW_MR);
  return std::max({6, 6 * (level - 3), tasks ? kMoreThanATask : 0});
}

// The three fields change together, so that the price fits the level. Callers that need the old
// experience must read it first, and raise LevelGained themselves.
void setTeamLevel(Visit& visit, int level) {
  MsgRoleInfo& role = visit.role();
  role.set_team_level(level);
  role.set_now_story(0);
  role.set_level_story(experienceToLeave(visit.tables(), level));
}

MsgAnsTeamLevel teamLevelOf(const MsgRoleInfo& role, int oldLevel) {
  MsgAnsTeamLevel answer;
  answer.set_opt(1);
  MsgTeamLevelInfo& info = *answer.mutable_teamlevel_info();
  info.set_level(role.team_level());
  info.set_now_story(role.now_story());
  info.set_level_story(role.level_story());
  info.set_old_level(oldLevel);
  // From level 10 to 12 the gift was 40, so 130 stamina now is told as 90 before. Both floors at 0
  // cover a lowered level and stamina already spent.
  const int gift = kLevelUpStamina * std::max(0, role.team_level() - oldLevel);
  info.set_old_vitality(std::max(0, role.vitality() - gift));
  info.set_now_vitality(role.vitality());
  info.set_old_vitality_limit(role.vitality_tick().restore_limit());
  info.set_now_vitality_limit(role.vitality_tick().restore_limit());
  info.set_old_energy(role.energy());
  info.set_now_energy(role.energy());
  info.set_old_energy_limit(role.energy_tick().restore_limit());
  info.set_now_energy_limit(role.energy_tick().restore_limit());
  info.set_old_card_level(oldLevel);
  info.set_now_card_level(role.team_level());
  return answer;
}

void addRole(Rules& rules) {
  using Role = MsgRoleInfo;
  using namespace errorcodes;
  // Unnumbered codes follow the one before them: kLilianLess is 302 and kWakanLess is 309.
  // Reordering would change what the client is told.
  enum { kExperienceLess = 301, kLilianLess, kHonorLess = 305, kStaminaLess = 307 };
  enum { kEnergyLess = 308, kWakanLess, kFundsLess = 711, kContributionLess = 713 };
  enum { kMountainCoinsLess = 1360, kPlunderCoinsLess = 1384 };

  rules.keepType(ITEM_TYPE_GOLD_VALUE, inRole(&Role::gold, &Role::set_gold, ERROR_GOLD_LESS));
  rules.keepType(ITEM_TYPE_SILVER_VALUE,
                 inRole(&Role::silver, &Role::set_silver, ERROR_SILVER_LESS));
  rules.keepType(ITEM_TYPE_WAKAN, inRole(&Role::wakan, &Role::set_wakan, kWakanLess));
  rules.keepType(ITEM_TYPE_LI_LIAN, inRole(&Role::lilian, &Role::set_lilian, kLilianLess));
  rules.keepItem(kWorldEarth,
                 inRole(&Role::world_earth, &Role::set_world_earth, ERROR_WORLD_EARTH_LESS));
  // The braces are unit, limit and interval: one point each 6 minutes fills an empty 120 in 12
  // hours.
  rules.keepType(ITEM_TYPE_VITALITY,
                 growing(rules, &Role::vitality, &Role::set_vitality, &Role::mutable_vitality_tick,
                         {1, 120, 6 * kMinute}, kStaminaLess));
  rules.keepType(ITEM_TYPE_ENERGY,
                 growing(rules, &Role::energy, &Role::set_energy, &Role::mutable_energy_tick,
                         {1, 100, 30 * kMinute}, kEnergyLess));
  rules.keepItem(kSkillPoints, growing(rules, &Role::skill_point, &Role::set_skill_point,
                                       &Role::mutable_skill_point_tick, {1, 10, 5 * kMinute},
                                       ERROR_CARD_SKILL_UP_LESS_POINT));
  // It shares its type with the potions, which lie in the bag.
  rules.keepItem(kTeamExperience, {[](Visit& visit, int) { return visit.role().now_story(); },
                                   gainExperience, kExperienceLess});
  // The cards' experience stands among a stage's drops only to be seen.
  rules.keepType(ITEM_TYPE_EXP_VALUE,
                 {[](Visit&, int) { return 0; }, [](Visit&, int, int) {}, kExperienceLess});

  rules.keepItem(kMovePower, movePower(rules));
  rules.keepItem(kHonor, asNumber(kHonorLess));
  rules.keepItem(kContribution, asNumber(kContributionLess));
  rules.keepItem(kGuildFunds, asNumber(kFundsLess));
  rules.keepItem(kPlunderCoins, asNumber(kPlunderCoinsLess));
  rules.keepItem(kMountainCoins, asNumber(kMountainCoinsLess));

  // Also for a level that he has reached under other rules.
  rules.on<TimePassed>([](Visit& visit) {
    // The experience itself stays as it is; if it now reaches the price, the next gain lifts the
    // level.
    visit.role().set_level_story(experienceToLeave(visit.tables(), visit.role().team_level()));
  });
  rules.answer(msgType_TeamLevel, answerTeamLevel);
  rules.order(6, {"等级    设定战队等级", 1, orderLevel});
  rules.on<VeteranOwns>(makeRich);
}

}  // namespace plorx::devserver
