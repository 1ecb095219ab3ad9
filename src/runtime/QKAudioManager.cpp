/*
 * Plays music and effects through the platform's Sound and keeps the two volumes in Storage. For
 * each effect name m_effects remembers the variants and the last start; m_loops holds the looping
 * effects, so that they can be paused and started again under the id the caller knows. A volume
 * change is heard at once but stored a little later by m_keeper.
 */
#include "runtime/QKAudioManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Guard.h"
#include "platform/Clocks.h"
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

// The separate flag tells a stored volume of 0, which is silence by choice, from no stored volume.
double stored(const VolumeKeys& keys) {
  const Storage& storage = *Platform::current().storage;
  return storage.getBool(keys.hasValue) ? storage.getDouble(keys.value) : kDefaultVolume;
}

void store(const VolumeKeys& keys, double volume) {
  Storage& storage = *Platform::current().storage;
  storage.setDouble(keys.value, volume);
  storage.setBool(keys.hasValue, true);
}

// Copies of one sound that begin within so many seconds add up to noise.
constexpr double kAtOnce = 0.05;

// The player's own file has none of ours for variants: they lie in the same folder.
std::vector<std::string> variantsOf(std::string_view file) {
  const Files& files = *Platform::current().files;
  std::vector<std::string> variants{std::string(file)};
  const auto folderOf = [&](std::string_view name) {
    const std::string path = files.fullPath(name);
    // Without a slash rfind() gives npos, and adding 1 wraps to 0, so the folder is empty.
    return path.substr(0, path.rfind('/') + 1);
  };
  const std::string folder = folderOf(file);
  const size_t dot = std::min(file.rfind('.'), file.size());
  // Numbers count up from 2: "hit.mp3", "hit-2.mp3", "hit-3.mp3". The first one not found in the
  // same folder ends the search, so a gap hides the later ones. An empty folder skips it, since
  // names without a folder would all compare equal and the loop might not end.
  while (!folder.empty()) {
    std::string next(file);
    next.insert(dot, "-" + std::to_string(variants.size() + 1));
    if (folderOf(next) != folder) break;
    variants.push_back(std::move(next));
  }
  return variants;
}

std::string musicPath(std::string_view file) { return "audio/background/" + std::string(file); }

}  // namespace

// Storing right away writes the defaults on the first run, so the keys exist from then on.
QKAudioManager::QKAudioManager() : m_music_value(stored(kMusic)), m_effect_value(stored(kEffect)) {
  apply();
  keep();
}

QKAudioManager::~QKAudioManager() {
  // A waiting timer means a volume that is not stored yet; it would be lost with the manager.
  if (m_keeper) keep();
}

QKAudioManager& QKAudioManager::sharedAudioManager() {
  return ScriptMgr::current().get<QKAudioManager>();
}

void QKAudioManager::playeMusic(std::string_view file) {
  const std::string path = musicPath(file);
  // Music that is already playing goes on instead of starting over. The empty name of an unknown
  // music id fails the check of the ending, so the current music stays.
  if (isFilelegal(file) && !sound().playsMusic(path)) sound().playMusic(path, true);
}

void QKAudioManager::playeMusicByMusicId(int id) { playeMusic(musicFile(id)); }

void QKAudioManager::stopMusic() { sound().stopMusic(); }

QKAudioManager::Effect& QKAudioManager::effect(std::string_view file) {
  const auto known = m_effects.find(file);
  if (known != m_effects.end()) return known->second;
  return m_effects.emplace(file, Effect{.variants = variantsOf(file)}).first->second;
}

void QKAudioManager::loadEffect(std::string_view file) {
  if (!isFilelegal(file)) return;
  for (const std::string& variant : effect(file).variants) sound().preloadEffect(variant);
}

