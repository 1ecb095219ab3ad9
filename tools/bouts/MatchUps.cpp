/*
 * Makes up battles: random ones for a fight type, rows of the stage table, and duels between two
 * given teams. For a random battle the type picks how the enemies come about, then the own team,
 * summons, rune and settings are added. Its choices come from one Random seeded with type and
 * seed, so a draw that is added, dropped or moved shifts the later choices for the same seed.
 */
#include "bouts/MatchUps.h"

#include <algorithm>
#include <vector>

#include "cardmaker/CardMaker.h"
#include "cardmaker/Growth.h"
#include "msginstance.pb.h"
#include "names/originalRes_background.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/Random.h"
#include "tables/StageMaps.h"

namespace plorx::bouts {
namespace {

constexpr int kTeamSize = 5;
constexpr int kCityWall = 10170, kGuildWall = 10171, kWallBreaker = 10190, kFirstMonster = 70000;

int idIn(const QKCSVFile& table, Random& dice) {
  return table.getRowData(dice.between(0, table.getRows() - 1))->whole(0);
}

// The cards already in the list count towards size. A hero drawn twice is thrown again, so the
// loop ends only if there are enough different heroes to reach size.
void addHeroes(Random& dice, size_t size, std::vector<int>& cards) {
  const std::vector<int> heroes = allHeroes(GameData::getInstance());
  while (cards.size() < size) {
    const int hero =
        heroes[static_cast<size_t>(dice.between(0, static_cast<int>(heroes.size()) - 1))];
    if (std::ranges::count(cards, hero) == 0) cards.push_back(hero);
  }
}

int healthOf(const MsgCardUnit& card) { return HeroData::createWithCard(card)->getObjectAttr(1); }

class MatchMaker {
 public:
  MatchMaker(FightType type, int seed) : m_type(type), m_seed(seed) {
    // Seed 3 with type 5 gives 305, so types under 100 never share a number with another seed; the
    // wider integer keeps large seeds from overflowing.
    m_dice.seed(int64_t{seed} * 100 + type);
    m_level = m_dice.between(1, KP_MAX_LEVEL);
  }

  BattleSetup make() {
    // Comes before the own team, because stage() replaces m_level and the players are then made
    // for the new one.
    BattleSetup setup = enemies();
    const MsgCommTeam own = players(m_level);
    if (m_type != fight_type_guideStart) setup.setTeam(own);
    // In the guided opening the own side is the teams of its rounds; own has been drawn but stays
    // out of the battle. as_const gives both branches the same span type.
    const std::span mine = m_type == fight_type_guideStart
                               ? std::span(std::as_const(setup.guideTeams))
                               : std::span(&own, 1);
    setup.level.setSummonInfo(summonsOf(m_tables, mine, setup.level.monster_list_));
    if (m_type == fight_type_huodong3) {
      const MsgCardUnit& first = own.card_list(0);
      // The first card starts with 1 up to its full health, so it never begins dead.
      setup.carried[first.id()] = {m_dice.between(1, healthOf(first)), m_dice.between(0, 1000)};
    }
    if (!oneIn(4)) setup.rune = {idIn(m_tables.getOfudaSkillCSVFile()), m_dice.between(1, 3)};
    setup.autoFight = !oneIn(3);
    setup.speed = below(BattleSetup::kSpeeds);
    setup.player = {"左", 1};
    setup.opponent = {"右", 2};
    setup.seed = m_seed;
    return setup;
  }

 private:
  BattleSetup enemies() {
    switch (m_type) {
      case fight_type_normal:
        return stage(plot_normal);
      case fight_type_elite:
        return stage(plot_elite);
      case fight_type_xianMengFuBen:
        return wounded(stage(plot_fairyau));
      case fight_type_piXiu:
        return stage(plot_money);
      case fight_type_box:
        return stage(plot_box);
      case fight_type_jingji:
      case fight_type_jingji_huifang:
      case fight_type_fabao:
      case fight_type_cave:
        return BattleSetup::against(m_type, players(near()), res::cj_004);
      case fight_type_huodong3:
        return wounded(BattleSetup::against(m_type, players(near()), res::pmxs_beijing));
      case fight_type_huodong1:
        return defence();
      case fight_type_xianMengLingDi:
        return wounded(waves(1));
      case fight_type_ldxm_wall:
        return siege();
      case fight_type_ldxm_shenshou:
        return wounded(waves(2));
      case fight_type_guideStart:
        return opening();
      default:
        return waves(m_dice.between(1, 3));
    }
  }

  BattleSetup stage(StageKind kind) {
    const auto& stages = *GameData::getInstance().getLevelConfigMap(kind);
    const Row row = std::next(stages.begin(), below(stages.size()))->second;
    m_level = row.whole(CHAPTER_ZhanChangDengJi);
    // The stage's own level becomes the middle of a new range: 20 in the table lets the team have
    // 13 to 27.
    m_level = near();
    // The own team is still empty here; make() sets it and works out the summons anew.
    BattleSetup setup = stageBattle(row, {}, m_seed);
    setup.level.levelType = m_type;
    setup.inForcedGuides = oneIn(2);
    return setup;
  }

  BattleSetup waves(int count) {
    std::vector<MsgCommTeam> teams;
    for (int wave = 0; wave < count; ++wave) teams.push_back(monsters());
    return BattleSetup::ofWaves(m_type, teams, res::cj_001);
  }

  BattleSetup defence() {
    // The first card of the second wave is replaced further down. There is one in each wave, since
    // monsters() draws a size of 1 or more.
    BattleSetup setup = waves(LevelData::kMostWaves);
    setup.level.levelMap = res::swxq_beijing;
    setup.wall = HeroData::createWithCard(makeCard(m_tables, kCityWall, m_level));
    *setup.level.monster_list_[1].mutable_card_list(0) = makeCard(m_tables, kWallBreaker, near());
    return setup;
  }

