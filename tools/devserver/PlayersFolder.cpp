#include "devserver/PlayersFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {

namespace fs = std::filesystem;

PlayersFolder::PlayersFolder(std::string path) : m_path(std::move(path)) {
  if (m_path.empty()) return;
  std::error_code failure;
  fs::create_directories(m_path, failure);
  m_lock = ::open(m_path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (m_lock >= 0 && ::flock(m_lock, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
    ::close(m_lock);
    throw ScriptError("another server keeps its players in " + m_path +
                      ". Is the game running already?");
  }
  const std::string trial = m_path + "/writable";
  const bool writable = m_lock >= 0 && keepFile(trial, "yes\n");
  fs::remove(trial, failure);
  fs::remove(trial + ".new", failure);
  if (writable) return;
  if (m_lock >= 0) ::close(m_lock);
  throw ScriptError("players cannot be kept in " + m_path + ", for it cannot be written");
}

PlayersFolder::~PlayersFolder() {
  if (m_lock >= 0) ::close(m_lock);
}

std::string PlayersFolder::role(const std::string& key) const {
  return m_path.empty() || key.empty() ? "" : m_path + "/" + key + ".txt";
}

std::vector<std::string> PlayersFolder::roles() const {
  std::vector<std::string> keys;
  if (m_path.empty()) return keys;
  for (const auto& file : fs::directory_iterator(m_path)) {
    if (file.path().extension() == ".txt") keys.push_back(file.path().stem().string());
  }
  std::ranges::sort(keys);
  return keys;
}

}  // namespace plorx::devserver
