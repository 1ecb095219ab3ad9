#pragma once

#include <string>

namespace plorx {

// Whether the sound library may open the file. It trusts the header of an uncompressed one: a sound
// without channels, or with more loops than fit into the file, ends the process.
bool maySound(const std::string& path);

}  // namespace plorx
