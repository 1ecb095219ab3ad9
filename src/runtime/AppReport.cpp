#include "runtime/AppReport.h"

#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

constexpr size_t kLogLength = 100;

}  // namespace

AppReport& AppReport::getInstance() { return ScriptMgr::current().get<AppReport>(); }

void AppReport::userop(std::string_view title) {
  if (m_logarr.size() >= kLogLength) m_logarr.pop_front();
  m_logarr.emplace_back(title);
}

std::string AppReport::playerOp() const {
  std::string all;
  for (const std::string& title : m_logarr) all += "->" + title;
  return all;
}

void userop(std::string_view title) { AppReport::getInstance().userop(title); }

}  // namespace plorx
