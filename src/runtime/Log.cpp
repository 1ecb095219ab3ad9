#include "runtime/Log.h"

#include <cstdio>

#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

void print(std::string_view line) {
  std::fwrite(line.data(), 1, line.size(), stdout);
  std::fputc('\n', stdout);
  std::fflush(stdout);
}

Log* living() { return ScriptMgr::living() ? ScriptMgr::living()->find<Log>() : nullptr; }

}  // namespace

Log::Log(bool enabled, Sink sink) : m_enabled(enabled), m_sink(sink ? std::move(sink) : print) {}

bool Log::enabled() {
  const Log* log = living();
  return log && log->m_enabled;
}

void Log::write(std::initializer_list<std::string> parts) {
  if (enabled()) living()->m_sink(fmt::format("{}", fmt::join(parts, "\t")));
}

}  // namespace plorx
