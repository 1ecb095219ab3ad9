/*
 * Drives the QKMessage singleton from both ends: requests go out into the list of a fake socket,
 * and answers are built as a head and a body and handed to that socket's receive(). Callbacks note
 * the error code they find in m_codes, and the dialogs note what they were told to show in m_seen.
 * Time moves when a test moves it, which is how time-outs, repeats and reconnects are brought
 * about. Reading the sent ids empties the list, so tests do it once before a step to see just what
 * that step sends.
 */
#include "net/CMessageHandlerManager.h"
#include "net/QKMessage.h"

#include <gmock/gmock.h>

#include <memory>
#include <random>
#include <vector>

#include "msgaccount.pb.h"
#include "msgarena.pb.h"
#include "msgcard.pb.h"
#include "msghead.pb.h"
#include "msglogin.pb.h"
#include "net/MsgType.h"
#include "net/NetDialogs.h"
#include "net/Poll.h"
#include "net/Request.h"
#include "platform/Clocks.h"
#include "platform/Device.h"
#include "runtime/AppConfig.h"
#include "runtime/ErrorCodes.h"
#include "support/FakeSocket.h"
#include "support/FreshClient.h"
#include "support/Stage.h"
#include "tables/ServerClock.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

std::string address(const FakeSocket::Sent& request) {
  return request.ip + ":" + std::to_string(request.port);
}

PBMsgHead headOf(const FakeSocket::Sent& request) {
  PBMsgHead head;
  EXPECT_TRUE(head.ParseFromString(request.head));
  return head;
}

// Shows no real popups but writes down what it was asked for. The notes lie outside in Seen, since
// setDialogs() takes ownership of this object while the tests go on reading them.
struct NotedDialogs : NetDialogs {
  struct Seen {
    bool waiting = false, parts = false;
    Ref<Node> dialog;
    std::function<void()> retry, confirmed;
    std::vector<std::string> codes, tips;
  };
  explicit NotedDialogs(Seen& seen) : seen(seen) {}
  void showWaiting(Node&, bool parts) override { seen.waiting = true, seen.parts = parts; }
  void hideWaiting(Node&) override { seen.waiting = false; }
  Ref<Node> showNetworkError(std::function<void()> retry) override {
    seen.dialog = make<Node>();
    Director::get().runningScene()->addChild(seen.dialog);
    // Stands for the press of the button: the dialog leaves the stage before the retry runs, so
    // whatever the retry does finds it gone.
    seen.retry = [dialog = seen.dialog, retry = std::move(retry)] {
      dialog->removeFromParent();
      retry();
    };
    return seen.dialog;
  }
  void showErrorCode(const std::string& text, std::function<void()> confirmed) override {
    seen.codes.push_back(text);
    // Texts pile up, but a later dialog replaces the callback of an earlier one.
    seen.confirmed = std::move(confirmed);
  }
  void showTip(const std::string& text) override { seen.tips.push_back(text); }
  Seen& seen;
};

// The fixture is itself an Owner, so replies and event listeners can be bound to it. The stage is
// declared first and so is built before the client and destroyed after it.
class QKMessageTest : public testing::Test, public Owner {
 protected:
  // Clock and socket are replaced before message() is called here, so the dialogs are handed to a
  // singleton that finds the fakes in place.
  QKMessageTest() {
    m_client.platform.clocks = std::make_unique<HandClocks>();
    m_client.platform.socket = std::make_unique<FakeSocket>();
    message().setDialogs(std::make_unique<NotedDialogs>(m_seen));
  }
  QKMessage& message() { return QKMessage::sharedMessage(); }
  // The cast holds because the constructor has put a FakeSocket there; a test that swaps the
  // socket for another type would break it.
  FakeSocket& socket() { return static_cast<FakeSocket&>(*m_client.platform.socket); }

  // The ids of what has been sent since the last call.
  std::vector<int> sentIds() {
    std::vector<int> ids;
    for (const auto& request : std::exchange(socket().sent, {})) {
      ids.push_back(headOf(request).msgid());
    }
    return ids;
  }
  // Time passes for the clocks and for the frames.
  void pass(int seconds) {
    static_cast<HandClocks&>(*m_client.platform.clocks).advance(seconds);
    m_stage.frames();
  }
  void ask(int id, int opt = 1, std::vector<Condition> also = {}) {
    MsgReqArena body;  // any will do
    body.set_opt(opt);
    request(id, body, std::move(also));
  }
  // A success with an opt. The opt decides which of several requests with the same id is meant, so
  // tests give it even where the body is of no interest.
  void grant(int id, int opt, int time = 0) {
    MsgAnsArena body;
    body.set_opt(opt);
    answer(id, 0, body.SerializeAsString(), time);
  }
  void request(int id, const google::protobuf::Message& body, std::vector<Condition> also = {}) {
    // The code is read while the callback runs, so m_codes holds the codes in the order in which
    // the callbacks were called.
    plorx::request(id, body, Reply{this, [this] { m_codes.push_back(message().getErrorCode()); }},
                   std::move(also));
  }
  void answer(int id, int code = 0, const std::string& body = "", int time = 0) {
    PBMsgHead head;
    head.set_msgid(id);
    head.set_msgret(code);
    // Zero leaves the time out of the head altogether, and such an answer has nothing to say about
    // the server's clock.
    if (time) head.set_time(time);
    socket().receive(head.SerializeAsString(), body);
  }
  // Two steps are needed: the answer brings the token, and setServerType() makes the game server
  // the one that is spoken to. Tests without this call run against the account server.
  void logIn() {
    PBMsgHead head;
    head.set_msgid(msgType_Login);
    head.set_token("letmein");
    socket().receive(head.SerializeAsString(), "");
    message().setServerType(QKMessage::server_game);
  }

