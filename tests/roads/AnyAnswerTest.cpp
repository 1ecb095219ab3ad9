#include <google/protobuf/message.h>
#include <gtest/gtest.h>

#include <random>

#include "features/Features.h"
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

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Fills messages with anything: ids that the tables know and others, operations, nonsense.
class Filler {
 public:
  void fill(Message& message) {
    const google::protobuf::Reflection& values = *message.GetReflection();
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
      const FieldDescriptor* field = message.GetDescriptor()->field(i);
      for (unsigned times = below(field->is_repeated() ? 4 : 2); times > 0; --times) {
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
          fill(field->is_repeated() ? *values.AddMessage(&message, field)
                                    : *values.MutableMessage(&message, field));
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING) {
          field->is_repeated() ? values.AddString(&message, field, "%s甲")
                               : values.SetString(&message, field, "%s甲");
        } else {
          field->is_repeated() ? values.AddInt32(&message, field, number())
                               : values.SetInt32(&message, field, number());
        }
      }
    }
  }

 private:
  unsigned below(unsigned end) { return static_cast<unsigned>(m_random() % end); }
  int number() {
    constexpr int kNumbers[] = {101,    102,   1015,  9001, 9002,          22001,
                                111101, 40001, 40003, -1,   1'000'000'000, -1'000'000'000};
    return below(3) ? static_cast<int>(below(22)) : kNumbers[below(std::size(kNumbers))];
  }

  std::mt19937 m_random{7};
};

struct AnyAnswerTest : testing::Test, ToolkitStage, Owner {
  AnyAnswerTest() {
    client.scripts.keep<ModulesManager>();
    addFeatures();
    GameData::getInstance().readlevel();
    QKMessage::sharedMessage().setDialogs(std::make_unique<NetDialogs>());
  }
  FakeSocket& socket = FreshClient::use<FakeSocket>(client.platform.socket);
};

TEST_F(AnyAnswerTest, HasARouteOrIsReadInPlace) {
  for (const MessageFamily& family : MessageFamily::list()) {
    PBMsgHead head;
    head.set_msgid(family.id);
    client.log.clear();
    socket.receive(head.SerializeAsString(), "");
    EXPECT_EQ(client.log.find("nobody keeps"), std::string::npos) << family.name;
  }
}

TEST_F(AnyAnswerTest, ReachesItsListenerAndLeavesTheClientRunning) {
  Filler filler;
  for (int round = 0; round < 60; ++round) {
    for (const MessageFamily& family : MessageFamily::list()) {
      const std::unique_ptr<Message> body(family.answer->New());
      filler.fill(*body);
      PBMsgHead head;
      head.set_msgid(family.id);
      bool heard = false;
      CMessageHandlerManager::getInstance().addAnHandler(*this, [&] { heard = true; },
                                                         {{family.id}});
      socket.receive(head.SerializeAsString(), body->SerializeAsString());
      ASSERT_TRUE(heard) << family.name;
      ASSERT_TRUE(stage.errors.empty()) << family.name << ": " << stage.errors.front();
    }
    clocks.advance(1);
    stage.frames(60);
  }
}

}  // namespace
}  // namespace plorx
