/*
 * Checks what players do with one another: lending cards, befriending, chatting, writing letters
 * and reading notices. Most steps are plain requests whose result codes tell why something was
 * refused. Several tests repeat one request after a change of friends or of time, so their steps
 * cannot be reordered.
 */
#include <fmt/format.h>

#include "cardmaker/CardMaker.h"
#include "devserver/families/Cards.h"
#include "devserver/families/Duties.h"
#include "msgcard.pb.h"
#include "msgchat.pb.h"
#include "msgfriend.pb.h"
#include "msglottery.pb.h"
#include "msgmail.pb.h"
#include "msgnotice.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

// The backslash and the n stay two characters here, and the parser of the request turns them into
// a line break. After a first "a", lines(3) makes four lines.
std::string lines(int breaks) {
  std::string text;
  for (int i = 0; i < breaks; ++i) text += "\\nb";
  return text;
}

TEST(Aid, OnlyFriendsLendCards) {
  Session me;
  // Asks the server on every call, so the same line shows the state before and after a change.
  const auto lenders = [&] { return me.ask<MsgAnsCard>(msgType_Card, "opt: 14").aid_card_list(); };
  EXPECT_TRUE(lenders().empty());
  const MsgFriendUnit stranger =
      me.ask<MsgAnsFriend>(msgType_Friend, "opt: 2").stranger_info().stranger_list(0);
  const auto ask = [&](int opt) {
    return me.send(msgType_Friend, fmt::format("opt: {} target_gid: {}", opt, stranger.gid()));
  };
  // Both requests are needed before the stranger lends a card.
  ask(4);
  ask(1);
  ASSERT_EQ(lenders().size(), 1);
  EXPECT_EQ(lenders()[0].role_name(), stranger.name());
  // The same request is refused for two reasons: 900 while they are friends, 920 once opt 7 has
  // blocked him, which also takes his card away.
  EXPECT_EQ(ask(4), 900);
  ask(7);
  EXPECT_TRUE(lenders().empty());
  EXPECT_EQ(ask(4), 920);
}

TEST(Aid, ACardThatIsCalledAwayKeepsWhatItHasEarned) {
  Session me(kVeteransZone);
  ASSERT_EQ(me.send(msgType_Card, "opt: 12 card_id: 9001 position: 2"), 0);
  me.now += kHour;
  // The new duty ends the lending after one hour. The three hours that follow add nothing, so
  // aid_times is 1 while all three places are empty.
  me.with([](Visit& visit) { setDuty(visit, 9001, Duty::guard); });
  me.now += 3 * kHour;
  const MsgAidCardInfo info = me.ask<MsgAnsCard>(msgType_Card, "opt: 11").aid_card_info();
  EXPECT_THAT(info.card_list(), testing::ElementsAre(0, 0, 0));
  EXPECT_EQ(info.aid_times(), 1);
}

TEST(Notices, TellOfADrawnCard) {
  Session me(kVeteransZone);
  const auto items = me.ask<MsgAnsLottery>(msgType_Bonus, "opt: 3 area: 2").item_list();
  // The notice came along with the answer to the draw, so it is read before anything else is sent.
  const auto notice = me.got<MsgAnsNotice>(msgType_Notice);
  EXPECT_EQ(notice.id(), 2);
  ASSERT_EQ(notice.argu_list_size(), 2);
  // The drawn card is random, so the notice is held against the items of the same draw.
  EXPECT_TRUE(findIn(items, &MsgItemUnit::item_id, notice.argu_list(1).int_id()));
}

TEST(Notices, CanNameEveryHero) {
  Session me;
  me.with([](Visit& visit) {
    for (const int hero : allHeroes(visit.tables())) {
      EXPECT_TRUE(visit.tables().getDaoJuCSVFile().getRowDataByKey(hero)) << hero;
    }
  });
}

TEST(Chat, TheWorldHasAWaitAndTheGuildNeedsAGuild) {
  Session me;
  EXPECT_EQ(me.send(msgType_Chat, "opt: 2 content: 'a'"), 0);
  // The clock has not moved since the first line, hence 930. The guild line fails with 700 for
  // another reason, and ten seconds are enough for the world to listen again.
  EXPECT_EQ(me.send(msgType_Chat, "opt: 2 content: 'a'"), 930);
  EXPECT_EQ(me.send(msgType_Chat, "opt: 5 content: 'a'"), 700);
  me.now += 10;
  EXPECT_EQ(me.send(msgType_Chat, "opt: 2 content: 'a'"), 0);
}

TEST(Texts, WhatOthersCouldNotReadIsRefused) {
  Session me(kVeteransZone);
  // A letter needs a receiver, and the veteran has friends to take one.
  const int friendGid =
      me.ask<MsgAnsFriend>(msgType_Friend, "opt: 1").friend_info().friend_list(0).gid();
  const std::string letter = fmt::format("opt: 7 receive_gid: {} mail_content: ", friendGid);
  // Each case sets a text that just passes beside one that just fails, such as 34 letters against
  // 35. The empty chat line is the one that fails for being too short. The guild chat lines follow
  // each other without a wait, unlike those to the world.
  const struct {
    int id;
    std::string request, fits, tooMuch;
  } cases[] = {
      {msgType_Chat, "opt: 5 content: ", std::string(34, 'a'), std::string(35, 'a')},
      {msgType_Chat, "opt: 5 content: ", "a b", "a\\nb"},
      {msgType_Chat, "opt: 5 content: ", "a", ""},
      {msgType_Mail, letter, std::string(200, 'a'), std::string(201, 'a')},
      {msgType_Mail, letter, "a\\n\\nb", "a" + lines(20)},
      {msgType_Fairyau, "opt: 11 fairyau_notice: ", std::string(60, 'a'), std::string(61, 'a')},
      {msgType_Fairyau, "opt: 11 fairyau_notice: ", "a" + lines(3), "a" + lines(4)},
      {msgType_Change, "opt: 2 sign_name: ", std::string(25, 'a'), std::string(26, 'a')},
      {msgType_Change, "opt: 6 sign_name: ", "张三丰", "张\\n三"},
      {msgType_Change, "opt: 6 sign_name: ", "一二三四五六七", "一二三四五六七八"},
  };
  for (const auto& [id, request, fits, tooMuch] : cases) {
    EXPECT_EQ(me.send(id, request + "'" + fits + "'"), 0) << request << fits;
    EXPECT_NE(me.send(id, request + "'" + tooMuch + "'"), 0) << request << tooMuch;
  }
}

TEST(Chat, WhoeverIsBlockedIsReadNoMore) {
  Session me;
  const auto authors = [&] {
    // The order makes the server send the chat, which is then taken from the messages received.
    me.order(msgType_Chat);
    const auto chat = me.got<MsgAnsChat>(msgType_Chat);
    std::vector<int> gids;
    for (const MsgCtTextUnit& line : chat.text_list().text_info()) {
      gids.push_back(line.author_gid());
    }
    return gids;
  };
  std::vector<int> left = authors();
  ASSERT_EQ(left.size(), 3);
  // Blocks the author of the last line. Taking one entry off the list is enough only because he
  // wrote no other line.
  ASSERT_EQ(me.send(msgType_Friend, fmt::format("opt: 7 target_gid: {}", left.back())), 0);
  left.pop_back();
  EXPECT_EQ(authors(), left);
}

}  // namespace
}  // namespace plorx::devserver
