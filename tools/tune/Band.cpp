/*
 * Renders a score to samples with FluidSynth. `listen` takes the moves from `movesOf` in order of
 * time and keeps one clock in samples: it renders up to a move's moment, then makes the move, so a
 * change is heard from there on. Voice i has the channels 8i to 8i + 7 to itself, and all are
 * seated alike before the first sound. `played` then finishes the end: it fades a piece that is
 * played once, and folds the tail of one that goes round onto its beginning.
 */
#include "tune/Band.h"

#include <fluidsynth.h>

#include <memory>
#include <stdexcept>

#include "tune/Hands.h"

namespace plorx::tune {
namespace {

constexpr double kBendRange = 200;  // cents each way

struct Free {
  void operator()(fluid_settings_t* settings) const { delete_fluid_settings(settings); }
  void operator()(fluid_synth_t* synth) const { delete_fluid_synth(synth); }
};

class Band {
 public:
  explicit Band(const Score& score) : m_settings(new_fluid_settings()) {
    fluid_set_log_function(FLUID_INFO, nullptr, nullptr);
    fluid_settings_t* settings = m_settings.get();
    // In sixteens, as the ports of a real one.
    const int channels = static_cast<int>(score.voices.size()) * kChannels;
    // Rounded up: three voices need 24 channels and get 32.
    fluid_settings_setint(settings, "synth.midi-channels", (channels + 15) / 16 * 16);
    fluid_settings_setnum(settings, "synth.sample-rate", kRate);
    fluid_settings_setnum(settings, "synth.gain", 0.5);
    fluid_settings_setint(settings, "synth.polyphony", 1024);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    // Samples are loaded when a program is selected, so only the instruments that `seat` chooses
    // take up memory.
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    m_synth.reset(new_fluid_synth(settings));
    const int font = m_synth ? fluid_synth_sfload(m_synth.get(), PLORX_SOUNDFONT, 1) : -1;
    if (font < 0) throw std::runtime_error("no instruments in " PLORX_SOUNDFONT);
    const auto& [size, damping, width, level] = score.reverb;
    fluid_synth_set_reverb(m_synth.get(), size, damping, width, level);
    for (size_t i = 0; i < score.voices.size(); ++i) {
      for (int k = 0; k < kChannels; ++k) seat(score.voices[i], channel(i, k), font);
    }
  }

  void make(const Move& move) {
    fluid_synth_t* synth = m_synth.get();
    const int at = channel(move.voice, move.channel);
    const int value = static_cast<int>(std::lround(move.value));
    switch (move.kind) {
      case Move::Kind::Release:
        fluid_synth_noteoff(synth, at, move.what);
        break;
      case Move::Kind::Control:
        fluid_synth_cc(synth, at, move.what, value);
        break;
      case Move::Kind::Strike:
        fluid_synth_noteon(synth, at, move.what, value);
        break;
      case Move::Kind::Darken:
        // An offset to the filter's cutoff in cents; the minus makes a greater darkness a lower
        // cutoff.
        fluid_synth_set_gen(synth, at, GEN_FILTERFC, static_cast<float>(-move.value));
        break;
      case Move::Kind::Bend: {
        constexpr int kStraight = 8192;
        // The middle, 8192, is no bend. 200 cents down come to 0, but 200 up to 16384, one more
        // than 14 bits hold, hence the clamp.
        const long bend = kStraight + std::lround(move.value * kStraight / kBendRange);
        fluid_synth_pitch_bend(synth, at, static_cast<int>(std::clamp(bend, 0L, 16383L)));
      }
    }
  }

  // Each call moves the synthesizer's own time on, so the stretches have to follow one another
  // without gaps.
  void play(Sound& sound, size_t from, size_t to) {
    fluid_synth_write_float(m_synth.get(), static_cast<int>(to - from), &sound.left[from], 0, 1,
                            &sound.right[from], 0, 1);
  }

 private:
  static int channel(size_t voice, int of) { return static_cast<int>(voice) * kChannels + of; }

  void seat(const Voice& voice, int channel, int font) {
    constexpr int kVolume = 7, kPan = 10, kReverb = 91;
    const auto control = [&](int what, double value) {
      fluid_synth_cc(m_synth.get(), channel, what, static_cast<int>(std::lround(value)));
    };
    // FluidSynth makes channel 9 a drum channel by default, and here that is the second one of
    // voice 1.
    fluid_synth_set_channel_type(m_synth.get(), channel,
                                 voice.isDrums() ? CHANNEL_TYPE_DRUM : CHANNEL_TYPE_MELODIC);
    if (fluid_synth_program_select(m_synth.get(), channel, font, voice.bank, voice.program) !=
        FLUID_OK) {
      throw std::runtime_error(voice.name + ": there is no such instrument");
    }
    // 40 and not 20, as loudness goes with the square of this controller: a level of -12 gives 64.
    // Levels above 0 count as 0.
    control(kVolume, 127 * std::pow(10, std::min(0., voice.level) / 40));
    // A pan of -100 gives 1, and 100 gives 127.
    control(kPan, 64 + voice.pan * 0.63);
    control(kReverb, voice.room * 1.27);
  }

  // Declared before the synthesizer and so destroyed after it, which still needs its settings
  // until then.
  std::unique_ptr<fluid_settings_t, Free> m_settings;
  std::unique_ptr<fluid_synth_t, Free> m_synth;
};

// So many seconds of it.
Sound listen(const Score& score, std::optional<size_t> only, double lead, double seconds) {
  Band band(score);
  Sound sound(samples(seconds));
  size_t now = 0;
  const auto playUntil = [&](size_t then) {
    then = std::min(then, sound.length());
    if (then > now) band.play(sound, now, then);
    now = std::max(now, then);
  };
  for (const Move& move : movesOf(score, lead)) {
    // Left out only here, after the chances are drawn for all voices, so a voice alone is played
    // just as in the whole piece.
    if (only && move.voice != *only) continue;
    playUntil(samples(move.at));
    band.make(move);
  }
  playUntil(sound.length());
  return sound;
}

}  // namespace

Sound played(const Score& score, std::optional<size_t> only) {
  if (score.once) {
    Sound sound = listen(score, only, 0, score.length);
    const size_t fade = std::min(samples(0.5), sound.length());
    for (size_t i = 0; i < fade; ++i) {
      const double part = static_cast<double>(i) / static_cast<double>(fade);
      // Counted from the last sample, which becomes 0; a quarter of a second before the end the
      // factor is 0.25.
      sound.scale(sound.length() - 1 - i, part * part);
    }
    return sound;
  }
  // The ends meet in the quiet moment before the first beat.
  constexpr double kLead = 0.2, kTail = 10;
  const double seconds = score.seconds(score.end);
  Sound sound = listen(score, only, kLead, seconds + kTail);
  const size_t length = samples(seconds);
  // In a piece of 60 seconds, what sounds at 63 is added at 3. The remainder also folds a tail
  // longer than the piece, several times over.
  for (size_t i = length; i < sound.length(); ++i) {
    sound.left[i % length] += sound.left[i];
    sound.right[i % length] += sound.right[i];
  }
  sound.resize(length);
  return sound;
}

}  // namespace plorx::tune
