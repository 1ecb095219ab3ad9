/*
 * Demangles a type's name, or keeps it raw if that fails, and cuts it to its last part.
 */
#include "engine/base/TypeName.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

namespace plorx {

std::string typeName(const std::type_info& type) {
  const std::unique_ptr<char, void (*)(void*)> readable(
      abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
  std::string name = readable ? readable.get() : type.name();
  // Arguments go first, as they may hold colons: a::B<c::D> gives B.
  name.resize(std::min(name.find('<'), name.size()));
  const size_t colons = name.rfind("::");
  return colons == name.npos ? name : name.substr(colons + 2);
}

}  // namespace plorx
