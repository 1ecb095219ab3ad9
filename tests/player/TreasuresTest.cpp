/*
 * Feeds trump answers, written as protobuf text, through `answer` into the client and reads back
 * what TreasureData and the GameData tables then hold. Within a test the answers act on the same
 * store, so each expectation rests on the answers before it as well as on the latest one.
 */
#include "msgtrump.pb.h"
#include "net/MsgType.h"
#include "player/TreasureData.h"
#include "records/MagicKeyData.h"
#include "support/PlayerFixture.h"
#include "tables/columns/Stores.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

// The leading blank lets entries be joined directly: treasure(40001, "grow_up: 1") gives "
// trump_list { id: 40001 grow_up: 1 }".
std::string treasure(int id, const std::string& more) {
  return " trump_list { id: " + std::to_string(id) + " " + more + " }";
}

TEST_F(PlayerTest, TreasuresFollowTheAnswersThatConcernThem) {
  // The steps build on each other and cannot be reordered. Id 1 is listed but not held; opt 2 adds
  // to the list, opt 5 changes 40001 in place, opt 8 changes nothing, and an empty opt 1 clears
  // the list. The battle treasure becomes 40003, the first of two activated together, and outlasts
  // even the clearing.
  const struct {
    std::string answer, held;  // id, growth; a star for an activated one
    int current;               // the treasure that goes into battle
  } steps[] = {
      {"opt: 1 trump_info {" + treasure(40001, "grow_up: 1") + treasure(1, "is_active: 1") + "}",
       "40001:1 ", 0},
      {"opt: 2 trump_info {" + treasure(40003, "is_active: 1") + treasure(40004, "is_active: 1") +
           "}",
       "40001:1 40003:0* 40004:0* ", 40003},
      {"opt: 5 trump_info {" + treasure(40001, "grow_up: 2 is_active: 1") + "}",
       "40001:2* 40003:0* 40004:0* ", 40003},
      {"opt: 8 trump_info {" + treasure(40001, "grow_up: 9") + "}", "40001:2* 40003:0* 40004:0* ",
       40003},
      {"opt: 1 trump_info {}", "", 40003},
  };
  const TreasureData& data = TreasureData::getInstance();
  for (const auto& step : steps) {
    answer<MsgAnsTrump>(msgType_Trump, step.answer);
    // Written in the order of the store, so the comparison checks the order of the treasures too.
    std::string held;
    for (const auto& owned : data.getMagicKeys()) {
      held += std::to_string(owned->getObjectId()) + ":" + std::to_string(owned->mk_grow) +
              (owned->isActivate ? "* " : " ");
    }
    EXPECT_EQ(held, step.held) << step.answer;
    EXPECT_EQ(GameData::getInstance().curMagicKeyId, step.current) << step.answer;
  }
  EXPECT_EQ(data.getMagicKeyById(40001), nullptr);
  // Despite its name this gives a pointer, which is null once nothing is held.
  EXPECT_EQ(data.getDefaultMagicKeyId(), nullptr);
}

// What an answer no longer lists is gone, but for attribute skills, which stay until others take
// their place. A longer list than there is room for does not run into its neighbours.
TEST_F(PlayerTest, ATreasureIsWhatItsLastAnswerSays) {
  const auto tell = [this](const std::string& unit) {
    answer<MsgAnsTrump>(msgType_Trump, "opt: 2 trump_info {" + treasure(40001, unit) + "}");
    return TreasureData::getInstance().getMagicKeyById(40001);
  };
  // Five attribute skills where three are kept; the level on the first shows that the front of the
  // list survives.
  const std::string five =
      "attr_skill_list { id: 1 level: 6 } attr_skill_list { id: 2 } attr_skill_list { id: 3 } "
      "attr_skill_list { id: 4 } attr_skill_list { id: 5 } ";
  const MagicKeyData* owned =
      tell("level: 7 skill_list { id: 400011 level: 2 } " + five +
           "attr_list { key_value { attr_key: 3 attr_value: 30 } key_value { attr_key: 44 } } "
           "next_attr_list { key_value { attr_key: 3 attr_value: 31 } }");
  ASSERT_TRUE(owned);
  EXPECT_EQ(owned->mk_level, 7);
  // The answer does not carry this number, so it has to come from elsewhere in the client.
  EXPECT_EQ(owned->mk_suiPianId, 30001);
  ASSERT_EQ(owned->skills.size(), 1U);
  EXPECT_EQ(owned->skills[0].level, 2);
  ASSERT_EQ(owned->attributeSkills.size(), 3U);
  EXPECT_EQ(owned->attributeSkills[0].level, 6);
  EXPECT_EQ(owned->getObjectAttr(3), 30);
  const QKCSVFile& store = GameData::getInstance().getFaBaoBaoCSVFile();
  // The value for the next level is looked for in the table, as text, and not in the record.
  EXPECT_EQ(store.getData(0, FBB_NEXT_ATTR_PHY_ATK), "31");

  owned = tell("level: 8 next_attr_list { key_value { attr_key: 3 attr_value: 32 } }");
  EXPECT_TRUE(owned->skills.empty());
  EXPECT_EQ(owned->attributeSkills.size(), 3U);
  EXPECT_EQ(owned->getObjectAttr(3), 0);
  EXPECT_EQ(store.getData(0, FBB_NEXT_ATTR_PHY_ATK), "0");
  // A second answer about the same treasure reuses its row.
  EXPECT_EQ(store.getRows(), 1);
}

TEST_F(PlayerTest, ATreasuresColourFollowsItsGrowth) {
  // Growth 4 and 5 lie on either side of a change of colour; 100 and 101 give colour 1 again.
  const struct {
    int growth, color;
  } cases[] = {{0, 1}, {4, 1}, {5, 2}, {100, 1}, {101, 1}};
  for (const auto& c : cases) {
    answer<MsgAnsTrump>(
        msgType_Trump,
        "opt: 1 trump_info {" + treasure(40001, "grow_up: " + std::to_string(c.growth)) + "}");
    EXPECT_EQ(TreasureData::getInstance().getMagicKeyById(40001)->getTrumpColorIndex(), c.color)
        << c.growth;
  }
}

}  // namespace
}  // namespace plorx
