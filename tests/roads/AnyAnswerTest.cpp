/*
 * Sends an answer of each message family through a fake socket into a client with its features
 * registered, first with an empty body, then with generated content. It checks that a listener
 * hears each filled answer and that the stage collects no errors.
 */
#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include "features/Features.h"
#include "Filler.h"
#include "msghead.pb.h"
#include "net/CMessageHandlerManager.h"
#include "net/MessageFamily.h"
#include "net/NetDialogs.h"
#include "net/QKMessage.h"
#include "support/FakeSocket.h"
#include "support/ToolkitStage.h"
#include "tables/GameData.h"
#include "ui/ModulesManager.h"

namespace plorx {
namespace {

using google::protobuf::Message;

struct AnyAnswerTest : testing::Test, ToolkitStage, Owner {
  AnyAnswerTest() {
    client.scripts.keep<ModulesManager>();
    addFeatures();
    GameData::getInstance().readlevel();
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
  }
  // Set up before the constructor's body runs, so the features already find the fake socket.
  FakeSocket& socket = FreshClient::use<FakeSocket>(client.platform.socket);
};

TEST_F(AnyAnswerTest, HasARouteOrIsReadInPlace) {
  for (const MessageFamily& family : MessageFamily::list()) {
    PBMsgHead head;
    head.set_msgid(family.id);
    // Emptied each time, so that a complaint found below belongs to this family.
    client.log.clear();
    socket.receive(head.SerializeAsString(), "");
    EXPECT_EQ(client.log.find("nobody keeps"), std::string::npos) << family.name;
  }
}

TEST_F(AnyAnswerTest, ReachesItsListenerAndLeavesTheClientRunning) {
  Filler filler(7, true);
  for (int round = 0; round < 60; ++round) {
    for (const MessageFamily& family : MessageFamily::list()) {
      // New() hands over a fresh message of the family's own type, which the pointer then owns.
      const std::unique_ptr<Message> body(family.answer->New());
      filler.fill(*body);
      PBMsgHead head;
      head.set_msgid(family.id);
      bool heard = false;
      // Has to be registered before the answer arrives.
      CMessageHandlerManager::getInstance().addAnHandler(*this, [&] { heard = true; },
                                                         {{family.id}});
      socket.receive(head.SerializeAsString(), body->SerializeAsString());
      ASSERT_TRUE(heard) << family.name;
      ASSERT_TRUE(stage.errors.empty()) << family.name << ": " << stage.errors.front();
    }
    // Lets time pass and frames run, so that work put off by the answers is done too. An error
    // from these frames is found at the next check, under the name of the next round's first
    // family.
    clocks.advance(1);
    stage.frames(60);
  }
}

}  // namespace
}  // namespace plorx
