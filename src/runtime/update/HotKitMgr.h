#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/update/VersionRecord.h"

namespace plorx {

struct Kit;

// Downloaded updates. They lie in the kit directory, which mirrors the installed files and comes
// before them on the search paths; a separate data pack comes before both. Lives as long as the
// process.
class HotKitMgr {
 public:
  HotKitMgr() = default;
  ~HotKitMgr() { endTrial(false); }
  HotKitMgr(const HotKitMgr&) = delete;
  HotKitMgr& operator=(const HotKitMgr&) = delete;
  static HotKitMgr& getInstance();

  void init_search_path();

  // Installs the kits of the pending list, then drops the kit directory when the installed files
  // are as new, and begins the trial of what is left. A kit that is missing or damaged, or that
  // would write elsewhere, changes no file and ends the installation: the version record stays at
  // the last whole kit, and the next check downloads again. False when the disk is full.
  bool check_version_kit();

  // --- an update that breaks the way into the game ---
  // Every start would find it again, so each is a trial, with a mark on the disk: it ends well once
  // the player stands in a scene behind the login, or closes the game. After a crash, and after an
  // error on the way, the client goes back to the installed files. A flat battery looks the same,
  // so the version is fetched anew, but not a third time.

  void endTrial(bool isGood);
  // False when none is on trial: then the error is to be reported.
  bool takesBlame(const std::string& error);
  // Called with the first such error, once the version check has begun.
  std::function<void()> startAnew;
  // Goes back to the installed files if an error has told to.
  bool dropDamaged();
  bool isHopeless(int64_t version) const;

  // The kits that check_version_kit will install. False when they cannot be written down: then
  // their archives are gone, too, for they would take the room that is missing.
  bool save_update_info(const std::vector<Kit>& kits);
  // Where a kit's archive belongs.
  std::string archivePath(const Kit& kit) const;

 private:
  bool installPending();
  std::optional<VersionRecord> downloaded() const;
  void dropStaleKits();
  // The next check downloads again.
  void dropKits();
  void dropFailed(int64_t version);

  std::optional<int64_t> m_trial;  // the version
  bool m_sinceStart = false;       // and not only since the version check
  bool m_damaged = false;          // an error has come
};

}  // namespace plorx
