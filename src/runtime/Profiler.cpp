/*
 * Measures with std::clock(), which counts the processor time of the process, so time spent
 * waiting hardly shows. Begin and end meet through the name in m_entries, and finished entries
 * stay there for the two reports.
 */
#include "runtime/Profiler.h"

#include <fmt/format.h>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"

namespace plorx {

Profiler& Profiler::getInstance() { return ScriptMgr::current().get<Profiler>(); }

void Profiler::script_profiler_begin(const std::string& name) {
  // Beginning a name again discards its earlier value. Until the end it reports 0 seconds.
  if (Log::enabled()) m_entries[name] = {std::clock(), 0};
}

void Profiler::script_profiler_end(const std::string& name) {
  if (!Log::enabled()) return;
  const auto found = m_entries.find(name);
  // A begin while the log was off left no entry, so an end after the log came on throws too.
  if (found == m_entries.end()) throw ScriptError(name + " must no exsit!");
  Entry& entry = found->second;
  entry.seconds = static_cast<double>(std::clock() - entry.start) / CLOCKS_PER_SEC;
  cclog("[profiler]", name, entry.seconds);
}

void Profiler::script_profiler_all() const {
  for (const auto& [name, entry] : m_entries) cclog("[profiler]", name, entry.seconds);
}

void Profiler::script_profiler_logfile() const {
  if (!Log::enabled()) return;
  std::string lines;
  for (const auto& [name, entry] : m_entries) lines += fmt::format("{}:{}\n", name, entry.seconds);
  if (!Platform::current().files->write("profiler.txt", lines)) cclog("cannot write profiler.txt");
}

}  // namespace plorx
