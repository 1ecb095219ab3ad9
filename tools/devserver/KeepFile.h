#pragma once

#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

#include "engine/base/Guard.h"

namespace plorx::devserver {

// Beside, then in place: an interrupted server leaves no half-written file. A full disk keeps the
// old one, and is reported; the game goes on, and the next change writes everything.
inline void keepFile(const std::string& path, std::string_view text) {
  guarded([&] {
    const std::string beside = path + ".new";
    std::ofstream file(beside);
    file << text;
    file.close();
    if (!file) throw ScriptError(beside + " cannot be written");
    std::filesystem::rename(beside, path);
  });
}

}  // namespace plorx::devserver
