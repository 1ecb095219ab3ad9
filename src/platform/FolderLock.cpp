/*
 * Holds an exclusive flock on the folder itself, so the lock lives exactly as long as the open
 * descriptor.
 */
#include "platform/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

namespace plorx {

FolderLock::FolderLock(const std::string& folder) {
  std::error_code ignored;  // whoever writes there will tell
  std::filesystem::create_directories(folder, ignored);
  // O_CLOEXEC keeps a program started from here from inheriting the descriptor, and the lock with
  // it.
  m_folder = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  m_refused = m_folder >= 0 && ::flock(m_folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
  if (m_folder >= 0) ::close(m_folder);
}

}  // namespace plorx