  Stage m_stage;
  FreshClient m_client;
  NotedDialogs::Seen m_seen;
  std::vector<int> m_codes;  // as callbacks found them
};

TEST_F(QKMessageTest, HeadsCarryTheTokenOnceThereIsOne) {
  ask(msgType_Arena);
  EXPECT_EQ(socket().sent.back().head, "\x08\x01\x20\x01\x28\xFE\x07");
  logIn();
  ask(msgType_Arena);
  // The same bytes as before with the token added behind them, so what comes earlier in the head
  // does not change with the login.
  EXPECT_EQ(socket().sent.back().head, "\x08\x01\x20\x01\x28\xFE\x07\x3A\x07letmein");
  answer(msgType_Login);
  EXPECT_EQ(message().getToken(), "letmein") << "an empty one changes nothing";
}

// The wait is up at once, but its parts show only after a second. Two requests are open, so the
// first grant leaves it standing and the second takes it away.
TEST_F(QKMessageTest, TheWaitIsSeenAfterASecondAndEndsWithTheLastAnswer) {
  ask(msgType_Arena);
  ask(msgType_Card);
  m_stage.frames();
  EXPECT_TRUE(m_seen.waiting);
  EXPECT_FALSE(m_seen.parts);
  pass(1);
  EXPECT_TRUE(m_seen.parts);
  grant(msgType_Arena, 1);
  EXPECT_TRUE(m_seen.waiting);
  grant(msgType_Card, 1);
  EXPECT_FALSE(m_seen.waiting);
  EXPECT_THAT(m_codes, ElementsAre(0, 0));
}

TEST_F(QKMessageTest, APollHoldsNobodyUpAndPutsOffNoTimeOut) {
  logIn();
  const auto poll = [this] { QKMessage::sharedMessage().poll([this] { ask(msgType_Arena); }); };
  poll();
  pass(4);
  EXPECT_FALSE(m_seen.waiting);
  // The second poll comes four seconds after the first. Two seconds later the first is six seconds
  // old and the second just two, and the connection is closed all the same: a newer poll does not
  // start the count again.
  poll();
  pass(2);
  EXPECT_EQ(socket().closed, 1) << "the first one has timed out";
  grant(msgType_Arena, 1);

  poll();
  ask(msgType_Card);
  EXPECT_TRUE(m_seen.waiting);
  grant(msgType_Card, 1);
  m_stage.frames();
  EXPECT_FALSE(m_seen.waiting) << "his own question has been answered";
  pass(6);
  EXPECT_EQ(socket().closed, 2) << "the poll is still watched";
}

// Four requests make three messages when repeated, since the two for Arena with opt 2 are the same
// question. Two time-outs repeat them silently, and the third brings up the dialog.
TEST_F(QKMessageTest, ASilentGameServerIsAskedTwiceMoreThenThePlayer) {
  logIn();
  ask(msgType_Arena, 1);
  ask(msgType_Arena, 2);
  ask(msgType_Arena, 2);
  ask(msgType_Card);
  sentIds();
  pass(5);
  EXPECT_THAT(socket().sent, IsEmpty()) << "five seconds are still in time";
  int number = 0;
  for (int round = 1; round <= 2; ++round) {
    pass(6);
    ASSERT_THAT(socket().sent, SizeIs(3)) << "one of each id and opt";
    // The number runs on over the rounds: 1, 2, 3 in the first and 4, 5, 6 in the second.
    for (const auto& again : socket().sent) EXPECT_EQ(headOf(again).msgact(), ++number);
    EXPECT_EQ(socket().closed, round);
    sentIds();
    EXPECT_FALSE(m_seen.retry);
  }
  pass(6);
  EXPECT_THAT(socket().sent, IsEmpty());
  ASSERT_TRUE(m_seen.retry);
  m_seen.retry();
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena, msgType_Arena, msgType_Card));
  grant(msgType_Arena, 1);
  grant(msgType_Arena, 2);
  grant(msgType_Card, 1);
  pass(100);
  EXPECT_THAT(socket().sent, IsEmpty());
  // Three grants for four callbacks: the one with opt 2 answers both who asked for it.
  EXPECT_THAT(m_codes, SizeIs(4));
}

