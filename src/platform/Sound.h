#pragma once

#include <string_view>

namespace plorx {

// Music and effects, by the name of an .mp3 or .wav file. This form has no loudspeaker: it takes
// every call and plays nothing. A missing file is silence too.
class Sound {
 public:
  virtual ~Sound() = default;

  // One track at a time. One that was left some minutes ago goes on where it was.
  virtual void playMusic(std::string_view /*file*/, bool /*loop*/) {}
  virtual void stopMusic() {}
  // The track was the last to be played, and nobody has stopped it.
  virtual bool playsMusic(std::string_view /*file*/) const { return false; }
  // Volumes go from 0 to 1.
  virtual void setMusicVolume(float /*volume*/) {}
  virtual void setEffectsVolume(float /*volume*/) {}

  // The id of the playing sound, from 1; 0 when nothing plays.
  virtual int playEffect(std::string_view /*file*/, bool /*loop*/) { return 0; }
  virtual void stopEffect(int /*id*/) {}
  virtual void preloadEffect(std::string_view /*file*/) {}
  // What still sounds may end first.
  virtual void unloadEffect(std::string_view /*file*/) {}

  // Nobody listens: music stands still, and effects pass unheard.
  virtual void rest(bool /*resting*/) {}
};

}  // namespace plorx
