#include "modes/Traveller.h"

#include <algorithm>
#include <array>

#include "battle/BattleSetup.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "cardmaker/Growth.h"
#include "devserver/Calendar.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Equipment.h"
#include "devserver/families/Role.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgregister.pb.h"
#include "player/CardGrowth.h"
#include "player/ItemTypes.h"
#include "records/HeroData.h"
#include "tables/columns/Items.h"
#include "tables/GameTables.h"

namespace plorx::modes {

using namespace devserver;

namespace {

constexpr int kStart = 1'799'978'400;  // a Friday, 10:00
constexpr int kElements = 5;
// What the road's `campaign` comes to by levels 0, 10, 20 and so on: the levels and ranks of his
// cards, and how many percent of their pieces are of the last grade that they can wear. The others
// are of the one before. The protagonist's ranks go their own way: the souls for them come late,
// and then many at once.
struct Standing {
  int cards, rank, protagonistsRank, newPieces;
};
constexpr Standing kStandings[] = {{0, 1, 1, 100},    {10, 1, 2, 100},   {19, 2, 4, 100},
                                   {26, 4, 4, 100},   {36, 7, 4, 100},   {48, 9, 11, 100},
                                   {60, 11, 11, 100}, {70, 13, 11, 100}, {79, 15, 11, 65},
                                   {85, 17, 11, 30},  {93, 19, 11, 60}};
constexpr int kLevelsOfASkill = 4;
constexpr std::array kSkillsBehind = {0, 1, 7, 11};
// He has found one treasure by then, and never raises it.
constexpr int kTreasure = 40031, kTreasureLevel = 15;
// Whom `campaign` has after two chapters, and keeps to the end; the last one comes at this level.
constexpr std::array kFirstHeroes = {9001, 9012, 9013, 9002};
constexpr int kFullTeam = 10;

Standing standingAt(int level) {
  const int ten = std::min(level / 10, static_cast<int>(std::size(kStandings)) - 2);
  const auto between = [&](int Standing::* figure) {
    const int from = kStandings[ten].*figure, to = kStandings[ten + 1].*figure;
    return from + (to - from) * (level - 10 * ten) / 10;
  };
  return {between(&Standing::cards), between(&Standing::rank), between(&Standing::protagonistsRank),
          between(&Standing::newPieces)};
}

}  // namespace

Traveller::Traveller(bouts::Field& field, const std::string& installed, int level, int seed)
    : m_field(field),
      m_now(kStart + 7 * kDay * seed),  // for each one other days, and so other opponents
      m_level(level),
      m_seed(seed),
      m_world({.installed = installed,
               .answers = installed + "/tools/devserver/answers",
               .clock = [this] { return m_now; },
               .skipsTutorial = [] { return true; }}),
      m_player(m_world.player("1", kNewZone)) {
  MsgReqRegister role;
  role.set_nick_name("行者");
  role.set_element(1 + seed % kElements);
  role.set_is_male(seed % 2);
  with([&](Visit& visit) {
    MsgAnsRegister answer;
    (*m_world.rules().answerer(msgType_Register, 0))(visit, role, answer);
  });
  with([&](Visit& visit) { grow(visit); });
  with([&](Visit& visit) {
    m_team = bestTeam(visit);
    m_cards = fullTeam(visit, m_team);
    tally.power = powerOf(m_cards);
  });
}

void Traveller::with(const std::function<void(Visit&)>& action) {
  m_world.act(kNewZone, m_player, action, [](auto&&...) {});
}

void Traveller::grow(Visit& visit) {
  GameTables& tables = visit.tables();
  setTeamLevel(visit, m_level);
  visit.raise(LevelGained{1, m_level});
  std::vector<int> cards(kFirstHeroes.begin(), kFirstHeroes.end() - (m_level < kFullTeam));
  for (const int hero : cards) visit.give(hero, 1);
  cards.push_back(mainCard(visit).id());
  if (m_level >= kTreasureLevel) visit.give(kTreasure, 1);
  const Standing standing = standingAt(m_level);
  int pieces = 0;
  for (const int id : cards) {
    MsgCardUnit& card = *ownedCard(visit, id);
    card.set_level(standing.cards);
    card.set_stage(id == mainCard(visit).id() ? standing.protagonistsRank : standing.rank);
    const auto needs = rankNeeds(tables, id, card.stage() - 1);
    card.set_element_level(needs ? needs->elementLevel : 1);
    for (int slot = 0; slot < std::min(kRaisableSkills, card.skill_list_size()); ++slot) {
      const int reach = m_level / kLevelsOfASkill - kSkillsBehind[slot];
      card.mutable_skill_list(slot)->set_level(std::max(1, reach));
    }
    for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
      const int plain = defaultPiece(tables, id, slot);
      if (plain <= 0) continue;
      int piece = pieceOfLevel(tables, plain, card.level());
      constexpr int kSpread = 37;  // the older ones are anywhere on any card
      if (kSpread * pieces++ % 100 >= standing.newPieces) {
        const Row item = tables.getDaoJuCSVFile().getRowDataByKey(piece);
        piece = pieceOfLevel(tables, plain, item.whole(DAOJU_XuQiuDengJi) - 1);
      }
      wear(visit, card, addPiece(visit, piece));
    }
    remakeCard(visit, card);
  }
}

bool Traveller::fight(BattleSetup setup, const std::function<void(FightLogicManager&)>& told) {
  std::vector<Ref<HeroData>> chosen = std::move(setup.cards);
  setup.setTeam(m_cards);
  if (!chosen.empty()) setup.cards = std::move(chosen);
  setup.autoFight = true;
  setup.seed = 1000 * m_seed + m_fights++;
  const bouts::Outcome outcome =
      bouts::fight(m_field, setup, {.restless = false, .atResult = told});
  if (!outcome.fault.empty()) throw ScriptError(outcome.fault);
  return outcome.won;
}

bool Traveller::wins(BattleSetup setup, const std::function<void(FightLogicManager&)>& told) {
  const bool won = fight(std::move(setup), told);
  ++tally.tries;
  tally.won += won;
  return won;
}

}  // namespace plorx::modes
