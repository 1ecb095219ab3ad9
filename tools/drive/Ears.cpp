/*
 * Records what the game mixes and reports on it at the end. SDL's disk driver writes bare samples
 * into a raw file beside the wanted one; on destruction save() puts a WAV header before them,
 * deletes the raw file and prints length, loudness and counts. Meanwhile the play calls log music
 * and unheard effects with the seconds since the start, and keepPace() holds the game to real
 * time.
 */
#include "drive/Ears.h"

#include <fmt/format.h>
#include <stdlib.h>

#include <cmath>
#include <cstring>
#include <filesystem>
#include <iostream>
#include <thread>

#include "drive/Road.h"
#include "engine/base/Guard.h"
#include "engine/scene/Director.h"
#include "platform/Files.h"

namespace plorx::drive {
namespace {

constexpr uint32_t kRate = 44100;
constexpr uint16_t kSpeakers = 2, kFloats = 3;

std::string header(size_t bytes) {
  std::string text;
  // Writes as many bytes as the argument's type has, so the type of each number below is part of
  // the format.
  const auto put = [&](auto number) {
    text.append(reinterpret_cast<char*>(&number), sizeof number);
  };
  const auto size = static_cast<uint32_t>(bytes);
  constexpr uint16_t kFrame = kSpeakers * sizeof(float);
  // The RIFF size leaves out its own first 8 bytes: a header of 44 bytes less 8 gives the 36.
  text += "RIFF", put(size + 36), text += "WAVEfmt ", put(uint32_t{16});
  put(kFloats), put(kSpeakers), put(kRate), put(kRate * kFrame), put(kFrame), put(uint16_t{32});
  text += "data", put(size);
  return text;
}

}  // namespace

// m_raw is built from m_file, since `file` has been moved from by then. This needs m_file to be
// declared before m_raw.
Ears::Ears(const Files& files, const Clocks& clocks, std::string file)
    : MixerSound(files, clocks), m_files(files), m_file(std::move(file)), m_raw(m_file + ".raw") {
  ::setenv("SDL_AUDIODRIVER", "disk", 1);
  ::setenv("SDL_DISKAUDIOFILE", m_raw.c_str(), 1);
  // Ctrl-C is to end the program; SDL would make an event of it, which only a window hears.
  ::setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);
}

Ears::~Ears() {
  // save() throws when nothing was played, and an exception that leaves a destructor ends the
  // program.
  guarded([this] { save(); });
}

double Ears::seconds() const {
  return std::chrono::duration<double>(Clock::now() - m_start).count();
}

void Ears::playMusic(std::string_view file, bool loop) {
  const bool there = m_files.exists(file);
  std::cout << fmt::format("{:6.1f} s  {}{}\n", seconds(), file, there ? "" : " is missing");
  MixerSound::playMusic(file, loop);
}

int Ears::playEffect(std::string_view file, bool loop) {
  const int id = MixerSound::playEffect(file, loop);
  ++m_effects;
  // An id of 0 or below means that no sound came of it. Such an effect counts in both numbers.
  if (id > 0) return id;
  ++m_dropped;
  std::cout << fmt::format("{:6.1f} s  {} is not heard\n", seconds(), file);
  return id;
}

void Ears::keepPace() {
  constexpr std::chrono::duration<double> kFrame(Director::kFrameInterval);
  // A late frame moves the schedule instead of being caught up: if the next one was due at 2.00 s
  // and the clock says 2.05, counting goes on from 2.05.
  m_due = std::max(m_due + std::chrono::duration_cast<Clock::duration>(kFrame), Clock::now());
  std::this_thread::sleep_until(m_due);
}

void Ears::save() const {
  if (!std::filesystem::exists(m_raw)) throw ScriptError("no sound was played");
  const std::string samples = readFile(m_raw);
  std::filesystem::remove(m_raw);
  writeFile(m_file, header(samples.size()) + samples);
  float loudest = 0;
  size_t cut = 0;
  // A rest shorter than one float is left out.
  for (size_t at = 0; at + sizeof(float) <= samples.size(); at += sizeof(float)) {
    float sample = 0;
    std::memcpy(&sample, samples.data() + at, sizeof sample);
    loudest = std::max(loudest, std::abs(sample));
    cut += std::abs(sample) >= 1;
  }
  std::cout << fmt::format(
      "{}: {:.0f} s, {} effects, {} of them not heard; the loudest sample {:.2f}, {} cut off\n",
      m_file, static_cast<double>(samples.size()) / (kRate * kSpeakers * sizeof(float)), m_effects,
      m_dropped, loudest, cut);
}

}  // namespace plorx::drive
