#pragma once

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "engine/base/Guard.h"

namespace plorx::devserver {

// A power cut may else leave the new name without its text.
inline bool reachesDisk(const std::string& path) {
  const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
  const bool done = file >= 0 && ::fsync(file) == 0;
  if (file >= 0) ::close(file);
  return done;
}

// Beside, then in place: an interrupted server leaves no half-written file. A full disk keeps the
// old one, and is reported; the game goes on, and the next change writes everything.
inline void keepFile(const std::string& path, std::string_view text) {
  guarded([&] {
    const std::string beside = path + ".new";
    std::ofstream file(beside);
    file << text;
    file.close();
    if (!file || !reachesDisk(beside)) throw ScriptError(beside + " cannot be written");
    std::filesystem::rename(beside, path);
  });
}

}  // namespace plorx::devserver
