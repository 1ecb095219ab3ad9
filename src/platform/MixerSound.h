#pragma once

#include <memory>
#include <string>

#include "platform/Sound.h"

namespace plorx {

class Files;

// Plays through the system's sound device, which is opened with the first file that is there to be
// played. Without a device everything is silence; one that comes later, as a headset does, is taken
// into use with the next sound.
class MixerSound : public Sound {
 public:
  explicit MixerSound(const Files& files);
  ~MixerSound() override;

  void playMusic(std::string_view file, bool loop) override;
  void stopMusic() override;
  bool playsMusic(std::string_view file) const override { return m_music.file == file; }
  void setMusicVolume(float volume) override;
  void setEffectsVolume(float volume) override;
  int playEffect(std::string_view file, bool loop) override;
  void stopEffect(int id) override;
  void preloadEffect(std::string_view file) override;
  void unloadEffect(std::string_view file) override;
  void rest(bool resting) override;

 private:
  class Mixer;
  struct Music {
    std::string file, path;
    bool loop = false;
  };

  // Null without a device.
  Mixer* open() const;
  // The same for a file that is to be heard now: null when it is missing, too.
  Mixer* openFor(const std::string& path);

  const Files& m_files;
  float m_musicVolume = 1, m_effectsVolume = 1;
  bool m_resting = false;
  Music m_music;  // also without a device
  std::unique_ptr<Mixer> m_mixer;
};

}  // namespace plorx
