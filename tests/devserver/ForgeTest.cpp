/*
 * Improves single pieces of equipment through requests and compares them before and after. The
 * fixture keeps the key of one piece, puts it into the requests and hands out copies of the piece,
 * so that an older copy can be held against a newer one. Levels, refining and slots are tried in
 * this way. The last test sends nothing: it remakes a piece from each row of the equipment table,
 * level by level.
 */
#include "devserver/families/Equipment.h"
#include "msgequip.pb.h"
#include "runtime/Fill.h"
#include "Session.h"
#include "tables/columns/Equipment.h"

namespace plorx::devserver {
namespace {

// The test framework builds a new fixture for each test. `hold` has to come before `send` and
// `piece`: until then key is 0, and `piece` dereferences what it finds under it.
struct ForgeRules : testing::Test {
  void give(const Items& items) {
    me.with([&](Visit& visit) { visit.give(items); });
  }
  void hold(int item) {
    me.with([&](Visit& visit) { key = addPiece(visit, item).key_id(); });
  }
  int send(const std::string& request) {
    return me.send(msgType_Equip, fill("equip_id: %d %s", key, request));
  }
  // Copied within the visit, so later requests don't change what a test has already read.
  MsgEquipUnit piece() {
    MsgEquipUnit copy;
    me.with([&](Visit& visit) { copy = *pieceOf(visit, key); });
    return copy;
  }

