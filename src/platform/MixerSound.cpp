#include "platform/MixerSound.h"

#include <fmt/format.h>
#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <set>
#include <span>
#include <utility>

#include "engine/base/DamagedFile.h"
#include "platform/Clocks.h"
#include "platform/Files.h"
#include "platform/Limiter.h"
#include "platform/Noise.h"
#include "platform/SoundFile.h"

namespace plorx {
namespace {

constexpr int kChannels = 32;  // effects that can be heard at once
// Milliseconds: what stops at once cracks. Music fades in steps, which a shorter time lets one
// hear.
constexpr int kFade = 200, kMusicFade = 500;
constexpr double kForgotten = 600;  // seconds after which a piece that was left begins anew
// Without a device one is searched every three seconds. It takes 5 to 10 ms, but 100 now and then:
// the sound that asks for it goes on without, then.
constexpr double kSearches = 3;
constexpr std::chrono::milliseconds kPatience{20};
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

// The open sound device.
class MixerSound::Mixer {
 public:
  // Null without one.
  static std::unique_ptr<Mixer> open(bool tells) {
    hushAlsa();
    std::unique_ptr<Mixer> mixer;
    const bool isThere = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    // Mixed in floating point, where a sum of sounds may be too loud until the limiter has seen it.
    if (isThere && Mix_OpenAudioDevice(kRate, AUDIO_F32SYS, kSpeakers, kFrames, nullptr, 0) == 0) {
      mixer = std::make_unique<Mixer>();
    } else if (tells) {
      fmt::print(stderr, "no sound: {}\n", SDL_GetError());
    }
    if (isThere && !mixer) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_TLSCleanup();  // of the thread that has searched
    return mixer;
  }

