/*
 * Runs wrapText over a table of texts and widths and compares the lines it yields. A measuring
 * function passed in replaces a real font, so the expected breaks can be counted by hand.
 */
#include "engine/draw/TextWrap.h"

#include <gmock/gmock.h>

#include "engine/base/Utf8.h"

namespace plorx {
namespace {

TEST(TextWrapTest, BreaksWhereReadersExpectIt) {
  struct Case {
    const char* text;
    // A width of 0 means no limit. A letter wider than the limit still gets a line to itself, as
    // the case with width 1 shows.
    float width;
    std::vector<std::string> lines;
  };
  // A Latin letter is 1 wide, a Chinese one 2.
  const Case cases[] = {
      {"", 10, {""}},
      {"领取奖励", 0, {"领取奖励"}},
      {"领取奖励", 4, {"领取", "奖励"}},
      {"领取，奖励", 4, {"领", "取，", "奖励"}},
      {"get all of it", 7, {"get all", "of it"}},
      {"获得gold三个", 7, {"获得", "gold三", "个"}},
      {"unbreakable", 4, {"unbr", "eaka", "ble"}},
      {"一\n\n二", 9, {"一", "", "二"}},
      {"宽", 1, {"宽"}},
      {"太开心了啊 :)", 10, {"太开心了", "啊 :)"}},
      {"一二  三四 ！五", 5, {"一二", "三", "四 ！", "五"}},
      // No sentence ends with a line of one letter; a caption may.
      {"过得了这一关才配见我师父。", 22, {"过得了这一关才配见我", "师父。"}},
      {"过得了这一关才配见，我！", 20, {"过得了这一关才配见，", "我！"}},
      {"高级经验丹", 8, {"高级经验", "丹"}},
  };
  for (const Case& c : cases) {
    std::vector<std::string> lines;
    for (const auto& [begin, letters] :
         wrapText(c.text, c.width, [](char32_t l) { return isWide(l) ? 2.f : 1.f; })) {
      lines.push_back(encodeUtf8(letters));
      // begin counts decoded letters, not bytes, and skips the blank dropped at a break: in "get
      // all of it" the second line begins at 8.
      EXPECT_EQ(decodeUtf8(c.text).substr(begin, letters.size()), letters) << c.text;
    }
    EXPECT_THAT(lines, testing::ElementsAreArray(c.lines)) << c.text;
  }
}

}  // namespace
}  // namespace plorx
