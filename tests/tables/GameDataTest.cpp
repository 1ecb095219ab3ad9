/*
 * Drives the game data and the server's clock with a clock turned by hand and a director stepped
 * frame by frame, so that hours pass without waiting. The fixture gives each test a fresh client,
 * and the tests then set the shared RoleState and GameData to what they need. Covered are the
 * growth of stamina and skill points, the hours told to listeners, settings by role, the loading
 * of runes and the names of pictures. Time passes for the code under test only through advance()
 * and step(), and most loading needs frames() to come to its end.
 */
#include "tables/GameData.h"

#include <gmock/gmock.h>

#include <fstream>
#include <iterator>

#include "engine/base/Guard.h"
#include "platform/Clocks.h"
#include "runtime/EventEmitter.h"
#include "runtime/GlobalEvents.h"
#include "support/FreshClient.h"
#include "tables/columns/Items.h"
#include "tables/columns/Treasures.h"
#include "tables/JiNengEffectInfo.h"
#include "tables/PictureNames.h"
#include "tables/RoleState.h"
#include "tables/RoleStorage.h"
#include "tables/ServerClock.h"
#include "tables/TableCache.h"

namespace plorx {
namespace {

// The director is declared before the client, so it is made first and outlives it. The clock is
// exchanged in the constructor's body, when the client is there; clocks() relies on that type in
// its cast.
struct GameDataTest : testing::Test {
  GameDataTest() { client.platform.clocks = std::make_unique<HandClocks>(); }
  HandClocks& clocks() { return static_cast<HandClocks&>(*client.platform.clocks); }
  void frames(int count) {
    for (int i = 0; i < count; ++i) {
      // The clock goes first, so whatever runs in the step already reads the time at the end of
      // that frame.
      clocks().advance(Director::kFrameInterval);
      director.step(Director::kFrameInterval);
    }
  }

