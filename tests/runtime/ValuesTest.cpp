/*
 * Checks the readers of numbers and points, which throw on text they cannot take, and the count of
 * characters in UTF-8.
 */
#include "runtime/Values.h"

#include <gtest/gtest.h>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

TEST(ValuesTest, ReadsNumbersAndRefusesTheRest) {
  // Unlike C's function, this atoi keeps fractions and throws where the other would give 12.
  EXPECT_EQ(atoi(""), 0);
  EXPECT_EQ(atoi("2.5"), 2.5);
  EXPECT_THROW(atoi("12abc"), ScriptError);
}

TEST(ValuesTest, CountsCharacters) {
  // The cut character E4 B8 counts as one.
  const std::pair<const char*, size_t> cases[] = {
      {"", 0}, {"abc", 3}, {"三个字", 3}, {"a\xE4\xB8", 2}, {"😀!", 2}};
  for (const auto& [text, count] : cases) EXPECT_EQ(utfstrlen(text), count) << text;
}

TEST(ValuesTest, ReadsPoints) {
  EXPECT_EQ(PointFromString("{12, -3.5}"), (Vec2{12, -3.5}));
  for (const char* text : {"", "12,3", "{12}", "}1,2{", "{1 2},"}) {
    EXPECT_THROW(PointFromString(text), ScriptError) << text;
  }
}

}  // namespace
}  // namespace plorx
