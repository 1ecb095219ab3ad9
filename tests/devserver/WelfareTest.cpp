/*
 * Checks the rewards for time spent online and the sign-in calendar. Both depend on the clock,
 * which the tests set just before and just after the moments that matter.
 */
#include "msgonline.pb.h"
#include "msgsign.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

int onlineTime(Session& me) { return me.ask<MsgAnsOnline>(msgType_Online, "opt: 1").online_time(); }

TEST(ServerWelfare, TimeOnlineLeavesOutAbsenceAndBeginsAnewAtMidnight) {
  Session me;
  // One second short of five minutes gives 602, the next second pays, and a second try gives 603.
  me.now += 5 * kMinute - 1;
  EXPECT_EQ(me.send(msgType_Online, "opt: 2 award_index: 1"), 602);
  me.now += 1;
  EXPECT_EQ(me.send(msgType_Online, "opt: 2 award_index: 1"), 0);
  EXPECT_EQ(me.send(msgType_Online, "opt: 2 award_index: 1"), 603);
  // The hour lies before a new login and counts as absence, so the time stays at 5 minutes.
  me.now += kHour;
  me.send(msgType_Account, "opt: 1 device_code: '1'");
  me.send(msgType_RoleBrief, "device_code: '1'");
  ASSERT_EQ(me.send(msgType_Login, "device_code: '1' gid: " + std::to_string(me.gid)), 0);
  EXPECT_EQ(onlineTime(me), 5 * kMinute);
  // Six minutes past midnight only those six count, and the first award can be taken again.
  me.now = midnightBefore(me.now) + kDay + 6 * kMinute;
  EXPECT_EQ(onlineTime(me), 6 * kMinute);
  EXPECT_EQ(me.send(msgType_Online, "opt: 2 award_index: 1"), 0);
}

TEST(ServerWelfare, TheCalendarTakesOneSignInADayAndBeginsAnewWithTheMonth) {
  Session me(kVeteransZone);
  EXPECT_EQ(me.ask<MsgAnsSign>(msgType_Sign, "opt: 2").sign_info().cumulate(), 16);
  EXPECT_EQ(me.send(msgType_Sign, "opt: 2"), 600);
  // The clock starts in the middle of January, so 20 days lead into February: the sum falls from
  // 16 to 1 and the calendar has 28 days.
  me.now += 20 * kDay;
  const MsgSignInfo february = me.ask<MsgAnsSign>(msgType_Sign, "opt: 2").sign_info();
  EXPECT_EQ(february.cumulate(), 1);
  EXPECT_EQ(february.sign_list_size(), 28);
}

}  // namespace
}  // namespace plorx::devserver
