#pragma once

#include <string>
#include <string_view>

namespace plorx {

// How an attribute is shown.
struct AttributeInfo {
  bool rate;              // in ten-thousandths, not an amount
  std::string_view name;  // of its text
  int icon;               // img_fabaobuff_1 to 5: attack, defence, strength, elements, the rest
};

// Null for an id that is never shown.
const AttributeInfo* attributeInfo(int attribute);
std::string attributeName(int attribute);
// "350", or "2%" for a rate.
std::string amountText(int attribute, int amount);

}  // namespace plorx
