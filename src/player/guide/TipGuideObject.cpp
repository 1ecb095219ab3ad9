/*
 * Fills a tip guide's opening level and name from the module table, using the guide's id as the
 * key.
 */
#include "player/guide/TipGuideObject.h"

#include <utility>

#include "tables/GameData.h"
#include "tables/ModuleTable.h"

namespace plorx {

TipGuideObject::TipGuideObject(Row row) : m_row(std::move(row)) {
  const QKCSVFile& modules = GameData::getInstance().getUINumCSVFile();
  m_activeLevel = getModuleOpenLevel(modules, getGuideId());
  m_tipName = getModuleName(modules, getGuideId()).value_or("");
}

}  // namespace plorx
