/*
 * Reads files whole, and writes them so that success means the text is on the disk. One function
 * does the writing and syncs before it closes: replaceFile fills a neighbour with it and renames
 * that into place, appendToFile adds to the end. Damaged files are moved or copied to a name that
 * is free.
 */
#include "devserver/KeepFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <system_error>

#include "engine/base/Guard.h"

namespace plorx::devserver {
namespace {

void writeTo(const std::string& path, int flags, std::string_view text) {
  const int file = ::open(path.c_str(), flags | O_WRONLY | O_CLOEXEC, 0600);
  if (file >= 0) ::fchmod(file, 0600);  // an earlier server let others read it
  bool done = file >= 0;
  while (done && !text.empty()) {
    const ssize_t written = ::write(file, text.data(), text.size());
    // A write may take only a part of the text, or be interrupted before it takes any; both go
    // round again with what is left.
    done = written > 0 || (written < 0 && errno == EINTR);
    if (written > 0) text.remove_prefix(static_cast<size_t>(written));
  }
  done = done && ::fsync(file) == 0;
  // Kept before close, which may put its own error in its place.
  const int error = errno;
  if (file >= 0) ::close(file);
  if (!done) throw std::system_error(error, std::generic_category(), path);
}

// For a damaged file.
std::string freeName(const std::string& path) {
  // Tries x.damaged, then x.damaged-2, x.damaged-3: a rename onto a name in use would wipe out the
  // file kept there.
  std::string aside = path + ".damaged";
  for (int next = 2; std::filesystem::exists(aside); ++next) {
    aside = path + ".damaged-" + std::to_string(next);
  }
  return aside;
}

}  // namespace

std::string readKept(const std::string& path) {
  errno = 0;
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  text << file.rdbuf();
  // Streams do not say why they failed, but errno does; an empty file leaves it at 0 and gives an
  // empty string.
  if (errno != 0) throw std::system_error(errno, std::generic_category(), path);
  return std::move(text).str();
}

void replaceFile(const std::string& path, std::string_view text) {
  const std::string beside = path + ".new";
  try {
    writeTo(beside, O_CREAT | O_TRUNC, text);
  } catch (const std::system_error&) {
    ::unlink(beside.c_str());  // half a file would take the room that is missing
    throw;
  }
  // The neighbour is whole and synced by now, and in the same folder, so this swaps old for new in
  // one step.
  std::filesystem::rename(beside, path);
  // The new name, too. A file system that cannot do that for a folder keeps it in its own time.
  const std::string folder = std::filesystem::path(path).parent_path();
  const int names = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (names < 0) return;
  ::fsync(names);
  ::close(names);
}

bool keepFile(const std::string& path, std::string_view text) {
  return guarded([&] { replaceFile(path, text); });
}

bool appendToFile(const std::string& path, std::string_view text) {
  return guarded([&] { writeTo(path, O_APPEND, text); });
}

void setAside(const std::string& path, const std::string& why) {
  const std::string aside = freeName(path);
  std::filesystem::rename(path, aside);
  ErrorTrap::report(path + " is damaged, and now lies in " + aside + ": " + why);
}

void copyAside(const std::string& path, const std::string& why) {
  const std::string aside = freeName(path);
  // With an error_code, a copy that fails throws nothing and the report still goes out.
  std::error_code failure;
  std::filesystem::copy_file(path, aside, failure);
  ErrorTrap::report(path + " was damaged, and goes on with what is whole. It was copied to " +
                    aside + ": " + why);
}

}  // namespace plorx::devserver
