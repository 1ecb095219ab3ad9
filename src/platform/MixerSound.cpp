#include "platform/MixerSound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <map>
#include <set>
#include <span>
#include <utility>

#include "engine/base/DamagedFile.h"
#include "platform/Files.h"
#include "platform/Limiter.h"
#include "platform/SoundFile.h"

namespace plorx {
namespace {

constexpr int kChannels = 32;  // effects that can be heard at once
constexpr int kFade = 200;     // milliseconds: what stops at once cracks
// Bytes of samples, half a second. Shorter effects, as blows are, stay decoded. The longer ones of
// a great battle would take 12 MB, and to decode one as it begins takes a millisecond for each
// second of it.
constexpr Uint32 kShort = 200'000;
constexpr int kRate = 44100, kSpeakers = 2, kFrames = 1024;
static_assert(kSpeakers * kFrames % Limiter::kBlock == 0);

struct FreeMusic {
  void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};

int mixVolume(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

}  // namespace

// The open sound device, or the wait for one.
class MixerSound::Mixer {
 public:
  // Mixed in floating point, where a sum of sounds may be too loud until the limiter has seen it.
  Mixer()
      : m_open(SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
               Mix_OpenAudioDevice(kRate, AUDIO_F32SYS, kSpeakers, kFrames, nullptr, 0) == 0) {
    SDL_AddEventWatch(notice, this);
    if (!m_open) return;
    Mix_AllocateChannels(kChannels);
    Mix_SetPostMix(finish, this);
  }
  ~Mixer() {
    SDL_DelEventWatch(notice, this);
    Mix_SetPostMix(nullptr, nullptr);
    dropMusic();
    m_channels = {};
    m_effects.clear();
    if (m_open) Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  Mixer(const Mixer&) = delete;
  Mixer& operator=(const Mixer&) = delete;

  bool isOpen() const { return m_open; }
  // Its device has gone, or there was none and now there is.
  bool isOutdated() const { return m_outdated; }

  void playMusic(const std::string& path, bool loop) {
    dropMusic();
    m_music.reset(maySound(path) ? Mix_LoadMUS(path.c_str()) : nullptr);
    if (!m_music && m_damagedMusic.insert(path).second) tellDamaged(path);
    if (m_music) Mix_PlayMusic(m_music.get(), loop ? -1 : 0);
    if (m_resting) Mix_PauseMusic();
    m_cut = true;
  }
  void stopMusic() { Mix_FadeOutMusic(kFade); }
  void setMusicVolume(int volume) {
    Mix_VolumeMusic(volume);
    m_cut = true;
  }

  void rest(bool resting) {
    m_resting = resting;
    resting ? Mix_PauseMusic() : Mix_ResumeMusic();
    Mix_MasterVolume(resting ? 0 : MIX_MAX_VOLUME);  // of the effects alone
    m_cut = true;
  }

  void unload(const std::string& path) {
    m_effects.erase(path);
    forgetFinished();
  }

  int play(const std::string& path, bool loop) {
    forgetFinished();
    const Chunk chunk = effect(path);
    const int number = chunk ? Mix_PlayChannel(-1, chunk.get(), loop ? -1 : 0) : -1;
    if (number < 0) return 0;
    m_channels[static_cast<size_t>(number)] = {++m_lastId, chunk};
    return m_lastId;
  }
  // A channel that plays something newer by now has another id.
  void stop(int id) {
    const auto channel = std::ranges::find(m_channels, id, &Channel::id);
    if (channel == m_channels.end()) return;
    Mix_FadeOutChannel(static_cast<int>(channel - m_channels.begin()), kFade);
  }

 private:
  using Chunk = std::shared_ptr<Mix_Chunk>;
  struct Channel {
    int id = 0;
    Chunk chunk;  // lives until it has been heard, also when it is unloaded meanwhile
  };

  // Called by the device's thread, with what it is going to play.
  static void finish(void* mixer, Uint8* bytes, int size) {
    auto& self = *static_cast<Mixer*>(mixer);
    const std::span samples(reinterpret_cast<float*>(bytes),
                            static_cast<size_t>(size) / sizeof(float));
    if (self.m_cut.exchange(false)) self.bridge(samples);
    std::ranges::copy(samples.last<kSpeakers>(), self.m_last.begin());
    self.m_limiter.limit(samples);
  }
  // What is cut off, as a piece of music by the next one, would crack: the step becomes a slope.
  void bridge(std::span<float> samples) const {
    std::array<float, kSpeakers> steps{};
    for (size_t i = 0; i < kSpeakers; ++i) steps[i] = m_last[i] - samples[i];
    const auto all = static_cast<float>(samples.size());
    for (size_t i = 0; i < samples.size(); ++i) {
      samples[i] += steps[i % kSpeakers] * (1 - static_cast<float>(i) / all);
    }
  }

  // Called by whichever thread has seen the device.
  static int notice(void* mixer, SDL_Event* event) {
    auto& self = *static_cast<Mixer*>(mixer);
    const SDL_AudioDeviceEvent& device = event->adevice;
    // One that nobody has opened goes without a number.
    const bool matters = event->type == SDL_AUDIODEVICEADDED     ? !self.m_open
                         : event->type == SDL_AUDIODEVICEREMOVED ? device.which != 0
                                                                 : false;
    if (matters && !device.iscapture) self.m_outdated = true;
    return 0;
  }

  // Freeing it would wait for the end of its fading.
  void dropMusic() {
    Mix_HaltMusic();
    m_cut = true;
    m_music.reset();
  }

  Chunk effect(const std::string& path) {
    const auto [effect, isNew] = m_effects.try_emplace(path);
    if (!isNew) return effect->second;
    Mix_Chunk* chunk = maySound(path) ? Mix_LoadWAV(path.c_str()) : nullptr;
    if (!chunk) tellDamaged(path);
    return effect->second = {chunk, Mix_FreeChunk};
  }
  void forgetFinished() {
    for (int i = 0; i < kChannels; ++i) {
      if (!Mix_Playing(i)) m_channels[static_cast<size_t>(i)] = {};
    }
    std::erase_if(m_effects, [](const auto& effect) {
      const Chunk& chunk = effect.second;
      return chunk && chunk->alen > kShort && chunk.use_count() == 1;
    });
  }

  const bool m_open;
  bool m_resting = false;
  std::atomic<bool> m_outdated = false;
  std::atomic<bool> m_cut = false;           // since the last samples
  std::array<float, kSpeakers> m_last = {};  // of them
  Limiter m_limiter;
  std::unique_ptr<Mix_Music, FreeMusic> m_music;
  std::set<std::string> m_damagedMusic;    // has been named
  std::map<std::string, Chunk> m_effects;  // null for a damaged file
  std::array<Channel, kChannels> m_channels;
  int m_lastId = 0;
};

MixerSound::MixerSound(const Files& files) : m_files(files) {}
MixerSound::~MixerSound() = default;

MixerSound::Mixer* MixerSound::open() const {
  return m_mixer && m_mixer->isOpen() ? m_mixer.get() : nullptr;
}

MixerSound::Mixer* MixerSound::openFor(const std::string& path) {
  if (path.empty()) return nullptr;
  if (m_mixer && !m_mixer->isOutdated()) return open();
  m_mixer = nullptr;  // the old device is closed first
  m_mixer = std::make_unique<Mixer>();
  Mixer* mixer = open();
  if (!mixer) return nullptr;
  setMusicVolume(m_musicVolume);
  setEffectsVolume(m_effectsVolume);
  mixer->rest(m_resting);
  if (!m_music.path.empty()) mixer->playMusic(m_music.path, m_music.loop);
  return mixer;
}

void MixerSound::playMusic(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  stopMusic();
  if (Mixer* mixer = openFor(path)) mixer->playMusic(path, loop);
  m_music = {std::string(file), path, loop};
}

void MixerSound::stopMusic() {
  m_music = {};
  if (Mixer* mixer = open()) mixer->stopMusic();
}

void MixerSound::setMusicVolume(float volume) {
  m_musicVolume = volume;
  if (Mixer* mixer = open()) mixer->setMusicVolume(mixVolume(volume));
}

void MixerSound::setEffectsVolume(float volume) {
  m_effectsVolume = volume;
  if (open()) Mix_Volume(-1, mixVolume(volume));
}

int MixerSound::playEffect(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  Mixer* mixer = openFor(path);
  return mixer ? mixer->play(path, loop) : 0;
}

void MixerSound::stopEffect(int id) {
  if (Mixer* mixer = open(); mixer && id > 0) mixer->stop(id);
}

// The system then has it at hand: a battle does not wait for the disk.
void MixerSound::preloadEffect(std::string_view file) { m_files.read(file); }

void MixerSound::unloadEffect(std::string_view file) {
  if (Mixer* mixer = open()) mixer->unload(m_files.fullPath(file));
}

void MixerSound::rest(bool resting) {
  if (std::exchange(m_resting, resting) == resting) return;
  if (Mixer* mixer = open()) mixer->rest(resting);
}

}  // namespace plorx