  BattleSetup siege() {
    BattleSetup setup = waves(1);
    const MsgCardUnit wall = makeCard(m_tables, kGuildWall, m_level);
    setup.wall = HeroData::createWithCard(wall);
    setup.level.enemyStarts[0] = {{1, m_dice.between(1, healthOf(wall))}};
    return setup;
  }

  BattleSetup opening() {
    const std::vector<MsgCommTeam> teams = openingEnemies(m_tables);
    BattleSetup setup = BattleSetup::ofWaves(m_type, teams, res::cj_001);
    setup.level.timeLimits.clear();  // the script has them
    for (int round = 0; round < kOpeningRounds; ++round) {
      setup.guideTeams.push_back(openingHeroes(m_tables, round));
    }
    return setup;
  }

  // As an earlier attacker has left the last wave.
  BattleSetup wounded(BattleSetup setup) {
    const size_t last = setup.level.monster_list_.size() - 1;
    int index = 0;
    for (const MsgCardUnit& card : setup.level.monster_list_[last].card_list()) {
      const int health = healthOf(card);
      // About half of the cards keep full health. For 100, below gives 0 to 99, and the added 1
      // keeps a card from starting dead.
      setup.level.enemyStarts[last].push_back({++index, oneIn(2) ? health : 1 + below(health)});
    }
    return setup;
  }

  MsgCommTeam players(int level) {
    std::vector<int> cards = {m_dice.between(1, kLastProtagonist)};
    // Four teams in five are full; the others have 1 to 5 cards, and with 1 the protagonist stands
    // alone.
    addHeroes(m_dice, oneIn(5) ? m_dice.between(1, kTeamSize) : kTeamSize, cards);
    MsgCommTeam team = makeTeam(m_tables, cards, level);
    for (MsgCardUnit& card : *team.mutable_card_list()) {
      card.set_element_level(m_dice.between(1, 10));
    }
    for (int treasures = m_dice.between(0, 3); treasures > 0; --treasures) arm(team, level);
    return team;
  }

  MsgCommTeam monsters() {
    const QKCSVFile& units = m_tables.getKapaiJiChuCSVFile();
    std::vector<int> cards;
    // The size is drawn once, before the loop. Unlike heroes a monster may come twice; ids under
    // kFirstMonster are thrown again.
    for (const size_t size = m_dice.between(1, kTeamSize); cards.size() < size;) {
      if (const int unit = idIn(units); unit >= kFirstMonster) cards.push_back(unit);
    }
    const int level = near();
    MsgCommTeam team = makeTeam(m_tables, cards, level);
    if (oneIn(4)) arm(team, level);
    return team;
  }

  void arm(MsgCommTeam& team, int level) {
    const int id = idIn(m_tables.getFaBaoBiaoCSVFile());
    // Its third skill comes with the last step of its growth.
    const int growth = oneIn(2) ? 50 : m_dice.between(0, 49);
    *team.add_trump_list() = makeTreasure(m_tables, id, level, growth);
    // Repeated calls add treasures, but only the first one is marked to fight.
    team.mutable_trump_list(0)->set_is_fight(1);
  }

  // Level 1 at 65 percent is 0 in whole numbers, so the clamp is what keeps it at 1.
  int near() { return std::clamp(m_level * m_dice.between(65, 135) / 100, 1, KP_MAX_LEVEL); }
  int below(size_t count) { return m_dice.between(0, static_cast<int>(count) - 1); }
  bool oneIn(size_t count) { return below(count) == 0; }
  int idIn(const QKCSVFile& table) { return bouts::idIn(table, m_dice); }

  FightType m_type;
  int m_seed, m_level;
  Random m_dice;
  GameTables& m_tables = GameData::getInstance();
};

}  // namespace

BattleSetup randomBattle(FightType type, int seed) { return MatchMaker(type, seed).make(); }

BattleSetup stageBattle(const Row& stage, const MsgCommTeam& own, int seed) {
  GameTables& tables = GameData::getInstance();
  MsgSectionUnit section;
  describeStage(tables, stage, section);
  BattleSetup setup{LevelData(stage)};
  setup.level.setSectionUnit(section);
  setup.level.setSummonInfo(summonsOf(tables, std::span(&own, 1), setup.level.monster_list_));
  setup.setTeam(own);
  setup.autoFight = true;
  setup.seed = seed;
  return setup;
}

MsgCommTeam equalTeam(Random& dice, int level) {
  GameTables& tables = GameData::getInstance();
  // The caller's dice move on with each call, so a second team for the same level is drawn afresh.
  std::vector<int> cards = {dice.between(1, kLastProtagonist)};
  addHeroes(dice, kTeamSize, cards);
  MsgCommTeam team;
  for (const int card : cards) *team.add_card_list() = makeGrownCard(tables, card, level);
  *team.add_trump_list() =
      makeGrownTreasure(tables, idIn(tables.getFaBaoBiaoCSVFile(), dice), level);
  return team;
}

BattleSetup duel(const MsgCommTeam& own, const MsgCommTeam& other, int seed) {
  // The other team enters through holdingGround, while the summons are worked out from both teams
  // as given.
  BattleSetup setup = BattleSetup::against(fight_type_jingji, holdingGround(other), res::cj_004);
  setup.level.setSummonInfo(summonsOf(GameData::getInstance(), own, other));
  setup.setTeam(own);
  setup.player = {"左", 1};
  setup.opponent = {"右", 2};
  setup.seed = seed;
  return setup;
}

}  // namespace plorx::bouts