  Mixer() {
    SDL_AddEventWatch(notice, this);
    Mix_AllocateChannels(kChannels);
    Mix_SetPostMix(finish, this);
  }
  ~Mixer() {
    SDL_DelEventWatch(notice, this);
    Mix_SetPostMix(nullptr, nullptr);
    dropMusic();
    m_channels = {};
    m_effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  Mixer(const Mixer&) = delete;
  Mixer& operator=(const Mixer&) = delete;

  bool isLost() const { return m_lost; }

  // From a place in it, in seconds.
  void playMusic(const std::string& path, bool loop, double place) {
    dropMusic();
    m_music.reset(maySound(path) ? Mix_LoadMUS(path.c_str()) : nullptr);
    if (!m_music && m_damagedMusic.insert(path).second) tellDamaged(path);
    const int rounds = loop ? -1 : 0;
    // An update may have made it shorter.
    if (m_music &&
        (place <= 0 || Mix_FadeInMusicPos(m_music.get(), rounds, kMusicFade, place) != 0)) {
      Mix_PlayMusic(m_music.get(), rounds);
    }
    if (m_resting) Mix_PauseMusic();
    m_cut = true;
  }
  // 0 for one that has ended.
  double musicPlace() const {
    return m_music && Mix_PlayingMusic() ? Mix_GetMusicPosition(m_music.get()) : 0;
  }
  // A piece that stands still would only fade once it goes on.
  void stopMusic() { m_resting ? dropMusic() : void(Mix_FadeOutMusic(kMusicFade)); }
  void setMusicVolume(int volume) {
    Mix_VolumeMusic(volume);
    m_cut = true;
  }

  // Of all together: a channel's own volume belongs to its fading.
  void setEffectsVolume(int volume) {
    m_effectsVolume = volume;
    Mix_MasterVolume(m_resting ? 0 : volume);
    m_cut = true;
  }

  void rest(bool resting) {
    m_resting = resting;
    resting ? Mix_PauseMusic() : Mix_ResumeMusic();
    setEffectsVolume(m_effectsVolume);
  }

  void unload(const std::string& path) {
    m_effects.erase(path);
    forgetFinished();
  }

  bool play(const std::string& path, bool loop, int id) {
    forgetFinished();
    const Chunk chunk = effect(path);
    const int number = chunk ? Mix_PlayChannel(-1, chunk.get(), loop ? -1 : 0) : -1;
    if (number >= 0) m_channels[static_cast<size_t>(number)] = {id, chunk};
    return number >= 0;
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
    if (event->type == SDL_AUDIODEVICEREMOVED && device.which != 0 && !device.iscapture) {
      self.m_lost = true;
    }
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

  bool m_resting = false;
  int m_effectsVolume = MIX_MAX_VOLUME;
  std::atomic<bool> m_lost = false;
  std::atomic<bool> m_cut = false;           // since the last samples
  std::array<float, kSpeakers> m_last = {};  // of them
  Limiter m_limiter;
  std::unique_ptr<Mix_Music, FreeMusic> m_music;
  std::set<std::string> m_damagedMusic;    // has been named
  std::map<std::string, Chunk> m_effects;  // null for a damaged file
  std::array<Channel, kChannels> m_channels;
};

MixerSound::MixerSound(const Files& files, const Clocks& clocks)
    : m_files(files), m_clocks(clocks) {}
MixerSound::~MixerSound() = default;

MixerSound::Mixer* MixerSound::openFor(const std::string& path) {
  if (path.empty()) return nullptr;
  if (m_mixer && !m_mixer->isLost()) return m_mixer.get();
  leaveMusic();
  m_mixer = nullptr;  // the old device is closed first
  if (!search()) return nullptr;
  setMusicVolume(m_musicVolume);
  setEffectsVolume(m_effectsVolume);
  m_mixer->rest(m_resting);
  if (!m_music.path.empty()) {
    m_mixer->playMusic(m_music.path, m_music.loop, placeIn(m_music.path));
  }
  return m_mixer.get();
}

bool MixerSound::search() {
  const bool begins = !m_search.valid();
  if (begins) {
    const double now = m_clocks.monotonic();
    if (m_silent && now - m_searched < kSearches) return false;
    m_searched = now;
    const auto aside = m_silent ? std::launch::async : std::launch::deferred;
    m_search = std::async(aside, Mixer::open, !m_silent);
  }
  const std::chrono::milliseconds patience = begins ? kPatience : kPatience.zero();
  if (m_silent && m_search.wait_for(patience) != std::future_status::ready) return false;
  m_mixer = m_search.get();
  m_silent = !m_mixer;
  return !m_silent;
}

void MixerSound::leaveMusic() {
  if (!m_mixer || m_music.path.empty()) return;
  m_left[m_music.path] = {m_mixer->musicPlace(), m_clocks.monotonic()};
}

double MixerSound::placeIn(const std::string& path) const {
  const auto left = m_left.find(path);
  const bool isKnown = left != m_left.end() && m_clocks.monotonic() - left->second.at < kForgotten;
  return isKnown ? left->second.place : 0;
}

void MixerSound::playMusic(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  stopMusic();
  if (Mixer* mixer = openFor(path)) mixer->playMusic(path, loop, placeIn(path));
  m_music = {std::string(file), path, loop};
}

void MixerSound::stopMusic() {
  leaveMusic();
  m_music = {};
  if (m_mixer) m_mixer->stopMusic();
}

void MixerSound::setMusicVolume(float volume) {
  m_musicVolume = volume;
  if (m_mixer) m_mixer->setMusicVolume(mixVolume(volume));
}

void MixerSound::setEffectsVolume(float volume) {
  m_effectsVolume = volume;
  if (m_mixer) m_mixer->setEffectsVolume(mixVolume(volume));
}

int MixerSound::playEffect(std::string_view file, bool loop) {
  const std::string path = m_files.fullPath(file);
  Mixer* mixer = openFor(path);
  return mixer && mixer->play(path, loop, m_lastId + 1) ? ++m_lastId : 0;
}

void MixerSound::stopEffect(int id) {
  if (m_mixer && id > 0) m_mixer->stop(id);
}

// The system then has it at hand: a battle does not wait for the disk.
void MixerSound::preloadEffect(std::string_view file) { m_files.read(file); }

void MixerSound::unloadEffect(std::string_view file) {
  if (m_mixer) m_mixer->unload(m_files.fullPath(file));
}

void MixerSound::rest(bool resting) {
  if (std::exchange(m_resting, resting) == resting) return;
  if (m_mixer) m_mixer->rest(resting);
}

}  // namespace plorx