// A dialog that went with its screen left a client that waited for nothing any more.
TEST_F(QKMessageTest, WhenTheDialogHasGoneWithoutItsButtonTheWaitGoesOn) {
  logIn();
  // Two silent repeats and then the dialog, as in the test above.
  const auto silence = [this] {
    for (int tries = 0; tries < 3; ++tries) pass(6);
  };
  ask(msgType_Card);
  silence();
  ASSERT_TRUE(m_seen.dialog->onStage());
  EXPECT_FALSE(m_seen.waiting);
  sentIds();

  // The dialog leaves with the old scene and its retry is not called. The next frames send the
  // request again and put the wait up on the new scene.
  m_stage.director.replaceScene(make<Scene>());
  m_stage.frames();
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Card));
  EXPECT_TRUE(m_seen.waiting) << "nobody pays twice by a second tap";
  silence();
  EXPECT_TRUE(m_seen.dialog->onStage()) << "a second outage is told, too";

  grant(msgType_Card, 1);  // the server was slow, not away
  EXPECT_FALSE(m_seen.dialog->onStage());
  sentIds();
  ask(msgType_Arena);
  pass(6);
  // The first is the request itself, the second its silent repeat after six seconds. The late
  // answer has therefore set the count of tries back; otherwise the dialog would have come up
  // instead.
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena, msgType_Arena));
}

// There is no login here, so the first time-out already shows the dialog. A poll leaves it
// standing, while a request of the player's takes it away and starts a new wait.
TEST_F(QKMessageTest, WhoAsksOverTheDialogWaitsAsEver) {
  ask(msgType_Account);
  pass(6);
  ASSERT_TRUE(m_seen.dialog->onStage());
  message().poll([this] { ask(msgType_Arena); });
  EXPECT_TRUE(m_seen.dialog->onStage());
  ask(msgType_Arena, 2);
  EXPECT_FALSE(m_seen.dialog->onStage());
  EXPECT_TRUE(m_seen.waiting);
  pass(6);
  EXPECT_TRUE(m_seen.dialog->onStage()) << "another one";
}

// A scene asks while the old one still stands.
TEST_F(QKMessageTest, ANewSceneWaitsForWhatItAskedWhileItWasBuilt) {
  logIn();
  ask(msgType_Arena);
  m_stage.director.replaceScene(make<Scene>());
  // Set by hand, because the old scene took its wait with it without a call of hideWaiting(). One
  // second later the wait has to be shown again for the new scene.
  m_seen.waiting = false;
  pass(1);
  EXPECT_TRUE(m_seen.waiting);
  sentIds();
  // Together with the second above this makes six since the request, so the change of scene has
  // not put off the time-out.
  pass(5);
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena));
}

TEST_F(QKMessageTest, ANewConnectionToAGameServerIsToldOnceItAnswers) {
  int told = 0;
  Director::get().events().listen(kReconnectedEvent, *this, [&](const std::any&) { ++told; });
  // A break on the account server and the first connection to the game server are no reconnect, so
  // nothing is told up to the first Arena answer. After the next break the event waits for an
  // answer, and a second answer does not repeat it.
  ask(msgType_Account);
  socket().close();
  ask(msgType_Login);
  logIn();
  ask(msgType_Arena);
  answer(msgType_Arena);
  EXPECT_EQ(told, 0);
  socket().close();
  ask(msgType_Arena);
  EXPECT_EQ(told, 0);
  for (int answers = 0; answers < 2; ++answers) answer(msgType_Arena);
  EXPECT_EQ(told, 1);
}

// Or he would pay twice.
TEST_F(QKMessageTest, WhatHasBeenAnsweredIsNotSentAgain) {
  logIn();
  // Each case settles the Card request in another way. Arena stays open beside it, so that the
  // time-out has something to send again and a repeated Card would show up next to it.
  const std::pair<std::string, std::function<void()>> cases[] = {
      {"granted", [&] { grant(msgType_Card, 5); }},
      {"granted under another operation", [&] { grant(msgType_Card, 6); }},
      {"refused", [&] { answer(msgType_Card, 306); }},
      {"asked twice", [&] { ask(msgType_Card, 5), grant(msgType_Card, 5); }}};
  for (const auto& [how, answerIt] : cases) {
    ask(msgType_Arena);
    // The extra condition names the id without an opt, which is why a grant under opt 6 also
    // settles a request made with opt 5.
    ask(msgType_Card, 5, {{msgType_Card}});
    answerIt();
    sentIds();
    pass(6);
    EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena)) << how;
    grant(msgType_Arena, 1);
  }
}

TEST_F(QKMessageTest, OtherAnswersOfItsIdDoNotCostALostRequestItsSecondTry) {
  logIn();
  ask(msgType_Card, 4);
  ask(msgType_Card, 5);
  grant(msgType_Card, 4);
  // Neither opt 4 nor opt 2 fits the request with opt 5, so that one stays open and is the single
  // message repeated after the time-out.
  grant(msgType_Card, 2);  // a push
  EXPECT_THAT(m_codes, ElementsAre(0));
  sentIds();
  pass(6);
  ASSERT_THAT(socket().sent, SizeIs(1));
  MsgReqArena again;
  again.ParseFromString(socket().sent.front().body);
  EXPECT_EQ(again.opt(), 5);
}

