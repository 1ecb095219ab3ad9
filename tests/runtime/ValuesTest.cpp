#include "runtime/Values.h"

#include <gtest/gtest.h>

#include "engine/Guard.h"

namespace plorx {
namespace {

TEST(ValuesTest, ReadsWholeTextsAsNumbers) {
  const std::pair<const char*, std::optional<double>> cases[] = {
      {"", 0},     {" 42 ", 42}, {"0x10", 16}, {"7.5", 7.5}, {"-3", -3},   {"+2e3", 2000},
      {"7a", {}},  {" ", {}},    {"--3", {}},  {"inf", {}},  {"0x-5", {}}, {"-0X1f", -31},
      {"1 2", {}}, {"0x", {}},   {".5", 0.5},  {"nan", {}},
  };
  for (const auto& [text, number] : cases) EXPECT_EQ(parseNumber(text), number) << text;
  EXPECT_EQ(atoi("2.5"), 2.5);
  EXPECT_THROW(atoi("12abc"), ScriptError);
}

TEST(ValuesTest, CountsCharacters) {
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