int QKAudioManager::playeEffect(std::string_view file, bool loop) {
  if (!isFilelegal(file)) return 0;
  Effect& effect = this->effect(file);
  const double now = Platform::current().clocks->monotonic();
  // A copy that comes too soon gets the id of the one just begun: after 0.03 seconds it is
  // swallowed, after 0.06 it plays. The time runs from the last real start, so a quick series of
  // requests cannot silence the sound for good. Loops are exempt, as each needs an id of its own
  // to be stopped.
  if (!loop && effect.begun >= 0 && now - effect.begun < kAtOnce) return effect.id;

  if (const size_t others = effect.variants.size() - 1; others > 0) {
    // Steps on by at least one and at most all the others, so the same variant never comes twice
    // in a row: with three variants, from 1 it goes to 2 or 0. With a single variant the remainder
    // would divide by zero, hence the condition.
    effect.heard = (effect.heard + 1 + m_chance() % others) % effect.variants.size();
  }
  const std::string& heard = effect.variants[effect.heard];
  const int id = sound().playEffect(heard, loop);
  if (!loop) {
    effect.id = id;
    effect.begun = now;
  } else if (id > 0) {
    // The first id stays as the caller's handle, while the second follows the sound that really
    // plays and changes when the loop resumes. A loop that did not start is not remembered.
    m_loops.push_back({id, id, heard});
  }
  return id;
}

void QKAudioManager::stopEffect(int id) {
  const auto loop = std::ranges::find(m_loops, id, &Loop::id);
  // An id that belongs to no loop is the sound's own and can be passed on directly.
  if (loop == m_loops.end()) return sound().stopEffect(id);
  sound().stopEffect(loop->playing);
  m_loops.erase(loop);
}

void QKAudioManager::stopLoops() {
  // The sounds must stop before the list is cleared, since it holds the only record of what is
  // playing.
  pauseLoops();
  m_loops.clear();
}

void QKAudioManager::pauseLoops() {
  for (Loop& loop : m_loops) sound().stopEffect(std::exchange(loop.playing, 0));
}

void QKAudioManager::resumeLoops() {
  for (Loop& loop : m_loops) {
    // Only paused loops start, from their beginning, so a second call does not double one that
    // plays.
    if (loop.playing == 0) loop.playing = sound().playEffect(loop.file, true);
  }
}

void QKAudioManager::unloadAllEffect() {
  // Loops end first because they play files that are unloaded below. Emptying m_effects makes the
  // next use look for variants anew.
  stopLoops();
  for (const auto& [name, effect] : std::exchange(m_effects, {})) {
    for (const std::string& file : effect.variants) sound().unloadEffect(file);
  }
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
  // Only the output is scaled, not the kept value: a music volume of 0.5 reaches the sound as
  // 0.25.
  sound().setMusicVolume(static_cast<float>(m_music_value * BACKGROUNDMUSIC_FACTOR));
  sound().setEffectsVolume(static_cast<float>(m_effect_value));
}

void QKAudioManager::keepSoon() {
  constexpr double kRest = 0.5;
  // Each change replaces the waiting timer, so a run of quick changes is stored once, half a
  // second after the last.
  m_keeper = Timer(kRest, [this](double) { keep(); }, TimeBase::Real);
}

void QKAudioManager::keep() {
  m_keeper.stop();
  store(kEffect, m_effect_value);
  store(kMusic, m_music_value);
}

bool QKAudioManager::isFilelegal(std::string_view file) {
  // The ending may stand anywhere in the name and must be in lower case.
  return file.find(".mp3") != file.npos || file.find(".wav") != file.npos;
}

std::string QKAudioManager::musicFile(int id) {
  // The table is read at the first request and kept; a missing file is an error, an unknown id
  // only gives an empty name.
  if (!m_music) {
    std::optional<std::string> text = Platform::current().files->read(kMusicTable);
    if (!text) throw ScriptError(std::string(kMusicTable) + " is missing");
    m_music = TableData::parse(std::move(*text), kMusicTable);
  }
  // The file name is in the second column, so a table with fewer columns finds nothing.
  const int row = m_music->cols() > 1 ? m_music->rowOfId(id) : -1;
  return row < 0 ? std::string() : std::string(m_music->cell(row, 1));
}

}  // namespace plorx
