/*
 * Tests a screen that sends orders to the server, each made of an operation number and, for some,
 * an argument. press taps a button, confirms what goes out and returns the orders as text; send
 * fills in the two fields first.
 */
#include "features/login/GMDataHelper.h"

#include "engine/controls/ScrollView.h"
#include "msggm.pb.h"
#include "runtime/TimeTexts.h"
#include "support/LoginStage.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

class GMDataHelperTest : public LoginStage {
 protected:
  using Orders = std::vector<std::string>;

  // What the button sends, as "operation argument".
  Orders press(const char* button) {
    socket.sent.clear();
    tap(button);
    Orders orders;
    // The loop runs over a copy, because answering may lead to new requests, and a growing
    // socket.sent would invalidate the iteration.
    for (const FakeSocket::Sent& sent : std::vector(socket.sent)) {
      MsgReqGM order;
      order.ParseFromString(sent.body);
      orders.push_back(std::to_string(order.opt()) + (order.has_request() ? " " : "") +
                       order.request());
      MsgAnsGM done;
      done.set_opt(order.opt());
      answer(msgType_Gm, done);
    }
    return orders;
  }
  Orders send(const char* operation, const char* argument) {
    type("user_opt", operation);
    type("user_content", argument);
    return press("sure_btn");
  }
};

TEST_F(GMDataHelperTest, SendsWhatItsButtonsAndFieldsSay) {
  g_gotoScene(make<GMDataHelper>());
  stage.frames(2);
  MsgAnsGM help;
  help.set_answer("6: level\n7: money");
  answer(msgType_Gm, help);
  // The answer has two lines, and the help list gets one entry for each.
  EXPECT_EQ(QKUI::need<ScrollView>(stage.scene(), "help").inner().children().size(), 2u);

  EXPECT_EQ(press("Button_1"), (Orders{"6 50", "7 100000,1000000,1000000,100"}));
  EXPECT_EQ(press("Button_3"), Orders{"38"});
  EXPECT_EQ(press("Button_6").size(), 21u);
  EXPECT_EQ(send("12", ""), Orders{"12"});
  // Operation 0 goes out without its argument. A word in place of the number is read as 0.
  EXPECT_EQ(send("0", "soon"), Orders{"0"});
  EXPECT_EQ(send("soon", ""), Orders{"0"});
  // Without an operation, the argument counts as seconds from the server's present time and goes
  // out as a date with operation 5. The clock may move on by a second between the two readings, so
  // 3600 and 3601 are both accepted.
  const int64_t now = ServerClock::getInstance().getNowTime();
  const std::string hour = send("", "3600").front();
  EXPECT_TRUE(hour == "5 " + formatCalTime(now + 3600) || hour == "5 " + formatCalTime(now + 3601))
      << hour;
}

}  // namespace
}  // namespace plorx
