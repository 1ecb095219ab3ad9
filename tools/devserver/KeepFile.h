#pragma once

#include <string>
#include <string_view>

namespace plorx::devserver {

// Throws a std::system_error for a file that is there and cannot be read: it is not damaged, and
// may be read another time.
std::string readKept(const std::string& path);

// All three reach the disk before they return, so that a power cut takes nothing back.

// Beside, then in place: an interrupted server leaves no half-written file, a full disk the old
// one. Throws a std::system_error.
void replaceFile(const std::string& path, std::string_view text);
// The same where the game goes on without. False when it has failed, which is reported.
[[nodiscard]] bool keepFile(const std::string& path, std::string_view text);
// Behind what the file holds. One that is not there is not made.
[[nodiscard]] bool appendToFile(const std::string& path, std::string_view text);

// A damaged file is kept under another name, and reported: something new may begin in its place.
void setAside(const std::string& path, const std::string& why);
// The same for one that its reader can mend: it stays.
void copyAside(const std::string& path, const std::string& why);

}  // namespace plorx::devserver
