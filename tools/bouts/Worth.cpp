/*
 * Estimates how much each card and treasure adds to the chance of winning, by fitting a logistic
 * model to many fights between random teams. tellWorth lets child processes fight, one seed per
 * fight, and gets back only who won. It then rebuilds the teams from the same seeds, feeds them to
 * Estimate and prints the solved values as percentages. This works only as long as teamsOf gives
 * the same teams for the same level and seed.
 */
#include "bouts/Worth.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <ostream>
#include <string>
#include <utility>
#include <vector>

#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "bouts/Split.h"
#include "msgcomm.pb.h"
#include "tables/columns/Items.h"
#include "tables/columns/Treasures.h"
#include "tables/columns/Units.h"
#include "tables/GameData.h"
#include "tables/Random.h"

namespace plorx::bouts {
namespace {

// By the id of a card or treasure: 1 on the own side, -1 on the other one. 0 is the attack itself.
using Sides = std::map<int, int>;
constexpr int kAttack = 0;

enum Kind { attack, protagonist, hero, treasure };
// The attack must be tested first, since its id 0 would otherwise pass as a protagonist.
Kind kindOf(int id) {
  constexpr int kFirstTreasure = 40001;
  if (id == kAttack) return attack;
  if (id >= kFirstTreasure) return treasure;
  return id <= kLastProtagonist ? protagonist : hero;
}

struct Worth {
  double odds = 0, error = 0;  // logarithms

  // Odds of 0 give 50 and odds of 1.1 give about 75: the chance in percent when all else is even.
  double share() const { return 100 / (1 + std::exp(-odds)); }
  // The error is scaled by the slope of the curve at this share. An error of 0.1 becomes 2.5
  // points at 50, and less towards either end.
  double shareError() const { return error * share() * (100 - share()) / 100; }
};

// What each has added to his side's chance: the guess that makes the outcomes likeliest.
class Estimate {
 public:
  void add(const Sides& sides, bool won) {
    Fight& fight = m_fights.emplace_back(Fight{{}, won});
    for (const auto& [id, side] : sides) {
      // Whoever stands on both sides adds up to 0 and says nothing about the outcome.
      if (side == 0) continue;
      // A new id gets the next free index, and a known one keeps its own. These places are the
      // rows and columns in improve.
      fight.sides.emplace_back(m_places.try_emplace(id, m_places.size()).first->second, side);
    }
  }

  std::map<int, Worth> solve() const {
    constexpr int kRounds = 8;
    std::vector<Worth> found(m_places.size());
    // Each round starts from the odds of the one before, beginning with 0 for everybody.
    for (int round = 0; round < kRounds; ++round) improve(found);
    std::map<int, Worth> worths;
    for (const auto& [id, place] : m_places) worths[id] = found[place];
    return worths;
  }

 private:
  using Matrix = std::vector<std::vector<double>>;
  struct Fight {
    std::vector<std::pair<size_t, int>> sides;
    bool won;
  };

  // One step of Newton's method: slope says which way each value should move, and bend how sharply
  // the likelihood curves there.
  void improve(std::vector<Worth>& found) const {
    // Only differences show in a fight, so those of a kind are worth 0 together. The rest of this
    // is for who has not been seen to win, or to lose.
    constexpr double kTie = 100, kBelief = 0.01;
    std::vector<double> slope(found.size());
    Matrix bend(found.size(), std::vector<double>(found.size()));
    for (const auto& [id, place] : m_places) {
      // This small pull towards 0 keeps the odds finite for somebody who has won every fight, and
      // it keeps bend invertible.
      bend[place][place] = kBelief;
      for (const auto& [other, otherPlace] : m_places) {
        if (id != kAttack && kindOf(id) == kindOf(other)) bend[place][otherPlace] += kTie;
      }
      // Here bend holds only the ties and the pull, so this is their share of the slope. It must
      // be taken before the fights are added to bend.
      for (size_t i = 0; i < found.size(); ++i) slope[place] -= bend[place][i] * found[i].odds;
    }
    for (const Fight& fight : m_fights) {
      double odds = 0;
      for (const auto& [place, side] : fight.sides) odds += side * found[place].odds;
      const double chance = 1 / (1 + std::exp(-odds));
      for (const auto& [place, side] : fight.sides) {
        // A win that was expected at 0.75 moves its side up by 0.25, while a loss there moves it
        // down by 0.75.
        slope[place] += side * (fight.won - chance);
        for (const auto& [other, otherSide] : fight.sides) {
          bend[place][other] += side * otherSide * chance * (1 - chance);
        }
      }
    }
    invert(bend);
    for (size_t i = 0; i < found.size(); ++i) {
      for (size_t j = 0; j < found.size(); ++j) found[i].odds += bend[i][j] * slope[j];
      // The diagonal of the inverse holds the variances, so its root is the standard error.
      found[i].error = std::sqrt(bend[i][i]);
    }
  }

