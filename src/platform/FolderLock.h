#pragma once

#include <string>

namespace plorx {

// Keeps a folder to one process, until this object or the process ends. Makes the folder.
class FolderLock {
 public:
  explicit FolderLock(const std::string& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  FolderLock& operator=(const FolderLock&) = delete;

  // Somebody else holds it. A disk that knows no locks refuses nobody.
  bool refused() const { return m_refused; }

 private:
  int m_folder = -1;
  bool m_refused = false;
};

}  // namespace plorx
