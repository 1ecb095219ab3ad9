/*
 * Covers the login screen: which server is chosen, how accounts are bound and changed, and how
 * typed account data and real names are checked. The scene tests open the screen, answer its
 * account request with a list of servers and go on by taps. The order matters: stored settings are
 * written before open(), and the notice that follows the first list is closed with btn_ok before
 * other buttons are used.
 */
#include "features/login/LoginScene.h"

#include "features/login/AccountDialog.h"
#include "features/login/RealNameLayer.h"
#include "msglogin.pb.h"
#include "player/UserDevice.h"
#include "runtime/ErrorCodes.h"
#include "support/LoginStage.h"

namespace plorx {
namespace {

using LoginSceneTest = LoginStage;

TEST_F(LoginSceneTest, ChoosesTheLastEnteredServerElseTheNewest) {
  struct Case {
    // Id of the server entered last, or 0 for none. An id that is not in the list, such as 12
    // among 1 to 3, counts as none.
    int stored;
    std::vector<KnownServer> servers;
    // Position in the list counted from 1, not an id; 0 means that no server is chosen. For the
    // ids 3, 7, 7, 5 the highest is 7, and the first of the two equals gives 2.
    int chosen;
  };
  const Case cases[] = {{0, {{3}, {7}, {7}, {5}}, 2},
                        {12, {{1}, {2}, {3}}, 3},
                        {1, {{1}, {2}}, 1},
                        {0, {{0}, {0}}, 0},
                        {0, {{1, 0, 0}, {2, 0, 0}}, 0}};
  for (const Case& c : cases) {
    SCOPED_TRACE(&c - cases);
    // Drops the account data of the case before, whose chosen server would otherwise carry over
    // into this one.
    client.scripts.release<AccountData>();
    client.platform.storage->setInteger("SERVER_ID", c.stored);
    open();
    answer(msgType_Account, accountAnswer(c.servers));
    EXPECT_EQ(AccountData::getInstance().getServerIndex(), c.chosen);
    EXPECT_EQ(text("server_name").empty(), c.chosen == 0);
  }
}

TEST_F(LoginSceneTest, AServerThatWasOnlyLookedAtIsNotTheLastOne) {
  client.platform.storage->setInteger("SERVER_ID", 1);
  open();
  answer(msgType_Account, accountAnswer({{1}, {2}}));
  tap("btn_ok");  // the notice
  tap("server_bg");
  stage.tap(QKUI::need(QKUI::need(node("lv_server"), "item_2"), "btn_cell"));
  stage.frames(3);
  EXPECT_EQ(text("server_name"), "zone 2");
  tap("server_bg");
  // Zone 2 was picked but not entered, so the list still names the stored server 1 as the last
  // one.
  EXPECT_EQ(text("label_last"), "zone 1");
}

TEST_F(LoginSceneTest, ABindingLeavesThePickedServerAndIsKnownAtOnce) {
  open();
  answer(msgType_Account, accountAnswer({{1}, {2}}));
  tap("btn_ok");
  tap("server_bg");
  // With nothing stored, the newest server, zone 2, is preselected. Picking zone 1 therefore makes
  // a choice that a fresh selection after the binding would visibly undo.
  tap("btn_cell");
  tap("m_bind_btn");
  for (const char* field : {"user_text", "password_text", "again_text"}) type(field, "abcdef");
  tap("regist_btn");
  MsgAnsAccount bound;
  // The answer to a binding carries no servers, so the list received before has to stay in use.
  bound.set_opt(AccountData::BIND_ACCOUNT);
  bound.set_device_code("4711");
  answer(msgType_Account, bound);
  EXPECT_EQ(text("server_name"), "zone 1");
  EXPECT_EQ(text("bind_btn_label"), txt("txt_switch_account"));
}

TEST_F(LoginSceneTest, ADialogThatTheBackKeyHasClosedOpensNoOther) {
  open();
  answer(msgType_Account, accountAnswer({{1}}));
  tap("btn_ok");
  tap("m_bind_btn");
  stage.tap(node("own_text"));
  // The back key follows the tap before the test runs a frame. The frames come afterwards, so that
  // a form still due from the tap would have its chance to open.
  stage.back();
  stage.frames(3);
  EXPECT_FALSE(View(stage.scene()).find("user_text"));
}

TEST_F(LoginSceneTest, APopupThatWaitsForItsAnswerTakesNoSecondTap) {
  open();
  answer(msgType_Account, accountAnswer({{1}}));
  tap("btn_ok");
  tap("m_bind_btn");
  for (const char* field : {"user_text", "password_text", "again_text"}) type(field, "abcdef");
  tap("regist_btn");
  // The registration has not been answered yet, so this tap must have no effect and the form
  // stays.
  tap("close_btn");
  EXPECT_TRUE(View(stage.scene()).find("user_text"));
}

TEST_F(LoginSceneTest, ATapAsksAgainAfterARefusedList) {
  open();
  answer(msgType_Account, MsgAnsAccount(), errorcodes::RET_SYS_BUSY);
  EXPECT_EQ(text("server_name"), "");
  tap("btn_ok");  // the error
  // Without a server list this button cannot enter a server; it sends the account request again,
  // the second one on the socket.
  tap("m_enter_btn");
  EXPECT_EQ(socket.sent.size(), 2u);
  answer(msgType_Account, accountAnswer({{1}}));
  EXPECT_EQ(text("server_name"), "zone 1");
}

TEST_F(LoginSceneTest, PasswordsGoToTheAccountServerOnly) {
  open();
  answer(msgType_Account, accountAnswer({{1}}));
  tap("btn_ok");  // the notice
  tap("m_enter_btn");
  tap("button_enter");  // the reminder to bind
  // Makes sure that the game server has really been contacted. Otherwise the comparison of ports
  // below would prove little.
  ASSERT_EQ(socket.sent.back().port, kGamePort);
  // The refusal keeps the player on the login screen, so that the binding can follow while the
  // game server was the last one addressed.
  answer(msgType_RoleBrief, MsgAnsRoleBrief(), errorcodes::RET_SYS_BUSY);
  tap("btn_ok");  // the error

  tap("m_bind_btn");
  type("user_text", "traveller");
  type("password_text", "open-sesame");
  type("again_text", "open-sesame");
  tap("regist_btn");
  int withPassword = 0;
  for (const FakeSocket::Sent& request : socket.sent) {
    // Protobuf writes strings into the message byte by byte, so the password can be found without
    // parsing the body.
    if (request.body.find("open-sesame") == std::string::npos) continue;
    ++withPassword;
    EXPECT_NE(request.port, kGamePort);
  }
  // Guards the loop against passing for the wrong reason: with no password sent at all, the check
  // of the port would not have run.
  EXPECT_EQ(withPassword, 1);
  EXPECT_EQ(client.log.find("open-sesame"), std::string::npos);
}

TEST_F(LoginSceneTest, AnotherAccountBringsItsOwnServersAndRoles) {
  open();
  MsgAnsAccount first = accountAnswer({{1, 1}, {2}});
  first.set_is_bind(1);
  answer(msgType_Account, first);
  tap("btn_ok");
  tap("m_bind_btn");
  type("user_text", "other");
  type("password_text", "secret");
  tap("login_btn");
  MsgAnsAccount changed;
  changed.set_opt(AccountData::GET_DEVICE_CODE);
  changed.set_device_code("4711");
  answer(msgType_Account, changed);
  EXPECT_EQ(UserDevice::getInstance().getDeveiceCode(), "4711");

  MsgReqAccount asked;
  asked.ParseFromString(socket.sent.back().body);
  // The new device code stands for another account, so its servers are requested at once, under
  // that code.
  EXPECT_EQ(asked.opt(), AccountData::GET_INFO);
  EXPECT_EQ(asked.device_code(), "4711");
  answer(msgType_Account, accountAnswer({{1}, {2}}));
  // The second answer does not set is_bind, so the button offers registration again although the
  // first account was bound.
  EXPECT_EQ(text("bind_btn_label"), "注册");
  EXPECT_EQ(QKUI::getChildByName(stage.scene(), "btn_ok"), nullptr) << "no second notice";
}

TEST(AccountFields, NameWhatIsWrongWithThem) {
  struct Case {
    const char *account, *password, *again, *fault;
  };
  // The checks run in a fixed order and the first fault wins: length of the name, its characters,
  // then the password and its repetition. "a b c" is thus too short before its spaces matter.
  // Names of 6 and 16 characters pass, 5 and 17 fail. The length counts bytes: 求仙 has two
  // characters but six bytes in UTF-8, and so fails by its characters. A tab is let through,
  // unlike a space.
  const Case cases[] = {{"", "", "", "txt_username_null"},
                        {"five5", "", "", "txt_username_illegal"},
                        {"a b c", "", "", "txt_username_illegal"},
                        {"seventeen17letter", "", "", "txt_username_illegal"},
                        {"with space", "", "", "txt_username_invalid"},
                        {"求仙", "", "", "txt_username_invalid"},
                        {"with\ttab", "", "", "txt_password_null"},
                        {"sixsix", "short", "", "txt_password_illegal"},
                        {"sixsix", "longer one", "", "txt_password_invalid"},
                        {"sixsix", "password", "passwort", "txt_password_error"},
                        {"sixteen16letters", "password", "password", ""}};
  for (const Case& c : cases) {
    EXPECT_EQ(AccountBindLayer::faultOf(c.account, c.password, c.again), c.fault) << c.account;
  }
}

TEST(RealName, CountsLettersBeforeItChecksTheNumber) {
  // The last place of the number is a check character, in which X stands for ten.
  const char *valid = "11010519491231002X", *badName = "txt_real_name_invalid";
  // Names of two and four letters pass; those of one and five do not.
  const std::pair<const char*, const char*> names[] = {
      {"", badName}, {"李", badName}, {"李白", ""}, {"abcd", ""}, {"欧阳修之子", badName}};
  for (const auto& [name, fault] : names) {
    EXPECT_EQ(RealNameLayer::faultOf(name, valid), fault) << name;
  }
  // The first 17 digits are those of the valid number. The final 0 in place of X does not fit
  // them.
  EXPECT_EQ(RealNameLayer::faultOf("李白", "110105194912310020"), "txt_id_number_invalid");
  // Both entries are wrong here, and the name is reported first.
  EXPECT_EQ(RealNameLayer::faultOf("李", "1"), badName);
}

// The account that has just left the device was on the other server.
TEST_F(LoginSceneTest, AfterALogoutTheServerOfTheNextPlayerIsChosen) {
  client.platform.storage->setInteger("SERVER_ID", 2);
  client.platform.storage->setString("UD_Oringin_DEVICECODE", "1");
  client.platform.storage->setString("UD_Bind_DEVICECODE", "2");
  // Stands for the logout, which has to make the device forget server 2. Zone 2 would win as the
  // stored server and also as the newest, so zone 1 below can only come from what the account
  // answer says about the next player.
  UserDevice::getInstance().releaseUserDevice();
  open();
  answer(msgType_Account, accountAnswer({{1, 1}, {2}}));
  EXPECT_EQ(text("server_name"), "zone 1");
  tap("btn_ok");  // the notice
  tap("server_bg");
  EXPECT_EQ(text("label_last"), "zone 1");
}

}  // namespace
}  // namespace plorx
