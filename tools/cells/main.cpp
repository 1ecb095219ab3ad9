// plorx-cells writes into the tables what follows from their other cells: the sounds of skills and
// deaths. It changes nothing else in them.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

#include "cells/SoundCells.h"
#include "engine/base/Usage.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/TableCache.h"

namespace plorx::cells {
namespace {

std::optional<std::string> read(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}

using Word = std::function<std::string(const Row& row)>;

// Puts these words into the columns of each row, and leaves all other text as it is.
void rewrite(const std::string& sheet, const QKCSVFile& table, const std::map<int, Word>& words) {
  const std::string path = TableCache::path(sheet), text = read(path).value();
  std::string result;
  int row = -1, column = 0;  // the first line names the columns
  size_t start = 0;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == '"') quoted = !quoted;
    if (quoted || (text[i] != ',' && text[i] != '\n')) continue;
    const auto word = row < 0 ? words.end() : words.find(column);
    result +=
        word == words.end() ? text.substr(start, i - start) : word->second(*table.getRowData(row));
    result += text[i];
    start = i + 1;
    column = text[i] == ',' ? column + 1 : 0;
    row += text[i] == '\n';
  }
  result += text.substr(start);
  if (result == text) return;
  std::ofstream(path, std::ios::binary) << result;
  std::cout << path << "\n";
}

void run() {
  TableCache cache(read);
  GameTables tables(cache);
  SoundCells sounds(tables, [](const std::string& path) { return read(path).value_or(""); });
  rewrite("jineng_mian_conf_skill_common_conf", tables.getJiNengCSVFile(),
          {{JNCSV_ShiFangMusic, [&](const Row& skill) { return sounds.castOf(skill); }},
           {JNCSV_JiZhongMusic, [&](const Row& skill) { return sounds.hitOf(skill); }}});
  rewrite("monster_main_conf_comm_conf", tables.getKapaiJiChuCSVFile(),
          {{KPJC_DeathMusic, [&](const Row& unit) { return sounds.deathOf(unit); }}});
}

}  // namespace
}  // namespace plorx::cells

int main(int count, char** words) {
  if (count > 1) {
    return plorx::tellUsage(words[1],
                            "plorx-cells\nWrites into the tables of res/ what skills and deaths "
                            "sound like, and names those that it has changed.\n");
  }
  namespace fs = std::filesystem;
  try {
    // Beside the program lies a link to res/.
    fs::current_path(fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res" / ".."));
    plorx::cells::run();
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
