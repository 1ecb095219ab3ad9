/*
 * Registers the folders in which files are looked for and stores the list of kits still pending.
 * Both work on the kit directory named by the configuration, which inKits() reads at each call, so
 * AppConfig must be there first.
 */
#include "runtime/HotKitMgr.h"

#include <algorithm>
#include <filesystem>

#include "engine/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/KitList.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/VersionRecord.h"

namespace plorx {

namespace {

Files& files() { return *Platform::current().files; }

// A name inside the kit directory, relative to the writable directory.
std::string inKits(std::string_view name) {
  return AppConfig::getInstance().gd_hotupdatedir + "/" + std::string(name);
}

std::string pendingList() { return inKits("versionlist.dat"); }

}  // namespace

HotKitMgr& HotKitMgr::getInstance() { return ScriptMgr::current().kept<HotKitMgr>(); }

void HotKitMgr::init_search_path() {
  const AppConfig& config = AppConfig::getInstance();
  std::vector<std::string> roots = {files().installed(), files().writablePath(inKits(""))};
  if (config.gd_datapack) roots.push_back(files().writablePath(config.gd_datapacketdir) + "/");
  // Root and folder are joined without a separator, so each root has to end in a slash: inKits("")
  // does, and the data packet's root gets one above. The empty folder stands for the root itself.
  for (const std::string& root : roots) {
    for (const char* folder : {"", "res", "res/layout"}) files().searchFirst(root + folder);
  }
}

void HotKitMgr::save_update_info(const std::vector<Kit>& kits) {
  // A failed write is only logged; the caller is not told that the list was not stored.
  if (!files().write(pendingList(), kitListText(kits))) cclog("cannot write", pendingList());
}

std::string HotKitMgr::archivePath(const Kit& kit) const {
  return files().writablePath(inKits(kit.archive()));
}

}  // namespace plorx