TEST_F(QKMessageTest, APushThatIsLostBehindItsAnswerHoldsNobodyUp) {
  logIn();
  // The request also waits for two pushes that do not come. Its own answer has arrived, so it is
  // not sent again.
  ask(msgType_Card, 5, {{msgType_Napsack}, {msgType_Notify}});
  ask(msgType_Arena);
  grant(msgType_Card, 5);
  sentIds();
  pass(6);
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena));
  answer(msgType_Arena, 306);
  pass(6);
  EXPECT_THAT(sentIds(), IsEmpty());
  // Arena's refusal comes first. The Card request is given up as done after the next six seconds,
  // with code 0, although its pushes are still missing.
  EXPECT_THAT(m_codes, ElementsAre(306, 0)) << "the server has done what it was asked";
  EXPECT_FALSE(m_seen.waiting);
}

TEST_F(QKMessageTest, WhatALostPushHasToldIsAskedForOnce) {
  logIn();
  // The listener asks for the very thing that the lost push would have told. After the time-out
  // Napsack must go out once, not a second time on behalf of the waiting Card request.
  Director::get().events().listen(kReconnectedEvent, *this, [&](const std::any&) {
    message().poll([] { plorx::request(msgType_Napsack, MsgReqArena()); });
  });
  // The second round shows that the first has left nothing behind that would change the outcome.
  for (int requests = 0; requests < 2; ++requests) {
    ask(msgType_Card, 5, {{msgType_Napsack}, {msgType_Notify}});
    grant(msgType_Card, 5);
    sentIds();
    pass(6);
    EXPECT_THAT(sentIds(), ElementsAre(msgType_Napsack));
    EXPECT_THAT(m_codes, IsEmpty()) << "he hears the answer first";
    grant(msgType_Napsack, 1);
    pass(6);
    EXPECT_THAT(sentIds(), IsEmpty());
    EXPECT_THAT(std::exchange(m_codes, {}), ElementsAre(0));
  }
}

TEST_F(QKMessageTest, AServerThatDropsEachConnectionBehindAnAnswerIsLeftInPeace) {
  logIn();
  Director::get().events().listen(kReconnectedEvent, *this, [&](const std::any&) {
    message().poll([&] {
      for (const int id : {msgType_TeamLevel, msgType_Card, msgType_Napsack}) ask(id);
    });
  });
  socket().close();
  ask(msgType_Arena);
  int asked = 0;
  for (int round = 0; round < 20; ++round) {
    const std::vector<int> ids = sentIds();
    asked += static_cast<int>(ids.size());
    if (!ids.empty()) grant(ids.front(), 1);
    socket().close();
    pass(6);
    // Takes the retry out before calling it, so that each dialog is pressed once.
    if (m_seen.retry) std::exchange(m_seen.retry, {})();
  }
  // Ten messages in twenty rounds: one for Arena, three polls, the same three again, then two and
  // one as answers come in. If each new connection told the listener again, three more would be
  // added every time and the sum would keep growing.
  EXPECT_EQ(asked, 1 + 3 + 3 + 2 + 1) << "each again until it is answered";
  EXPECT_THAT(m_codes, SizeIs(4));
}

TEST_F(QKMessageTest, ATimeOutWithNothingToSendAgainLeavesLaterRequestsWatched) {
  logIn();
  // A login is not sent again, so this time-out finds nothing to repeat. The request made after it
  // must still get its own wait and its own repeat after six seconds.
  plorx::request(msgType_Login, MsgReqLogin());
  pass(6);
  ask(msgType_Arena);
  EXPECT_TRUE(m_seen.waiting);
  sentIds();
  pass(6);
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena));
}

TEST_F(QKMessageTest, BeforeTheLoginTheFirstTimeOutAsksThePlayer) {
  ask(msgType_RoleBrief, 0);
  request(msgType_Login, MsgReqLogin());
  sentIds();
  pass(6);
  ASSERT_TRUE(m_seen.retry);
  m_seen.retry();
  EXPECT_THAT(sentIds(), ElementsAre(msgType_RoleBrief)) << "a login is never sent again";
  answer(msgType_RoleBrief);
  pass(6);
  m_seen.retry();
  // The one code is RoleBrief's. The callback of the login has not run, although two time-outs and
  // two retries have passed over it.
  EXPECT_THAT(m_codes, SizeIs(1)) << "nor taken for granted";
}

// The password of an account request must reach no game server.
TEST_F(QKMessageTest, RequestsStayWithTheServerTheyWereMeantFor) {
  const NetConf& conf = AppConfig::getInstance().m_net_conf;
  const std::string account = conf.ip + ":" + std::to_string(conf.port);
  ask(msgType_Account);
  EXPECT_EQ(address(socket().sent.back()), account);

  // From here on the address is that of a game server while the account request is still open. It
  // is not repeated there: its callback gets a code other than 0, and RoleBrief alone goes out
  // again.
  message().closeServer();
  message().setIP("10.0.0.1");
  message().setPort(9);
  ask(msgType_RoleBrief, 0);
  sentIds();
  pass(6);
  m_seen.retry();
  EXPECT_THAT(sentIds(), ElementsAre(msgType_RoleBrief));
  EXPECT_THAT(m_codes, ElementsAre(testing::Ne(0))) << "who waits for the other one is told";

  // An account request still goes to the configured address, whatever setIP() and setPort() have
  // said in between.
  ask(msgType_Account);
  EXPECT_EQ(address(socket().sent.back()), account);
}

