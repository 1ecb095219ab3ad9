#pragma once

#include <map>
#include <memory>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Scheduler.h"

namespace plorx {

class TableData;

// The client's one entry to sound. Both volume settings live in the device's storage.
class QKAudioManager {
 public:
  QKAudioManager();
  ~QKAudioManager();
  static QKAudioManager& sharedAudioManager();

  // Files below audio/background/, looped. The one that plays already goes on. What is no sound
  // file plays nothing and leaves the current music on; so does an id that the music table lacks.
  void playeMusic(std::string_view file);
  void playeMusicByMusicId(int id);
  // "" for an id that the music table lacks.
  std::string musicFile(int id);
  void stopMusic();

  // The playing sound's id, or 0. What many do at once is heard once. Beside hit.mp3 there may lie
  // hit-2.mp3, hit-3.mp3 and so on: then one of them is heard, never the same twice in a row.
  int playeEffect(std::string_view file, bool loop = false);
  // So that its first time takes none from the frame that plays it.
  void loadEffect(std::string_view file);
  void stopEffect(int id);
  // Whatever is looped. What pauses goes on under its id.
  void stopLoops();
  void pauseLoops();
  void resumeLoops();
  // Frees every effect played since the last time. Loops stop, all others may end first.
  void unloadAllEffect();

  // From 0 to 1. Heard at once, and stored once the player's finger rests.
  void btSetMusicValue(double volume);
  void btSetEffectValue(double volume);
  double getMusicValue() const { return m_music_value; }
  double geteffectValue() const { return m_effect_value; }

  static bool isFilelegal(std::string_view file);

 private:
  struct Effect {
    std::vector<std::string> variants;  // the file itself is the first
    size_t heard = 0;                   // the last of them
    int id = 0;
    double begun = -1;
  };
  struct Loop {
    int id, playing;  // the second is another one after each pause
    std::string file;
  };

  Effect& effect(std::string_view file);
  void apply() const;
  void keep();
  void keepSoon();

  std::shared_ptr<const TableData> m_music;              // read on first use
  std::map<std::string, Effect, std::less<>> m_effects;  // since the last unloading
  std::vector<Loop> m_loops;
  std::minstd_rand m_chance;
  double m_music_value, m_effect_value;
  Timer m_keeper;  // while something is to be stored
};

}  // namespace plorx