  Session me;
  int key = 0;
};

TEST_F(ForgeRules, FiveLevelsGoAsFarAsTheSilverDoes) {
  hold(111101);
  me.with([](Visit& visit) { visit.take(kSilver, visit.amount(kSilver)); });
  EXPECT_EQ(send("opt: 3 sub_opt: 5"), 303);
  // Enough for two levels at 3500, with 1 left over. Five are asked for and two are made; with
  // 100,000 more, the same request makes the missing three, which leaves 89,501.
  give({{kSilver, 2 * 3500 + 1}});
  EXPECT_EQ(send("opt: 3 sub_opt: 5"), 0);
  EXPECT_EQ(piece().strenth_level(), 2);
  give({{kSilver, 100'000}});
  EXPECT_EQ(send("opt: 3 sub_opt: 5"), 0);
  EXPECT_EQ(std::pair(piece().strenth_level(), piece().advance_flag()), std::pair(5, 1));
  EXPECT_EQ(me.amount(kSilver), 100'001 - 3 * 3500);
  EXPECT_EQ(send("opt: 3 sub_opt: 1"), 331);
}

TEST_F(ForgeRules, ARefineKeepsWhatIsLockedAndChangesNothingUntilAdopted) {
  hold(111306);
  give({{kGold, 10'000}});
  const MsgEquipUnit before = piece();
  send("opt: 1");
  EXPECT_NE(send("opt: 5"), 0);
  // Bits stand for rows: 15 would lock all four and is refused, 5 locks rows 0 and 2.
  EXPECT_NE(send("opt: 4 sub_opt: 4 lock_mask: 15"), 0);
  ASSERT_EQ(send("opt: 4 sub_opt: 4 lock_mask: 5"), 0);
  EXPECT_EQ(piece().battle_power(), before.battle_power());
  ASSERT_EQ(send("opt: 5"), 0);
  const MsgEquipUnit after = piece();
  EXPECT_FALSE(after.has_up_equip_point_list());
  // Equality has to match the lock: rows 0 and 2 stay as they were, rows 1 and 3 must differ.
  for (int row = 0; row < 4; ++row) {
    EXPECT_EQ(after.rand_equip_point_list().equip_point_unit(row).ShortDebugString() ==
                  before.rand_equip_point_list().equip_point_unit(row).ShortDebugString(),
              row % 2 == 0)
        << row;
  }
}

TEST_F(ForgeRules, ADeviceAdoptsAndLocksOnlyWhatItHasSeen) {
  hold(111306);
  give({{kGold, 10'000}});
  ASSERT_EQ(send("opt: 4 sub_opt: 4"), 0);
  const std::string first = me.token;
  // A second login to the same role brings another token. Changing me.token back and forth lets
  // one Session speak for two devices.
  ASSERT_EQ(me.send(msgType_Login, "device_code: '1' gid: $gid"), 0);
  ASSERT_EQ(send("opt: 4 sub_opt: 1"), 0);
  me.token = first;
  EXPECT_EQ(send("opt: 5"), 407) << "his good offer has been replaced by a poor one";
  EXPECT_EQ(send("opt: 4 sub_opt: 4 lock_mask: 1"), 407);
  // Once the first device has asked for the pieces again, it knows the current offer and may adopt
  // it.
  send("opt: 1");
  EXPECT_EQ(send("opt: 5"), 0);
}

TEST_F(ForgeRules, ASlotIsChosenOnceAndStopsAtItsLimit) {
  hold(111103);
  // Slot 1 of the request is ex_list(0). Four of the nine bring it to level 5, the fifth is
  // refused and not taken, so five remain.
  give({{21511, 9}});
  EXPECT_NE(send("opt: 12 sub_opt: 2 attr_type: 3"), 0);
  EXPECT_EQ(send("opt: 12 sub_opt: 1 attr_type: 3"), 0);
  EXPECT_NE(send("opt: 12 sub_opt: 1 attr_type: 1"), 0);
  EXPECT_EQ(send("opt: 11 sub_opt: 1 item_list { item_id: 21511 item_num: 4 }"), 0);
  EXPECT_EQ(piece().ex_list(0).level(), 5);
  EXPECT_EQ(send("opt: 11 sub_opt: 1 item_list { item_id: 21511 item_num: 1 }"), 343);
  EXPECT_EQ(me.amount(21511), 5);
}

// A row's worth is mainpoint plus addpoint. With 100 and 20 and a promise of 5, the next state
// must come to exactly 125, however it divides the two.
void expectWhatWasPromised(const MsgEquipUnit& before, const MsgEquipUnit& after) {
  for (int i = 0; i < before.equip_point_list().equip_point_unit_size(); ++i) {
    const MsgEquipAttrUnit& old = before.equip_point_list().equip_point_unit(i);
    const MsgEquipAttrUnit& now = after.equip_point_list().equip_point_unit(i);
    EXPECT_EQ(now.mainpoint() + now.addpoint(),
              old.mainpoint() + old.addpoint() + old.cfg_strenth_addpoint())
        << before.cfg_id() << "+" << before.strenth_level();
    // A promise of zero would be kept by a step that gains nothing.
    EXPECT_GT(old.cfg_strenth_addpoint(), 0) << before.cfg_id() << "+" << before.strenth_level();
  }
}

TEST_F(ForgeRules, EveryStepGainsWhatItPromisesAndEveryAdvanceHasAPrice) {
  me.with([](Visit& visit) {
    for (const Row& grade : rowsOf(visit.tables().getEquipCSVFile())) {
      MsgEquipUnit piece, next;
      piece.set_cfg_id(grade.whole(EQUIP_ID));
      remakePiece(visit, piece);
      // Climbs until remakePiece sets the flag that the piece is ready to advance.
      while (!piece.advance_flag()) {
        const MsgEquipUnit before = piece;
        piece.set_strenth_level(piece.strenth_level() + 1);
        remakePiece(visit, piece);
        expectWhatWasPromised(before, piece);
      }
      if (piece.next_color_id() == 0) continue;
      // The advanced piece starts at level 0, yet must be worth what the fully strengthened one
      // was, plus its promise.
      next.set_cfg_id(piece.next_color_id());
      remakePiece(visit, next);
      expectWhatWasPromised(piece, next);
      EXPECT_FALSE(grade.text(EQUIP_MaterialAdv).empty()) << piece.cfg_id();
      EXPECT_GE(next.battle_power(), piece.battle_power()) << piece.cfg_id();
    }
  });
}

}  // namespace
}  // namespace plorx::devserver