  Director director;
  FreshClient client;
};

TEST_F(GameDataTest, StaminaGrowsOnWholeStepsOnly) {
  struct Case {
    int passed, tili, add, interval, after;
  };
  // Stamina grows when the time passed is a whole multiple of the interval: 300 s make 48 into 49,
  // while 299 and 301 leave it. The limit of 50 is looked at before adding, so 49 + 5 gives 54,
  // but 50 stays. No time passed gives nothing, and an interval of 0 must not end in a division.
  const Case cases[] = {
      {299, 48, 1, 300, 48}, {300, 48, 1, 300, 49}, {301, 48, 1, 300, 48}, {600, 49, 1, 300, 50},
      {300, 50, 1, 300, 50}, {300, 49, 5, 300, 54}, {0, 48, 1, 300, 48},   {300, 48, 1, 0, 48},
  };
  GameData& data = GameData::getInstance();
  RoleState& role = RoleState::getInstance();
  role.tili_limit = 50;
  for (const Case& c : cases) {
    role.tili = c.tili;
    role.tili_last_update_time = ServerClock::getInstance().getNowTime() - c.passed;
    data.TILI_CD = c.interval;
    data.tili_add = c.add;
    data.updateForTime(1);
    EXPECT_EQ(role.tili, c.after) << c.passed << " s, " << c.tili << " +" << c.add;
  }
}

TEST_F(GameDataTest, WhatGrowsIsMadeUpForAfterASleep) {
  GameData& data = GameData::getInstance();
  RoleState& role = RoleState::getInstance();
  data.TILI_CD = 300;
  data.tili_add = 1;
  data.JN_POINT_CD = 60;
  role.tili_limit = 50;
  role.jn_limit = 10;
  // Sets the role as if the server had just told it. The update at the end lets the data take note
  // of these numbers at the present time, from which a later gap is counted.
  const auto tell = [&](int stamina, int points) {
    role.tili = stamina;
    role.curJnPoint = points;
    role.tili_last_update_time = ServerClock::getInstance().getNowTime();
    role.jnTime = 0;
    data.updateForTime(1);
  };
  struct Case {
    int stamina, points, sleep, staminaAfter, pointsAfter;
  };
  // After 310 s stamina has 310 / 300 = 1 more and the points 310 / 60 = 5. Three hours give 10800
  // / 300 = 36 stamina, 5 + 36 = 41, while the points stop at their limit of 10. A whole day stops
  // at both limits.
  const Case cases[] = {
      {5, 0, 290, 5, 4}, {5, 0, 310, 6, 5}, {5, 0, 3 * 3600, 41, 10}, {49, 9, 86400, 50, 10}};
  for (const Case& c : cases) {
    tell(c.stamina, c.points);
    clocks().advance(c.sleep);
    data.updateForTime(1);
    EXPECT_EQ(std::pair(role.tili, role.curJnPoint), std::pair(c.staminaAfter, c.pointsAfter))
        << c.sleep << " s";
    // It was only a clock that ran ahead.
    clocks().advance(-c.sleep);
    // The clock stands again where it stood at the telling, so both numbers must return to what
    // was told. A gain that was simply added would stay.
    data.updateForTime(1);
    EXPECT_EQ(std::pair(role.tili, role.curJnPoint), std::pair(c.stamina, c.points));
  }
  tell(5, 0);
  clocks().advance(3 * 3600);
  // The server has already counted the 36 steps of the three hours. Adding them again would reach
  // the limit of 50; only one usual step is let through, 41 + 1 = 42.
  role.tili = 41;  // the server was quicker
  data.updateForTime(1);
  EXPECT_LE(role.tili, 42);
}

TEST_F(GameDataTest, OneTickASecondAlsoAfterARelease) {
  GameData::getInstance();
  // A timer of the released hub that still ran beside the new one would tick twice a second.
  GameData::releaseGameData();
  GameData::getInstance();
  RoleState& role = RoleState::getInstance();
  role.jn_limit = 10;
  role.jnTime = 125;
  // 54 seconds at 60 frames each: 125 + 54 = 179, one short of the next point.
  frames(54 * 60);
  EXPECT_EQ(role.jnTime, 179);
  EXPECT_EQ(role.curJnPoint, 0);
  // One frame more than a second, so that the next tick has surely come. At 180 the point is given
  // and the count begins again at 0.
  frames(61);
  EXPECT_EQ(role.curJnPoint, 1);
  EXPECT_EQ(role.jnTime, 0);
}

TEST_F(GameDataTest, TheServersTimeOutlivesTheHub) {
  ServerClock& clock = ServerClock::getInstance();
  // Until the server has answered, the clock shows the device's own time.
  EXPECT_EQ(clock.getNowTime(), clocks().wall());
  AppConfig::getInstance().gd_time_area = 8;              // the net configuration has come
  // 16:00:20 in universal time is 20 seconds past midnight in zone 8. The tenth second has gone
  // by, so it comes again in 86400 - 10 = 86390 s; the twenty-first is 1 s away.
  clock.setTimeDifference(86400 * 365 + 16 * 3600 + 20);  // there it is midnight
  GameData::releaseGameData();
  EXPECT_EQ(clock.secondsOfDay(), 20);
  EXPECT_EQ(clock.secondsUntil(10), 86390);
  EXPECT_EQ(clock.secondsUntil(21), 1);
}

TEST_F(GameDataTest, AnHourOfTheServersClockIsToldOnceItHasSurelyPassed) {
  AppConfig::getInstance().gd_time_area = 8;
  // Four in the morning in universal time is noon in zone 8.
  constexpr int64_t kHour = 3600, kNoon = 15'000 * 24 * kHour + 4 * kHour;
  std::vector<std::pair<int64_t, bool>> told;
  const Owner listener;
  director.events().listen(kHourEvent, listener, [&](const std::any& data) {
    const auto& passed = std::any_cast<const PassedHours&>(data);
    told.emplace_back(passed.now - passed.before, passed.hasNewDay());
  });
  ServerClock& clock = ServerClock::getInstance();
  struct Step {
    const char* what;
    int64_t wait, answer;  // seconds; the server's time, 0 for none
    std::vector<std::pair<int64_t, bool>> told;
  };
  // The first answer is ten seconds before noon. Waiting 11 s leads to 12:00:01, which is not yet
  // told; one more second leads to 12:00:02, which is. Later 41 hours lead from noon to five in
  // the morning two days on, hence the new day, and 18 more to 23:00 of that same day. When an
  // answer sets the time back, nothing is told, and the hours are counted on from the earlier
  // time: from 22:00 two hours to midnight.
  const Step steps[] = {
      {"the device's own time is no news", 5 * kHour, 0, {}},
      {"nor is the first answer", 0, kNoon - 10, {}},
      {"the server may be a second late", 11, 0, {}},
      {"now it is past twelve there, too", 1, 0, {{1, false}}},
      {"an answer that is a little late", 0, kNoon + 1, {}},
      {"does not bring it again", 60, 0, {}},
      {"a sleep is told as a whole", 41 * kHour, 0, {{41, true}}},
      {"up to eleven at night it is one day", 0, kNoon + 59 * kHour + 5, {{18, false}}},
      {"and then another", kHour, 0, {{1, true}}},
      {"the device was ahead of the server", 0, kNoon + 58 * kHour + 5, {}},
      {"which comes to midnight in its turn", 2 * kHour, 0, {{2, true}}}};
  for (const Step& step : steps) {
    told.clear();
    clocks().advance(static_cast<double>(step.wait));
    if (step.answer != 0) clock.setTimeDifference(step.answer);
    // The wait is done by advance() above. These steps only give checks that run by the director's
    // seconds their turn.
    for (int second = 0; second < 3; ++second) director.step(1);
    EXPECT_EQ(told, step.told) << step.what;
  }
}

TEST_F(GameDataTest, SettingsBelongToOneRole) {
  setRoleUserDataIntByKey("fightSpeed", 1);
  // The role's gid becomes part of the key, so the 1 written before it was set is not found under
  // "fightSpeed_123456". What was never written reads as 0 or as an empty text.
  RoleState::getInstance().gid = 123456;
  EXPECT_EQ(getRoleUserDataIntByKey("fightSpeed"), 0);
  setRoleUserDataIntByKey("fightSpeed", 5);
  EXPECT_TRUE(getRoleUserDataBoolByKey("fightSpeed"));
  EXPECT_EQ(getRoleUserDataFileName("fightSpeed"), "fightSpeed_123456");
  EXPECT_EQ(getRoleUserDataStringByKey("wuxing_level"), "");
}

TEST_F(GameDataTest, AStartWithoutTheItemSheetGoesOn) {
  // Puts a table cache in place whose reader fails for each path, as if no sheet were there.
  ScriptMgr::current().keep<TableCache>(
      [](const std::string& path) -> std::string { throw ScriptError("no file " + path); });
  GameData& data = GameData::getInstance();
  EXPECT_THROW(data.loadOfudaData(), ScriptError);
  // The error reaches the caller, yet the next frame reports the runes as finished, so nobody
  // waits for them without end.
  frames(1);
  EXPECT_TRUE(data.createOfudaOver);
}

TEST_F(GameDataTest, RunesAreMadeOneAFrameAndThenSorted) {
  const QKCSVFile items(
      TableData::parse("id,,,small_type,pinzhi\n37001,,,10,1\n17,,,17,9\n37002,,,10,1\n"
                       "37003,,,10,2\n",
                       "items"));
  std::vector<double> done;
  const Owner listener;
  EventEmitter::getInstance().on(
      ge_load_ofuda, &done,
      [&](const std::any& part) { done.push_back(std::any_cast<double>(part)); }, &listener);
  RuneList& runes = GameData::getInstance();
  runes.loadOfudaData(items);
  // Row 17 is no rune, which leaves three of them: one a frame, and the part done is told as
  // thirds.
  frames(3);
  EXPECT_THAT(done, testing::ElementsAre(1 / 3.0, 2 / 3.0, 1.0));
  EXPECT_FALSE(runes.createOfudaOver);
  // Still in the order of the sheet. Only the fourth frame sorts, the higher pinzhi first and
  // among equals the higher id, and then sets createOfudaOver.
  EXPECT_EQ(runes.runes()[2]->o_id, 37003);
  frames(1);
  EXPECT_TRUE(runes.createOfudaOver);
  std::vector<int> order;
  for (const auto& rune : runes.runes()) order.push_back(rune->o_id);
  EXPECT_THAT(order, testing::ElementsAre(37003, 37002, 37001));
  EXPECT_EQ(runes.getCurentRune()->o_id, 37003);

  runes.reSetOfuda(37001, 10, 4);
  // With 9 in place of 10 as the second number the count is not taken, and the rune keeps its 0.
  runes.reSetOfuda(37002, 9, 4);
  EXPECT_EQ(runes.getOfudaById(37001)->o_num, 4);
  EXPECT_EQ(runes.getOfudaById(37002)->o_num, 0);
  EXPECT_FALSE(runes.getOfudaById(1));
}

TEST_F(GameDataTest, WithoutTalismansTheListIsReadyAtOnce) {
  RuneList& runes = GameData::getInstance();
  runes.loadOfudaData(QKCSVFile(0));
  frames(1);
  EXPECT_TRUE(runes.createOfudaOver);
  EXPECT_FALSE(runes.getOfudaById(-1));
}

TEST_F(GameDataTest, AnUnknownEffectLeavesTheRecord) {
  jiNengEffectInfo record;
  record.effect_id = 7;
  // The lookup has to fail before the record is touched, so that the 7 is still there afterwards.
  EXPECT_THAT([&] { GameData::getInstance().setJiNengEffectInfo(-5, record); },
              testing::ThrowsMessage<ScriptError>("-1 == effecRowId,-5 不存在"));
  EXPECT_EQ(record.effect_id, 7);
}

TEST_F(GameDataTest, PicturesAreCalledAfterWhatTheyShow) {
  GameData& data = GameData::getInstance();
  data.readlevel();
  EXPECT_EQ(nameOfPicture(data, "res/layout/ui/icon/headIcon/kp01_2_tx.png"), "金灵少年");
  EXPECT_EQ(nameOfPicture(data, "kpjm_kp01_2.png"), "金灵少年");
  EXPECT_EQ(nameOfPicture(data, "ui/icon/trumpIcon/fb40001.png"), "fb40001");
  EXPECT_EQ(nameOfPicture(data, "skill90094.png"), "ward_5");
  EXPECT_EQ(nameOfPicture(data, "img_zhangjieming_1.png"), "渭水访贤");
  EXPECT_EQ(nameOfPicture(data, "ty_jinqian75.png"), "金钱");
  EXPECT_EQ(nameOfPicture(data, "nobody.png"), "");
}

TEST_F(GameDataTest, EveryTreasureAndRuneHasADrawingOfItsOwn) {
  std::ifstream file(PLORX_SOURCE_DIR "/res/drawings/relics.xml");
  const std::string sheet{std::istreambuf_iterator<char>(file), {}};
  GameData& data = GameData::getInstance();
  std::vector<std::string> pictures;
  // The int{} gives both pairs one type. The constants come from different enums, and the list
  // could not be deduced with two types in it.
  for (const auto& [table, column] : {std::pair{&data.getFaBaoBiaoCSVFile(), int{MKB_TuBiaoZiYuan}},
                                      {&data.getDaoJuCSVFile(), int{DAOJU_TuBiaoMingZi}}}) {
    for (int i = 0; i < table->getRows(); ++i) {
      const std::string picture(table->getData(i, column).value_or(""));
      if (picture.starts_with("fb4") || picture.starts_with("ofuda_")) pictures.push_back(picture);
    }
  }
  // Without a least number the loop below would also pass when no picture had been found.
  ASSERT_GE(pictures.size(), 52u);
  for (const std::string& picture : pictures) {
    // The closing quote belongs to the search, or a longer id that begins alike would count as
    // well.
    const std::string drawing = "id=\"" + nameOfPicture(data, picture) + '"';
    EXPECT_NE(sheet.find(drawing), sheet.npos) << picture << ": " << drawing;
  }
}

}  // namespace
}  // namespace plorx
