#pragma once

#include <string>
#include <vector>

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

  // Goes back to the installed files; the next check downloads again.
  void dropKits();

  // The kits that check_version_kit will install.
  void save_update_info(const std::vector<Kit>& kits);
  // Where a kit's archive belongs.
  std::string archivePath(const Kit& kit) const;

 private:
  bool installPending();
  void dropStaleKits();
};

}  // namespace plorx