  // Gauss-Jordan elimination in place, without swapping rows. It needs pivots other than 0, which
  // holds because kBelief makes the matrix positive definite.
  static void invert(Matrix& matrix) {
    for (size_t pivot = 0; pivot < matrix.size(); ++pivot) {
      const double by = 1 / std::exchange(matrix[pivot][pivot], 1);
      for (double& cell : matrix[pivot]) cell *= by;
      for (size_t row = 0; row < matrix.size(); ++row) {
        if (row == pivot) continue;
        const double times = std::exchange(matrix[row][pivot], 0);
        for (size_t i = 0; i < matrix.size(); ++i) matrix[row][i] -= times * matrix[pivot][i];
      }
    }
  }

  std::map<int, size_t> m_places;
  std::vector<Fight> m_fights;
};

std::pair<MsgCommTeam, MsgCommTeam> teamsOf(int level, int seed) {
  Random dice;
  dice.seed(int64_t{seed});
  // Both teams are drawn from the same dice, so the order of the two draws is part of what a seed
  // means.
  MsgCommTeam own = equalTeam(dice, level);
  return {std::move(own), equalTeam(dice, level)};
}

void join(const MsgCommTeam& team, int side, Sides& sides) {
  // The same id on both sides ends at 1 - 1 = 0, which Estimate::add skips.
  for (const MsgCardUnit& card : team.card_list()) sides[card.id()] += side;
  for (const MsgTrumpUnit& treasure : team.trump_list()) sides[treasure.id()] += side;
}

struct Line {
  std::string name, group;
  Worth worth;
};

void print(std::string_view title, std::vector<Line> lines, std::ostream& out) {
  // The highest odds come first, and equal ones keep the order in which they were passed.
  std::ranges::stable_sort(lines, std::greater(), [](const Line& line) { return line.worth.odds; });
  out << "\n" << title << "\n";
  std::map<std::string, std::vector<double>> groups;
  for (const Line& line : lines) {
    out << fmt::format("{:5.1f} +-{:.1f} {} {}\n", line.worth.share(), line.worth.shareError(),
                       line.group, line.name);
    groups[line.group].push_back(line.worth.share());
  }
  // A single group, such as the treasures with their empty one, gets no averages.
  if (groups.size() < 2) return;
  for (const auto& [group, shares] : groups) {
    out << fmt::format("{:5.1f} {} on average\n",
                       std::accumulate(shares.begin(), shares.end(), 0.) / shares.size(), group);
  }
}

}  // namespace

void tellWorth(Field& field, int level, int fights, int processes, std::ostream& out) {
  const std::vector<char> won = collect<char>(processes, fights, [&](int seed) -> char {
    const auto [own, other] = teamsOf(level, seed);
    const Outcome outcome = fight(field, duel(own, other, seed), {.restless = false});
    // Thrown in a child process, this ends it with an error, and splitAmong then throws in the
    // parent.
    if (!outcome.fault.empty()) throw ScriptError(outcome.fault);
    return outcome.won;
  });
  Estimate estimate;
  for (int seed = 0; seed < fights; ++seed) {
    const auto [own, other] = teamsOf(level, seed);
    // The own side always attacks, so this entry takes up the advantage of attacking and keeps it
    // out of the cards' values.
    Sides sides = {{kAttack, 1}};
    join(own, 1, sides);
    join(other, -1, sides);
    estimate.add(sides, won[static_cast<size_t>(seed)] != 0);
  }

  constexpr const char* kElements[] = {"", "metal", "wood", "water", "fire", "earth"};
  constexpr const char* kColours[] = {"", "white", "green", "blue", "purple", "orange", "red"};
  GameTables& tables = GameData::getInstance();
  const QKCSVFile &units = tables.getKapaiJiChuCSVFile(), &items = tables.getDaoJuCSVFile();
  std::vector<Line> heroes, protagonists, treasures;
  for (const auto& [id, worth] : estimate.solve()) {
    if (id == kAttack) {
      out << fmt::format("{} fights at level {}, of which the attacker wins {:.1f} +-{:.1f} %\n",
                         fights, level, worth.share(), worth.shareError());
    } else if (const Row unit = units.getRowDataByKey(id)) {
      const int soul = unit.whole(KPJC_LingHunShiDaoJuId);
      const std::string element = kElements[unit.whole(KPJC_WuXing)];
      const std::string name = fmt::format("{} {}", id, unit.text(KPJC_MingZi));
      if (id <= kLastProtagonist) {
        protagonists.push_back({name, element, worth});
      } else {
        // Heroes are grouped by the colour of their soul item, with the element in the name, while
        // protagonists are grouped by element.
        heroes.push_back({fmt::format("{} ({})", name, element),
                          kColours[items.getRowDataByKey(soul).whole(DAOJU_PinZhi)], worth});
      }
    } else {
      treasures.push_back(
          {fmt::format("{} {}", id,
                       tables.getFaBaoBiaoCSVFile().getRowDataByKey(id).text(MKB_MingZi)),
           "", worth});
    }
  }
  print("Heroes", heroes, out);
  print("Protagonists", protagonists, out);
  print("Treasures", treasures, out);
}

}  // namespace plorx::bouts
