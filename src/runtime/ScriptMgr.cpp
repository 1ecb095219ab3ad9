#include "runtime/ScriptMgr.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/base/TypeName.h"

namespace plorx {

namespace {

// What the client needs before its start-up chain can run again, in this order. Most are names
// alone: only those that somebody has defined have something to do.
constexpr std::string_view kStartModules[] = {
    "src.gamemgr.gfun",       "src.gamemgr.eventdefines", "src.gamemgr.eventemitter",
    "src.gamemgr.preloading", "src.gamemgr.checkversion", "src.SdkManager",
    "src.gamemgr.initsdk",
};

}  // namespace

ScriptMgr* ScriptMgr::s_current = nullptr;

ScriptMgr::ScriptMgr() : m_outer(std::exchange(s_current, this)) {}

ScriptMgr::~ScriptMgr() {
  dropAll(m_forgotten);
  dropAll(m_kept);
  s_current = m_outer;
}

ScriptMgr& ScriptMgr::current() {
  if (!s_current) throw ScriptError("no ScriptMgr lives");
  return *s_current;
}

ScriptMgr::Making::Making(ScriptMgr& owner, const std::type_info& type) : scripts(owner) {
  const auto same = [&](const std::type_info* other) { return *other == type; };
  if (std::ranges::any_of(scripts.m_making, same)) {
    throw ScriptError(typeName(type) + " asks for itself while it is made");
  }
  scripts.m_making.push_back(&type);
}

ScriptMgr::Making::~Making() { scripts.m_making.pop_back(); }

void ScriptMgr::define(std::string module, std::function<void()> body) {
  m_modules[std::move(module)] = std::move(body);
}

void ScriptMgr::qk_require(std::string_view module) {
  const auto found = m_modules.find(module);
  if (found == m_modules.end() || m_done.contains(module)) return;
  // Marked first: two modules may require each other.
  const auto done = m_done.emplace(module).first;
  try {
    found->second();
  } catch (...) {
    m_done.erase(done);
    throw;
  }
}

void ScriptMgr::resetscript() {
  dropAll(m_forgotten);
  m_loggingIn = false;
  m_done.clear();
  for (const std::string_view module : kStartModules) qk_require(module);
}

void ScriptMgr::forgetLogin() {
  m_loggingIn = false;
  const auto newest = [this] {
    return std::find_if(m_forgotten.rbegin(), m_forgotten.rend(),
                        [](const Entry& entry) { return entry.ofLogin; });
  };
  for (auto last = newest(); last != m_forgotten.rend(); last = newest()) {
    drop(m_forgotten, last->key);
  }
}

void ScriptMgr::drop(std::vector<Entry>& shelf, Key key) {
  const auto found = std::ranges::find(shelf, key, &Entry::key);
  if (found == shelf.end()) return;
  const Entry last = std::move(*found);  // ends after the registry has forgotten it
  shelf.erase(found);
  m_objects.erase(key);
}

void ScriptMgr::dropAll(std::vector<Entry>& shelf) {
  while (!shelf.empty()) drop(shelf, shelf.back().key);
}

void ScriptMgr::missing(const std::type_info& type) {
  throw ScriptError(typeName(type) + " does not exist yet");
}

}  // namespace plorx
