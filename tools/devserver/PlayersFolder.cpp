/*
 * Reserves the directory that holds the player files and maps keys to paths in it. The constructor
 * makes the folder, proves with a trial file that it can be written, and only then locks it; the
 * lock lasts until the destructor closes the descriptor. An empty path skips all of this, and the
 * lookups then give nothing.
 */
#include "devserver/PlayersFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <system_error>

#include "devserver/KeepFile.h"
#include "engine/base/Guard.h"

namespace plorx::devserver {

namespace fs = std::filesystem;

PlayersFolder::PlayersFolder(std::string path) : m_path(std::move(path)) {
  if (m_path.empty()) return;
  const std::string trial = m_path + "/writable";
  try {
    fs::create_directories(m_path);
    // Whoever reads the names in there can log in as the player: they are his devices' codes.
    std::error_code notHis;
    fs::permissions(m_path, fs::perms::owner_all, notHis);
    replaceFile(trial, "yes\n");
  } catch (const std::system_error& failure) {
    throw ScriptError("players cannot be kept in " + m_path + ": " + failure.code().message());
  }
  fs::remove(trial);
  m_lock = ::open(m_path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  // LOCK_NB returns at once instead of waiting, and EWOULDBLOCK alone means that somebody else
  // holds the lock. Any other failure lets the server go on without one.
  if (m_lock < 0 || ::flock(m_lock, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
  ::close(m_lock);
  throw ScriptError("another server keeps its players in " + m_path +
                    ". Is the game running already?");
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
    // Only the last extension counts: "ab.txt" gives the key "ab", while "ab.txt.copy" and
    // server.json are passed over.
    if (file.path().extension() == ".txt") keys.push_back(file.path().stem().string());
  }
  std::ranges::sort(keys);
  return keys;
}

}  // namespace plorx::devserver
