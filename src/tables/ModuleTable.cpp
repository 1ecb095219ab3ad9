/*
 * Answers questions about modules from the sheet that the caller passes in: whether one is open,
 * from which level, what it is called and what a level brings. Nothing is kept between calls.
 */
#include "tables/ModuleTable.h"

#include "tables/columns/System.h"
#include "tables/QKCSVFile.h"

namespace plorx {

namespace {

std::optional<std::string> text(const QKCSVFile& modules, int id, int col) {
  const Row row = modules.getRowDataByKey(id);
  const Cell cell = row.cell(col);
  // The text is copied into a string, so the result does not depend on the local row.
  return cell ? std::optional<std::string>(*cell) : std::nullopt;
}

}  // namespace

bool isModuleOpen(const QKCSVFile& modules, int id, int teamLevel) {
  const Row row = modules.getRowDataByKey(id);
  // An open version of 0, or none, keeps a module shut at any level.
  if (!row || row.number(UINUM_openVersion, 0) == 0) return false;
  return teamLevel >= row.number(UINUM_openLv, 0);
}

int getModuleOpenLevel(const QKCSVFile& modules, int id) {
  return modules.getRowDataByKey(id).whole(UINUM_openLv);
}

std::optional<std::string> getModuleLockDescription(const QKCSVFile& modules, int id) {
  return text(modules, id, UINUM_lockDesc);
}

std::optional<std::string> getModuleName(const QKCSVFile& modules, int id) {
  return text(modules, id, UINUM_uiName);
}

std::vector<ModuleNews> getModuleNews(const QKCSVFile& modules, int teamLevel) {
  std::vector<ModuleNews> news;
  for (int i = 0; i < modules.getRows(); ++i) {
    const Row row = *modules.getRowData(i);
    // The level must match exactly: a team at 12 is not told of a module that opens at 11.
    if (row.whole(UINUM_openLv) != teamLevel || row.number(UINUM_KaiFangTiShi, 0) <= 0) continue;
    news.push_back({row.whole(UINUM_uiID), row.text(UINUM_uiName), row.text(UINUM_unlockDesc)});
  }
  return news;
}

}  // namespace plorx
