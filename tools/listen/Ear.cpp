/*
 * Loads an audio file as stereo float samples, and measures whether a sound that is repeated would
 * click where its end meets its beginning.
 */
#include "listen/Ear.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <memory>
#include <stdexcept>

namespace plorx::listen {

tune::Sound decoded(const std::string& path) {
  SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
  const auto fail = [&] { throw std::runtime_error(path + ": " + Mix_GetError()); };
  struct Device {
    bool open = Mix_OpenAudio(tune::kRate, AUDIO_F32SYS, 2, 1024) == 0;
    ~Device() {
      if (open) Mix_CloseAudio();
    }
  } device;
  if (!device.open) fail();
  // Mix_LoadWAV converts to the format of the open device, so the device has to come first. Being
  // declared earlier, it is also closed only after the chunk has been freed.
  const std::unique_ptr<Mix_Chunk, void (*)(Mix_Chunk*)> chunk(Mix_LoadWAV(path.c_str()),
                                                               Mix_FreeChunk);
  if (!chunk) fail();
  constexpr size_t kFrame = 2 * sizeof(float);
  tune::Sound sound(chunk->alen / kFrame);
  const auto* sample = reinterpret_cast<const float*>(chunk->abuf);
  for (size_t i = 0; i < sound.length(); ++i) {
    sound.left[i] = *sample++;
    sound.right[i] = *sample++;
  }
  return sound;
}

double stepAtJoin(const tune::Sound& sound) {
  const size_t length = sound.length(), near = std::min<size_t>(length / 2, tune::kRate / 50);
  const auto step = [&](size_t i) {
    const size_t next = (i + 1) % length;
    return std::max(std::abs(sound.left[next] - sound.left[i]),
                    std::abs(sound.right[next] - sound.right[i]));
  };
  // The floor keeps silence from dividing by zero. The join itself, step(length - 1), stays out of
  // the loop, which looks at up to 20 ms on either side of it.
  float usual = 1e-4f;
  for (size_t i = 0; i < near; ++i) usual = std::max({usual, step(i), step(length - 2 - i)});
  return step(length - 1) / usual;
}

}  // namespace plorx::listen