TEST_F(QKMessageTest, ResultCodesAreShownByKind) {
  struct Case {
    int code;
    size_t dialogs, tips;
  };
  // Each row gives a code, then how many dialogs and how many tips it must bring: 306 is a tip,
  // 909 a dialog.
  for (const Case& c : {Case{306, 0, 1}, Case{957, 0, 1}, Case{2504, 0, 1}, Case{909, 1, 0},
                        Case{1260, 0, 1}, Case{31, 0, 1}, Case{26, 1, 0}, Case{190, 1, 0}}) {
    m_seen = {};
    m_codes.clear();
    ask(msgType_Arena);
    const int closed = socket().closed;
    answer(msgType_Arena, c.code);
    EXPECT_EQ(m_seen.codes.size(), c.dialogs) << c.code;
    EXPECT_EQ(m_seen.tips.size(), c.tips) << c.code;
    EXPECT_THAT(m_codes, ElementsAre(c.code)) << "those who wait hear of every code";
    // The comparison on the right is 1 for code 190 and 0 for the others, so the forced logout
    // closes the connection once and no other code in the table does.
    EXPECT_EQ(socket().closed - closed, c.code == 190) << c.code;
  }
}

TEST_F(QKMessageTest, WhoHearsOfARefusalMayTellOfItHimself) {
  constexpr int kUsedUp = 957, kClosed = 909;
  const auto refuse = [this](int code, std::function<void()> heard) {
    m_seen = {};
    // The callback runs inside answer(), before the tip would be shown. That is why a call of
    // tellOf() or tellRefusal() from within it can still hold the tip back.
    plorx::request(msgType_Arena, MsgReqArena(), {this, std::move(heard)});
    answer(msgType_Arena, code);
  };
  refuse(kUsedUp, [this] { EXPECT_EQ(message().tellOf(kUsedUp), QKMessage::Known::Nothing); });
  EXPECT_THAT(m_seen.tips, IsEmpty());
  // The same code as before, but this callback says nothing, and the tip appears: what tellOf()
  // marks holds for one refusal.
  refuse(kUsedUp, [] {});
  EXPECT_THAT(m_seen.tips, ElementsAre("今日垂钓次数已用完")) << "the next one is not told yet";
  refuse(kClosed, [this] { EXPECT_EQ(message().tellOf(kClosed), QKMessage::Known::All); });
  EXPECT_THAT(m_seen.tips, IsEmpty());
  // tellRefusal() turns the tip into a dialog with the same text, and its argument runs when that
  // dialog is confirmed.
  refuse(kUsedUp, [this] { message().tellRefusal([this] { m_codes.push_back(-1); }); });
  EXPECT_THAT(m_seen.tips, IsEmpty());
  EXPECT_THAT(m_seen.codes, ElementsAre("今日垂钓次数已用完"));
  m_seen.confirmed();
  EXPECT_THAT(m_codes, ElementsAre(-1));
}

TEST_F(QKMessageTest, ARefusedPollIsNoNewsButForTheForcedLogout) {
  const auto poll = [this](int code) {
    message().poll([this] { ask(msgType_Fairyau); });
    answer(msgType_Fairyau, code);
  };
  // The callbacks hear of each refusal, but neither a dialog nor a tip comes up, because the
  // player has not asked for any of it.
  for (const int code : {9, 9, 1260}) poll(code);
  EXPECT_THAT(m_codes, ElementsAre(9, 9, 1260));
  EXPECT_THAT(m_seen.codes, IsEmpty());
  EXPECT_THAT(m_seen.tips, IsEmpty());
  poll(190);
  EXPECT_THAT(m_seen.codes, SizeIs(1));
  // A second logout on a poll stays silent. The request that follows is the player's own, so the
  // same code is shown again and the count goes to 2.
  poll(190);
  EXPECT_THAT(m_seen.codes, SizeIs(1)) << "he has read it, and asked for nothing since";
  ask(msgType_Fairyau);
  answer(msgType_Fairyau, 190);
  EXPECT_THAT(m_seen.codes, SizeIs(2));
}

TEST_F(QKMessageTest, AQuestionOfTheNewDayIsRepeatedOnlyWhereTheServerWasBusy) {
  // The second number is how often the refused question is sent again within 31 seconds: once
  // after 9, not at all after 1260. Arena was answered and so is not repeated in either round.
  for (const auto& [code, asked] : {std::pair{9, 1}, {1260, 0}}) {
    Owner screen;
    pollingAgain(screen, [this] { ask(msgType_Arena); })();
    answer(msgType_Arena);
    pollingAgain(screen, [this] { ask(msgType_Fairyau); })();
    answer(msgType_Fairyau, code);
    sentIds();
    m_stage.seconds(31);
    EXPECT_THAT(sentIds(), SizeIs(asked)) << code;
    // Answers the repeat, so that no open question is carried over into the next round.
    if (asked) answer(msgType_Fairyau);
  }
}

