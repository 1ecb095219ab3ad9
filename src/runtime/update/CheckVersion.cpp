/*
 * Takes the client from the server's version list to the start of preloading, with the screen
 * showing each step. Entering a state through set_state starts its work, and the answers of
 * downloads or the next tick enter the following state. The filtered list in m_updatevlist is
 * shared by the size check, the downloads and the installation, and must not change while
 * m_versionindex walks through it. Failed downloads and failed installations end in state_error,
 * where OK closes the game.
 */
#include "runtime/update/CheckVersion.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Scheduler.h"
#include "platform/Http.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/EventEmitter.h"
#include "runtime/Fill.h"
#include "runtime/GlobalEvents.h"
#include "runtime/ScriptMgr.h"
#include "runtime/Texts.h"
#include "runtime/update/HotKitMgr.h"

namespace plorx {

void CheckVersion::start() {
  if (!AppConfig::getInstance().m_open_checkversion) {
    goOn();
    return;
  }
  const bool store = AppConfig::getInstance().gd_devmode == "jurt_appstore";
  m_screen.showOk(false);
  m_screen.showHint(txt("txt_cv_zzjz"));
  m_screen.showWaiting(txt(store ? "txt_zhengzaichushihua" : "txt_cv_checking"),
                       {".", "..", "...", ""});
  nexttick(*this, [this] { get_version_list(); });
}

// m_state starts as state_info, so the test for an empty list makes a press before the list has
// arrived do nothing. Presses while loading or installing are ignored as well.
void CheckVersion::click_ok() {
  if (m_state == state_error || (m_state == state_info && m_needwholeversion)) {
    m_screen.endGame();
  } else if (m_state == state_info && !m_updatevlist.empty()) {
    set_state(state_loading);
  }
}

std::string CheckVersion::updateFolder() {
  const AppConfig& config = AppConfig::getInstance();
  const NetConf& conf = config.m_net_conf;
  return conf.hotupdate_url + "/plorxkit/" +
         (conf.single_updatekit_dir ? "version_" + config.gd_devmode : "comversion523") + "/";
}

void CheckVersion::get_version_list() {
  Platform::current().http->get(updateFolder() + "versionlist.json", *this,
                                [this](const HttpAnswer& answer) { takeList(answer); });
}

void CheckVersion::takeList(const HttpAnswer& answer) {
  // A failed request or an unreadable list leaves no kits on a first check, which is treated like
  // having no update: the player goes on into the game.
  if (answer.isSuccess()) m_updatevlist = parseKitList(answer.text).value_or(std::vector<Kit>());
  const int64_t version = AppConfig::getInstance().gd_version.version;
  // With version 120 installed, kits 110 and 120 go and 130 stays.
  std::erase_if(m_updatevlist, [&](const Kit& kit) { return kit.version <= version; });
  // A later kit may mend what an earlier one has broken, so only the last ones are left out.
  const HotKitMgr& kits = HotKitMgr::getInstance();
  // Relies on the ascending order from parseKitList, which puts the newest kit at the back. If 5
  // and 7 of the kits 5, 6, 7 are hopeless, 7 goes and 5 stays, because 6 follows it.
  while (!m_updatevlist.empty() && kits.isHopeless(m_updatevlist.back().version)) {
    m_updatevlist.pop_back();
  }
  if (m_updatevlist.empty()) {
    nexttick(*this, [this] { goOn(); });
    return;
  }
  // The result can be ignored here, because install_kit writes the list again and tests it then.
  HotKitMgr::getInstance().save_update_info(m_updatevlist);
  set_state(state_info);
}

void CheckVersion::set_state(State state) {
  m_state = state;
  switch (state) {
    case state_info:
      judgeUpdate();
      break;
    case state_loading:
      start_down_loading();
      break;
    case state_error:
      m_screen.showOk(true);
      break;
    case state_complete:
      m_screen.showHint(txt("txt_cv_installing") + "...");
      // A damaged kit does not lead to fail: check_version_kit reports only a full disk, so the
      // game goes on with what could be installed.
      nexttick(*this, [this] { install_kit() ? goOn() : fail("txt_cv_disk_full"); });
      break;
  }
}

void CheckVersion::fail(std::string_view text) {
  m_screen.showHint(txt(text));
  set_state(state_error);
}

void CheckVersion::judgeUpdate() {
  const AppConfig& config = AppConfig::getInstance();
  // A single kit for a newer package than the installed one blocks the whole update, even if the
  // others would fit.
  m_needwholeversion = std::ranges::any_of(
      m_updatevlist, [&](const Kit& kit) { return kit.build > config.gd_version.build; });
  // The limit itself already asks: with a hint size of 10, kits of 9.5 start loading at once and
  // kits of 10 wait for OK.
  if (!m_needwholeversion && get_M_size() < config.m_net_conf.updatekit_hint_size) {
    set_state(state_loading);
  } else {
    show_update_info();
  }
}

void CheckVersion::show_update_info() {
  m_screen.showHint(m_needwholeversion ? txt("txt_cv_download_latest")
                                       : fill(txt("txt_cv_need_update"), get_M_size()));
  m_screen.showOk(true);
}

void CheckVersion::start_down_loading() {
  m_screen.showOk(false);
  m_screen.showHint(txt("txt_cv_getting_version"));
  m_screen.showWaiting(txt("txt_cv_getting_version"), {".", "..", ""});
  m_versionindex = 0;
  ask_zip();
}

// Fetches one kit and calls itself from the answer, so the archives come one at a time in order of
// version. A failure breaks the chain, and the remaining kits are not requested.
void CheckVersion::ask_zip() {
  const Kit& kit = m_updatevlist[m_versionindex];
  const auto progress = [this](double percent) {
    m_screen.showHint(fill(txt("txt_cv_updating"), std::floor(percent)));
  };
  const auto done = [this](const HttpAnswer& answer) {
    if (!answer.isSuccess()) {
      // The index moves on only after a success. With three kits it becomes 1 and 2, each time
      // asking for the next, then 3, which equals the size and starts the installation.
      fail(answer.diskFull ? "txt_cv_disk_full" : "txt_cv_net_error");
    } else if (++m_versionindex == m_updatevlist.size()) {
      set_state(state_complete);
    } else {
      ask_zip();
    }
  };
  Platform::current().http->download(updateFolder() + kit.archive(),
                                     HotKitMgr::getInstance().archivePath(kit), kit.length, *this,
                                     progress, done);
}

bool CheckVersion::install_kit() {
  HotKitMgr& kits = HotKitMgr::getInstance();
  // Written once more: the player may have made room only after the first time.
  if (!kits.save_update_info(m_updatevlist) || !kits.check_version_kit()) return false;
  // The search paths come before the texts, since reload finds its folders through them. The
  // screen is told last, when paths, version and texts are all renewed.
  kits.init_search_path();
  AppConfig::getInstance().read_version();
  ScriptMgr::current().kept<Texts>().reload();
  m_screen.filesChanged();
  return true;
}

// Reached when the check is switched off, when no kit is left and after an installation. The
// module is loaded before the event goes out; in the reverse order, a listener that it registers
// would miss it.
void CheckVersion::goOn() {
  ScriptMgr::current().qk_require("src.gamemgr.preloading");
  EventEmitter::getInstance().emit(ge_preloading);
}

// Adds up the remaining kits in units of 1024 * 1024 bytes and keeps the fraction: two kits of
// 1572864 bytes give 3.
double CheckVersion::get_M_size() const {
  double bytes = 0;
  for (const Kit& kit : m_updatevlist) bytes += static_cast<double>(kit.length);
  return bytes / 1024 / 1024;
}

}  // namespace plorx
