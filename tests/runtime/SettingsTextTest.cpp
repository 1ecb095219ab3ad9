/*
 * Writes a settings table with serialize and reads it back, then feeds unserialize foreign and
 * broken text, for which it must give no value.
 */
#include "runtime/SettingsText.h"

#include <gtest/gtest.h>

namespace plorx {
namespace {

TEST(SettingsTextTest, ReadsWhatItWrites) {
  // The name stands before 100001 here but behind it in the text, where the numbers come first.
  const SettingsTable table = {
      {1.0, 1.0}, {2.0, 2.5}, {"name", "三"}, {100001.0, SettingsTable{{1.0, -0.5}}}};
  const std::string text = serialize(table);
  EXPECT_EQ(text, R"({[1] = 1,[2] = 2.5,[100001] = {[1] = -0.5,},["name"] = "三",})");
  EXPECT_EQ(unserialize(text), SettingsValue(table));
  // Wherever a write was cut short, the setting counts as absent.
  for (size_t cut = 0; cut < text.size(); ++cut) {
    EXPECT_FALSE(unserialize(text.substr(0, cut))) << cut;
  }
}

TEST(SettingsTextTest, ReadsWhatOthersWrite) {
  // A nil value leaves no entry, and the later [2] replaces 1e1 with 3.
  EXPECT_EQ(unserialize(" { [1] = nil, [2]=1e1 ,[2] = 3,}\n"),
            SettingsValue(SettingsTable{{2.0, 3.0}}));
  EXPECT_EQ(unserialize("\"text\""), SettingsValue("text"));
  for (const char* text : {"[nil]", "nil", "os.exit()", "{[1] = true,}", "{1,2}", "{[1] = 1}",
                           "1 2", "{[1] = \"a\"b\",}", "{[nil] = 1,}"}) {
    EXPECT_FALSE(unserialize(text)) << text;
  }
  std::string deep;
  // This many open tables must be refused without exhausting the call stack.
  for (int i = 0; i < 100000; ++i) deep += "{[1] = ";
  EXPECT_FALSE(unserialize(deep));
}

}  // namespace
}  // namespace plorx
