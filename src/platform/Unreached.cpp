/*
 * Prints a failure only when insert adds the server, so repeats stay silent until forget.
 */
#include "platform/Unreached.h"

#include <fmt/format.h>

#include <cstdio>

namespace plorx {

void Unreached::tell(const std::string& server, std::string_view why) {
  if (m_told.insert(server).second) fmt::print(stderr, "cannot reach {}: {}\n", server, why);
}

}  // namespace plorx