TEST_F(QKMessageTest, WhatAPageWaitsForIsAskedUntilTheServerHasTimeForIt) {
  logIn();
  auto page = std::make_unique<Owner>();
  const auto load = [&] {
    MsgReqArena body;
    body.set_opt(1);
    plorx::request(msgType_Arena, body,
                   {page.get(), [this] { m_codes.push_back(message().getErrorCode()); }, true});
  };
  load();
  for (const int trouble : {9, 5, 27}) {
    answer(msgType_Arena, trouble);
    sentIds();
    m_stage.seconds(15);
    EXPECT_THAT(sentIds(), ElementsAre(msgType_Arena));
  }
  EXPECT_THAT(m_seen.codes, SizeIs(1)) << "he reads it once";
  grant(msgType_Arena, 1);
  // Three refusals and one grant, but two codes: the callback hears of the first refusal and of
  // the final answer, not of the repeats between them.
  EXPECT_THAT(m_codes, ElementsAre(9, 0));

  // These codes are final even for such a request. What follows covers the other ways in which a
  // repeat ends: a new load by the player, a forced logout, and the end of the page that owns the
  // reply.
  for (const int verdict : {1101, 16, 28, 30}) {
    load();
    answer(msgType_Arena, verdict);
  }
  load();
  answer(msgType_Arena, 9);
  load();  // he has not waited
  grant(msgType_Arena, 1);
  load();
  answer(msgType_Arena, 190);
  load();
  answer(msgType_Arena, 9);
  page = nullptr;
  sentIds();
  m_stage.seconds(60);
  EXPECT_THAT(sentIds(), IsEmpty()) << "there is nothing more to ask, or nobody who would";
}

TEST_F(QKMessageTest, APageThatThePlayerHasLeftIsNotAskedForAgain) {
  logIn();
  Owner page;
  std::vector<std::string> shown;
  const auto turnTo = [&](const char* tab, int opt) {
    MsgReqArena body;
    body.set_opt(opt);
    plorx::request(msgType_Arena, body, {&page, [&shown, tab] { shown.emplace_back(tab); }, true});
  };
  turnTo("first", 1);
  answer(msgType_Arena, 9);
  // The second page has another opt, but the same owner and id, and that is enough to drop the
  // repeat that was due for the first.
  turnTo("second", 2);
  grant(msgType_Arena, 2);
  sentIds();
  m_stage.seconds(60);
  EXPECT_THAT(sentIds(), IsEmpty());

  // The question for the former page is on its way again, and its answer looks the same.
  turnTo("third", 1);
  answer(msgType_Arena, 9);
  m_stage.seconds(4);
  // Removes the entry that the refusal has made. After four seconds the repeat is under way, so
  // the fourth page puts a second, equal question behind it, and the two grants must go to them in
  // that order.
  shown.clear();
  turnTo("fourth", 1);
  grant(msgType_Arena, 1);
  EXPECT_THAT(shown, ElementsAre("third"));
  grant(msgType_Arena, 1);
  EXPECT_THAT(shown, ElementsAre("third", "fourth"));
}

// While a first copy is still being carried out, a busy server may refuse the second.
TEST_F(QKMessageTest, WhatABusyServerMayHaveDoneIsAskedOnceMoreAsARepeat) {
  logIn();
  std::function<void()> onceMore;
  // Hides the fixture's ask() and captures itself by reference, so that onceMore() can be given
  // the very same request again.
  const std::function<void()> ask = [&] {
    plorx::request(msgType_Arena, MsgReqArena(),
                   {this, [&] { onceMore = message().onceMore(ask); }});
  };
  const auto refuseAndAskOnceMore = [&] {
    // The answer has to come first: the callback it runs is what fills onceMore.
    answer(msgType_Arena, errorcodes::RET_SYS_BUSY);
    onceMore();
    return headOf(socket().sent.back()).msgact();
  };
  ask();
  // The first refusal came without a time-out before it, so the new request counts as fresh, with
  // 0. The time-out then sends number 1 by itself, and the next two are 2 and 3. After a success
  // the count is back at 0.
  EXPECT_EQ(refuseAndAskOnceMore(), 0);
  pass(6);
  EXPECT_EQ(refuseAndAskOnceMore(), 2);
  EXPECT_EQ(refuseAndAskOnceMore(), 3);
  answer(msgType_Arena);
  ask();
  EXPECT_EQ(headOf(socket().sent.back()).msgact(), 0);
}

