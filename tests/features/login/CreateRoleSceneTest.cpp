/*
 * Drives the screen on which a role is made, through registration and the login that follows it.
 * The fixture enters the scene; the tests then tap and type as the player and answer as the
 * server. The fake socket keeps the requests in the order of sending, so that sent() reveals a
 * repeated one.
 */
#include "features/login/CreateRoleScene.h"

#include "features/login/LoginModel.h"
#include "msgregister.pb.h"
#include "player/GameRole.h"
#include "records/HeroData.h"
#include "runtime/ErrorCodes.h"
#include "support/LoginStage.h"

namespace plorx {
namespace {

class CreateRoleSceneTest : public LoginStage {
 protected:
  CreateRoleSceneTest() {
    g_gotoScene(make<CreateRoleScene>());
    stage.frames(3);
  }
  // The ids of all requests so far.
  std::vector<int> sent() const {
    std::vector<int> ids;
    for (const FakeSocket::Sent& request : socket.sent) {
      PBMsgHead head;
      head.ParseFromString(request.head);
      ids.push_back(head.msgid());
    }
    return ids;
  }
};

TEST_F(CreateRoleSceneTest, RegistersWhatWasChosenOnceHoweverOftenTheLoginFails) {
  // The button of the chosen element is disabled, so only an enabled one is tapped. Whichever
  // element the scene starts with, 4 is chosen after the loop.
  for (const char* element : {"button_type_1", "button_type_4"}) {
    if (node<Widget>(element).enabled()) tap(element);
  }
  tap("image_men");
  type("input_name", "云中鹤");
  tap("but_enter");
  MsgReqRegister request;
  request.ParseFromString(socket.sent.back().body);
  EXPECT_EQ(request.is_male(), 1);
  EXPECT_EQ(request.element(), 4);
  EXPECT_EQ(request.nick_name(), "云中鹤");

  MsgAnsRegister registered;
  registered.set_gid(42);
  // This answer alone sets off the first login; the player does not press anything for it.
  answer(msgType_Register, registered);
  EXPECT_EQ(GameRole::getRole().gid, 42);
  answer(msgType_Login, MsgAnsRegister(), errorcodes::RET_SYS_BUSY);
  tap("btn_ok");  // the error
  // The role is registered by now, so this press must send a login and no second registration.
  tap("but_enter");
  EXPECT_EQ(sent(), (std::vector<int>{msgType_Register, msgType_Login, msgType_Login}));
}

TEST_F(CreateRoleSceneTest, ALoginThatWasLostAndTriedAgainLoadsTheDataOnce) {
  // Two logins go out and a single answer comes. The request for the team level stands for the
  // loading of data, which must not start once per attempt.
  for (int i = 0; i < 2; ++i) {
    LoginModel::getInstance().start_login();
    stage.frames(2);
  }
  answer(msgType_Login, MsgAnsRegister());
  EXPECT_EQ(std::ranges::count(sent(), msgType_TeamLevel), 1);
}

TEST_F(CreateRoleSceneTest, AllTenProtagonistsCanBeShown) {
  for (const char* sex : {"image_men", "image_women"}) {
    tap(sex);
    for (int element = 1; element <= 5; ++element) {
      const std::string button = "button_type_" + std::to_string(element);
      if (node<Widget>(button.c_str()).enabled()) tap(button.c_str());
      EXPECT_FALSE(node<Widget>(button.c_str()).enabled());
      for (const char* skill : {"node_skill_4", "node_skill_1"}) {
        tap(skill);
        // A bare full-width colon would mean that the skill has no name. Two sexes, five elements
        // and two skills make 20 checks.
        EXPECT_NE(text("label_skill_name"), "：") << sex << element << skill;
      }
    }
  }
}

}  // namespace
}  // namespace plorx
