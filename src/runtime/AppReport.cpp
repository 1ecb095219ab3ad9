#include "runtime/AppReport.h"

#include <fmt/core.h>

#include <cstdio>
#include <exception>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Geometry.h"
#include "engine/base/Guard.h"
#include "platform/Device.h"
#include "platform/Http.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/GameAnalyticsManager.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"

namespace plorx {

namespace {

constexpr size_t kLogLength = 100;

// Of the place where the error that is being handled was thrown, if it knows; else of this one.
std::string stackTrace() {
  try {
    if (const std::exception_ptr error = std::current_exception()) std::rethrow_exception(error);
  } catch (const ScriptError& error) {
    return error.trace();
  } catch (...) {
  }
  return ScriptError("").trace();
}

}  // namespace

AppReport& AppReport::getInstance() { return ScriptMgr::current().get<AppReport>(); }

void AppReport::userop(std::string_view title) {
  if (m_logarr.size() >= kLogLength) m_logarr.pop_front();
  m_logarr.emplace_back(title);
  GameAnalyticsManager::getInstance().TDButtonClickCB(m_logarr.back());
}

std::string AppReport::playerOp() const {
  std::string all;
  for (const std::string& title : m_logarr) all += "->" + title;
  return all;
}

void AppReport::traceback(const std::string& message) {
  // Whoever changes a layout or a table needs them all, but not one that returns with each frame.
  if (std::exchange(m_lastError, message) != message) fmt::print(stderr, "error: {}\n", message);
  if (m_haveSend) return;
  m_haveSend = true;
  const std::string trace = stackTrace();
  cclog(message);
  cclog(trace);
  cclog(playerOp());

  const Platform& platform = Platform::current();
  const AppConfig* config = ScriptMgr::current().find<AppConfig>();
  if (!config) {
    // Start-up itself failed, mostly on a settings file: whoever is there can mend it.
    platform.device->showMsgBox(txt("txt_sys_systips"), message);
    return;
  }
  const bool phone = config->gd_platform == "android" || config->gd_platform == "ios";
  if (phone && !config->m_net_conf.log_url.empty()) {
    platform.http->post(config->m_net_conf.log_url,
                        "gameid=1&r_type=1&data=" + report(message, trace));
  }
  platform.device->showMsgBox(txt("txt_sys_systips"), txt("txt_error_opreation"));
}

std::string AppReport::report(const std::string& message, const std::string& trace) const {
  using nlohmann::json;
  const AppConfig& config = AppConfig::getInstance();
  const VersionRecord& version = config.gd_version;
  const json report = {
      {"gid", config.G_GID == 0 ? json("未登陆") : json(config.G_GID)},
      {"dev_mode", config.gd_devmode},
      {"platform", config.gd_platform},
      {"pix_size", {{"width", kWorldSize.width}, {"height", kWorldSize.height}}},
      {"version",
       {{"version", version.version},
        {"build", version.build},
        {"svn", version.svn},
        {"data", version.data},
        {"des", version.des}}},
      {"player_op", playerOp()},
      {"script_err", message},
      {"script_trace", trace},
  };
  // An error's text may quote damaged input.
  return report.dump(-1, ' ', false, json::error_handler_t::replace);
}

void userop(std::string_view title) {
  if (ScriptMgr::living()) AppReport::getInstance().userop(title);
}

}  // namespace plorx
