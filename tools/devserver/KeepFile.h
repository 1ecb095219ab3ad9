#pragma once

#include <string>
#include <string_view>

namespace plorx::devserver {

// Both reach the disk before they return, so that a power cut takes nothing back. False when they
// could not, which is reported.

// Beside, then in place: an interrupted server leaves no half-written file, a full disk the old
// one.
[[nodiscard]] bool keepFile(const std::string& path, std::string_view text);
// Behind what the file holds. One that is not there is not made.
[[nodiscard]] bool appendToFile(const std::string& path, std::string_view text);

// A damaged file is kept under another name, and reported: something new may begin in its place.
void setAside(const std::string& path, const std::string& why);

}  // namespace plorx::devserver
