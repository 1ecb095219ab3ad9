/*
 * Drives the login screen from both ends: the test taps and types as the player, and answers
 * requests as the server through a fake socket. A test opens the scene, acts on nodes by name, and
 * answers the request this has led to; each of these but typing then runs three frames, so that
 * its effects can show.
 */
#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/controls/Text.h"
#include "engine/controls/TextInput.h"
#include "features/login/LoginScene.h"
#include "features/login/RealNameLayer.h"
#include "msgaccount.pb.h"
#include "msghead.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "platform/Storage.h"
#include "player/AccountData.h"
#include "player/RoleAnswers.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "ui/ModulesManager.h"
#include "ui/QKUI.h"
#include "ui/Scenes.h"

namespace plorx {

inline constexpr int kGamePort = 9001;

struct KnownServer {
  int zone, roles = 0, port = kGamePort;
};

// A server {2, 3} becomes "zone 2" on port 9001 with the number 3 and three roles, all named
// "hero". The number and the role list thus agree.
inline MsgAnsAccount accountAnswer(const std::vector<KnownServer>& servers) {
  MsgAnsAccount answer;
  answer.set_opt(AccountData::GET_INFO);
  answer.set_is_bind(0);
  for (const KnownServer& server : servers) {
    MsgServerUnit& unit = *answer.mutable_server_info()->add_server_list();
    unit.set_ip("10.0.0.1");
    unit.set_port(server.port);
    unit.set_zone_id(server.zone);
    unit.set_name("zone " + std::to_string(server.zone));
    unit.set_number(server.roles);
    for (int i = 0; i < server.roles; ++i) unit.add_role_list()->set_nick_name("hero");
  }
  return answer;
}

// The login screen with both servers played by the test.
class LoginStage : public testing::Test, protected ToolkitStage {
 protected:
  LoginStage() {
    client.platform.storage->setInteger(RealNameLayer::kDone, 1);
    client.scripts.keep<ModulesManager>();
    client.scripts.define(std::string(QKMessage::kRoutes),
                          [] { addRoleRoutes(QKMessage::sharedMessage()); });
  }
  // An error reported at any time during the test fails it here, even if the test itself looked at
  // nothing.
  ~LoginStage() override { EXPECT_EQ(stage.errors, std::vector<std::string>()); }

  void open() {
    g_gotoScene(make<LoginScene>(true));
    stage.frames(3);
  }
  // Answers the last request, which must have this id.
  void answer(int id, const google::protobuf::Message& body, int code = 0) {
    PBMsgHead asked, head;
    // A failed check leaves only this function, and the test goes on. The request stays in the
    // list, so a second answer without a new request goes to the same one.
    ASSERT_FALSE(socket.sent.empty());
    asked.ParseFromString(socket.sent.back().head);
    ASSERT_EQ(asked.msgid(), id);
    head.set_msgid(id);
    head.set_msgret(code);
    head.set_time(1'700'000'000);
    // With a code other than 0 the body is sent empty, whatever message was passed.
    socket.receive(head.SerializeAsString(), code == 0 ? body.SerializeAsString() : "");
    stage.frames(3);
  }
  void tap(const char* name) {
    // The clocks stand still unless moved by hand, so frames alone would not bring the next press
    // past that limit.
    clocks.advance(0.5);  // a control drops a second press within 0.4 s
    stage.tap(node(name));
    stage.frames(3);
  }
  void type(const char* field, const char* text) { node<TextInput>(field).setText(text); }

  template <class T = Node>
  T& node(const char* name) {
    return QKUI::need<T>(stage.scene(), name);
  }
  std::string text(const char* name) { return node<Text>(name).text(); }
  // Set up before the constructor's body runs. The client owns the socket, so the reference holds
  // until another one is put in its place.
  FakeSocket& socket = FreshClient::use<FakeSocket>(client.platform.socket);
};

}  // namespace plorx
