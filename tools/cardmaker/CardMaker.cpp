/*
 * Builds the messages for cards, treasures, teams and summons from table rows and formulas of its
 * own. A card's values are those of its level, times a factor for its row and one for its kind; a
 * treasure reads its values from its own tables. Summons come last, because they are found through
 * the skills that finished cards and treasures carry. Nothing is kept between calls.
 */
#include "cardmaker/CardMaker.h"

#include <algorithm>
#include <array>
#include <vector>

#include "msgcomm.pb.h"
#include "tables/Attributes.h"
#include "tables/columns/Cards.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/NumberList.h"

namespace plorx {
namespace {

// Unit ids. Up to the last copy of a hero all are as strong as a player's card.
constexpr int kLastHeroCopy = 10055, kFirstSummon = 10180, kLastSummon = 10189;
enum BossTag { ordinary, boss, wall, moneyBeast };

// Of a card in the middle row.
struct Values {
  double health, attack, defence;

  Values operator*(const Values& by) const {
    return {health * by.health, attack * by.attack, defence * by.defence};
  }
};
// Grows by equal steps: level 1 has 1800, 110 and 30, level 11 has 4200, 260 and 80.
Values valuesAt(int level) {
  const int steps = level - 1;
  return {1800. + 240 * steps, 110. + 15 * steps, 30. + 5 * steps};
}

// Front, middle, back: those in front last longer and hit less.
constexpr std::array<Values, 3> kRows = {{{1.5, 0.9, 1.3}, {1, 1, 1}, {0.85, 1.05, 0.85}}};
constexpr std::array<int, 3> kRanges = {150, 320, 480};

bool isSummoned(int unit) { return unit >= kFirstSummon && unit <= kLastSummon; }

// The order of the tests counts: a summoned unit gets its factors whatever its tag says, and walls
// and money beasts are sorted out before an empty KPJC_PuGongID makes a chest.
Values strengthOfKind(const Row& unit, int level) {
  const int id = unit.whole(KPJC_Id), tag = unit.whole(KPJC_BossTag);
  if (isSummoned(id)) return {0.21, 0.58, 0.66};
  if (tag == wall) return {8, 0, 1};
  if (tag == moneyBeast) return {3, 0.5, 1};
  if (unit.whole(KPJC_PuGongID) == 0) return {0.35, 1, 0.5};  // a chest
  // The first stages are fought with one card, then two, then three.
  const double health = std::min(1.0, 0.96 + 0.005 * level);
  // The ramps end at 1, for health at level 8 and for attack at level 10. At level 1 an ordinary
  // enemy has 0.66 * 0.505, a third of the attack, before his pace is applied.
  const double attack = std::min(1.0, 0.45 + 0.055 * level);
  return Values{health, attack, 1} * (tag == boss ? Values{1.6, 0.92, 1} : Values{0.7, 0.66, 0.8});
}

// A player's cards gain ranks and pieces besides their levels. All others keep pace by themselves.
Values strengthOf(const Row& unit, int level) {
  const int id = unit.whole(KPJC_Id);
  if (id <= kLastHeroCopy) return {1, 1, 1};
  // Who is summoned keeps pace with his summoner from the first level on.
  const double pace = isSummoned(id) ? 1.4 + 0.018 * level : 1 + 0.025 * level;
  // At level 20 the pace is 1.5, or 1.76 for the summoned.
  return strengthOfKind(unit, level) * Values{pace, pace, pace};
}

// Cuts off the fraction instead of rounding. It does not look for the key, so one added twice
// stands in the list twice.
void add(MsgAttrList& list, int key, double value) {
  MsgAttrUnit& attribute = *list.add_key_value();
  attribute.set_attr_key(key);
  attribute.set_attr_value(static_cast<int>(value));
}

// An id of 0 is skipped and leaves no gap, so a skill's place in the list need not match its
// column.
void add(google::protobuf::RepeatedPtrField<MsgSkillUnit>& skills, int id, int level) {
  if (id <= 0) return;
  MsgSkillUnit& skill = *skills.Add();
  skill.set_id(id);
  skill.set_level(level);
}

using Cards = google::protobuf::RepeatedPtrField<MsgCardUnit>;

// Goes one step deep: the skills of the new cards are not searched. The list may already hold
// cards from other teams, and a pair of unit and summoner id found there is kept with its first
// level. The same unit called by summoners with different ids gets a card for each.
template <class Summoner>
void addSummons(GameTables& tables, const Summoner& summoner, int level, Cards& summons) {
  for (const MsgSkillUnit& skill : summoner.skill_list()) {
    const Row row = tables.getJiNengCSVFile().getRowDataByKey(skill.id());
    for (int column = JNCSV_SUMMON_KPID_1; column <= JNCSV_SUMMON_KPID_3; ++column) {
      const int unit = row.whole(column);
      const auto same = [&](const MsgCardUnit& card) {
        return card.id() == unit && card.summoner_id() == summoner.id();
      };
      if (unit <= 0 || std::ranges::any_of(summons, same)) continue;
      (*summons.Add() = makeCard(tables, unit, level)).set_summoner_id(summoner.id());
    }
  }
}

// Cards must come before treasures, whose summons get two thirds of the team's highest card level:
// 30 gives 20, and 1 gives 0, which is raised to 1.
void addSummons(GameTables& tables, std::span<const MsgCommTeam> teams, Cards& summons) {
  for (const MsgCommTeam& team : teams) {
    int best = 1;
    for (const MsgCardUnit& card : team.card_list()) {
      addSummons(tables, card, std::max(1, card.level()), summons);
      best = std::max(best, card.level());
    }
    // A treasure calls several at once.
    for (const MsgTrumpUnit& treasure : team.trump_list()) {
      addSummons(tables, treasure, std::max(1, best * 2 / 3), summons);
    }
  }
}

}  // namespace

std::vector<int> allHeroes(GameTables& tables) {
  constexpr int kFirstHero = 9001, kFirstMonster = 10000;
  std::vector<int> heroes;
  for (int id = kFirstHero; id < kFirstMonster; ++id) {
    // Without souls it is the tutorial's sprite, whom nobody owns.
    const Row unit = tables.getKapaiJiChuCSVFile().getRowDataByKey(id);
    if (unit.whole(KPJC_LingHunShiDaoJuId) > 0) heroes.push_back(id);
  }
  return heroes;
}

MsgCardUnit makeCard(GameTables& tables, int unit, int level) {
  const Row row = tables.getKapaiJiChuCSVFile().getRowDataByKey(unit);
  MsgCardUnit card;
  card.set_id(unit);
  card.set_status(0);
  card.set_level(level);
  card.set_level_exp(
      tables.getJingYanBiaoCSVFile().getRowDataByKey(level).whole(JYB_ShengJiJingYan));
  card.set_stage(1);
  card.set_element_level(1);
  // The columns are adjacent and end with KPJC_PuGongID, so that skill comes last and stays at
  // level 1. makeGrownCard() relies on this when it leaves out the last skill.
  for (int column = KPJC_JNId1; column <= KPJC_PuGongID; ++column) {
    add(*card.mutable_skill_list(), row.whole(column), column == KPJC_PuGongID ? 1 : level);
  }

  // An index into kRows and kRanges. Values outside 1 to 3 count as the nearest, so 0 stands in
  // front.
  const auto place = static_cast<size_t>(std::clamp(row.whole(KPJC_ZhanWei), 1, 3) - 1);
  const auto [health, attack, defence] = valuesAt(level) * kRows[place] * strengthOf(row, level);
  const bool magic = row.whole(KPJC_GongJiLeiXing) == 2;
  const std::pair<int, double> attributes[] = {
      {ENM_ATTR_HP, health},
      {ENM_ATTR_PHY_ATK, magic ? attack / 5 : attack},
      {ENM_ATTR_PHY_DEF, defence},
      {ENM_ATTR_MAG_ATK, magic ? attack : attack / 5},
      {ENM_ATTR_MAG_DEF, defence},
      {ENM_ATTR_HIT, 10000},
      {ENM_ATTR_DODGE, 300},
      {ENM_ATTR_DOUBLE, 800},
      {ENM_ATTR_ANTI_DOUBLE, 200},
      // A speed of 0 or less changes no pace: it must stay above what one slowing takes.
      {ENM_ATTR_ATK_SPEED, 3000},
      {ENM_ATTR_ATTACK_RANGE, kRanges[place]},
      {ENM_ATTR_MOVE_SPEED, 200},
      {ENM_ATTR_DOUBLE_HURT_ADD, 15000},
  };
  for (const auto& [key, value] : attributes) add(*card.mutable_attr_list(), key, value);
  // A hero in the middle row at level 1 has 1800 / 10 + 110 + 2 * 30 = 350.
  card.set_fighting(static_cast<int>(health / 10 + attack + 2 * defence));
  return card;
}

MsgCommTeam makeTeam(GameTables& tables, std::span<const int> units, int level) {
  MsgCommTeam team;
  for (const int unit : units) *team.add_card_list() = makeCard(tables, unit, level);
  return team;
}

// Growth picks the colour row, which sets the number of open skills and attributes and the level
// of those skills. The treasure's own level moves only its attributes and its power.
MsgTrumpUnit makeTreasure(GameTables& tables, int id, int level, int growth) {
  const Row row = tables.getFaBaoBiaoCSVFile().getRowDataByKey(id);
  const QKCSVFile& colours = tables.getFaBaoColorCSVFile();
  const Row colour = colours.getRowDataByKey(std::clamp(growth, 0, colours.getRows() - 1));
  MsgTrumpUnit treasure;
  treasure.set_id(id);
  treasure.set_is_active(1);
  treasure.set_level(level);
  treasure.set_grow_up(growth);
  treasure.set_fighting(50 + 10 * level + 30 * growth);
  for (int i = 0; i < colour.whole(FABAO_COLOR_SKILL_COUNT); ++i) {
    add(*treasure.mutable_skill_list(), row.whole(MKB_JNId1 + i),
        colour.whole(FABAO_COLOR_SKILL_LEVEL));
  }
  const std::vector<int> keys = numbersIn(row.text(MKB_attr_key_list)),
                         values = numbersIn(row.text(MKB_attr_value_list)),
                         gains = numbersIn(row.text(MKB_attr_level_list));
  const size_t lines = std::min<size_t>(keys.size(), colour.whole(FABAO_COLOR_ATTR_COUNT));
  for (size_t i = 0; i < lines; ++i) {
    // With a value of 100 and a gain of 8, level 5 has 132 and the next level 140.
    const int value = values.at(i) + gains.at(i) * (level - 1);
    add(*treasure.mutable_attr_list(), keys[i], value);
    add(*treasure.mutable_next_attr_list(), keys[i], value + gains.at(i));
    // At the treasure's level, the skill gives the team just that value.
    add(*treasure.mutable_attr_skill_list(), row.whole(MKB_attr_JNId1 + static_cast<int>(i)),
        level);
  }
  return treasure;
}

// Call it after growCard(), which clears the attribute list and would drop these reductions, and
// once only, since each call appends them again.
MsgCommTeam holdingGround(MsgCommTeam team) {
  // Of 10,000. An element counts by its share of both levels, and whoever holds his ground has 1.
  constexpr double kForWaiting = 540, kForElement = 1500;
  for (MsgCardUnit& card : *team.mutable_card_list()) {
    // Element level 1 has a share of 1/2 and gets 540; level 3 has 3/4 and gets 540 + 1500 * 0.25
    // = 915.
    const double trained = std::max(1, card.element_level());
    const double share = trained / (trained + 1);
    for (const int reduction : {ENM_ATTR_PHY_HURT_SUB, ENM_ATTR_MAG_HURT_SUB}) {
      add(*card.mutable_attr_list(), reduction, kForWaiting + kForElement * (share - 0.5));
    }
  }
  return team;
}

// Each side fills its own list, so duplicates are dropped within a side but not across both.
MsgCommSummon summonsOf(GameTables& tables, std::span<const MsgCommTeam> mine,
                        std::span<const MsgCommTeam> enemies) {
  MsgCommSummon summons;
  addSummons(tables, mine, *summons.mutable_mine_card_list());
  addSummons(tables, enemies, *summons.mutable_enemy_card_list());
  return summons;
}

MsgCommSummon summonsOf(GameTables& tables, const MsgCommTeam& mine, const MsgCommTeam& enemy) {
  return summonsOf(tables, std::span(&mine, 1), std::span(&enemy, 1));
}

}  // namespace plorx
