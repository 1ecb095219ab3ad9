/*
 * Checks the sound manager: volumes that outlast a reset, music chosen by number through a table,
 * and effects that are merged, varied and unloaded. The manager turns requests into calls on a
 * recording sound device, and the tests compare what that device was told. Time is moved by hand,
 * because both the saving of volumes and the merging of effects depend on it.
 */
#include "runtime/QKAudioManager.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "platform/Clocks.h"
#include "platform/Files.h"
#include "platform/Storage.h"
#include "support/FreshClient.h"
#include "support/RecordingSound.h"
#include "support/Stage.h"

namespace plorx {
namespace {

using testing::ElementsAre;
using testing::Pair;

class QKAudioManagerTest : public testing::Test {
 protected:
  // Looks the manager up at each call, since a script reset replaces it and a stored reference
  // would point to the old one.
  static QKAudioManager& audio() { return QKAudioManager::sharedAudioManager(); }

  Stage m_stage;
  FreshClient m_client;
  HandClocks& m_clocks = m_client.use<HandClocks>(m_client.platform.clocks);
  RecordingSound& m_sound = m_client.use<RecordingSound>(m_client.platform.sound);
};

TEST_F(QKAudioManagerTest, VolumesSurvive) {
  const Storage& storage = *m_client.platform.storage;
  // This first use creates the manager, which sets both volumes and stores the defaults. Music at
  // 0.5 reaches the device as 0.25, while effects pass unchanged.
  EXPECT_EQ(audio().getMusicValue(), 0.5);
  EXPECT_EQ(m_sound.musicVolume, 0.25f);
  EXPECT_EQ(m_sound.effectsVolume, 0.5f);
  EXPECT_EQ(storage.getDouble("QK_EFFECT_VALUE"), 0.5);
  EXPECT_TRUE(storage.getBool("QK_HAS_MUSIC_VALUE"));
  audio().btSetMusicValue(0.3);
  m_stage.seconds(1);
  EXPECT_EQ(storage.getDouble("QK_MUSIC_VALUE"), 0.3);
  // The device hears the new value at once but storage still holds 0.3. The reset below must not
  // lose the value that was not yet saved.
  audio().btSetMusicValue(0);
  EXPECT_EQ(m_sound.musicVolume, 0);
  EXPECT_EQ(storage.getDouble("QK_MUSIC_VALUE"), 0.3) << "not at each step of the slider";
  m_client.scripts.resetscript();
  EXPECT_EQ(audio().getMusicValue(), 0);  // off is a choice, not an absent value
  EXPECT_EQ(audio().geteffectValue(), 0.5);
}

TEST_F(QKAudioManagerTest, FindsMusicByItsId) {
  audio().playeMusicByMusicId(14);  // a kind of battle
  EXPECT_EQ(m_sound.music, "audio/background/music002.wav");
  audio().playeMusicByMusicId(1013);
  const std::string city = m_sound.music;
  EXPECT_THAT(city, testing::MatchesRegex("audio/background/.+\\.mp3"));
  // Numbers 1 and 9, a file that is not music, and an empty name all leave the current piece
  // playing.
  audio().playeMusicByMusicId(1);
  audio().playeMusicByMusicId(9);
  audio().playeMusic("city.csv");
  audio().playeMusic("");
  EXPECT_EQ(m_sound.music, city);

  const TempDir update;
  // The table put in front has a row for 14 but only the music_id column. Forgetting the resolved
  // paths and resetting the scripts make the manager meet the new table.
  update.put("tables/musicconfig_music_conf.csv", "music_id\n14\n");
  m_client.platform.files->searchFirst(update.path());
  m_client.platform.files->forgetResolved();
  m_client.scripts.resetscript();
  audio().playeMusicByMusicId(14);
  EXPECT_EQ(m_sound.music, city) << "that table names no files";
}

TEST_F(QKAudioManagerTest, AScreenWithTheSamePieceLetsItGoOn) {
  // These three numbers lead to the same piece, so one track is begun and goes on, even across the
  // reset. After stopMusic() the same piece needs a new track.
  for (const int screen : {1012, 1011, 1013}) audio().playeMusicByMusicId(screen);
  m_client.scripts.resetscript();  // another device has thrown him out
  audio().playeMusicByMusicId(1012);
  EXPECT_EQ(m_sound.tracks.size(), 1u);
  audio().stopMusic();
  audio().playeMusicByMusicId(1013);
  EXPECT_EQ(m_sound.tracks.size(), 2u);
}

TEST_F(QKAudioManagerTest, WhatManyDoAtOnceIsHeardOnce) {
  const int first = audio().playeEffect("hit.mp3");
  EXPECT_EQ(audio().playeEffect("hit.mp3"), first);
  audio().playeEffect("death.mp3");
  // A repeat after 0.03 seconds is still merged, one after 0.06 is heard. The time runs from the
  // last one played, not from the last request, or constant repeats would stay silent. Other files
  // are not held back.
  m_clocks.advance(0.03);
  audio().playeEffect("hit.mp3");
  EXPECT_THAT(m_sound.played, ElementsAre("hit.mp3", "death.mp3"));
  m_clocks.advance(0.03);
  audio().playeEffect("hit.mp3");
  EXPECT_THAT(m_sound.played, ElementsAre("hit.mp3", "death.mp3", "hit.mp3"));
  // A loop has to be stopped by whoever began it.
  EXPECT_NE(audio().playeEffect("wall.mp3", true), audio().playeEffect("wall.mp3", true));
}

TEST_F(QKAudioManagerTest, VariantsTakeTurnsButNeverWithAFileOfThePlayer) {
  const TempDir ours, his;
  for (const char* name : {"hit.mp3", "hit-2.mp3", "hit-3.mp3"}) ours.put(name, "a sound");
  Files& files = *m_client.platform.files;
  files.searchFirst(ours.path());
  // Plays the effect 50 times, 0.1 seconds apart so that none is merged, and returns the different
  // files heard.
  const auto heard = [&] {
    m_sound.played.clear();
    for (int i = 0; i < 50; ++i) {
      audio().playeEffect("hit.mp3");
      m_clocks.advance(0.1);
    }
    return std::set(m_sound.played.begin(), m_sound.played.end());
  };
  EXPECT_THAT(heard(), ElementsAre("hit-2.mp3", "hit-3.mp3", "hit.mp3"));
  // No variant may come twice in a row.
  EXPECT_EQ(std::ranges::adjacent_find(m_sound.played), m_sound.played.end());
  audio().unloadAllEffect();
  EXPECT_EQ(m_sound.unloaded.size(), 3u);
  // The player's directory has only hit.mp3 and is searched first. The variants beside our own
  // file must then stay unused, or his sound would alternate with ours.
  his.put("hit.mp3", "his own");
  files.searchFirst(his.path());
  files.forgetResolved();
  EXPECT_THAT(heard(), ElementsAre("hit.mp3"));
}

TEST_F(QKAudioManagerTest, UnloadingEndsLoopsAndLetsTheOthersFinish) {
  // A name without an extension plays nothing and gives 0.
  EXPECT_EQ(audio().playeEffect("hit"), 0);
  const int gong = audio().playeEffect("gong.wav");
  audio().playeEffect("wall.wav", true);
  audio().unloadAllEffect();
  // A second unloading finds nothing left. The endless wall.wav has been stopped, while the gong
  // may play to its end.
  audio().unloadAllEffect();
  EXPECT_THAT(m_sound.unloaded, ElementsAre("gong.wav", "wall.wav"));
  EXPECT_THAT(m_sound.playing, ElementsAre(Pair(gong, "gong.wav")));
}

}  // namespace
}  // namespace plorx
