#include "runtime/QKAudioManager.h"

#include <gmock/gmock.h>

#include "platform/Storage.h"
#include "support/FreshClient.h"
#include "support/RecordingSound.h"
#include "support/Stage.h"

namespace plorx {
namespace {

class QKAudioManagerTest : public testing::Test {
 protected:
  static QKAudioManager& audio() { return QKAudioManager::sharedAudioManager(); }

  Stage m_stage;
  FreshClient m_client;
  RecordingSound& m_sound = m_client.use<RecordingSound>(m_client.platform.sound);
};

TEST_F(QKAudioManagerTest, VolumesSurvive) {
  const Storage& storage = *m_client.platform.storage;
  EXPECT_EQ(audio().getMusicValue(), 0.5);
  EXPECT_EQ(m_sound.musicVolume, 0.25f);
  EXPECT_EQ(m_sound.effectsVolume, 0.5f);
  EXPECT_EQ(storage.getDouble("QK_EFFECT_VALUE"), 0.5);
  EXPECT_TRUE(storage.getBool("QK_HAS_MUSIC_VALUE"));
  audio().btSetMusicValue(0.3);
  m_stage.seconds(1);
  EXPECT_EQ(storage.getDouble("QK_MUSIC_VALUE"), 0.3);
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
  audio().playeMusicByMusicId(1);
  audio().playeMusicByMusicId(9);
  audio().playeMusic("city.csv");
  audio().playeMusic("");
  EXPECT_EQ(m_sound.music, city);
  audio().preloadMusicById(1013);
  EXPECT_THAT(m_sound.preloaded, testing::ElementsAre(city));
}

TEST_F(QKAudioManagerTest, FreesEachEffectOnce) {
  EXPECT_GT(audio().playeEffect("hit.wav"), 0);
  EXPECT_GT(audio().playeEffect("hit.wav"), 0);
  EXPECT_EQ(audio().playeEffect("hit"), 0);
  audio().unloadAllEffect();
  audio().unloadAllEffect();
  EXPECT_THAT(m_sound.unloaded, testing::ElementsAre("hit.wav"));
}

}  // namespace
}  // namespace plorx
