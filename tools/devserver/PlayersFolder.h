#pragma once

#include <string>
#include <vector>

namespace plorx::devserver {

// Where the server keeps its players. It is his alone as long as this lives; a folder that another
// server uses, or that cannot be written, is refused with a ScriptError.
class PlayersFolder {
 public:
  // "" is none.
  explicit PlayersFolder(std::string path);
  ~PlayersFolder();
  PlayersFolder(const PlayersFolder&) = delete;
  PlayersFolder& operator=(const PlayersFolder&) = delete;

  // "" without a folder.
  std::string accounts() const { return m_path.empty() ? "" : m_path + "/server.json"; }
  std::string role(const std::string& key) const;
  // The keys of all roles that it holds.
  std::vector<std::string> roles() const;

 private:
  std::string m_path;
  int m_lock = -1;
};

}  // namespace plorx::devserver
