#pragma once

#include <string_view>

namespace plorx {

enum class IDCheck {
  err_success = 0,
  err_length = 1,
  err_province = 2,
  err_birth_date = 3,
  err_code_sum = 4,
  err_unknow_charactor = 5,
};

// Checks a resident identity number of 18 characters (GB 11643-1999). The first fault found counts.
IDCheck VerifyID(std::string_view number);

}  // namespace plorx
