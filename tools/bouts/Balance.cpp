/*
 * Fights campaign stages to see whether their difficulty fits. A team grown to some level fights a
 * stage once for each seed, and the tallies of these tries either feed checks and a table of
 * chapters, or steer a search for the lowest level that wins. Both entry points walk the normal
 * stages before the elite ones. The battles share the one field that the caller passes, so each is
 * left before the next starts.
 */
#include "bouts/Balance.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <ostream>
#include <ranges>
#include <set>

#include "battle/driver/BattleFlow.h"
#include "battle/driver/FightLogicManager.h"
#include "battle/fighters/FightHero.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "cardmaker/Growth.h"
#include "msgcomm.pb.h"
#include "tables/columns/Stages.h"
#include "tables/GameData.h"
#include "tables/StageMaps.h"

namespace plorx::bouts {
namespace {

constexpr int kSeeds = 5, kEnough = 4;
constexpr int kFirstStage = 101, kFirstHardChapter = 4;
constexpr double kShortestWave = 12, kLongestWave = 50;

// The tutorial hands out the first three heroes. Each seed has a protagonist of another element.
MsgCommTeam teamAt(const Row& stage, int level, int seed) {
  // At level 6 this adds 9013, 9012 and 9001 to the protagonist; 9006 joins from level 8. On the
  // very first normal stage the protagonist fights alone at any level.
  constexpr std::pair<int, int> kHeroFromLevel[] = {{9013, 1}, {9012, 1}, {9001, 5}, {9006, 8}};
  const bool first =
      stage.whole(CHAPTER_LevelId) == kFirstStage && stage.whole(CHAPTER_Elite_Flag) == 0;
  std::vector<int> cards = {1 + seed % 5};
  for (const auto& [hero, from] : kHeroFromLevel) {
    if (!first && level >= from) cards.push_back(hero);
  }
  MsgCommTeam team;
  for (const int card : cards) {
    *team.add_card_list() =
        makeGrownCard(GameData::getInstance(), card, std::min(level, KP_MAX_LEVEL));
  }
  return team;
}

int powerAt(const Row& stage, int level) {
  int power = 0;
  const MsgCommTeam team = teamAt(stage, level, 0);
  for (const MsgCardUnit& card : team.card_list()) power += card.fighting();
  return power;
}

// The lowest level at which the team has the power that the stage asks for, at most the last one.
int askedLevel(const Row& stage) {
  const auto levels = std::views::iota(1, KP_MAX_LEVEL);
  constexpr int kRounded = 5;  // the tables hold tens
  // A stage that asks for 1000 is content with 995, because a power of 995 may stand in the table
  // as 1000.
  const int asked = stage.whole(CHAPTER_RecommondFightValue) - kRounded;
  // The range ends before KP_MAX_LEVEL, so when no level in it is strong enough the search yields
  // its end, which reads as KP_MAX_LEVEL. Halving works only while power does not fall as the
  // level rises.
  return *std::ranges::lower_bound(levels, asked, {},
                                   [&](int level) { return powerAt(stage, level); });
}

// Of one stage at one level, over all seeds.
struct Tries {
  int wins = 0, waves = 0, cards = 0, releases = 0;
  double seconds = 0;

  double wave() const { return seconds / std::max(1, waves); }
};

void tryOnce(Field& field, const Row& stage, int level, int seed, Tries& tries) {
  const MsgCommTeam team = teamAt(stage, level, seed);
  BattleSetup setup = stageBattle(stage, team, seed);
  setup.inForcedGuides = team.card_list_size() == 1;
  FightLogicManager& battle = startBattle(setup);
  std::map<int, double> waves;
  std::set<int> released;
  while (!battle.result && field.errors.empty()) {
    field.frame();
    if (battle.getGameState() != ZhanDouState) continue;
    // Each frame overwrites the round's time, so what stays is the last one seen while fighting;
    // these are summed below.
    waves[battle.currentRound] = battle.flow().getGameTime() / 1000;
    for (const FightHero* own : battle.getTeamManager().readyForFightArray) {
      // The state is seen only while it lasts, so each fighting frame is looked at; the set counts
      // a card once however often it releases.
      if (own->isKaPaiState(KaPaiZhuDongJiNengGongJi)) released.insert(own->getObjectId());
    }
  }
  if (!field.errors.empty()) throw ScriptError(field.errors.front());
  tries.wins += battle.result->won;
  for (const auto& [round, seconds] : waves) tries.seconds += seconds;
  tries.waves += static_cast<int>(waves.size());
  for (const MsgCardUnit& card : team.card_list()) {
    ++tries.cards;
    tries.releases += released.contains(card.id());
  }
  leaveBattle(field);
}

Tries tryStage(Field& field, const Row& stage, int level) {
  Tries tries;
  for (int seed = 0; seed < kSeeds; ++seed) tryOnce(field, stage, level, seed, tries);
  return tries;
}

bool isWonAt(Field& field, const Row& stage, int level) {
  Tries tries;
  for (int seed = 0; seed < kSeeds; ++seed) {
    tryOnce(field, stage, level, seed, tries);
    if (tries.wins >= kEnough) return true;
    // A second loss settles it: after losses with seeds 0 and 1, 2 - 0 exceeds the 1 that is
    // allowed, and three battles are saved.
    if (seed + 1 - tries.wins > kSeeds - kEnough) return false;
  }
  return false;
}

// The lowest level at which the stage is won, sought in growing steps around a guess.
int wantedLevel(Field& field, const Row& stage, int guess) {
  // The answer lies above lost and at most at won. Both begin one outside the real levels, so
  // KP_MAX_LEVEL + 1 comes back when no level wins.
  int lost = 0, won = KP_MAX_LEVEL + 1;
  for (int step = 1; won - lost > 1; step *= 2) {
    const bool wins = isWonAt(field, stage, guess);
    (wins ? won : lost) = guess;
    const int next = wins ? guess - step : guess + step;
    // From 10, losses lead to 11, 13 and 17; a win at 17 would step back to 9, below the known
    // loss at 13, so the search halves the gap and tries 15.
    guess = next > lost && next < won ? next : (lost + won) / 2;
  }
  return won;
}

struct Chapter {
  int stages = 0, wins = 0, weakWins = 0, cards = 0, releases = 0;
  double shortest = 1e9, longest = 0;
};

class Campaign {
 public:
  Campaign(Field& field, std::ostream& out) : m_field(field), m_out(out) {}

