/*
 * Divine answers are sent through the routes to check how DivineData merges them and turns ids
 * into a picture, a phrase and the wording of a bonus. The merged fortune lives in a singleton
 * that keeps its fields from one answer to the next, while the bonus texts are static and depend
 * on the given unit alone.
 */
#include "features/divine/Divine.h"
#include "features/divine/DivineData.h"
#include "msgdivine.pb.h"
#include "net/Messages.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class DivineDataTest : public PlayerTest {
 protected:
  DivineDataTest() { addDivineRoutes(QKMessage::sharedMessage()); }
};

TEST_F(DivineDataTest, AFortuneKeepsWhatTheNextAnswerLeavesOut) {
  const DivineData& divine = DivineData::getInstance();
  EXPECT_EQ(divine.secondsToRenewal(), 0);
  EXPECT_EQ(divine.picture(), 0);
  answer<MsgAnsDivine>(msgType_Divine,
                       "opt: 1 divine_info { left_words_id: 22 consume_gold: 50 "
                       "divine_list { module_id: 1 } bad_list: 4 bad_list: 5 }");
  // The id goes from 22 to 12 and bad_list from 4, 5 to just 6, since a repeated field that
  // arrives replaces the held one instead of being appended. The gold and divine_list were left
  // out and stay.
  answer<MsgAnsDivine>(msgType_Divine, "opt: 2 divine_info { left_words_id: 12 bad_list: 6 }");
  answer<MsgAnsDivine>(msgType_Divine, "opt: 1");
  EXPECT_EQ(describe(divine.getMsgAns()),
            "opt: 1 divine_info { left_words_id: 12 consume_gold: 50 divine_list { module_id: 1 } "
            "bad_list: 6 }");
  EXPECT_EQ(divine.picture(), 2);
}

TEST_F(DivineDataTest, TheLeftPhraseChoosesItsGuardian) {
  // The picture is not the tens digit itself: 13 gives 2 and 21 gives 1. An unknown id such as 77
  // gives picture 0 and no phrase.
  const struct {
    int id, picture;
    const char* phrase;
  } cases[] = {{13, 2, "青龙御天"}, {21, 1, "白虎眈眈"}, {32, 3, "玄武出水"},
               {41, 4, "朱雀翩跹"}, {5, 5, "诸神归位"},  {77, 0, ""}};
  for (const auto& c : cases) {
    answer<MsgAnsDivine>(msgType_Divine,
                         "divine_info { left_words_id: " + std::to_string(c.id) + " }");
    EXPECT_EQ(DivineData::getInstance().picture(), c.picture) << c.id;
    EXPECT_EQ(DivineData::getInstance().leftPhrase(), c.phrase) << c.id;
  }
}

TEST_F(DivineDataTest, BonusesAreWorded) {
  // Type 0 words the value as a plain count. Types 1 and 2 read it as tenths of a percent without
  // its sign, so -55 becomes 5.5% and 20 becomes 2%. Modules 13 and 0 have no text.
  const struct {
    int module, type, value;
    const char *name, *effect;
  } cases[] = {
      {1, 0, 55, "天机渔场", "有几率额外获得55个物品"},
      {-3, 1, -55, "摇钱树", "获得的金钱提高5.5%"},
      {12, 2, 20, "仙灵店铺", "商品价格下调2%"},
      {13, 0, 1, "", ""},
      {0, 0, 1, "", ""},
  };
  for (const auto& c : cases) {
    MsgDivineUnit bonus;
    bonus.set_module_id(c.module);
    bonus.set_type(c.type);
    bonus.set_value(c.value);
    EXPECT_EQ(DivineData::moduleText(bonus), c.name) << c.module;
    EXPECT_EQ(DivineData::effectText(bonus), c.effect) << c.module;
  }
}

}  // namespace
}  // namespace plorx
