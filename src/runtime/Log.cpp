/*
 * Both outputs look up their switch in the living registry at each call, so a line written before
 * it exists or after it has gone is dropped instead of failing. cclog() obeys the Log object,
 * logFile() the configuration; one can be on without the other.
 */
#include "runtime/Log.h"

#include <cstdio>

#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

namespace {

void print(std::string_view line) {
  std::fwrite(line.data(), 1, line.size(), stdout);
  std::fputc('\n', stdout);
  // Flushed line by line, so that the last lines before a crash are not lost in the buffer.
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

void logFile(std::string_view line) {
  const AppConfig* config = ScriptMgr::living() ? ScriptMgr::living()->find<AppConfig>() : nullptr;
  if (!config || !config->log_enable) return;
  Platform::current().files->append("filelog.txt", std::string(line) + "\n");
}

}  // namespace plorx
