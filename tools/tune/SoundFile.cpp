/*
 * Writes a sound as a WAV or an MP3 file. write() refuses silence, has wave() or mp3() build the
 * whole file in memory, and only then opens the target, so a failing encoder leaves an older file
 * as it was.
 */
#include "tune/SoundFile.h"

#include <lame/lame.h>

#include <cstdint>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace plorx::tune {
namespace {

// Plain PCM, 16 bits.
std::string wave(const Sound& sound) {
  std::string file;
  const auto number = [&file](size_t value, int bytes) {
    // The lowest byte goes first, as RIFF wants it.
    for (int i = 0; i < bytes; ++i) file += static_cast<char>(value >> 8 * i & 0xff);
  };
  constexpr size_t kFrame = 4;  // bytes
  const size_t size = sound.length() * kFrame;
  file.reserve(44 + size);
  file += "RIFF";
  // The 44 bytes of the header without the first 8, and the samples.
  number(36 + size, 4);
  file += "WAVEfmt ";
  number(16, 4);
  number(1, 2);  // PCM
  number(2, 2);  // channels
  number(kRate, 4);
  number(kRate * kFrame, 4);
  number(kFrame, 2);
  number(16, 2);
  file += "data";
  number(size, 4);
  for (size_t i = 0; i < sound.length(); ++i) {
    for (const float sample : {sound.left[i], sound.right[i]}) {
      // Without the limits a sample above 1 would wrap around to a negative number.
      const long value = std::lround(std::clamp(sample, -1.f, 1.f) * INT16_MAX);
      number(static_cast<uint16_t>(value), 2);
    }
  }
  return file;
}

// With the tag that tells players what the encoder has put before and after: loops join by it.
std::string mp3(const Sound& sound) {
  constexpr int kQuality = 2;  // of 0 to 9, some 190 kbit/s for music
  const std::unique_ptr<lame_global_flags, int (*)(lame_t)> owner(lame_init(), lame_close);
  lame_t lame = owner.get();
  lame_set_in_samplerate(lame, kRate);
  lame_set_VBR(lame, vbr_default);
  lame_set_VBR_q(lame, kQuality);
  if (lame_init_params(lame) < 0) throw std::runtime_error("the MP3 encoder does not start");
  std::vector<unsigned char> file(sound.length() * 5 / 4 + 20000);  // what it asks for
  const auto size = static_cast<int>(file.size());
  const int body =
      lame_encode_buffer_ieee_float(lame, sound.left.data(), sound.right.data(),
                                    static_cast<int>(sound.length()), file.data(), size);
  // A failure of the first call is passed on, so one check serves both.
  const int end = body < 0 ? body : lame_encode_flush(lame, file.data() + body, size - body);
  if (end < 0) throw std::runtime_error("the MP3 encoder failed");
  // Only after the flush does the encoder know the totals that this frame holds.
  lame_get_lametag_frame(lame, file.data(), file.size());  // its place has been left free
  return {file.begin(), file.begin() + body + end};
}

}  // namespace

void write(const Sound& sound, const std::string& path) {
  if (sound.peak() == 0) throw std::runtime_error("nothing is to be heard");
  // Any other ending gives an MP3.
  const std::string text = path.ends_with(".wav") ? wave(sound) : mp3(sound);
  std::ofstream file(path, std::ios::binary);
  // The flush makes a full disk show here: the destructor would not report it.
  if (!file.write(text.data(), static_cast<std::streamsize>(text.size())).flush()) {
    throw std::runtime_error("cannot write " + path);
  }
}

}  // namespace plorx::tune
