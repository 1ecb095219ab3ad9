/*
 * Checks fight recordings and the look at a stage before its fight. Recordings are built and filed
 * inside a Visit and then fetched by key as a client would, which shows both what is stored and
 * how long it is kept. The teams they hold are compared with what other requests tell about the
 * same role.
 */
#include "devserver/families/Recordings.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "devserver/Crowd.h"
#include "devserver/families/Teams.h"
#include "msgfightrecord.pb.h"
#include "msginstance.pb.h"
#include "msgotherinfo.pb.h"
#include "net/MsgType.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

TEST(Recordings, AreHandedOutByTheirKeysUntilNewerOnesTakeTheirPlace) {
  Session me(kVeteransZone);
  std::vector<std::string> keys;
  me.with([&](Visit& visit) {
    MsgCopyTeam team = bestTeam(visit);
    // Chosen out of numerical order, so that the list below shows the chosen one moved to the
    // front and the others following in their order.
    team.set_trump_id(40004);
    // Seeds 0 to 40 make 41 recordings, one more than are kept. The first key is then refused with
    // 30 while the second still works, and its seed of 1 proves that the key leads to its own
    // recording.
    for (int seed = 0; seed < 41; ++seed) {
      keys.push_back(
          fileRecording(visit, recordingOf(visit, team, visit.crowd().all()[0], seed, true)));
    }
  });
  const auto ask = [&](const std::string& key) {
    return me.send(msgType_FightRecord, "opt: 1 record_key: '" + key + "'");
  };
  EXPECT_EQ(ask(keys[0]), 30);
  ASSERT_EQ(ask(keys[1]), 0);
  const auto recording = me.got<MsgAnsFightRecord>(msgType_FightRecord).record_data();
  EXPECT_EQ(recording.rand_seed(), 1);
  std::vector<int> treasures;
  for (const MsgTrumpUnit& one : recording.left_comm_team().trump_list()) {
    treasures.push_back(one.id());
  }
  EXPECT_THAT(treasures, testing::ElementsAre(40004, 40001, 40003, 40005, 40016, 40017));
}

TEST(Recordings, ShowTheTeamThatWasFought) {
  Session me(kVeteransZone);
  MsgFightRecordData recording;
  me.with([&](Visit& visit) {
    recording = recordingOf(visit, bestTeam(visit), visit.crowd().all()[0], 1, true);
  });
  const auto told = me.ask<MsgAnsOtherInfo>(
      msgType_OtherInfo,
      fmt::format("opt: 2 target_gid: {}", recording.right_role_info().target_gid()));
  // The serialized bytes are compared, so a difference in any field counts, including those no
  // test names.
  EXPECT_EQ(recording.right_comm_team().SerializeAsString(), told.comm_team().SerializeAsString());
}

TEST(Stages, TheCheckBeforeAFightListsWhomThePlayersSideCanSummon) {
  Session me;
  me.send(msgType_Instance, "opt: 1");
  const auto answer = me.ask<MsgAnsInstance>(msgType_Instance, "opt: 2 section_id: 101");
  const MsgSectionUnit& stage = answer.chapter_info().chapter_list(0).section_list(0);
  // Other cards may be in the list; what matters is that this card comes with the one who summons
  // it.
  EXPECT_TRUE(std::ranges::any_of(stage.summon_card_info().mine_card_list(), [](const auto& card) {
    return card.id() == 10180 && card.summoner_id() == 9009;
  }));
  EXPECT_EQ(stage.aux_card_list_size(), 1);
}

}  // namespace
}  // namespace plorx::devserver
