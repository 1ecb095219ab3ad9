#pragma once

#include <memory>

#include "platform/Sound.h"

namespace plorx {

class Files;

// Plays through the system's sound device, which is opened with the first file that is there to be
// played. Without a device everything is silence.
class MixerSound : public Sound {
 public:
  explicit MixerSound(const Files& files);
  ~MixerSound() override;

  void playMusic(std::string_view file, bool loop) override;
  void stopMusic() override;
  void pauseMusic() override;
  void resumeMusic() override;
  void setMusicVolume(float volume) override;
  void setEffectsVolume(float volume) override;
  int playEffect(std::string_view file, bool loop) override;
  void stopEffect(int id) override;
  void stopAllEffects() override;
  void preloadEffect(std::string_view file) override;
  void unloadEffect(std::string_view file) override;

 private:
  class Mixer;

  // Null when the file or the device is missing.
  Mixer* mixerFor(const std::string& path);

  const Files& m_files;
  float m_musicVolume = 1, m_effectsVolume = 1;
  bool m_silent = false;  // there is no sound device
  std::unique_ptr<Mixer> m_mixer;
};

}  // namespace plorx
