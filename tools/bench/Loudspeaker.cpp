#include "bench/Loudspeaker.h"

#include <fmt/format.h>
#include <SDL.h>
#include <signal.h>
#include <stdlib.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <span>

#include "engine/base/Guard.h"

namespace plorx::bench {

Loudspeaker::Loudspeaker() {
  std::array<int, 2> ends{};
  if (::pipe(ends.data()) != 0) throw ScriptError("no pipe for the loudspeaker");
  m_samples = ends[0];
  ::close(ends[1]);  // the device opens its own by the name of the other
  ::setenv("SDL_AUDIODRIVER", "disk", 1);
  ::setenv("SDL_DISKAUDIOFILE", fmt::format("/proc/self/fd/{}", m_samples).c_str(), 1);
  ::setenv("SDL_DISKAUDIODELAY", "0", 1);
  ::SDL_LogSetPriority(SDL_LOG_CATEGORY_AUDIO, SDL_NUM_LOG_PRIORITIES);  // it warns of that driver
  ::signal(SIGPIPE, SIG_IGN);  // at the end the device still writes
}

Loudspeaker::~Loudspeaker() { ::close(m_samples); }

void Loudspeaker::play(double seconds) {
  constexpr double kBytes = 44100 * 2 * sizeof(float);  // a second
  std::array<char, 8192> room{};
  m_due += seconds * kBytes;
  while (m_due >= 1) {
    const size_t most = std::min(room.size(), static_cast<size_t>(m_due));
    const ssize_t size = ::read(m_samples, room.data(), most);  // waits for the mixer
    if (size <= 0) {
      m_due = 0;  // no device is open
      return;
    }
    m_due -= static_cast<double>(size);
    const std::span heard(room.data(), static_cast<size_t>(size));
    m_hasSounded = m_hasSounded || std::ranges::any_of(heard, [](char byte) { return byte != 0; });
  }
}

}  // namespace plorx::bench
