/*
 * Turns the notes of a score into timed moves for the synthesizer. For each voice a `Player` goes
 * through the notes by their start: `play` settles moment, length and force with small chances,
 * `tremble` splits a note into many strokes where needed, and `strike` writes the moves of one
 * stroke, with `shape` adding the bends and swells along it. The players append to one list, which
 * is sorted by time only at the end. They also share one row of chances, so one draw more or less
 * changes all that come after it.
 */
#include "tune/Hands.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace plorx::tune {
namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kStep = 0.005;  // seconds between two moves of a bend or a swell
constexpr int kBreath = 2;       // the controller of a blown voice's force
// The lower bound also keeps a strike from rounding to velocity 0, which MIDI takes for a release.
constexpr double kLeast = 8, kMost = 127;
constexpr double kWholeTone = 200;  // cents

// Of a bowed or sung vibrato: it begins late and grows.
constexpr double kVibratoDepth = 28, kVibratoRate = 5.4, kVibratoStart = 0.25, kVibratoGrowth = 0.4;

class Chances {
 public:
  explicit Chances(uint32_t seed) : m_state(seed) {}
  // From -1 to 1.
  double next() {
    // The product wraps at 32 bits by design. The low 8 bits, the least random of such a
    // generator, are dropped; the other 24 give -1 up to just under 1.
    m_state = m_state * 1664525u + 1013904223u;
    return (m_state >> 8) / static_cast<double>(1 << 23) - 1;
  }

 private:
  uint32_t m_state;
};

struct Stroke {
  double at, length, force;  // seconds
};

class Player {
 public:
  Player(const Score& score, size_t voice, Chances& chances, std::vector<Move>& moves)
      : m_score(score),
        m_index(voice),
        m_voice(score.voices[voice]),
        m_chances(chances),
        m_moves(moves) {}

  void play(const Note& note, double lead) {
    Stroke stroke;
    // The hands' figures are in milliseconds: with `early` 20, `roll` 15 and the third note of a
    // chord (place 2), it comes 10 ms late, give or take `hands`.
    stroke.at =
        m_score.seconds(note.at) + lead +
        (m_voice.hands * m_chances.next() - m_voice.early + m_voice.roll * note.placeInChord) /
            1000;
    stroke.length = m_score.seconds(note.end()) - m_score.seconds(note.at);
    stroke.force = note.force + weightInBar(note) + 4 * m_chances.next() + 14 * note.isAccented;
    if (note.trembles) return tremble(note, stroke);
    // A blown note stops a little before its end, others ring on. A trembling one has left
    // already, as `tremble` adds the ring to each stroke.
    stroke.length = m_voice.isBlown() ? 0.98 * stroke.length : stroke.length + m_voice.ring;
    strike(note, stroke);
  }

 private:
  void add(double at, Move::Kind kind, int what, double value) {
    m_moves.push_back({std::max(0., at), m_index, m_channel, kind, what, value});
  }

  // In bars of four beats, a note at 4 gets 5, one at 5 gets 0 and one at 5.5 gets -5.
  double weightInBar(const Note& note) const {
    constexpr double kFirst = 5, kBetween = -5, kSame = 1e-6;
    if (note.isGrace) return 0;
    if (std::fmod(note.at, m_score.beats) < kSame) return kFirst;
    return std::fmod(note.at, 1) > kSame ? kBetween : 0;
  }

  // Strokes that come ever faster, each second one softer.
  void tremble(const Note& note, const Stroke& whole) {
    constexpr double kSlowest = 0.13, kFastest = 0.072, kQuicker = 0.94;
    double gap = kSlowest;
    int count = 0;
    // The gap shrinks from 0.13 to its least in ten strokes. No stroke begins in the last 0.05
    // seconds, and a note no longer than that gets none.
    for (double at = 0; at < whole.length - 0.05; ++count) {
      const double arc = 12 * std::sin(kPi * std::min(1., at / whole.length));
      strike(note,
             {whole.at + at, gap * 1.6 + m_voice.ring, whole.force - 16 + arc - 5 * (count % 2)});
      at += gap * (1 + 0.05 * m_chances.next());
      gap = std::max(kFastest, gap * kQuicker);
    }
  }

