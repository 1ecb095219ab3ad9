#include "runtime/update/HotKitMgr.h"

#include "engine/base/Guard.h"
#include "engine/draw/Easel.h"
#include "engine/scene/Director.h"
#include "platform/Archive.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "runtime/AppConfig.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/update/KitList.h"
#include "runtime/update/VersionRecord.h"

namespace plorx {

namespace {

Files& files() { return *Platform::current().files; }

// A name inside the kit directory, relative to the writable directory.
std::string inKits(std::string_view name) {
  return AppConfig::getInstance().gd_hotupdatedir + "/" + std::string(name);
}

std::string pendingList() { return inKits("versionlist.dat"); }

void removeArchives(const std::vector<Kit>& kits) {
  for (const Kit& kit : kits) files().remove(inKits(kit.archive()));
}

std::optional<VersionRecord> record(const std::optional<std::string>& text) {
  return text ? VersionRecord::parse(*text) : std::nullopt;
}

}  // namespace

HotKitMgr& HotKitMgr::getInstance() { return ScriptMgr::current().kept<HotKitMgr>(); }

void HotKitMgr::init_search_path() {
  const AppConfig& config = AppConfig::getInstance();
  std::vector<std::string> roots = {files().installed(), files().writablePath(inKits(""))};
  if (config.gd_datapack) roots.push_back(files().writablePath(config.gd_datapacketdir) + "/");
  for (const std::string& root : roots) {
    for (const char* folder : {"", "res", "res/layout"}) files().searchFirst(root + folder);
  }
}

bool HotKitMgr::check_version_kit() {
  files().forgetResolved();
  const bool hadRoom = installPending();
  dropStaleKits();
  return hadRoom;
}

bool HotKitMgr::save_update_info(const std::vector<Kit>& kits) {
  if (files().write(pendingList(), kitListText(kits))) return true;
  cclog("cannot write", pendingList());
  removeArchives(kits);
  return false;
}

std::string HotKitMgr::archivePath(const Kit& kit) const {
  return files().writablePath(inKits(kit.archive()));
}

bool HotKitMgr::installPending() {
  const std::optional<std::string> text = files().readWritten(pendingList());
  if (!text) return true;
  const std::vector<Kit> kits = parseKitList(*text).value_or(std::vector<Kit>());
  bool hadRoom = true;
  m_good = false;
  // A start that ends half-way finds the list again and installs once more.
  for (const Kit& kit : kits) {
    Archive archive(archivePath(kit), kit.length);
    // The version rises last: a kit that fails half-way is fetched again.
    if (archive.unpackInto(files().writablePath(inKits("")), VersionRecord::kFile)) continue;
    cclog("update not installed", archive.error());
    hadRoom = !archive.diskFull();
    break;
  }
  files().remove(pendingList());
  removeArchives(kits);
  return hadRoom;
}

std::optional<VersionRecord> HotKitMgr::downloaded() const {
  return record(files().readWritten(inKits(VersionRecord::kFile)));
}

bool HotKitMgr::takesBlame(const std::string& error) {
  if (m_good || !downloaded()) return false;
  cclog("the update is damaged:", error);
  m_errors.push_back(error);
  if (m_errors.size() == 1 && startAnew) startAnew();
  return true;
}

void HotKitMgr::proveGood() {
  m_good = true;
  for (const std::string& error : std::exchange(m_errors, {})) ErrorTrap::report(error);
}

bool HotKitMgr::dropDamaged() {
  if (!isDamaged()) return false;
  // What is still being painted comes from the same files, and has the same fault.
  if (Easel* easel = Director::living() ? Director::get().easel() : nullptr) easel->finish();
  m_errors.clear();
  if (const auto version = downloaded()) m_failed.insert(version->version);
  dropKits();
  return true;
}

void HotKitMgr::dropStaleKits() {
  const auto downloaded = this->downloaded();
  // Nobody could tell what such an update is, nor that an error is its own.
  if (!downloaded && files().readWritten(inKits(VersionRecord::kFile))) return dropKits();
  const auto installed =
      record(files().read(files().installed() + std::string(VersionRecord::kFile)));
  if (downloaded && installed && installed->version >= downloaded->version) dropKits();
}

void HotKitMgr::dropKits() {
  files().remove(inKits(""));
  files().createDirectory(inKits(""));  // the next check writes into it
  init_search_path();
}

}  // namespace plorx
