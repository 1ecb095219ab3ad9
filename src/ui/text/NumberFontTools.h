#pragma once

#include <cstdint>
#include <string_view>

#include "engine/base/Ref.h"

namespace plorx {

class Node;

// Numbers from one picture for each digit. `format` names them, "%s" being the digit.
class NumberFontTools {
 public:
  static Ref<Node> createByFormat(std::string_view format, int64_t value);
  // Adds the digits to the node and makes it as large as they are.
  static void createForContainerByFormat(Node& container, std::string_view format, int64_t value);
};

}  // namespace plorx
