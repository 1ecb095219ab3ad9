#pragma once

#include <chrono>
#include <string>

#include "platform/MixerSound.h"

namespace plorx::drive {

// Hears a client as its player would: what it mixes goes into a WAV file in place of a loudspeaker.
// At the end it gives an account of that, on the output.
class Ears : public MixerSound {
 public:
  Ears(const Files& files, const Clocks& clocks, std::string file);
  ~Ears() override;

  void playMusic(std::string_view file, bool loop) override;
  int playEffect(std::string_view file, bool loop) override;

  // Sleeps until a loudspeaker would have played the last frame of the game.
  void keepPace();

 private:
  using Clock = std::chrono::steady_clock;
  double seconds() const;
  void save() const;

  const Files& m_files;
  const std::string m_file, m_raw;
  const Clock::time_point m_start = Clock::now();
  Clock::time_point m_due = m_start;
  int m_effects = 0, m_dropped = 0;
};

}  // namespace plorx::drive
