#include "runtime/Texts.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/TableData.h"

namespace fs = std::filesystem;

namespace plorx {

void Texts::load(const std::vector<std::string>& folders) {
  std::map<std::string, std::string> files;
  for (const std::string& folder : folders) {
    std::error_code absent;
    for (const auto& entry : fs::directory_iterator(folder, absent)) {
      if (entry.path().extension() == ".csv") files[entry.path().filename()] = entry.path();
    }
  }
  m_texts.clear();
  m_files.clear();
  m_missed.clear();
  // A damaged file costs its own texts and no more: it may come from a kit that every start finds
  // again.
  for (const auto& [name, path] : files) guarded([&, path = path] { read(path); });
}

void Texts::reload() {
  std::vector<std::string> folders = Platform::current().files->searchPaths();
  std::ranges::reverse(folders);  // the first search path wins
  for (std::string& folder : folders) folder += "text";
  load(folders);
}

void Texts::read(const std::string& file) {
  std::string content =
      (std::ostringstream() << std::ifstream(file, std::ios::binary).rdbuf()).str();
  const auto& table = m_files.emplace_back(TableData::parse(std::move(content), file));
  if (table->columns() != std::vector<std::string>{"name", "text"}) {
    throw ScriptError(file + ": the columns are not \"name,text\"");
  }
  for (int row = 0; row < table->rows(); ++row) m_texts[table->cell(row, 0)] = table->cell(row, 1);
}

std::string Texts::get(std::string_view name) {
  const auto found = m_texts.find(name);
  if (found != m_texts.end()) return std::string(found->second);
  if (m_missed.emplace(name).second) cclog("no text", name);
  return std::string(name);
}

namespace {

Texts* living() { return ScriptMgr::living() ? ScriptMgr::living()->find<Texts>() : nullptr; }

}  // namespace

std::string txt(std::string_view name) {
  Texts* texts = living();
  return texts ? texts->get(name) : std::string(name);
}

std::optional<std::string> findText(std::string_view name) {
  Texts* texts = living();
  if (!texts || !texts->has(name)) return {};
  return texts->get(name);
}

std::string guildPositionText(int position) {
  switch (position) {
    case 9:
      return txt("txt_xm_mengzhu");
    case 8:
      return txt("txt_fu_mengzhu");
    case 7:
      return txt("txt_zhanglao");
    case 0:
      return txt("txt_AppointView_cy");
    default:
      return {};
  }
}

}  // namespace plorx
