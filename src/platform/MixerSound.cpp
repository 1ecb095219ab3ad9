#include "platform/MixerSound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <string>

#include "engine/base/DamagedFile.h"
#include "platform/Files.h"
#include "platform/SoundFile.h"

namespace plorx {
namespace {

constexpr int kChannels = 32;  // effects that can be heard at once

struct FreeMusic {
  void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
struct FreeChunk {
  void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};

int mixVolume(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

}  // namespace

// The open sound device.
class MixerSound::Mixer {
 public:
  Mixer() {
    m_open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
             Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
    if (m_open) Mix_AllocateChannels(kChannels);
  }
  ~Mixer() {
    m_music.reset();
    m_effects.clear();
    if (m_open) Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  bool isOpen() const { return m_open; }

  void playMusic(const std::string& path, bool loop) {
    m_music.reset(maySound(path) ? Mix_LoadMUS(path.c_str()) : nullptr);
    if (!m_music) tellDamaged(path);
    if (m_music) Mix_PlayMusic(m_music.get(), loop ? -1 : 0);
  }
  void stopMusic() { m_music.reset(); }

  Mix_Chunk* effect(const std::string& path) {
    const auto [effect, isNew] = m_effects.try_emplace(path);
    if (isNew) {
      effect->second.reset(maySound(path) ? Mix_LoadWAV(path.c_str()) : nullptr);
      if (!effect->second) tellDamaged(path);
    }
    return effect->second.get();
  }
  void unload(const std::string& path) { m_effects.erase(path); }

  int play(const std::string& path, bool loop) {
    Mix_Chunk* chunk = effect(path);
    const int channel = chunk ? Mix_PlayChannel(-1, chunk, loop ? -1 : 0) : -1;
    return channel < 0 ? 0 : m_ids[static_cast<size_t>(channel)] = ++m_lastId;
  }
  // A channel that plays something newer by now has another id.
  void stop(int id) {
    const auto channel = std::ranges::find(m_ids, id);
    if (channel != m_ids.end()) Mix_HaltChannel(static_cast<int>(channel - m_ids.begin()));
  }

 private:
  bool m_open = false;
  std::unique_ptr<Mix_Music, FreeMusic> m_music;
  std::map<std::string, std::unique_ptr<Mix_Chunk, FreeChunk>> m_effects;
  std::array<int, kChannels> m_ids{};
  int m_lastId = 0;
};

MixerSound::MixerSound(const Files& files) : m_files(files) {}
MixerSound::~MixerSound() = default;

MixerSound::Mixer* MixerSound::mixerFor(const std::string& path) {
  if (path.empty() || m_silent) return nullptr;
  if (!m_mixer) {
    m_mixer = std::make_unique<Mixer>();
    m_silent = !m_mixer->isOpen();
    if (m_silent) m_mixer.reset();
    setMusicVolume(m_musicVolume);
    setEffectsVolume(m_effectsVolume);
  }
  return m_mixer.get();
}

void MixerSound::playMusic(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  stopMusic();
  if (Mixer* mixer = mixerFor(path)) mixer->playMusic(path, loop);
}

void MixerSound::stopMusic() {
  if (m_mixer) m_mixer->stopMusic();
}

void MixerSound::pauseMusic() {
  if (m_mixer) Mix_PauseMusic();
}

void MixerSound::resumeMusic() {
  if (m_mixer) Mix_ResumeMusic();
}

void MixerSound::setMusicVolume(float volume) {
  m_musicVolume = volume;
  if (m_mixer) Mix_VolumeMusic(mixVolume(volume));
}

void MixerSound::setEffectsVolume(float volume) {
  m_effectsVolume = volume;
  if (m_mixer) Mix_Volume(-1, mixVolume(volume));
}

int MixerSound::playEffect(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  Mixer* mixer = mixerFor(path);
  return mixer ? mixer->play(path, loop) : 0;
}

void MixerSound::stopEffect(int id) {
  if (m_mixer && id > 0) m_mixer->stop(id);
}

void MixerSound::stopAllEffects() {
  if (m_mixer) Mix_HaltChannel(-1);
}

void MixerSound::preloadEffect(std::string_view file) {
  const std::string path = m_files.fullPath(file);
  if (Mixer* mixer = mixerFor(path)) mixer->effect(path);
}

void MixerSound::unloadEffect(std::string_view file) {
  if (m_mixer) m_mixer->unload(m_files.fullPath(file));
}

}  // namespace plorx
