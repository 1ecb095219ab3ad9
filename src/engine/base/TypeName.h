#pragma once

#include <string>
#include <typeinfo>

namespace plorx {

// As it stands in the code, without the namespace.
std::string typeName(const std::type_info& type);

}  // namespace plorx
