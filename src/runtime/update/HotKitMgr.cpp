#include "runtime/update/HotKitMgr.h"

#include <fmt/format.h>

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

constexpr const char *kOnTrial = "on-trial", *kFailed = "failed", *kFailedTwice = "failed-twice";

// Marks lie beside the kits, for they outlast them. They are empty: most full disks have room for
// such a file, and without one the update is used all the same.
std::string markOf(int64_t version, const char* what) {
  return fmt::format("{}_{}.{}", AppConfig::getInstance().gd_hotupdatedir, version, what);
}
bool isMarked(int64_t version, const char* what) {
  return files().isWritten(markOf(version, what));
}
void mark(int64_t version, const char* what) {
  if (!files().write(markOf(version, what), "")) cclog("cannot write", markOf(version, what));
}
void unmark(int64_t version, const char* what) { files().remove(markOf(version, what)); }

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
  const auto former = downloaded();
  if (!m_trial && former && isMarked(former->version, kOnTrial)) dropFailed(former->version);
  const bool hadRoom = installPending();
  dropStaleKits();
  endTrial(false);
  if (const auto kits = downloaded()) {
    m_trial = kits->version;
    m_sinceStart = former && former->version == kits->version;
    mark(*m_trial, kOnTrial);
  }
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

void HotKitMgr::endTrial(bool isGood) {
  if (!m_trial || m_damaged) return;
  // One that has just been fetched has not shown the logos yet.
  if (isGood && m_sinceStart) unmark(*m_trial, kFailed);
  unmark(*std::exchange(m_trial, {}), kOnTrial);
}

bool HotKitMgr::isHopeless(int64_t version) const { return isMarked(version, kFailedTwice); }

bool HotKitMgr::takesBlame(const std::string& error) {
  if (!m_trial) return false;
  cclog("the update is damaged:", error);
  if (!std::exchange(m_damaged, true) && startAnew) startAnew();
  return true;
}

bool HotKitMgr::dropDamaged() {
  if (!m_damaged) return false;
  // What is still being painted comes from the same files, and has the same fault.
  if (Easel* easel = Director::living() ? Director::get().easel() : nullptr) easel->finish();
  m_damaged = false;
  dropFailed(*std::exchange(m_trial, {}));
  return true;
}

void HotKitMgr::dropFailed(int64_t version) {
  cclog("the update does not lead into the game", version);
  dropKits();
  mark(version, isMarked(version, kFailed) ? kFailedTwice : kFailed);
  unmark(version, kOnTrial);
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
