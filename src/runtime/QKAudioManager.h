#pragma once

#include <memory>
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

  // Files below audio/background/, looped. What is no sound file plays nothing and leaves the
  // current music on; so does an id that the music table lacks.
  void playeMusic(std::string_view file);
  void playeMusicByMusicId(int id);
  void preloadMusic(std::string_view file);
  void preloadMusicById(int id);
  void pauseMusic();
  void resumeMusic();
  void stopMusic();

  // The playing sound's id, or 0.
  int playeEffect(std::string_view file, bool loop = false);
  void stopEffect(int id);
  void stopAllEffect();
  // Frees every effect played since the last time.
  void unloadAllEffect();

  // From 0 to 1. Heard at once, and stored once the player's finger rests.
  void btSetMusicValue(double volume);
  void btSetEffectValue(double volume);
  double getMusicValue() const { return m_music_value; }
  double geteffectValue() const { return m_effect_value; }

  static bool isFilelegal(std::string_view file);

 private:
  void apply() const;
  void keep();
  void keepSoon();

  // "" for an id that the music table lacks.
  std::string musicFile(int id);

  std::shared_ptr<const TableData> m_music;  // read on first use
  std::vector<std::string> m_played;         // effects, each once
  double m_music_value, m_effect_value;
  Timer m_keeper;  // while something is to be stored
};

}  // namespace plorx
