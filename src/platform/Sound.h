#pragma once

#include <string_view>

namespace plorx {

// Music and effects, by the name of an .mp3 or .wav file. This form has no loudspeaker: it takes
// every call and plays nothing. A missing file is silence too.
class Sound {
 public:
  virtual ~Sound() = default;

  // One track at a time, from its beginning.
  virtual void playMusic(std::string_view /*file*/, bool /*loop*/) {}
  virtual void stopMusic() {}
  virtual void pauseMusic() {}
  virtual void resumeMusic() {}
  // Volumes go from 0 to 1.
  virtual void setMusicVolume(float /*volume*/) {}
  virtual void setEffectsVolume(float /*volume*/) {}

  // The id of the playing sound, from 1; 0 when nothing plays.
  virtual int playEffect(std::string_view /*file*/, bool /*loop*/) { return 0; }
  virtual void stopEffect(int /*id*/) {}
  virtual void stopAllEffects() {}
  virtual void preloadEffect(std::string_view /*file*/) {}
  virtual void unloadEffect(std::string_view /*file*/) {}
};

}  // namespace plorx
