/*
 * Checks how the rankings and the details of another player are held between answers. A ranking is
 * merged field by field into the earlier one, while the details are dropped as soon as somebody
 * else is asked for.
 */
#include "features/rank/RankData.h"

#include "features/rank/OtherInfoData.h"
#include "features/rank/Rank.h"
#include "msgotherinfo.pb.h"
#include "msgrank.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

struct RankDataTest : PlayerTest {
  RankDataTest() { addRankRoutes(QKMessage::sharedMessage()); }
};

TEST_F(RankDataTest, ABoardWithoutRowsKeepsTheEarlierOnes) {
  answer<MsgAnsRank>(msgType_Rank,
                     "opt: 1 fight_rank { fight_list { gid: 1 } my_order: 8 my_fighting: 70 } "
                     "star_rank { my_star: 3 }");
  // This answer tells just the new order, 6 in place of 8. The row, the fighting of 70 and the
  // whole star board must stay.
  answer<MsgAnsRank>(msgType_Rank, "opt: 1 fight_rank { my_order: 6 }");
  const MsgAnsRank& held = RankData::getInstance().getAnsMsg();
  EXPECT_EQ(held.fight_rank().fight_list_size(), 1);
  EXPECT_EQ(held.fight_rank().my_order(), 6);
  EXPECT_EQ(held.fight_rank().my_fighting(), 70);
  EXPECT_EQ(held.star_rank().my_star(), 3);
}

TEST_F(RankDataTest, NobodyIsTakenForThePlayerAskedFor) {
  OtherInfoData& other = OtherInfoData::getInstance();
  answer<MsgAnsOtherInfo>(msgType_OtherInfo, "opt: 2 role_info { nick_name: 'Ann' }");
  EXPECT_EQ(other.getOtherInfoAns().role_info().nick_name(), "Ann");
  // No answer follows this request, so Ann has to be cleared by the asking itself. Otherwise a
  // screen opened in the meantime would show her as player 7.
  other.reqOtherInfo(7, CommonDefenseInfo::ARENA);
  EXPECT_FALSE(other.getOtherInfoAns().has_role_info());
}

}  // namespace
}  // namespace plorx
