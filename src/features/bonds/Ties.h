#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace plorx {

// An affinity or a bond: cards that belong together.
struct Tie {
  int id;
  std::string name;
  std::vector<int> cards;  // of an affinity, the main card first
  bool active;             // all of them are activated
};

// The active ones first; both kinds in the table's order.
std::vector<Tie> affinities();
enum class BondSize { Pair, Group };
std::vector<Tie> bonds(BondSize size);

std::vector<Tie> activeAmong(std::vector<Tie> ties);
int positionOf(const std::vector<Tie>& ties, int id);
std::string cardNames(const Tie& tie, std::string_view between);

// Of an affinity's name, by the grade of its level.
Color gradeColor(int affinity);

}  // namespace plorx
