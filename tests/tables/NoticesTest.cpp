/*
 * Pins down how a notice's id and arguments become marquee text, a chat record and a line of the
 * guild's log. The fixture swaps in small item and notice sheets of its own, so the expected
 * strings follow from the rows below. The sheets are looked up in `instead` at the time of
 * reading, hence a text counts only for reads made after it was put there.
 */
#include "tables/Notices.h"

#include <gtest/gtest.h>

#include "ShippedTables.h"

namespace plorx {
namespace {

using Argument = Notice::Argument;

const Argument sword{.type = 1, .number = 5, .text = "5"};
const Argument shield{.type = 1, .number = 6, .text = "6"};

struct NoticesTest : testing::Test, ShippedTables {
  NoticesTest() {
    instead["item_main_conf"] =
        "id,name,big_type,small_type,pinzhi\n"
        "5,剑,1,1,3\n"
        "6,盾,1,2,5\n";
    instead["sysnotice_main_conf"] =
        "id,type,is_save,content,chat_content\n"
        "1,0,1,%s得%s和%s,%s得%s和%s\n"
        "2,0,1,\"<color=FFFF00,content=%s><color=$,content=%s>\",%s得%s\n"
        "7,0,1,\"<color=$,content=%s><color=$,content=%s>\",%s换%s\n"
        "8,1,1,%s,%s\n"
        "9,0,1,第%s关,第%s关\n";
  }
  MarqueeEntry convert(int id, std::vector<Argument> arguments) {
    return convertNoticeUnit(tables, {id, std::move(arguments)}, "我");
  }
};

Argument name(std::string text) { return {.type = 1000, .text = std::move(text)}; }

TEST_F(NoticesTest, MarqueeText) {
  // With id 99, which has no row, a lone argument is wrapped in a default segment, and no
  // arguments give an empty text. In known rows the colour $ is filled in from the item's quality:
  // pinzhi 3 gives 00FFFF and 5 gives F99B3B. A place without an argument becomes empty, and its $
  // stays.
  const struct {
    int id;
    std::vector<Argument> arguments;
    std::string text;
  } cases[] = {
      {99, {}, ""},
      {99, {name("a,b")}, "<color=FFFF00,size=22,content=a，b,stroke_color=000000,stroke_size=2>"},
      {8, {name("甲")}, ""},
      {9, {{.type = 0, .number = 12, .text = ""}}, "第12关"},
      {7, {sword, shield}, "<color=00FFFF,content=剑><color=F99B3B,content=盾>"},
      // The first gift names its card by number, whatever the type says.
      {1, {name("甲"), {.type = 1000, .number = 6, .text = "?"}, name("乙")}, "甲得盾和乙"},
      // A name can neither end its segment nor take an item's colour.
      {2, {name("$>,%s"), sword}, "<color=FFFF00,content=$＞，%s><color=00FFFF,content=剑>"},
      {2, {name("甲")}, "<color=FFFF00,content=甲><color=$,content=>"},
  };
  for (const auto& c : cases) EXPECT_EQ(convert(c.id, c.arguments).text, c.text) << c.id;
}

TEST_F(NoticesTest, TheOwnLotteryDrawWaitsForTheLottery) {
  const MarqueeEntry own = convert(2, {name("我"), sword});
  EXPECT_FALSE(own.showable);
  EXPECT_EQ(own.cardName, "剑");
  EXPECT_TRUE(convert(2, {name("他"), sword}).showable);
  EXPECT_TRUE(convert(7, {name("我"), sword}).showable);
}

TEST_F(NoticesTest, TheChatRecordLeavesOutWhatItCannotFill) {
  EXPECT_EQ(noticeChatText(tables, {2, {name("甲"), sword}}), "甲得剑");
  // One place without its argument drops the whole record, where the marquee leaves a blank. No
  // arguments at all give the pattern as it stands.
  EXPECT_EQ(noticeChatText(tables, {2, {name("甲")}}), std::nullopt);
  EXPECT_EQ(noticeChatText(tables, {2, {}}), "%s得%s");
  EXPECT_EQ(noticeChatText(tables, {99, {name("甲")}}), std::nullopt);
}

TEST_F(NoticesTest, TheGuildsLogNamesOneOrTwoPlayers) {
  // Id 10 is in neither sheet set up above, so the wording is a shipped one; only the names and
  // their order are checked.
  const std::string one = guildLogText(tables, 10, "甲", "乙");
  EXPECT_NE(one.find("甲"), one.npos);
  EXPECT_EQ(one.find("乙"), one.npos);
  const std::string both = guildLogText(tables, 7, "a,b>", "乙");
  EXPECT_LT(both.find("a，b＞"), both.find("乙"));
  EXPECT_NE(both.find("乙"), both.npos);
  EXPECT_EQ(guildLogText(tables, 99, "甲", "乙"), "");
}

}  // namespace
}  // namespace plorx
