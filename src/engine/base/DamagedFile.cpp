/*
 * Writes one line to stderr: the name, a blank, the reason.
 */
#include "engine/base/DamagedFile.h"

#include <fmt/format.h>

#include <cstdio>

namespace plorx {

void tellDamaged(std::string_view file, std::string_view why) {
  fmt::print(stderr, "{} {}\n", file, why);
}

}  // namespace plorx
