#include <gtest/gtest.h>

#include <chrono>
#include <memory>
#include <thread>

#include "devserver/DevServer.h"
#include "msgknapsack.pb.h"
#include "msgregister.pb.h"
#include "msgtrump.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "net/Request.h"
#include "player/AccountData.h"
#include "player/AnsDataManager.h"
#include "player/GameRole.h"
#include "player/ItemData.h"
#include "player/LevelDataManager.h"
#include "player/PlayerAnswers.h"
#include "player/RoleAnswers.h"
#include "player/TreasureData.h"
#include "records/HeroData.h"
#include "runtime/ScriptMgr.h"
#include "support/ToolkitStage.h"
#include "tables/GameData.h"

namespace plorx {
namespace {

using devserver::DevServer;

// The client's managers against the development server, without the login's screens.
struct DataLoadTest : testing::Test, ToolkitStage, Owner {
  DataLoadTest()
      : server({.installed = PLORX_SOURCE_DIR,
                .answers = PLORX_SOURCE_DIR "/tools/devserver/answers",
                .players = "",
                .updates = ""}) {
    GameData::getInstance().readlevel();
    QKMessage& connection = QKMessage::sharedMessage();
    addRoleRoutes(connection);
    addPlayerRoutes(connection);
    connection.setPort(server.port());
  }
  // Plays until the answer is there and gives its result code.
  template <class Ask>
  int codeOf(Ask ask) {
    int code = -1;
    ask(Reply{this, [&] { code = QKMessage::sharedMessage().getErrorCode(); }});
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (code < 0 && std::chrono::steady_clock::now() < end) {
      stage.frames();
      std::this_thread::yield();
    }
    return code;
  }

  DevServer server;
};

TEST_F(DataLoadTest, ANewPlayerFindsAllHisData) {
  MsgReqRegister registration;
  registration.set_device_code(AccountData::getInstance().getCommonDeveiceCode());
  registration.set_is_male(1);
  registration.set_element(3);
  registration.set_nick_name("甲乙");
  ASSERT_EQ(codeOf([&](const Reply& reply) { request(msgType_Register, registration, reply); }), 0);
  const auto codeOfPush = [&](int id, auto ask) {
    return codeOf([&](const Reply& reply) {
      CMessageHandlerManager::getInstance().addAnHandler(*reply.listener, reply.callback, {{id}});
      ask();
    });
  };
  const auto login = [&] {
    ScriptMgr::current().forgetLogin();
    GameRole::releaseRole();
    ASSERT_EQ(codeOfPush(msgType_RoleBrief, [] { GameRole::getRole().getRoleBrief(); }), 0);
    ScriptMgr::current().beginLogin();
    const auto ask = [] {
      AnsDataManager::getInstance().userLogin(AnsDataManager::LoginKind::Player);
    };
    ASSERT_EQ(codeOfPush(msgType_Login, ask), 0);
  };
  login();
  const auto load = [](const Reply& reply) { AnsDataManager::getInstance().readData(reply); };
  MsgAnsKnapsack former;
  former.set_opt(ItemData::BAG_LOAD);
  former.add_item_list()->mutable_item_info()->set_item_id(22009);
  former.mutable_item_list(0)->mutable_item_info()->set_item_num(1);
  ItemData::getInstance().setAnsKnapsack(former);  // of a role on another server
  MsgAnsTrump treasures;
  treasures.set_opt(TreasureData::LOAD);
  MsgTrumpUnit& treasure = *treasures.mutable_trump_info()->add_trump_list();
  treasure.set_id(40003);
  treasure.set_is_active(1);
  TreasureData::getInstance().setAnsMsg(treasures);
  ASSERT_EQ(GameData::getInstance().curMagicKeyId, 40003);
  server.refuse(msgType_Rank, 26);
  EXPECT_EQ(codeOf(load), 26);
  login();
  EXPECT_EQ(codeOf(load), 0) << "the next try goes through";

  GameRole& role = GameRole::getRole();
  EXPECT_EQ(role.nickName, "甲乙");
  EXPECT_EQ(role.teamLevel, 1);
  ASSERT_TRUE(role.zhujue);
  EXPECT_EQ(role.zhujue->getObjectId(), 3);
  EXPECT_EQ(ItemData::getInstance().getItemByItemId(22009), nullptr);
  EXPECT_EQ(TreasureData::getInstance().getDefaultMagicKeyId(), nullptr);
  EXPECT_EQ(GameData::getInstance().curMagicKeyId, 0);
  EXPECT_EQ(LevelDataManager::getInstance().getMaxOpenedLevel(plot_normal), 101);
  EXPECT_TRUE(stage.errors.empty()) << stage.errors.front();
}

}  // namespace
}  // namespace plorx
