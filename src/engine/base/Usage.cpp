/*
 * Usage that was asked for goes to stdout with 0, otherwise to stderr with 2.
 */
#include "engine/base/Usage.h"

#include <cstdio>

namespace plorx {

int tellUsage(std::string_view word, const char* usage) {
  const bool asked = word == "--help" || word == "-h";
  std::fputs(usage, asked ? stdout : stderr);
  return asked ? 0 : 2;
}

}  // namespace plorx
