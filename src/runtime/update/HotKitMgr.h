#pragma once

#include <functional>
#include <set>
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
  static HotKitMgr& getInstance();

  void init_search_path();

  // Installs the kits of the pending list, then drops the kit directory when the installed files
  // are as new. A kit that is missing or damaged, or that would write elsewhere, changes no file
  // and ends the installation: the version record stays at the last whole kit, and the next check
  // downloads again. False when the disk is full.
  bool check_version_kit();

  // --- an update that breaks the way to the city ---
  // Every start would find it again, so until somebody has come there with it, each error counts as
  // its own. The next version check begins without it and fetches it anew, but not a third time.

  // False when there is no update, or it has proved good: then the error is to be reported.
  bool takesBlame(const std::string& error);
  // Called with the first such error, once the version check has begun.
  std::function<void()> startAnew;
  bool isDamaged() const { return !m_errors.empty(); }
  // Goes back to the installed files if it has to.
  bool dropDamaged();
  // What has gone wrong on the way did no harm, and is reported now.
  void proveGood();
  bool isProvenGood() const { return m_good; }
  bool isHopeless(int64_t version) const { return m_failed.count(version) > 1; }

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

  bool m_good = false;
  std::vector<std::string> m_errors;  // for which the update has the blame
  std::multiset<int64_t> m_failed;    // versions
};

}  // namespace plorx
