/*
 * Tests an identity number in stages and returns at the first one that fails. The order matters:
 * digits and checkCharacter do bare arithmetic on characters, so length and alphabet have to be
 * settled before them. The check character comes last and covers the 17 characters before it.
 */
#include "runtime/VerifyID.h"

#include <chrono>

namespace plorx {

namespace {

constexpr size_t kLength = 18;

int digits(std::string_view text) {
  int number = 0;
  for (const char c : text) number = number * 10 + (c - '0');
  return number;
}

bool isBirthDate(std::string_view text) {
  const int year = digits(text.substr(0, 4));
  const unsigned month = digits(text.substr(4, 2)), day = digits(text.substr(6, 2));
  // ok() knows month lengths and leap years, so 19000229 is refused.
  return year >= 1900 && year <= 2100 &&
         (std::chrono::year(year) / std::chrono::month(month) / std::chrono::day(day)).ok();
}

// ISO 7064 MOD 11-2.
char checkCharacter(std::string_view number) {
  int sum = 0;
  // Reducing at each step keeps sum between 0 and 10, a valid index into the eleven characters
  // below.
  for (size_t i = 0; i + 1 < kLength; ++i) sum = (sum + number[i] - '0') * 2 % 11;
  return "10X98765432"[sum];
}

}  // namespace

IDCheck VerifyID(std::string_view number) {
  if (number.size() != kLength) return IDCheck::err_length;
  const size_t odd = number.find_first_not_of("0123456789");
  // X is accepted in the last place alone, where it stands for remainder 2; a small x is refused.
  const bool endsInX = odd == kLength - 1 && number[odd] == 'X';
  if (odd != number.npos && !endsInX) return IDCheck::err_unknow_charactor;
  const int province = digits(number.substr(0, 2));
  if (province < 11 || province > 65) return IDCheck::err_province;
  if (!isBirthDate(number.substr(6, 8))) return IDCheck::err_birth_date;
  if (number.back() != checkCharacter(number)) return IDCheck::err_code_sum;
  return IDCheck::err_success;
}

}  // namespace plorx
