#pragma once

#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "msghead.pb.h"
#include "net/MessageFamily.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "platform/Clocks.h"
#include "player/PlayerAnswers.h"
#include "player/RoleAnswers.h"
#include "support/FakeSocket.h"
#include "support/FreshClient.h"
#include "support/Stage.h"

namespace plorx {

// A player's managers behind a connection of paper: tests write the server's answers as text.
class PlayerTest : public testing::Test, public Owner {
 protected:
  PlayerTest() {
    client.platform.clocks = std::make_unique<HandClocks>();  // no second passes within a test
    client.platform.socket = std::make_unique<FakeSocket>();
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
    addRoleRoutes(QKMessage::sharedMessage());
    addPlayerRoutes(QKMessage::sharedMessage());
  }

  FakeSocket& socket() { return static_cast<FakeSocket&>(*client.platform.socket); }

  template <class Answer>
  void answer(int id, const std::string& text) {
    Answer body;
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &body)) << text;
    PBMsgHead head;
    head.set_msgid(id);
    QKMessage::sharedMessage().decodeChar(head.SerializeAsString(), body.SerializeAsString());
  }

  // The last request, as its id and what it says.
  std::string lastRequest() {
    const FakeSocket::Sent& sent = socket().sent.back();
    PBMsgHead head;
    head.ParseFromString(sent.head);
    const std::unique_ptr<google::protobuf::Message> body(
        MessageFamily::find(head.msgid())->request->New());
    body->ParseFromString(sent.body);
    return std::to_string(head.msgid()) + " " + body->ShortDebugString();
  }

  // The same, once; "" while nothing new has been asked.
  std::string newRequest() {
    if (socket().sent.empty()) return "";
    const std::string text = lastRequest();
    socket().sent.clear();
    return text;
  }

  // How often a custom event has come.
  int& count(const char* event) {
    const auto seen = std::make_shared<int>(0);
    stage.director.events().listen(event, *this, [seen](const std::any&) { ++*seen; });
    m_counts.push_back(seen);
    return *seen;
  }

  Stage stage;
  FreshClient client;

 private:
  std::vector<std::shared_ptr<int>> m_counts;
};

}  // namespace plorx
