// Lists whose entries a request names by their place, on two devices of one player.
#include "msgcave.pb.h"
#include "Session.h"

namespace plorx::devserver {
namespace {

// One tile further on.
void meetPedlar(Session& me) {
  // The order has to come before the step whose event it settles. A failed ASSERT leaves only this
  // helper, and the calling test goes on.
  me.order(msgType_Explore, "1,3");
  ASSERT_EQ(me.send(msgType_Explore, "opt: 3 id: 4"), 0);
}

// The list is asked for again at the end, because the device may choose only from what it has been
// shown.
void climbAnew(Session& me) {
  ASSERT_EQ(me.send(msgType_Mountain, "opt: 2"), 0);
  me.order(msgType_Mountain, "4");
  me.send(msgType_Mountain, "opt: 1");
}

void leaveForAnotherPedlar(Session& me) {
  ASSERT_EQ(me.send(msgType_Explore, "opt: 7 id: 4 event_type: 3"), 0);
  meetPedlar(me);
}

// Two tokens of one player stand for two devices. The first looks at a list, the second renews it,
// and a place chosen by the first must then be refused, as it now names another entry. Each case
// gives the look, the choice and the way to renew.
TEST(Places, HoldOnlyAsTheDeviceWasShownThem) {
  const struct {
    int id;
    const char *look, *choose;
    std::function<void(Session&)> renew;
    int refusal = 407;
  } cases[] = {
      {msgType_Arena, "opt: 1", "opt: 6 item_no: 7",
       [](Session& me) { me.send(msgType_Arena, "opt: 11"); }, 406},
      {msgType_Cave, "opt: 1", "opt: 8 obj_index: 2",
       [](Session& me) { me.send(msgType_Cave, "opt: 5"); }},
      {msgType_Reave, "opt: 1", "opt: 8 obj_index: 2 team_info { card_list: 9001 }",
       [](Session& me) { me.send(msgType_Reave, "opt: 7"); }},
      {msgType_EventRemains, "opt: 1", "opt: 3 type: 1 card_no: 2",
       [](Session& me) { me.send(msgType_EventRemains, "opt: 5 type: 1"); }},
      {msgType_Mountain, "opt: 1", "opt: 7 id: 4", climbAnew},
      {msgType_Explore, "opt: 2 id: 4", "opt: 7 id: 4 event_type: 3 event_result: 3",
       leaveForAnotherPedlar},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.choose);
    Session me(kVeteransZone);
    if (c.id == msgType_Explore) meetPedlar(me);
    me.send(c.id, c.look);
    const std::string first = me.token;
    ASSERT_EQ(me.send(msgType_Login, "device_code: '1' gid: $gid"), 0);
    me.now += kMinute;
    me.send(c.id, c.look);
    c.renew(me);
    // Goes back to the first device and keeps the token of the second for later.
    const std::string second = std::exchange(me.token, first);
    EXPECT_EQ(me.send(c.id, c.choose), c.refusal) << "something else stands there";
    me.token = second;
    EXPECT_EQ(me.send(c.id, c.choose), 0) << "who has renewed it sees what there is";
    me.token = first;
    me.send(c.id, c.look);
    // After a new look the choice may still fail for another reason, since the second device has
    // already chosen; only the refusal for an outdated list must be gone.
    EXPECT_NE(me.send(c.id, c.choose), c.refusal);
  }
}

TEST(Places, ARaidCountsAgainstWhomItWasBegun) {
  Session me(kVeteransZone);
  // Entry 1 of the list is obj_index 2 in the requests, which count from 1. It is kept to
  // recognise the opponent after the renewal.
  const MsgCaveRavenUnit raided = me.ask<MsgAnsCave>(msgType_Cave, "opt: 1").raven_list(1);
  ASSERT_EQ(me.send(msgType_Cave, "opt: 8 obj_index: 2"), 0);
  me.send(msgType_Cave, "opt: 5");
  const auto won =
      me.ask<MsgAnsCave>(msgType_Cave, "opt: 9 obj_index: 2 battle_info { result: 1 }");
  ASSERT_EQ(won.item_list_size(), 1) << "the list that was renewed meanwhile takes no victory away";
  for (const MsgCaveRavenUnit& other : won.raven_list()) {
    // The beaten opponent has to be marked by his gid wherever he stands now, not by his old
    // place. The last entry has status 1 in any case, and is told apart by its address.
    EXPECT_EQ(other.status() == 1,
              other.gid() == raided.gid() || &other == &*won.raven_list().rbegin());
  }
}

}  // namespace
}  // namespace plorx::devserver