  void strike(const Note& note, Stroke stroke) {
    stroke.force = std::clamp(stroke.force, kLeast, kMost);
    // The ninth stroke is back on the first channel, and its bends would also move a note still
    // ringing there.
    m_channel = m_next++ % kChannels;
    const double softness = 1 - stroke.force / kMost;
    // With `dark` 10, a force of 64 gives 496 cents and the full 127 gives none.
    add(stroke.at - 0.001, Move::Kind::Darken, 0, m_voice.dark * softness * 100);
    if (m_voice.isBlown()) add(stroke.at, Move::Kind::Control, kBreath, stroke.force);
    // Set even when it is 0, as the last note on this channel may have left it bent.
    add(stroke.at, Move::Kind::Bend, 0, note.slidesIn ? -kWholeTone : 0);
    if (!note.trembles && !note.isGrace) shape(note, stroke);
    // A blown voice is always struck alike, since its force goes through the breath controller.
    add(stroke.at, Move::Kind::Strike, note.key, m_voice.isBlown() ? 100 : stroke.force);
    add(stroke.at + stroke.length - 0.004, Move::Kind::Release, note.key, 0);
  }

  // What bends and swells while the note sounds.
  void shape(const Note& note, const Stroke& stroke) {
    const bool swells = m_voice.isBlown() && m_voice.swell > 0;
    const bool bends = note.slidesIn || note.fallsOff || note.sings || m_voice.vibrato > 0;
    const bool grows = m_voice.isBlown() && note.forceAtEnd != note.force;
    // Spares a plain note its 200 moves a second.
    if (!swells && !bends && !grows) return;
    for (double time = kStep; time < stroke.length; time += kStep) {
      if (bends) add(stroke.at + time, Move::Kind::Bend, 0, bendAt(note, stroke.length, time));
      if (!m_voice.isBlown()) continue;
      const double part = time / stroke.length;
      // Goes from -0.5 up to 0.5 at about 42 percent of the note and back, so the swell lies
      // around the stroke's force.
      const double arc = stroke.length > 0.5 ? std::sin(kPi * std::pow(part, 0.8)) - 0.5 : 0;
      const double force =
          stroke.force + m_voice.swell * arc + (note.forceAtEnd - note.force) * part;
      add(stroke.at + time, Move::Kind::Control, kBreath, std::clamp(force, kLeast, kMost));
    }
  }

  double bendAt(const Note& note, double length, double time) const {
    constexpr double kSlide = 0.12, kFall = 0.15;  // seconds
    double bend = 0;
    if (note.slidesIn && time < kSlide) {
      // From -200 cents through -100 at 0.06 seconds to 0 at 0.12, level at both ends.
      bend -= kWholeTone * (0.5 + 0.5 * std::cos(kPi * time / kSlide));
    }
    if (note.fallsOff && time > length - kFall) {
      // Halfway through the fall it is only 50 cents down, at the end 200.
      bend -= kWholeTone * std::pow((time - length + kFall) / kFall, 2);
    }
    const double depth = note.sings ? std::max(kVibratoDepth, m_voice.vibrato) : m_voice.vibrato;
    // Nothing until 0.25 seconds, half the depth at 0.45, all of it from 0.65.
    const double grown = std::clamp((time - kVibratoStart) / kVibratoGrowth, 0., 1.);
    return bend + depth * grown * std::sin(2 * kPi * kVibratoRate * time);
  }

  const Score& m_score;
  size_t m_index;
  const Voice& m_voice;
  Chances& m_chances;
  std::vector<Move>& m_moves;
  int m_next = 0, m_channel = 0;
};

}  // namespace

std::vector<Move> movesOf(const Score& score, double lead) {
  Chances chances(score.seed);
  std::vector<Move> moves;
  for (size_t i = 0; i < score.voices.size(); ++i) {
    Player player(score, i, chances, moves);
    std::vector<Note> notes = score.voices[i].notes;
    // Channels and chances are dealt out in this order; notes that start together keep the
    // score's.
    std::ranges::stable_sort(notes, {}, &Note::at);
    for (const Note& note : notes) player.play(note, lead);
  }
  // At equal times the kind decides, so bend, breath and darkness are set before the strike they
  // belong to.
  std::ranges::stable_sort(moves, [](const Move& a, const Move& b) {
    return a.at != b.at ? a.at < b.at : a.kind < b.kind;
  });
  return moves;
}

}  // namespace plorx::tune
