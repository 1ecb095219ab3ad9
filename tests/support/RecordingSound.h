#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/Sound.h"

namespace plorx {

// Remembers what would be heard.
class RecordingSound : public Sound {
 public:
  std::string music;  // "" while none plays
  bool musicLoops = false, musicPaused = false;
  float musicVolume = 1, effectsVolume = 1;
  std::vector<std::string> played;     // every effect, in order
  std::map<int, std::string> playing;  // by id
  std::vector<std::string> preloaded, unloaded;

  void playMusic(std::string_view file, bool loop) override {
    music = file;
    musicLoops = loop;
    musicPaused = false;
  }
  void stopMusic() override { music.clear(); }
  void pauseMusic() override { musicPaused = true; }
  void resumeMusic() override { musicPaused = false; }
  void setMusicVolume(float volume) override { musicVolume = volume; }
  void setEffectsVolume(float volume) override { effectsVolume = volume; }
  int playEffect(std::string_view file, bool) override {
    played.emplace_back(file);
    const int id = static_cast<int>(played.size());
    playing[id] = file;
    return id;
  }
  void stopEffect(int id) override { playing.erase(id); }
  void stopAllEffects() override { playing.clear(); }
  void preloadEffect(std::string_view file) override { preloaded.emplace_back(file); }
  void unloadEffect(std::string_view file) override { unloaded.emplace_back(file); }
};

}  // namespace plorx
