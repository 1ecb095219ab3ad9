#include "runtime/QKAudioManager.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "platform/Files.h"
#include "platform/Platform.h"
#include "platform/Sound.h"
#include "platform/Storage.h"
#include "runtime/Log.h"
#include "runtime/ScriptMgr.h"
#include "runtime/TableData.h"
#include "runtime/Values.h"

namespace plorx {

namespace {

constexpr double kDefaultVolume = 0.5;
// Music is louder than effects by nature.
constexpr double BACKGROUNDMUSIC_FACTOR = 0.5;
constexpr const char* kMusicTable = "tables/musicconfig_music_conf.csv";

struct VolumeKeys {
  const char *value, *hasValue;
};
constexpr VolumeKeys kMusic{"QK_MUSIC_VALUE", "QK_HAS_MUSIC_VALUE"};
constexpr VolumeKeys kEffect{"QK_EFFECT_VALUE", "QK_HAS_EFFECT_VALUE"};

Sound& sound() { return *Platform::current().sound; }

double stored(const VolumeKeys& keys) {
  const Storage& storage = *Platform::current().storage;
  return storage.getBool(keys.hasValue) ? storage.getDouble(keys.value) : kDefaultVolume;
}

void store(const VolumeKeys& keys, double volume) {
  Storage& storage = *Platform::current().storage;
  storage.setDouble(keys.value, volume);
  storage.setBool(keys.hasValue, true);
}

std::string musicPath(std::string_view file) { return "audio/background/" + std::string(file); }

}  // namespace

QKAudioManager::QKAudioManager() : m_music_value(stored(kMusic)), m_effect_value(stored(kEffect)) {
  apply();
  keep();
}

QKAudioManager::~QKAudioManager() {
  if (m_keeper) keep();
}

QKAudioManager& QKAudioManager::sharedAudioManager() {
  return ScriptMgr::current().get<QKAudioManager>();
}

void QKAudioManager::playeMusic(std::string_view file) {
  if (isFilelegal(file)) sound().playMusic(musicPath(file), true);
}

void QKAudioManager::playeMusicByMusicId(int id) { playeMusic(musicFile(id)); }

void QKAudioManager::preloadMusic(std::string_view file) {
  if (isFilelegal(file)) sound().preloadEffect(musicPath(file));
}

void QKAudioManager::preloadMusicById(int id) { preloadMusic(musicFile(id)); }

void QKAudioManager::pauseMusic() { sound().pauseMusic(); }

void QKAudioManager::resumeMusic() { sound().resumeMusic(); }

void QKAudioManager::stopMusic() { sound().stopMusic(); }

int QKAudioManager::playeEffect(std::string_view file, bool loop) {
  if (!isFilelegal(file)) return 0;
  if (std::ranges::find(m_played, file) == m_played.end()) m_played.emplace_back(file);
  return sound().playEffect(file, loop);
}

void QKAudioManager::stopEffect(int id) { sound().stopEffect(id); }

void QKAudioManager::stopAllEffect() { sound().stopAllEffects(); }

void QKAudioManager::unloadAllEffect() {
  for (const std::string& file : m_played) sound().unloadEffect(file);
  m_played.clear();
}

void QKAudioManager::btSetMusicValue(double volume) {
  logFile("musicValue : " + numberText(volume));
  m_music_value = volume;
  apply();
  keepSoon();
}

void QKAudioManager::btSetEffectValue(double volume) {
  logFile("btSetEffectValue : " + numberText(volume));
  m_effect_value = volume;
  apply();
  keepSoon();
}

void QKAudioManager::apply() const {
  sound().setMusicVolume(static_cast<float>(m_music_value * BACKGROUNDMUSIC_FACTOR));
  sound().setEffectsVolume(static_cast<float>(m_effect_value));
}

void QKAudioManager::keepSoon() {
  constexpr double kRest = 0.5;
  m_keeper = Timer(kRest, [this](double) { keep(); }, TimeBase::Real);
}

void QKAudioManager::keep() {
  m_keeper.stop();
  store(kEffect, m_effect_value);
  store(kMusic, m_music_value);
}

bool QKAudioManager::isFilelegal(std::string_view file) {
  return file.find(".mp3") != file.npos || file.find(".wav") != file.npos;
}

std::string QKAudioManager::musicFile(int id) {
  if (!m_music) {
    std::optional<std::string> text = Platform::current().files->read(kMusicTable);
    if (!text) throw ScriptError(std::string(kMusicTable) + " is missing");
    m_music = TableData::parse(std::move(*text), kMusicTable);
  }
  const int row = m_music->rowOfId(id);
  return row < 0 ? std::string() : std::string(m_music->cell(row, 1));
}

}  // namespace plorx