  void play(const Row& stage) {
    const bool elite = stage.whole(CHAPTER_Elite_Flag) == 1;
    const int level = askedLevel(stage), number = stage.whole(CHAPTER_ChapterId);
    m_name = fmt::format("{} {}", elite ? "elite" : "stage", stage.whole(CHAPTER_LevelId));
    const Tries tries = tryStage(m_field, stage, level);
    Chapter& chapter = m_chapters[{elite, number}];
    ++chapter.stages;
    chapter.wins += tries.wins;
    chapter.cards += tries.cards;
    chapter.releases += tries.releases;
    chapter.shortest = std::min(chapter.shortest, tries.wave());
    chapter.longest = std::max(chapter.longest, tries.wave());

    need(tries.wins >= kEnough,
         fmt::format("is won {} times with the power that it asks for", tries.wins));
    // Elite stages only have to be winnable; length, skills and half the level are not checked.
    if (elite) return;
    need(tries.wave() >= kShortestWave && tries.wave() <= kLongestWave,
         fmt::format("has waves of {:.0f} s", tries.wave()));
    // One card in five tries may fall before its bar is full.
    need(tries.releases >= tries.cards - 1,
         fmt::format("sees {} active skills of {}", tries.releases, tries.cards));
    if (number < kFirstHardChapter) return;
    const int weakWins = tryStage(m_field, stage, level / 2).wins;
    chapter.weakWins += weakWins;
    // At half the level at most one win in five is allowed.
    need(kSeeds - weakWins >= kEnough, fmt::format("is won {} times at half its level", weakWins));
  }

  bool report() const {
    m_out << "chapter   won  at half the level  seconds a wave  active skills\n";
    for (const auto& [key, chapter] : m_chapters) {
      m_out << fmt::format("{} {:2} {:3}/{:<3} {:8} {:16.0f} to {:2.0f} {:9}/{}\n",
                           key.first ? "elite" : "story", key.second, chapter.wins,
                           chapter.stages * kSeeds, chapter.weakWins, chapter.shortest,
                           chapter.longest, chapter.releases, chapter.cards);
    }
    m_out << m_complaints << " complaints\n";
    return m_complaints == 0;
  }

 private:
  void need(bool holds, const std::string& complaint) {
    if (holds) return;
    ++m_complaints;
    m_out << m_name << " " << complaint << std::endl;
  }

  Field& m_field;
  std::ostream& m_out;
  std::string m_name;
  // False sorts before true, so the report lists story chapters first.
  std::map<std::pair<bool, int>, Chapter> m_chapters;
  int m_complaints = 0;
};

}  // namespace

bool playCampaign(Field& field, int every, std::ostream& out) {
  Campaign campaign(field, out);
  for (const StageKind kind : {plot_normal, plot_elite}) {
    int number = 0;
    for (const auto& [id, stage] : *GameData::getInstance().getLevelConfigMap(kind)) {
      // The count starts anew for each kind, so its first stage is always taken; every must not be
      // 0.
      if (number++ % every == 0) campaign.play(stage);
    }
  }
  return campaign.report();
}

void tellLevels(Field& field, int chapter, std::ostream& out) {
  for (const StageKind kind : {plot_normal, plot_elite}) {
    int level = 0;
    for (const auto& [id, stage] : *GameData::getInstance().getLevelConfigMap(kind)) {
      if (chapter > 0 && stage.whole(CHAPTER_ChapterId) != chapter) continue;
      // Only the first stage needs a guess from the table, such as 15 for a 20 there; later ones
      // start from the level found before.
      if (level == 0) level = std::max(1, stage.whole(CHAPTER_ZhanChangDengJi) * 3 / 4);
      // Brings the KP_MAX_LEVEL + 1 of a stage that no level wins back to a level that exists.
      level = std::min(wantedLevel(field, stage, level), KP_MAX_LEVEL);
      out << fmt::format("{} {} {} {}", kind == plot_elite ? "elite" : "story",
                         stage.whole(CHAPTER_LevelId), level, powerAt(stage, level))
          << std::endl;
    }
  }
}

}  // namespace plorx::bouts
