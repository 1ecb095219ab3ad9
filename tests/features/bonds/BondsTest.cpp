/*
 * Checks elements, affinities and the name book by telling their server answers and then reading
 * the singletons that keep them. Actions that cost something are tried just below and exactly at
 * their price: a refusal returns a non-zero id and sends nothing, a success returns 0 and sends
 * one request. Silver is set straight on the role, while stones arrive through knapsack answers.
 */
#include "features/bonds/Bonds.h"

#include "features/bonds/ElementData.h"
#include "features/bonds/NameBook.h"
#include "features/bonds/QingYiData.h"
#include "msgchange.pb.h"
#include "msgfriendship.pb.h"
#include "msgknapsack.pb.h"
#include "msgnamebook.pb.h"
#include "net/MsgType.h"
#include "player/GameRole.h"
#include "support/PlayerFixture.h"
#include "tables/columns/Cards.h"

namespace plorx {
namespace {

class BondsTest : public PlayerTest {
 protected:
  BondsTest() { addBondsRoutes(QKMessage::sharedMessage()); }
};

TEST_F(BondsTest, AnElementChangeReachesTheRoleAndTheSkills) {
  const ElementData& elements = ElementData::getInstance();
  answer<MsgAnsChange>(msgType_Change, R"(opt: 5
    element_list { element: 1 skill_list { skill_id: 11 skill_level: 3 } }
    element_list { element: 2 skill_list { skill_id: 11 skill_level: 4 } stage: 6 })");
  answer<MsgAnsChange>(msgType_Change, "opt: 1 element: 2");
  // The empty element_list in this answer must not replace the skills told under opt 5, which are
  // read again below.
  answer<MsgAnsChange>(msgType_Change, "opt: 6 sign_name: 'name' element_list {}");
  EXPECT_EQ(GameRole::getRole().wuxing, 2);
  EXPECT_EQ(GameRole::getRole().nickName, "name");
  EXPECT_EQ(elements.getSkillLevel(2, 11), 4);
  // A skill not learned and an element not listed both read as level 0.
  EXPECT_EQ(elements.getSkillLevel(2, 12), 0);
  EXPECT_EQ(elements.getSkillLevel(3, 11), 0);
}

TEST_F(BondsTest, AnElementHasItsPrice) {
  GameRole::getRole().jinqian = 19999;
  EXPECT_EQ(ElementData::getInstance().changeElement(3, {}), 303);
  EXPECT_EQ(newRequest(), "");
  GameRole::getRole().jinqian = 20000;
  EXPECT_EQ(ElementData::getInstance().changeElement(3, {}), 0);
  EXPECT_EQ(newRequest(), "1040 gid: 0 opt: 1 element: 3");
}

TEST_F(BondsTest, AnAffinityRisesWithTheStonesOfBothCards) {
  QingYiData& affinities = QingYiData::getInstance();
  answer<MsgAnsFriendship>(msgType_Friendship, R"(
    friendship_list { id: 1 level: 1 } friendship_list { id: 2 level: 36 })");
  // A later answer adds to the list and doesn't replace it, so id 1 keeps its level.
  answer<MsgAnsFriendship>(msgType_Friendship, "friendship_list { id: 3 level: 2 }");
  EXPECT_EQ(affinities.getQingYiLvlById(1), 1);
  EXPECT_EQ(affinities.getQingYiLvlById(4), std::nullopt);
  EXPECT_FALSE(affinities.getNextLevel(2));

  const QingYiData::Cost cost = affinities.getCost(1);
  EXPECT_EQ(cost.mainStones.count, 5);
  EXPECT_EQ(cost.silver, 15000);
  // The steps below rely on two different stones; with one id for both, filling the main stones
  // would fill the second ones too.
  ASSERT_NE(cost.mainStones.id, cost.secondStones.id);
  const auto hold = [this](int item, int count) {
    answer<MsgAnsKnapsack>(msgType_Napsack,
                           "opt: 2 item_list { item_info { item_id: " + std::to_string(item) +
                               " item_num: " + std::to_string(count) + " } }");
  };
  hold(cost.secondStones.id, 4);
  // The main stones are checked first: 0 of 5 are held, so their id is returned although the
  // second ones are short as well, with 4 of 5.
  EXPECT_EQ(affinities.raise(1, {}), cost.mainStones.id);
  hold(cost.mainStones.id, 5);
  EXPECT_EQ(affinities.raise(1, {}), cost.secondStones.id);
  EXPECT_EQ(newRequest(), "");
  hold(cost.secondStones.id, 5);
  EXPECT_EQ(affinities.raise(1, {}), 0);
  EXPECT_EQ(newRequest(), "1067 gid: 0 opt: 2 id: 1");
}

TEST_F(BondsTest, AnAffinitysLevelsAddUpByAttribute) {
  using Gains = std::vector<QingYiData::Gain>;
  const QingYiData& affinities = QingYiData::getInstance();
  answer<MsgAnsFriendship>(msgType_Friendship, R"(
    friendship_list { id: 1 level: 1 } friendship_list { id: 2 level: 36 })");
  EXPECT_EQ(affinities.getGains(3), Gains{});
  // The extra parentheses keep the commas inside the braces from splitting the macro's arguments.
  EXPECT_EQ(affinities.getGains(1), (Gains{{1, 350}}));
  // The order counts in this comparison, and it isn't numerical: 9 and 10 come before 7 and 8. An
  // affinity without a level, like 3 above, has no gains.
  EXPECT_EQ(affinities.getGains(2),
            (Gains{{1, 9000}, {9, 1200}, {10, 1200}, {7, 1200}, {8, 1200}, {26, 1200}}));
}

TEST_F(BondsTest, TheNameBookGoesOnPointByPoint) {
  const NameBook& book = NameBook::getInstance();
  // The steps build on each other: an answer with only sub_level keeps the main level told before,
  // and one without name_book_info changes nothing. Level 20 is therefore still in force at the
  // last step, where sub_level 5 completes the book.
  const struct {
    const char* answer;
    int attack, gained;  // so far, and the item of the next point
    bool complete;
  } steps[] = {
      {"", 0, 0, false},
      {"name_book_info { main_level: 1 sub_level: 1 }", 10, 0, false},
      {"name_book_info { sub_level: 4 }", 10, 20018, false},
      {"opt: 1", 10, 20018, false},
      {"name_book_info { main_level: 20 sub_level: 4 }", 0, 0, false},
      {"name_book_info { sub_level: 5 }", 0, 0, true},
  };
  for (const auto& step : steps) {
    answer<MsgAnsNameBook>(msgType_NameBook, step.answer);
    EXPECT_EQ(book.isComplete(), step.complete) << step.answer;
    // The zeros given for the two level 20 steps are not compared; only completeness is checked
    // there.
    if (book.getmainlel() == 20) continue;
    const Row row = book.getCurrentRow();
    EXPECT_EQ(row.whole(NAME_BOOK_PHYSICAL_ATTACKS_LEVEL), step.attack) << step.answer;
    EXPECT_EQ(row.whole(NAME_BOOK_GAIN_ITEM_ID), step.gained) << step.answer;
    EXPECT_EQ(book.getCost(), (ItemCount{22022, 1})) << step.answer;
  }
}

}  // namespace
}  // namespace plorx
