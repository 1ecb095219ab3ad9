#pragma once

#include <string>

#include "devserver/Kept.h"

namespace plorx::devserver {

// The text file of one player, with a copy beside it.
class PlayerFile {
 public:
  // An empty path keeps nothing.
  explicit PlayerFile(std::string path) : m_path(std::move(path)) {}

  // Nothing when there is no file. Of what is damaged in it, only that is lost which the copy
  // lacks, too; without a role it is a ScriptError. A file that cannot be read is a
  // std::system_error.
  Kept load();
  // Adds the numbers that have changed, and all else that is not yet written, at the file's end, or
  // writes the file anew. Without a role there is nothing to keep.
  void save(Kept& kept, const Kept::Values& changes);
  // False while the disk does not take what has changed.
  bool isSaved() const { return m_saved; }

 private:
  std::string read(const std::string& path, Kept& kept);

  std::string m_path;
  bool m_saved = true;
  size_t m_whole = 0, m_appended = 0;  // bytes: of the first record, and of those behind it
};

}  // namespace plorx::devserver
