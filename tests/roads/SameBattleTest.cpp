/*
 * Runs the same battle in different surroundings and demands the same minutes, text and hash
 * alike. The first test records battles of each type on a bare field and repeats them in the whole
 * client with its scene and renderer. The second fights an arena battle live from the client's own
 * stores and then replays its recording at each speed. Both go through one loop that starts a
 * battle, drives it frame by frame and returns its trace; they differ in how they start it and
 * what they do in a frame.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <sstream>

#include "battle/driver/FightLogicManager.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "bouts/Minutes.h"
#include "drive/Driver.h"
#include "drive/Play.h"
#include "drive/Sight.h"
#include "features/arena/FightRecordData.h"
#include "features/fight/Fight.h"
#include "features/fight/FightScene.h"
#include "msgfightrecord.pb.h"
#include "net/MsgType.h"
#include "net/QKMessage.h"
#include "player/CardDataManager.h"
#include "support/TempDir.h"
#include "tables/GameData.h"
#include "tables/RoleState.h"

namespace plorx::drive {
namespace {

// PLORX_LONG=1 asks for whole battles, and for more of them.
const bool kLong = std::getenv("PLORX_LONG");
constexpr int kWhole = 100'000, kBeginning = 400;  // steps

// The minutes of the battle that `start` prepares.
std::string traceOf(int steps, const std::function<void()>& start,
                    const std::function<void(int step)>& frame) {
  std::ostringstream trace;
  // Stands before the battle starts, so that the minutes can take in its very beginning.
  const bouts::Minutes minutes(&trace);
  start();
  // Held here because the loop still reads the result after a frame in which the scene may have
  // let go of the battle.
  const Ref<FightLogicManager> battle(FightLogicManager::living());
  for (int frames = 0; !battle->result && minutes.steps() < steps; ++frames) {
    // Frames and steps are counted apart: a battle that waits for something takes frames but no
    // steps, and would otherwise loop forever.
    if (frames == kWhole) throw ScriptError("the battle does not go on");
    frame(minutes.steps());
  }
  EXPECT_GT(minutes.steps(), 0);
  return fmt::format("{}hash {:x}", trace.str(), minutes.hash());
}

void readAndObey(Driver& driver) {
  // One tap a call, on the first place found; further pages wait for the next call.
  for (const char* place : {"CPlotLayer/Panel_1", "GuideTip/Image_1"}) {
    for (const Sighting& shown : findShown(driver.director(), place)) {
      driver.holdAt(shown.inSight.center());
      return driver.release();
    }
  }
}

// Called anew for each run with the same arguments, so that no run gets a setup that another has
// used.
BattleSetup battleOf(int type) {
  BattleSetup setup = bouts::randomBattle(static_cast<FightType>(type), 1);
  setup.autoFight = true;
  return setup;
}

TEST(SameBattle, WithTheRealScreenAndARendererAsWithout) {
  const int steps = kLong ? kWhole : kBeginning;
  // The inner block ends the bare field before the client starts, and the traces outlive it.
  std::map<int, std::string> unseen;
  {
    bouts::Field field(PLORX_SOURCE_DIR);
    for (int type = 1; type <= bouts::kFightTypes; ++type) {
      const auto start = [&] { startBattle(battleOf(type)); };
      unseen[type] = traceOf(steps, start, [&](int) { field.frame(); });
      bouts::leaveBattle(field);
    }
  }
  const TempDir pictures;
  Play play({.source = PLORX_SOURCE_DIR, .output = pictures.path()});
  play.playOther("veteran");
  for (const auto& [type, trace] : unseen) {
    // Counts as drawn from the start where no picture is wanted: a short run takes one in the
    // arena type alone.
    bool drawn = !kLong && type != fight_type_jingji;
    int frames = 0;
    const auto start = [&] {
      FightLogicManager::prepare(battleOf(type));
      loadFightScene();
    };
    const auto frame = [&](int step) {
      play.driver().frame();
      if (step > 200 && !std::exchange(drawn, true)) play.takePicture("fight.png");
      if (++frames % 30 == 0) readAndObey(play.driver());
    };
    EXPECT_EQ(traceOf(steps, start, frame), trace) << "type " << type;
    play.driver().calm();
  }
}

TEST(SameBattle, AnArenaFightAndItsRecordingAtEachSpeedWithAnotherTreasure) {
  constexpr int kTreasures[] = {40015, 40032, 40003, 40004, 40030};
  Play play({.source = PLORX_SOURCE_DIR, .pictures = false});
  play.playOther("veteran");
  play.play("gm 27 40015,1\ngm 27 40032,1\ngm 27 40030,1", "treasures");
  // After a break the client loads cards and treasures anew, wherever the player is.
  bool breaks = false;
  const auto fought = [&](const std::function<void()>& start) {
    const auto frame = [&](int step) {
      play.driver().frame();
      // The flag is cleared by its first use, so the live fight has one break after step 400 and
      // the replays have none.
      if (step > kBeginning && std::exchange(breaks, false)) {
        play.driver().director().events().dispatch(kReconnectedEvent);
      }
    };
    const std::string trace = traceOf(kWhole, start, frame);
    play.driver().calm();
    return trace;
  };

  const Owner viewer;
  for (int fight = 1; fight <= (kLong ? 20 : 1); ++fight) {
    // The treasures take turns: fight 2 has 40032, and fight 6 begins again with 40015.
    const int treasure = kTreasures[(fight - 1) % std::size(kTreasures)];
    play.server().order(msgType_FightRecord, fmt::format("{},{},{}", 3 * fight, fight, treasure));
    const std::string key = fmt::format("{}-{}", RoleState::getInstance().gid, fight);
    FightRecordData& recordings = FightRecordData::getInstance();
    // Must not be there yet, or the replay would not show that the request has brought it.
    ASSERT_FALSE(recordings.isHaveVideo(key));
    recordings.reqRecord();
    play.driver().insist(10, [&] { return recordings.getDefaultData() ? "" : "no recording"; });

    // The own side comes from the client's own stores.
    BattleSetup live = BattleSetup::ofRecording(*recordings.getDefaultData());
    live.level.levelType = fight_type_jingji;
    // Taken out of the setup, so that the treasure recorded cannot stand in for the one chosen
    // below.
    live.treasure = nullptr;
    for (Ref<HeroData>& card : live.cards) {
      card = Ref(CardDataManager::sharedManager().getKaPaiById(card->getObjectId()));
    }
    GameData::getInstance().curMagicKeyId = treasure;
    play.server().accept(msgType_Arena);
    breaks = true;
    const std::string original = fought([&] { enterBattle(live); });
    // Fails if the fight was too short for the break, which would then have gone untested.
    EXPECT_FALSE(breaks);

    // Not one of the treasures fought with: a replay that took the client's present choice instead
    // of the recorded one could show it in its trace.
    GameData::getInstance().curMagicKeyId = 40001;
    for (int speed = 0; speed < BattleSetup::kSpeeds; ++speed) {
      const auto replay = [&] {
        watchRecording(key, viewer);
        // Set after the recording has started, so that it reaches the battle just begun.
        FightLogicManager::getInstance().setSpeed(speed);
      };
      EXPECT_EQ(fought(replay), original) << "fight " << fight << " at speed " << speed;
    }
  }
}

}  // namespace
}  // namespace plorx::drive
