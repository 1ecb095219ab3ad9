/*
 * Plays nothing and keeps both the present state, such as the current music and running effects,
 * and the history of what was begun or unloaded.
 */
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
  std::string music;                // "" while none plays
  std::vector<std::string> tracks;  // all that have begun
  bool musicLoops = false, resting = false;
  float musicVolume = 1, effectsVolume = 1;
  std::vector<std::string> played;     // every effect, in order
  std::map<int, std::string> playing;  // by id
  std::vector<std::string> unloaded;

  void playMusic(std::string_view file, bool loop) override {
    music = file;
    musicLoops = loop;
    tracks.push_back(music);
  }
  // Only the current name goes; the history and the loop flag stay.
  void stopMusic() override { music.clear(); }
  bool playsMusic(std::string_view file) const override { return music == file; }
  void setMusicVolume(float volume) override { musicVolume = volume; }
  void setEffectsVolume(float volume) override { effectsVolume = volume; }
  int playEffect(std::string_view file, bool) override {
    played.emplace_back(file);
    // The first effect gets 1, the next 2. Ids come from the length of the history, so clearing it
    // during a test would give them out again.
    const int id = static_cast<int>(played.size());
    playing[id] = file;
    return id;
  }
  // Nothing ends by itself here: an effect counts as playing until this call. An unknown id
  // changes nothing.
  void stopEffect(int id) override { playing.erase(id); }
  void unloadEffect(std::string_view file) override { unloaded.emplace_back(file); }
  void rest(bool now) override { resting = now; }
};

}  // namespace plorx
