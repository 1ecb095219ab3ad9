/*
 * Runs identity numbers through VerifyID and checks which fault it names when several could apply.
 */
#include "runtime/VerifyID.h"

#include <gtest/gtest.h>

namespace plorx {
namespace {

TEST(VerifyIDTest, TheFirstFaultCounts) {
  using enum IDCheck;
  // Many entries end in a wrong check digit as well, yet the fault in the province or date is
  // named first. The year 1880 is refused although its check digit is right. 1900 was no leap
  // year, but 2000 was. 2100 passes as a birth year and fails at the sum, while 2122 does not
  // pass.
  const std::pair<const char*, IDCheck> cases[] = {
      {"11010519491231002X", err_success},
      {"440524188001010014", err_birth_date},
      {"11010519491231002x", err_unknow_charactor},
      {"1101051949123100X2", err_unknow_charactor},
      {"110105194912310021", err_code_sum},
      {"11010519491231002", err_length},
      {"11010519491231002XX", err_length},
      {"身份证号码六", err_unknow_charactor},  // 18 bytes
      {"100105194912310021", err_province},
      {"660105194912310021", err_province},
      {"110105190002290021", err_birth_date},
      {"110105194913010021", err_birth_date},
      {"110105212212310021", err_birth_date},
      {"110105200002290021", err_success},   // a leap day
      {"650105210012310021", err_code_sum},  // a day to come
  };
  for (const auto& [number, result] : cases) EXPECT_EQ(VerifyID(number), result) << number;
}

}  // namespace
}  // namespace plorx
