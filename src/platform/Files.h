#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/FileSource.h"

namespace plorx {

// Reads the client's files through an ordered list of folders, and keeps what it writes in one
// directory of its own.
class Files : public FileSource {
 public:
  // `installed` holds the shipped files (`res/...`) and is the first search path; `writable` is
  // created when it is missing.
  Files(const std::string& installed, const std::string& writable);

  // Both end in "/".
  const std::string& installed() const { return m_installed; }
  const std::string& writable() const { return m_writable; }

  // --- reading ---
  // A `name` is relative to a search path, or a full path.
  const std::vector<std::string>& searchPaths() const { return m_searchPaths; }
  // A path that is already on the list moves to the front.
  void searchFirst(const std::string& folder);
  // "" when no search path has the file. Found places, and what stands in a folder, are remembered
  // until forgetResolved().
  std::string fullPath(std::string_view name) const override;
  void forgetResolved();
  bool exists(std::string_view name) const { return !fullPath(name).empty(); }
  // The whole file; nothing when it is missing or cannot be read.
  std::optional<std::string> read(std::string_view name) const override;

  // --- the writable directory ---
  // A `path` is relative to it. One that would lead out of it, by ".." or as a full path, throws
  // ScriptError.
  std::string writablePath(std::string_view path) const;
  bool isWritten(std::string_view path) const;
  std::optional<std::string> readWritten(std::string_view path) const;
  // With its parents; true also when it was there before.
  bool createDirectory(std::string_view path);
  // A file, or a directory with all that is in it; true when nothing is left.
  bool remove(std::string_view path);
  // Replaces the file as a whole: a reader, or a start after a crash, finds the old or the new
  // text.
  [[nodiscard]] bool write(std::string_view path, std::string_view text);
  bool append(std::string_view path, std::string_view text);

 private:
  struct Folder {
    std::string path;
    std::optional<std::set<std::string, std::less<>>> files;  // nothing: ask for each by its name
  };
  const std::vector<Folder>& foldersOf(std::string_view name) const;

  std::string m_installed, m_writable;
  std::vector<std::string> m_searchPaths;
  mutable std::map<std::string, std::string, std::less<>> m_resolved;
  mutable std::map<std::string, std::vector<Folder>, std::less<>> m_folders;
};

// Whether the system has refused to write with this `errno` since there is no room left.
bool diskIsFull(int error);

}  // namespace plorx
