/*
 * Finds files by name along the search paths and writes into a single directory. A lookup goes
 * from fullPath() to foldersOf(), which lists a folder once for each search path; found paths and
 * listings are both cached. searchFirst() and remove() drop these caches, while write() and
 * append() leave them alone, so forgetResolved() has to follow before a lookup can notice a new
 * file in a listed folder. Paths for writing pass through writablePath() first.
 */
#include "platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>

#include "engine/base/Guard.h"

namespace fs = std::filesystem;

namespace plorx {
namespace {

// One spelling for each folder, so that names can be appended and search paths compared as text.
// In "/app", "res/../data" becomes "/app/data/" and an empty path "/app/".
std::string asFolder(const std::string& path) {
  std::string folder = fs::absolute(path.empty() ? "." : path).lexically_normal();
  if (folder.back() != '/') folder += '/';
  return folder;
}

bool isFile(const std::string& path) {
  struct stat info{};
  return ::stat(path.c_str(), &info) == 0 && S_ISREG(info.st_mode);
}

std::optional<std::string> readFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  // The file was opened at its end, so the position is its size; a failed tellg() gives -1, which
  // counts as 0.
  std::string text(static_cast<size_t>(std::max<std::streamoff>(0, file.tellg())), '\0');
  file.seekg(0);
  if (!file.read(text.data(), static_cast<std::streamsize>(text.size()))) return std::nullopt;
  return text;
}

// Empty where there is no such folder, nothing where it cannot be listed.
std::optional<std::set<std::string, std::less<>>> filesIn(const std::string& folder) {
  std::set<std::string, std::less<>> files;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end;
       entry.increment(error)) {
    std::error_code unknown;
    if (entry->is_regular_file(unknown)) files.insert(entry->path().filename());
  }
  // A missing folder is a sure answer, an empty set. Other errors leave open what is in it, and
  // fullPath() then asks for each file.
  const bool missing =
      error == std::errc::no_such_file_or_directory || error == std::errc::not_a_directory;
  if (error && !missing) return std::nullopt;
  return files;
}

// Opens with O_TRUNC or O_APPEND from `how`. The loop is needed because write() may take only part
// of the text or be interrupted by a signal.
bool put(const std::string& path, std::string_view text, int how) {
  const int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | how, 0666);
  if (file < 0) return false;
  bool done = true;
  while (done && !text.empty()) {
    const ssize_t count = ::write(file, text.data(), text.size());
    if (count < 0 && errno == EINTR) continue;
    done = count > 0;
    if (done) text.remove_prefix(static_cast<size_t>(count));
  }
  // Before the new file takes the old one's name its text has to be there, or a power cut leaves
  // neither.
  if (done && (how & O_TRUNC)) done = ::fsync(file) == 0;
  // Closes in any case, after a failure too, and close() itself can still report an error.
  return ::close(file) == 0 && done;
}

}  // namespace

Files::Files(const std::string& installed, const std::string& writable)
    : m_installed(asFolder(installed)), m_writable(asFolder(writable)), m_searchPaths{m_installed} {
  createDirectory("");
}

void Files::searchFirst(const std::string& folder) {
  const std::string path = asFolder(folder);
  // Removed before it is inserted, so no folder is on the list twice.
  std::erase(m_searchPaths, path);
  m_searchPaths.insert(m_searchPaths.begin(), path);
  forgetResolved();
}

std::string Files::fullPath(std::string_view name) const {
  if (name.empty()) return {};
  // A full path skips both the search paths and the caches.
  if (name.front() == '/') return isFile(std::string(name)) ? std::string(name) : std::string();
  if (const auto found = m_resolved.find(name); found != m_resolved.end()) return found->second;
  const size_t start = name.rfind('/') + 1;  // npos + 1 is 0
  const std::string_view file = name.substr(start);
  // "res/ui/a.png" is split into "res/ui/" and "a.png"; the first search path that has the file
  // wins.
  for (const Folder& folder : foldersOf(name.substr(0, start))) {
    std::string path = folder.path + std::string(file);
    if (folder.files ? folder.files->contains(file) : isFile(path)) {
      return m_resolved.emplace(name, std::move(path)).first->second;
    }
  }
  return {};
}

// Most pictures are drawn by the theme, and a screen asks for dozens: to look for each of them on
// the disk would take longer than to read their folder.
const std::vector<Files::Folder>& Files::foldersOf(std::string_view name) const {
  // The reference stays valid while others are added, as map nodes do not move, but not beyond
  // forgetResolved().
  if (const auto known = m_folders.find(name); known != m_folders.end()) return known->second;
  std::vector<Folder> folders;
  for (const std::string& searched : m_searchPaths) {
    std::string path = searched + std::string(name);
    std::optional files = filesIn(path);
    // Search paths without files here are left out, so later lookups do not touch them.
    if (!files || !files->empty()) folders.push_back({std::move(path), std::move(files)});
  }
  return m_folders.emplace(name, std::move(folders)).first->second;
}

void Files::forgetResolved() {
  m_resolved.clear();
  m_folders.clear();
}

std::optional<std::string> Files::read(std::string_view name) const {
  const std::string path = fullPath(name);
  return path.empty() ? std::nullopt : readFile(path);
}

std::string Files::writablePath(std::string_view path) const {
  // Normalised before the check: "a/../b" becomes "b" and passes, "a/../../b" becomes "../b" and
  // throws. An empty path or "." means the directory itself, so remove("") empties all of it.
  const fs::path inside = fs::path(path).lexically_normal();
  if (inside.is_absolute() || (!inside.empty() && *inside.begin() == ".."))
    throw ScriptError("path leaves the writable directory: " + std::string(path));
  return m_writable + (inside == "." ? std::string() : inside.string());
}

bool Files::isWritten(std::string_view path) const { return isFile(writablePath(path)); }

std::optional<std::string> Files::readWritten(std::string_view path) const {
  const std::string full = writablePath(path);
  return isFile(full) ? readFile(full) : std::nullopt;
}

bool Files::createDirectory(std::string_view path) {
  const std::string full = writablePath(path);
  std::error_code error;
  fs::create_directories(full, error);
  // Asked separately, because create_directories() returns false also for a folder that was there
  // before.
  return fs::is_directory(full, error);
}

bool Files::remove(std::string_view path) {
  std::error_code error;
  fs::remove_all(writablePath(path), error);
  forgetResolved();
  return !error;
}

bool Files::write(std::string_view path, std::string_view text) {
  // The new text lies in the same folder, so the rename stays within one file system and replaces
  // the old file in one step. After a failure the old file is untouched.
  const std::string full = writablePath(path), beside = full + ".new";
  if (put(beside, text, O_TRUNC) && ::rename(beside.c_str(), full.c_str()) == 0) return true;
  ::unlink(beside.c_str());
  return false;
}

// Creates a missing file. Unlike write() it works in place, so a failure can leave part of the
// text behind.
bool Files::append(std::string_view path, std::string_view text) {
  return put(writablePath(path), text, O_APPEND);
}

// EDQUOT is the user's quota being used up, even if the disk itself has room.
bool diskIsFull(int error) { return error == ENOSPC || error == EDQUOT; }

}  // namespace plorx
