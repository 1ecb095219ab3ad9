#pragma once

#include <iosfwd>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace plorx::tune {

struct Note {
  double at = 0, length = 1;  // in beats
  int key = 0;                // as MIDI counts, 60 is middle C
  double force = 0, forceAtEnd = 0;
  int placeInChord = 0;
  bool isGrace = false;
  bool slidesIn = false, fallsOff = false, trembles = false, sings = false, isAccented = false;

  double end() const { return at + length; }
};

struct Voice {
  std::string name;
  int bank = 0, program = 0;
  double pan = 0, room = 40;  // from -100 to 100, from 0 to 100
  double octave = 0;
  double level = 0;             // in dB, at most 0
  double ring = 0;              // seconds that a string sounds on
  double dark = 0;              // how much duller a soft note is
  double swell = 0;             // how much force a long note gains and loses
  double vibrato = 0;           // in cents
  double hands = 8, early = 0;  // milliseconds: how exact they are; for what speaks late
  double roll = 18;             // milliseconds between the tones of a chord
  std::vector<Note> notes;
  std::vector<std::string> bars;  // as written

  bool isDrums() const { return bank == 128; }
  // Its force changes while a note sounds.
  bool isBlown() const { return bank >= 17 && !isDrums(); }
};

// A piece in numbers. docs/sound.md tells how one is written.
struct Score {
  double beats = 4;                           // in a bar
  int tonic = 62;                             // the key of 1
  double reverb[4] = {0.75, 0.35, 0.8, 0.6};  // size, damping, width, level
  unsigned seed = 1;
  double loudness = -14;         // LUFS, of what goes round
  bool once = false;             // does not go round: it has a peak and a length instead
  double peak = -1, length = 0;  // dBFS, seconds
  std::map<double, double> tempos{{0, 72}};  // from which beat on how many a minute
  std::vector<Voice> voices;
  std::vector<double> sections;  // their first beats

  double end = 0;  // in beats

  double seconds(double beat) const;  // from the piece's start
};

// Throws std::runtime_error with the line's number if something cannot be played.
Score readScore(std::istream& text, const std::string& name);

}  // namespace plorx::tune
