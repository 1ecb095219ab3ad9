#pragma once

#include <string>

namespace plorx {

// Whether the sound library may open the file. It trusts the header of an uncompressed one, and a
// sound without channels ends the process.
bool maySound(const std::string& path);

}  // namespace plorx
