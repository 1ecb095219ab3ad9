/*
 * Creates a table's store when it is first asked for and answers from it afterwards; the getters
 * and constant() all pass through table().
 */
#include "tables/GameTables.h"

#include "tables/columns/Stores.h"
#include "tables/TableCache.h"

namespace plorx {

GameTables::GameTables(TableCache& cache)
    : m_cache(cache), m_cards(KPB_Total), m_treasures(FBB_ALL_Length), m_aidCards(KPB_Total) {}

GameTables::~GameTables() = default;

const QKCSVFile& GameTables::table(Slot slot) {
// The same list makes the Slot enum, so a slot's number fits both arrays. The sheet written by
// hand comes last, as Slot::constants does.
#define QK_SHEET(getter, sheet) sheet,
  static constexpr const char* kSheets[] = {QK_TABLES(QK_SHEET) "zhujiaotianfushouyi_consume_conf"};
#undef QK_SHEET
  const auto index = static_cast<size_t>(slot);
  std::unique_ptr<QKCSVFile>& store = m_stores[index];
  if (!store) store = std::make_unique<QKCSVFile>(m_cache.get(kSheets[index]));
  return *store;
}

std::optional<double> GameTables::constant(int id) {
  return cellNumber(table(Slot::constants).getInformationByFirstColumn(id, 1));
}

}  // namespace plorx
