/*
 * Checks how answers from the server change the friend lists and the tip flag held in the
 * FriendData singleton. Each test sends a series of answers whose effects add up, so the order of
 * the steps matters. The lists are compared as one line of text, which also shows when an answer
 * has touched a list it should have left alone.
 */
#include "features/friends/FriendData.h"

#include "features/friends/Friends.h"
#include "msgfriend.pb.h"
#include "net/MsgType.h"
#include "support/PlayerFixture.h"

namespace plorx {
namespace {

class FriendDataTest : public PlayerTest {
 protected:
  FriendDataTest() { addFriendRoutes(QKMessage::sharedMessage()); }

  // Friends | strangers | applications | blacklist, limit.
  static std::string held() {
    // An empty list leaves just its bar, so "1 | | 3 5 | 6 | 0" has no strangers.
    const FriendData& data = FriendData::getInstance();
    std::string text;
    for (const auto* list : {&data.getFriendList(), &data.getStrangeList(), &data.getApplyList(),
                             &data.getBlackList()}) {
      for (const MsgFriendUnit& unit : *list) text += std::to_string(unit.gid()) + " ";
      text += "| ";
    }
    return text + std::to_string(data.getFriendLimit());
  }
};

TEST_F(FriendDataTest, OnlyTheQuestionForAListCanEmptyIt) {
  answer<MsgAnsFriend>(msgType_Friend,
                       "opt: 1 friend_info { friend_limit: 50 friend_list { gid: 1 } } "
                       "stranger_info { stranger_list { gid: 2 } } apply_info { gid: 3 } "
                       "apply_info { gid: 4 } apply_info { gid: 5 } black_info { gid: 6 }");
  // The cases run on the state the previous one left, so a new case has to go where its expected
  // text fits. A list missing from an answer survives unless the opt asked for that list: opt 3
  // without strangers empties the strangers and keeps friend 1. Ids in apply_delete that are not
  // held, such as 9, are passed over. The limit gets no such care and drops to 0 with an answer
  // that omits it.
  const struct {
    const char *answer, *held;
  } cases[] = {
      {"opt: 14 friend_info { friend_limit: 50 }", "1 | 2 | 3 4 5 | 6 | 50"},
      {"opt: 6 apply_delete: 4 apply_delete: 9 friend_num: 2", "1 | 2 | 3 5 | 6 | 0"},
      {"opt: 3 stranger_info { stranger_list { gid: 7 } }", "1 | 7 | 3 5 | 6 | 0"},
      {"opt: 3", "1 | | 3 5 | 6 | 0"},  // nobody of that name; the friends stay
      {"opt: 13 apply_delete: 3 apply_delete: 5", "1 | | | 6 | 0"},
      {"opt: 5 friend_info { friend_list { gid: 8 } }", "8 | | | 6 | 0"},
      {"opt: 10", "8 | | | | 0"},
      {"opt: 1", "| | | | 0"},
  };
  for (const auto& c : cases) {
    answer<MsgAnsFriend>(msgType_Friend, c.answer);
    EXPECT_EQ(held(), c.held) << c.answer;
  }
}

TEST_F(FriendDataTest, RedPointsAreToldToTheirScreens) {
  // These are references to running counters, taken before the first answer and read at the end.
  // Copies would stay at their starting value.
  const int& tabs = count(kFriendTipsEvent);
  const int& button = count(kFriendRedPointEvent);
  answer<MsgAnsFriend>(msgType_Friend, "opt: 18 tip_info { aid_tips: 1 }");
  EXPECT_TRUE(FriendData::getInstance().hasTips());
  // The full answer says nothing of tips and must not clear them. An opt 18 without tip_info does
  // clear them.
  answer<MsgAnsFriend>(msgType_Friend, "opt: 1");
  EXPECT_TRUE(FriendData::getInstance().getAidTips());
  answer<MsgAnsFriend>(msgType_Friend, "opt: 18");
  EXPECT_FALSE(FriendData::getInstance().hasTips());
  EXPECT_EQ(tabs, 2);
  EXPECT_EQ(button, 2);
}

}  // namespace
}  // namespace plorx
