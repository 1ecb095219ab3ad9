#pragma once

#include <functional>
#include <string>
#include <vector>

namespace plorx {
class GameTables;
class Row;
}  // namespace plorx

namespace plorx::cells {

// What is heard in a battle follows from what is there to be seen. A cell that names a sound of
// another kind was written on purpose and stays.
class SoundCells {
 public:
  // Reads the client's files by their path, res/...
  using ReadFile = std::function<std::string(const std::string& path)>;
  SoundCells(GameTables& tables, ReadFile readFile);

  // Of a row of the skills: "0" for none.
  std::string castOf(const Row& skill);
  std::string hitOf(const Row& skill);
  // Of a row of the units.
  std::string deathOf(const Row& unit);

 private:
  // Whether the first unit with that skill has a weapon of steel.
  bool hasSteel(int skill);
  // What a figure wears, the most important first.
  std::vector<std::string> wornBy(const Row& unit);

  GameTables& m_tables;
  ReadFile m_readFile;
  std::vector<std::string> m_combined;  // skills of two heroes at once
};

}  // namespace plorx::cells
