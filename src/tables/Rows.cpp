/*
 * Looks up one row by its id in the tables of the shared GameData instance.
 */
#include "tables/Rows.h"

#include "tables/GameData.h"

namespace plorx {

Row itemRow(int itemId) {
  return GameData::getInstance().getDaoJuCSVFile().getRowDataByKey(itemId);
}

Row unitRow(int unitId) {
  return GameData::getInstance().getKapaiJiChuCSVFile().getRowDataByKey(unitId);
}

}  // namespace plorx
