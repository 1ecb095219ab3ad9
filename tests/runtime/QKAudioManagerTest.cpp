#include "runtime/QKAudioManager.h"

#include <gtest/gtest.h>

#include "platform/Sound.h"
#include "platform/Storage.h"
#include "support/FreshClient.h"

namespace plorx {
namespace {

struct RecordingSound : Sound {
  void playMusic(std::string_view file, bool) override {
    calls += "music " + std::string(file) + "\n";
  }
  void setMusicVolume(float volume) override { music = volume; }
  void setEffectsVolume(float volume) override { effects = volume; }
  int playEffect(std::string_view, bool) override { return 5; }
  void unloadEffect(std::string_view file) override {
    calls += "unload " + std::string(file) + "\n";
  }
  std::string calls;
  float music = -1, effects = -1;
};

class QKAudioManagerTest : public testing::Test {
 protected:
  QKAudioManagerTest() { m_client.platform.sound = std::make_unique<RecordingSound>(); }
  RecordingSound& sound() { return static_cast<RecordingSound&>(*m_client.platform.sound); }
  static QKAudioManager& audio() { return QKAudioManager::sharedAudioManager(); }

  FreshClient m_client;
};

TEST_F(QKAudioManagerTest, VolumesSurvive) {
  const Storage& storage = *m_client.platform.storage;
  EXPECT_EQ(audio().getMusicValue(), 0.5);
  EXPECT_EQ(sound().music, 0.25f);
  EXPECT_EQ(sound().effects, 0.5f);
  EXPECT_EQ(storage.getDouble("QK_EFFECT_VALUE"), 0.5);
  EXPECT_TRUE(storage.getBool("QK_HAS_MUSIC_VALUE"));
  audio().btSetMusicValue(0);
  m_client.scripts.resetscript();
  EXPECT_EQ(audio().getMusicValue(), 0);  // off is a choice, not an absent value
  EXPECT_EQ(audio().geteffectValue(), 0.5);
}

TEST_F(QKAudioManagerTest, PlaysSoundFilesOnly) {
  audio().playeMusic("city.mp3");
  audio().playeMusic("city.csv");
  audio().playeMusic("");
  EXPECT_EQ(audio().playeEffect("hit.wav"), 5);
  EXPECT_EQ(audio().playeEffect("hit.wav"), 5);
  EXPECT_EQ(audio().playeEffect("hit"), 0);
  audio().unloadAllEffect();
  audio().unloadAllEffect();
  EXPECT_EQ(sound().calls, "music audio/background/city.mp3\nunload hit.wav\n");
}

}  // namespace
}  // namespace plorx
