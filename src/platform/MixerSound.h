#pragma once

#include <future>
#include <map>
#include <memory>
#include <string>

#include "platform/Sound.h"

namespace plorx {

class Clocks;
class Files;

// Plays through the system's sound device, which is opened with the first file that is there to be
// played. Without a device everything is silence; one that comes later, as a headset does or a
// sound server that starts again, is taken into use with a sound some seconds later.
class MixerSound : public Sound {
 public:
  MixerSound(const Files& files, const Clocks& clocks);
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

  struct Left {
    double place, at;  // seconds: in the piece, and by the clock
  };

  // For a file that is to be heard now: null without it or a device.
  Mixer* openFor(const std::string& path);
  // For a device: false while there is none.
  bool search();
  void leaveMusic();
  // Where a piece goes on, in seconds.
  double placeIn(const std::string& path) const;

  const Files& m_files;
  const Clocks& m_clocks;
  float m_musicVolume = 1, m_effectsVolume = 1;
  bool m_resting = false;
  Music m_music;  // also without a device
  std::map<std::string, Left> m_left;
  int m_lastId = 0;  // of an effect, whatever device has played it
  std::unique_ptr<Mixer> m_mixer;
  std::future<std::unique_ptr<Mixer>> m_search;
  double m_searched = 0;  // when the last one began
  bool m_silent = false;  // it has found nothing
};

}  // namespace plorx
