#pragma once

namespace plorx::bench {

// Plays what the client mixes by the game's clock, however fast its frames follow one another: as
// many sounds ring at once as with a player. Only for a process that plays its first sound later,
// and the sound device is closed after it.
class Loudspeaker {
 public:
  Loudspeaker();
  ~Loudspeaker();
  Loudspeaker(const Loudspeaker&) = delete;
  Loudspeaker& operator=(const Loudspeaker&) = delete;

  void play(double seconds);
  // Whether it was ever more than silence.
  bool hasSounded() const { return m_hasSounded; }

 private:
  int m_samples = 0;  // a pipe that the sound device writes to
  double m_due = 0;   // bytes
  bool m_hasSounded = false;
};

}  // namespace plorx::bench
