#include "modes/Traveller.h"

#include <algorithm>
#include <array>

#include "battle/BattleSetup.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "cardmaker/Growth.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Equipment.h"
#include "devserver/families/Role.h"
#include "devserver/families/Teams.h"
#include "devserver/Family.h"
#include "msgregister.pb.h"
#include "player/CardGrowth.h"
#include "player/ItemTypes.h"

namespace plorx::modes {

using namespace devserver;

namespace {

constexpr int kStart = 1'799'978'400;  // a Friday, 10:00
constexpr int kElements = 5;
constexpr int kFirstRank = 10, kLevelsOfARank = 5, kLevelsOfASkill = 4, kSkillsBehind = 3;
constexpr int kPiecesPercent = 70;
// His cards lag behind him until he has the means for all five.
constexpr int kCaughtUp = 45;
// Whom `campaign` has after two chapters, and keeps to the end.
constexpr std::array kFirstHeroes = {9001, 9002, 9012, 9013};

}  // namespace

Traveller::Traveller(bouts::Field& field, const std::string& installed, int level, int seed)
    : m_field(field),
      m_now(kStart),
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
  std::vector<int> cards(kFirstHeroes.begin(), kFirstHeroes.end());
  for (const int hero : cards) visit.give(hero, 1);
  cards.push_back(mainCard(visit).id());
  for (const int id : cards) {
    MsgCardUnit& card = *ownedCard(visit, id);
    // What the road's `campaign` comes to by then; its accounts tell.
    card.set_level(m_level < kCaughtUp ? m_level * 5 / 6 : m_level);
    card.set_stage(std::max(1, (m_level - kFirstRank) / kLevelsOfARank));
    const auto needs = rankNeeds(tables, id, card.stage() - 1);
    card.set_element_level(needs ? needs->elementLevel : 1);
    for (int slot = 0; slot < std::min(kRaisableSkills, card.skill_list_size()); ++slot) {
      const int reach = m_level / kLevelsOfASkill - kSkillsBehind * slot;
      card.mutable_skill_list(slot)->set_level(std::max(1, reach));
    }
    for (int slot = ITEM_TYPE_WEAPON; slot <= ITEM_TYPE_NECKLACE; ++slot) {
      const int plain = defaultPiece(tables, id, slot), level = m_level * kPiecesPercent / 100;
      if (plain > 0) wear(visit, card, addPiece(visit, pieceOfLevel(tables, plain, level)));
    }
    remakeCard(visit, card);
  }
}

bool Traveller::fight(BattleSetup setup, const std::function<void(FightLogicManager&)>& told) {
  if (setup.cards.empty()) setup.setTeam(m_cards);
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