// The player who has paid must not read that the server was busy.
TEST_F(QKMessageTest, ARefusalBelongsToTheOldestRequestOfItsId) {
  logIn();
  struct Case {
    std::string what;
    std::function<void()> first;
  };
  const Case cases[] = {
      {"another operation", [&] { ask(msgType_Fairyau, 21); }},
      {"the same operation", [&] { ask(msgType_Fairyau, 5); }},
      {"nobody waits for it",
       [&] {
         MsgReqArena body;
         body.set_opt(21);
         plorx::request(msgType_Fairyau, body);
       }},
      {"one more, the first of which is granted",
       [&] {
         ask(msgType_Fairyau, 21), ask(msgType_Fairyau, 21);
         grant(msgType_Fairyau, 21);
         m_codes.clear();
       }},
  };
  for (const auto& [what, first] : cases) {
    SCOPED_TRACE(what);
    m_seen = {};
    // The first request is a poll and the one after it the player's own, both with the same id.
    // The refusal goes to the poll, whatever its opt, and the later grant still reaches the player
    // with 0.
    message().poll(first);
    ask(msgType_Fairyau, 5);
    m_codes.clear();
    answer(msgType_Fairyau, 9);
    EXPECT_THAT(m_seen.codes, IsEmpty());
    // Each() also holds for an empty list, which is needed where the first request has no
    // callback.
    EXPECT_THAT(m_codes, testing::Each(9));
    m_codes.clear();
    grant(msgType_Fairyau, 5);
    EXPECT_THAT(m_codes, ElementsAre(0));
  }
}

// A push of the same opt passes for a poll's answer, and the refusal comes after it.
TEST_F(QKMessageTest, ARefusalBehindAPushIsStillThePollsButNotForLong) {
  logIn();
  Owner screen;
  const auto ask = pollingAgain(screen, [this] { this->ask(msgType_Task, 4); });
  ask();
  // This grant may be a push, so the refusal behind it still counts as the poll's: no dialog, and
  // a repeat within 31 seconds. Eleven seconds after a grant that no longer holds, and the refusal
  // is shown.
  grant(msgType_Task, 4);
  answer(msgType_Task, 9);
  EXPECT_THAT(m_seen.codes, IsEmpty());
  sentIds();
  m_stage.seconds(31);
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Task)) << "it was put off";
  grant(msgType_Task, 4);
  pass(11);
  answer(msgType_Task, 9);
  EXPECT_THAT(m_seen.codes, SizeIs(1)) << "this one the server has sent unasked";

  message().poll([this] { this->ask(msgType_Task, 4); });
  grant(msgType_Task, 4);
  // The player's request went out after the poll and has been answered, so the poll's answer must
  // have come before it. The refusal is then shown even though no time has passed.
  this->ask(msgType_Task, 5);
  grant(msgType_Task, 5);
  answer(msgType_Task, 9);
  EXPECT_THAT(m_seen.codes, SizeIs(2)) << "answers come in order, so the poll has had its own";
}

TEST_F(QKMessageTest, ARefusalAfterABreakBelongsToNothingThatWasSentBefore) {
  logIn();
  message().poll([this] { ask(msgType_Fairyau, 21); });
  socket().close();  // it is lost
  ask(msgType_Fairyau, 5);
  // The poll is older, but it went out on the connection that broke, so the refusal is charged to
  // the player's request and shown. After the time-out the poll is sent again ahead of the next
  // request, and the same refusal is then the poll's.
  answer(msgType_Fairyau, 9);
  EXPECT_THAT(m_seen.codes, SizeIs(1));
  sentIds();
  pass(6);
  EXPECT_THAT(sentIds(), ElementsAre(msgType_Fairyau));
  ask(msgType_Fairyau, 5);
  answer(msgType_Fairyau, 9);
  EXPECT_THAT(m_seen.codes, SizeIs(1)) << "the poll, which was sent again before it";
}

TEST_F(QKMessageTest, AForcedLogoutEndsEveryWait) {
  logIn();
  m_codes.clear();
  ask(msgType_Arena);
  ask(msgType_Card);
  answer(msgType_Arena, 190);
  // Card was not answered, yet its callback gets 190 as well, so nobody is left waiting after the
  // logout.
  EXPECT_THAT(m_codes, ElementsAre(190, 190));
  EXPECT_THAT(m_seen.codes, SizeIs(1));
  EXPECT_THAT(CMessageHandlerManager::getInstance().awaited(), IsEmpty());
}

TEST_F(QKMessageTest, HandlersStoreBeforeListenersRead) {
  std::vector<std::string> order;
  message().addRoute<MsgAnsCard>(msgType_Card, [&](MsgAnsCard& answer) {
    order.push_back("stored " + std::to_string(answer.opt()));
    // A handler that throws stops neither the second handler nor the waiting callback. The fault
    // ends up as one error on the stage.
    throw ScriptError("a fault in the handler");
  });
  message().addRoute<MsgAnsCard>(msgType_Card, [&](MsgAnsCard&) { order.push_back("too"); });
  plorx::request(msgType_Card, MsgReqCard(), Reply{this, [&] { order.push_back("read"); }},
                 {{msgType_Card, 3}});
  MsgAnsCard cards;
  cards.set_opt(3);
  answer(msgType_Card, 0, cards.SerializeAsString());
  EXPECT_THAT(order, ElementsAre("stored 3", "too", "read"));
  EXPECT_THAT(m_stage.errors, SizeIs(1));
  // The answer type has to fit the id: a Card answer cannot be routed for Arena.
  EXPECT_THROW(message().addRoute<MsgAnsCard>(msgType_Arena, {}), ScriptError);
  EXPECT_THROW(plorx::request(msgType_Operation, MsgReqCard()), ScriptError) << "has no family";
}

