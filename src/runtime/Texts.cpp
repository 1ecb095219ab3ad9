#include "runtime/Texts.h"

#include <fstream>
#include <map>
#include <sstream>

#include "engine/Guard.h"
#include "runtime/Csv.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

std::string readFile(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream content;
  content << file.rdbuf();
  if (!file) throw ScriptError("cannot read " + path.string());
  return content.str();
}

}  // namespace

void Texts::load(const std::vector<std::filesystem::path>& folders) {
  std::map<std::string, std::filesystem::path> files;
  for (const std::filesystem::path& folder : folders) {
    std::error_code absent;
    for (const auto& entry : std::filesystem::directory_iterator(folder, absent)) {
      if (entry.path().extension() == ".csv") files[entry.path().filename()] = entry.path();
    }
  }
  m_texts.clear();
  m_missed.clear();
  for (const auto& [name, path] : files) {
    const auto rows = parseCsv(readFile(path));
    if (rows.empty() || rows[0] != std::vector<std::string>{"name", "text"}) {
      throw ScriptError(path.string() + ": the first line is not \"name,text\"");
    }
    for (size_t i = 1; i < rows.size(); ++i) {
      if (rows[i].size() != 2) {
        throw ScriptError(path.string() + ": " + rows[i][0] + " has not two cells");
      }
      m_texts[rows[i][0]] = rows[i][1];
    }
  }
}

std::string Texts::get(std::string_view name) {
  const auto found = m_texts.find(name);
  if (found != m_texts.end()) return found->second;
  if (m_missed.emplace(name).second) cclog("no text", name);
  return std::string(name);
}

std::string txt(std::string_view name) {
  Texts* texts = ScriptMgr::living() ? ScriptMgr::living()->find<Texts>() : nullptr;
  return texts ? texts->get(name) : std::string(name);
}

}  // namespace plorx
