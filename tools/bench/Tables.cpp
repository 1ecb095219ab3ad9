#include <string>

#include "bench/Pair.h"
#include "tables/QKCSVFile.h"

namespace plorx::bench {
namespace {

constexpr size_t kBytes = 6'000'000;
constexpr int kFirstId = 10000;

// As large as the unit sheet and of its kind: 110 columns of short numbers, some names and lists.
const std::string& sheet() {
  static const std::string text = [] {
    std::string header = "id", cells;
    for (int col = 1; col < 110; ++col) {
      header += ",column_" + std::to_string(col);
      cells += col % 10 == 3 ? ",剑客"
               : col > 90    ? ",23101;23301;23401;23501"
                             : "," + std::to_string(col * 37);
    }
    std::string sheet = header + "\n";
    for (int id = kFirstId; sheet.size() < kBytes; ++id) sheet += std::to_string(id) + cells + "\n";
    return sheet;
  }();
  return text;
}

void load(benchmark::State& state) {
  for (auto _ : state) {
    benchmark::DoNotOptimize(TableData::parse(sheet(), "sheet"));
  }
  state.SetBytesProcessed(state.iterations() * sheet().size());
}

// Copies the bytes, as the loader is handed them, and looks at each once.
void passOverBytes(benchmark::State& state) {
  for (auto _ : state) {
    const std::string text = sheet();
    unsigned sum = 0;
    for (const char c : text) sum += c == ',';
    benchmark::DoNotOptimize(sum);
  }
  state.SetBytesProcessed(state.iterations() * sheet().size());
}

const Pair kLoad("load a 6 MB sheet", load, passOverBytes, {.nanoseconds = kBytes / 500e6 * 1e9});

const QKCSVFile& table() {
  static const QKCSVFile table(TableData::parse(sheet(), "sheet"));
  return table;
}

// Ids in an order that no cache can guess.
template <class Read>
void walk(benchmark::State& state, Read read) {
  const uint32_t rows = table().getRows();
  uint32_t at = 1;
  for (auto _ : state) {
    at = at * 1664525 + 1013904223;
    benchmark::DoNotOptimize(read(static_cast<int>((uint64_t{at} * rows) >> 32)));
  }
}

void byId(benchmark::State& state) {
  walk(state, [&](int row) { return table().getInformationByFirstColumn(kFirstId + row, 57); });
}

void byRow(benchmark::State& state) {
  walk(state, [&](int row) { return table().getData(row, 57); });
}

const Pair kLookup("look a cell up by id", byId, byRow, {.nanoseconds = 30});

}  // namespace
}  // namespace plorx::bench