TEST_F(QKMessageTest, ACodeWithoutAnIdIsShownAndAnyNumbersAreBorne) {
  logIn();
  MsgAnsCard cards;
  cards.set_opt(INT32_MAX);
  // Extreme values for opt and id must pass without an error. The last head has a code but no id,
  // and its dialog is still shown.
  answer(msgType_Card, 0, cards.SerializeAsString());
  answer(INT32_MAX);
  PBMsgHead head;
  head.set_msgret(190);
  socket().receive(head.SerializeAsString(), "");
  EXPECT_THAT(m_seen.codes, SizeIs(1));
  EXPECT_THAT(m_stage.errors, IsEmpty());
}

// Such as a chat line that was on its way while the phone slept.
TEST_F(QKMessageTest, ALateMessageDoesNotSetTheServersClockBack) {
  constexpr int kThen = 1'800'000'000, kSleep = 1860;
  const auto serverTime = [] { return ServerClock::getInstance().getNowTime(); };
  ask(msgType_Arena);
  grant(msgType_Arena, 1, kThen);
  EXPECT_EQ(serverTime(), kThen);
  ask(msgType_Card);
  pass(kSleep);
  // The chat line still says kThen, 1860 seconds too early, and the clock keeps its own time. The
  // Card answer is treated alike, as it was asked for before the sleep.
  answer(msgType_Chat, 0, "", kThen);
  EXPECT_EQ(serverTime(), kThen + kSleep);
  grant(msgType_Card, 1, kThen);
  EXPECT_EQ(serverTime(), kThen + kSleep) << "asked before";
  answer(msgType_Chat, 0, "", kThen + kSleep + 9);
  EXPECT_EQ(serverTime(), kThen + kSleep + 9) << "it is never early";
  ask(msgType_Arena);
  // Asked and answered without delay, so this time is taken even though it sets the clock back by
  // 1864 seconds, from kThen + 1869 to kThen + 5.
  grant(msgType_Arena, 1, kThen + 5);
  EXPECT_EQ(serverTime(), kThen + 5) << "the device's clock was wrong";
}

TEST_F(QKMessageTest, DamagedPackagesChangeNothing) {
  logIn();
  MsgAnsCard cards;
  cards.set_opt(1);
  cards.add_card_list()->set_id(7);
  answer(msgType_Card, 0, cards.SerializeAsString(), 1'800'000'000);
  const int64_t time = ServerClock::getInstance().getNowTime();
  // A reference into what the client holds, so the check further down would notice if the broken
  // answer had replaced the card list.
  const auto& held = message().answer<MsgAnsCard>(msgType_Card);

  ask(msgType_Card);
  // The body cannot be parsed, so the waiting callback gets code 13. The time 5 in its head is not
  // taken over either, as the comparison of the clock below shows.
  answer(msgType_Card, 0, "\x22\x7f broken", 5);
  EXPECT_THAT(m_codes, ElementsAre(13)) << "counts as refused";
  EXPECT_THAT(m_seen.codes, SizeIs(1));
  EXPECT_EQ(held.card_list(0).id(), 7);

  socket().receive("\xff\xff", "");
  socket().receive("", "");
  EXPECT_EQ(ServerClock::getInstance().getNowTime(), time);
  EXPECT_EQ(message().getToken(), "letmein");

  // Whatever comes, the client goes on.
  PBMsgHead head;
  head.set_msgid(msgType_Card);
  const std::string good[] = {head.SerializeAsString(), cards.SerializeAsString()};
  // A fixed seed makes the same packages in each run, so a failure can be repeated.
  std::mt19937 random(1);
  for (int i = 0; i < 100'000; ++i) {
    // Fresh copies each time: cutting can leave a part empty, and a remainder by its size would
    // then divide by zero in the next round.
    std::string parts[] = {good[0], good[1]};
    std::string& part = parts[random() % 2];
    switch (random() % 3) {
      case 0:
        part.resize(random() % part.size());
        break;
      case 1:
        part[random() % part.size()] = static_cast<char>(random());
        break;
      default:
        for (char& byte : part) byte = static_cast<char>(random());
    }
    socket().receive(parts[0], parts[1]);
  }
  // The random packages may have left codes behind. What counts is that one ordinary request and
  // answer still work after them.
  m_codes.clear();
  ask(msgType_Card);
  answer(msgType_Card, 0, good[1]);
  EXPECT_THAT(m_codes, ElementsAre(0));
  EXPECT_THAT(m_stage.errors, IsEmpty());
}

}  // namespace
}  // namespace plorx
