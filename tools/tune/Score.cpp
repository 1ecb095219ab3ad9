/*
 * Reads a score line by line into voices with notes, placed in beats. The first word of a line
 * chooses a setting, a new voice, a section, the tempos, or more bars for a voice that has been
 * declared before. Between lines a Pen keeps each voice's place and force, so voices can be
 * written in turns, and a section brings them together again. Settings work from where they stand:
 * tonic, beats and tempos are looked up while notes are read. Score::seconds() later turns beats
 * into time.
 */
#include "tune/Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cmath>
#include <istream>
#include <optional>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace plorx::tune {
namespace {

// Thirds of a beat do not add up exactly, so places and bar lengths are compared with this much
// room.
constexpr double kSame = 1e-6;          // beats
constexpr double kGraceSeconds = 0.11;  // and it takes them from the note before
constexpr double kGraceSofter = 14;
constexpr double kSwell = 12;                     // about a mark
constexpr double kSlowest = 10, kFastest = 1000;  // beats a minute
constexpr double kLongest = 3600;                 // seconds

constexpr std::pair<std::string_view, double> kMarks[] = {{"ppp", 30}, {"pp", 42},  {"p", 54},
                                                          {"mp", 66},  {"mf", 78},  {"f", 92},
                                                          {"ff", 108}, {"fff", 122}};

// The name leads straight to the field that the value is read into: a new option needs only a line
// here and a field in Voice.
constexpr std::pair<std::string_view, double Voice::*> kOptions[] = {
    {"pan", &Voice::pan},     {"room", &Voice::room},       {"octave", &Voice::octave},
    {"level", &Voice::level}, {"ring", &Voice::ring},       {"dark", &Voice::dark},
    {"swell", &Voice::swell}, {"vibrato", &Voice::vibrato}, {"hands", &Voice::hands},
    {"early", &Voice::early}, {"roll", &Voice::roll}};

std::optional<double> forceOf(std::string_view mark) {
  for (const auto& [name, force] : kMarks) {
    if (name == mark) return force;
  }
  return std::nullopt;
}

// A remark begins with # after a blank: 4# is a note.
std::string withoutRemark(std::string line) {
  for (size_t i = 0; i < line.size(); ++i) {
    const bool begins = i == 0 || std::isspace(static_cast<unsigned char>(line[i - 1]));
    if (line[i] == '#' && begins) line.erase(i);
  }
  return line;
}

// Where a voice has got to in its section.
struct Pen {
  // The next note goes to `at`, and the open bar began at `bar`. endBar() compares their distance
  // with the beats of a bar.
  double at = 0, bar = 0;  // in beats
  double force = 78;
  std::optional<size_t> growing;  // from that note on, until the next mark
  bool growsLouder = false;
  std::string written;  // of the bar
};

// Good for one text, as read() gives its score away. A voice and its pen have the same index in
// m_score.voices and m_pens.
class Reader {
 public:
  explicit Reader(const std::string& name) : m_name(name) {}

  Score read(std::istream& text) {
    for (std::string line; std::getline(text, line);) {
      ++m_line;
      std::istringstream words(withoutRemark(line));
      if (std::string first; words >> first) readLine(first, words);
    }
    // This also holds if there is no voice at all. Faults found from here on carry the number of
    // the last line.
    const auto rests = [](const Voice& voice) { return voice.notes.empty(); };
    if (std::ranges::all_of(m_score.voices, rests)) fail("there is nothing to play");
    if (m_score.once && m_score.length == 0) fail("what sounds once needs a length");
    if (m_score.seconds(m_score.end) > kLongest) fail("it takes more than an hour");
    return std::move(m_score);
  }

 private:
  [[noreturn]] void fail(const std::string& what) const {
    throw std::runtime_error(fmt::format("{}:{}: {}", m_name, m_line, what));
  }

  template <class T>
  T next(std::istream& words) const {
    T value{};
    if (!(words >> value)) fail("a value is missing");
    return value;
  }

  double next(std::istream& words, double least, double most) const {
    const auto value = next<double>(words);
    if (value < least || value > most) fail(fmt::format("{:g} to {:g} are possible", least, most));
    return value;
  }

  void readLine(const std::string& first, std::istream& words) {
    // This replaces the tempo at beat 0 wherever the line stands. That entry is there from the
    // start, and addGraces() relies on it.
    if (first == "tempo") return void(m_score.tempos[0] = next(words, kSlowest, kFastest));
    if (first == "beats") return void(m_score.beats = next(words, 0.1, 100));
    if (first == "tonic") return void(m_score.tonic = next<int>(words));
    if (first == "seed") return void(m_score.seed = next<unsigned>(words));
    if (first == "loudness") return void(m_score.loudness = next<double>(words));
    if (first == "once") return void(m_score.once = true);
    if (first == "peak") return void(m_score.peak = next<double>(words));
    if (first == "length") return void(m_score.length = next(words, 0.1, kLongest));
    if (first == "reverb") {
      for (double& value : m_score.reverb) value = next<double>(words);
      return;
    }
    if (first == "voice") return readVoice(words);
    if (first == "section") return beginSection();
    if (first == "tempo:") return readTempos(words);
    // Of two voices with the same name, the first gets the bars.
    for (size_t i = 0; i < m_score.voices.size(); ++i) {
      if (m_score.voices[i].name + ":" == first)
        return readBars(m_score.voices[i], m_pens[i], words);
    }
    fail("what is " + first);
  }

  void readVoice(std::istream& words) {
    Voice voice;
    voice.name = next<std::string>(words);
    const auto preset = next<std::string>(words);
    char between = 0;
    // 0:40 gives bank 0 and program 40.
    if (!(std::istringstream(preset) >> voice.bank >> between >> voice.program) || between != ':') {
      fail("bank:program expected, not " + preset);
    }
    for (std::string option; words >> option;) {
      // Of pan=-30 the name is the first three letters and the value what follows the sign.
      // Without a sign the value is empty, and reading it fails below.
      const size_t is = std::min(option.find('='), option.size());
      const auto known = std::ranges::find(kOptions, std::string_view(option).substr(0, is),
                                           &std::pair<std::string_view, double Voice::*>::first);
      std::istringstream value(option.substr(std::min(is + 1, option.size())));
      // The name is tested first, since the end of the table must not be followed.
      if (known == std::end(kOptions) || !(value >> voice.*known->second)) {
        fail("what is " + option);
      }
    }
    m_score.voices.push_back(std::move(voice));
    m_pens.push_back({});
  }

  // Every voice goes on where the longest has ended: if one has written 16 beats and another 8,
  // both continue at 16, and the second is silent in between. Force and an open < or > are kept.
  void beginSection() {
    const double start = m_score.end;
    m_score.sections.push_back(start);
    for (Pen& pen : m_pens) pen.at = pen.bar = start;
    m_tempoBar = start;
  }

  // The numbers of a bar share it.
  void readTempos(std::istream& words) {
    std::vector<double> bar;
    for (std::string word; words >> word;) {
      if (word != "|") {
        bar.push_back(numberIn(word));
        if (bar.back() < kSlowest || bar.back() > kFastest) fail("what is " + word);
        continue;
      }
      // With 4 beats in a bar that begins at 8, "72 60 |" sets 72 from beat 8 on and 60 from beat
      // 10 on. A bar without numbers keeps the tempo and only moves on.
      for (size_t i = 0; i < bar.size(); ++i) {
        const double share = static_cast<double>(i) / static_cast<double>(bar.size());
        m_score.tempos[m_tempoBar + m_score.beats * share] = bar[i];
      }
      bar.clear();
      m_tempoBar += m_score.beats;
    }
  }

  double numberIn(const std::string& word) const {
    double value = 0;
    const auto end = word.data() + word.size();
    if (std::from_chars(word.data(), end, value).ptr != end) fail("what is " + word);
    return value;
  }

  void readBars(Voice& voice, Pen& pen, std::istream& words) {
    for (std::string word; words >> word;) {
      if (word == "|") {
        endBar(voice, pen);
      } else if (const std::optional<double> force = forceOf(word)) {
        reach(voice, pen, *force);
      } else if (word == "<" || word == ">") {
        grow(voice, pen, word == "<");
      } else {
        pen.written += word + " ";
        readNote(voice, pen, word);
      }
    }
    // The last bar of a line needs no | after it. If one was there, nothing has been written
    // since, and an empty bar must not be checked.
    if (pen.at > pen.bar + kSame) endBar(voice, pen);
    m_score.end = std::max(m_score.end, pen.at);
  }

  void endBar(Voice& voice, Pen& pen) {
    // "1t 2t 3t 4_ 5_ 6" makes three times 2/3, twice 1/2 and 1, which is 4 beats.
    if (std::abs(pen.at - pen.bar - m_score.beats) > kSame) {
      fail(fmt::format("{}: a bar of {:g} beats: {}", voice.name, pen.at - pen.bar, pen.written));
    }
    pen.bar = pen.at;
    voice.bars.push_back(std::exchange(pen.written, {}));
  }

  // With no mark between them, < and > are one swell.
  void grow(Voice& voice, Pen& pen, bool louder) {
    if (pen.growing && pen.growsLouder != louder) {
      reach(voice, pen, pen.force + (pen.growsLouder ? kSwell : -kSwell));
    }
    // The index of a note yet to come: reach() has to check that it was written.
    pen.growing = voice.notes.size();
    pen.growsLouder = louder;
  }

  // The notes since the last < or > lead evenly to the mark.
  void reach(Voice& voice, Pen& pen, double force) {
    if (pen.growing && *pen.growing < voice.notes.size()) {
      // Four notes of one beat from 78 to a mark of 92 begin with 78, 81.5, 85 and 88.5, and the
      // last ends with 92. They were written with the old force, so only the difference is added.
      // The lower limit keeps the divisor above 0.
      const double from = voice.notes[*pen.growing].at, whole = std::max(pen.at - from, kSame);
      for (size_t i = *pen.growing; i < voice.notes.size(); ++i) {
        Note& note = voice.notes[i];
        note.force += (force - pen.force) * (note.at - from) / whole;
        note.forceAtEnd += (force - pen.force) * std::min(1., (note.end() - from) / whole);
      }
    }
    pen.growing.reset();
    pen.force = force;
  }

  // A word is read from left to right: graces in braces, then a hold, a rest or keys joined by +,
  // then the signs that change them. "{2}1+3_" is a chord of half a beat with one grace. What is
  // left over goes to change(), which refuses unknown signs.
  void readNote(Voice& voice, Pen& pen, std::string_view word) {
    std::string_view left = word;
    const auto take = [&left](char sign) {
      if (!left.starts_with(sign)) return false;
      left.remove_prefix(1);
      return true;
    };
    std::vector<int> graces, keys;
    if (take('{')) {
      while (!take('}')) graces.push_back(readKey(voice, left, word));
    }
    // Only a leading - holds. Further ones add beats, so -- holds for two.
    const bool holds = take('-');
    if (!holds && !take('0')) {
      do {
        keys.push_back(readKey(voice, left, word));
      } while (take('+'));
    }
    Note note;
    for (const char sign : left) change(note, sign, word);
    if (holds) hold(voice, pen.at, note.length);
    note.at = pen.at;
    note.force = note.forceAtEnd = pen.force;
    // This needs the note's final place and length. Graces come before their note in the list,
    // too, and are dropped before a rest or a hold.
    if (!keys.empty()) addGraces(voice, note, graces);
    // From low to high, so that placeInChord counts from the lowest tone, which has 0.
    std::ranges::sort(keys);
    for (const int key : keys) {
      note.key = key;
      voice.notes.push_back(note);
      ++note.placeInChord;
    }
    pen.at += note.length;
  }

  int readKey(const Voice& voice, std::string_view& left, std::string_view word) const {
    int key = 0;
    // A key given as a number ignores tonic and octave: @38_ is key 38, and the _ is left for
    // change().
    if (left.starts_with('@')) {
      const auto [end, error] = std::from_chars(left.data() + 1, left.data() + left.size(), key);
      if (error != std::errc()) fail(fmt::format("what is {}", word));
      left.remove_prefix(static_cast<size_t>(end - left.data()));
      return key;
    }
    constexpr int kSteps[] = {0, 2, 4, 5, 7, 9, 11};
    if (left.empty() || left[0] < '1' || left[0] > '7') fail(fmt::format("what is {}", word));
    // With the tonic 62 and no octave option, "5,#" is 62 + 7 - 12 + 1 = 58. The first character
    // that does not move the key stays in `left` for the caller.
    key = m_score.tonic + static_cast<int>(12 * voice.octave) + kSteps[left[0] - '1'];
    for (left.remove_prefix(1); !left.empty(); left.remove_prefix(1)) {
      constexpr std::string_view kSigns = "',#b";
      constexpr int kMoves[] = {12, -12, 1, -1};
      const size_t sign = kSigns.find(left[0]);
      if (sign == kSigns.npos) break;
      key += kMoves[sign];
    }
    return key;
  }

  // The signs work in the order written: "1-." lasts (1 + 1) * 1.5 = 3 beats, "1.-" lasts 1.5 + 1
  // = 2.5.
  void change(Note& note, char sign, std::string_view word) const {
    switch (sign) {
      case '_':
        return void(note.length /= 2);
      case '-':
        return void(note.length += 1);
      case '.':
        return void(note.length *= 1.5);
      case 't':
        return void(note.length *= 2 / 3.);
      case '/':
        return void(note.slidesIn = true);
      case '\\':
        return void(note.fallsOff = true);
      case '~':
        return void(note.sings = true);
      case '%':
        return void(note.trembles = true);
      case '!':
        return void(note.isAccented = true);
      default:
        fail(fmt::format("what is {}", word));
    }
  }

  // What ends there goes on; after a rest it is one, too.
  static void hold(Voice& voice, double at, double length) {
    for (Note& note : voice.notes) {
      // All tones of a chord end there together and grow together. A grace may end there by chance
      // and must stay short.
      if (std::abs(note.end() - at) < kSame && !note.isGrace) note.length += length;
    }
  }

  void addGraces(Voice& voice, const Note& main, const std::vector<int>& keys) const {
    // The last tempo that begins at or before the note. A "tempo:" line has to stand before the
    // bars it is meant for, or graces are measured by the older tempo.
    const double beatsASecond = std::prev(m_score.tempos.upper_bound(main.at))->second / 60;
    const auto count = static_cast<double>(keys.size());
    // At 72 beats a minute a grace takes 0.11 * 1.2 = 0.132 beats. Together they get at most a
    // third of the main note's length: two before a note of 0.25 beats get 0.042 each.
    const double length = std::min(kGraceSeconds * beatsASecond, main.length / 3 / count);
    for (size_t i = 0; i < keys.size(); ++i) {
      Note grace;
      // Counted back from the main note, so the last grace ends at it. Before beat 0 there is no
      // room, and they begin there.
      grace.at = std::max(0., main.at - length * (count - static_cast<double>(i)));
      grace.length = length * 1.1;
      grace.key = keys[i];
      grace.force = grace.forceAtEnd = main.force - kGraceSofter;
      grace.isGrace = true;
      voice.notes.push_back(grace);
    }
  }

  std::string m_name;
  int m_line = 0;
  Score m_score;
  std::vector<Pen> m_pens;  // one for each voice
  double m_tempoBar = 0;
};

}  // namespace

// Adds up the stretches of even tempo before the beat. With 72 from beat 0 and 120 from beat 8,
// beat 12 comes after 8 * 60 / 72 + 4 * 60 / 120 = 8.67 seconds.
double Score::seconds(double beat) const {
  double seconds = 0;
  for (auto tempo = tempos.begin(); tempo != tempos.end() && tempo->first < beat; ++tempo) {
    const auto next = std::next(tempo);
    const double until = next == tempos.end() ? beat : std::min(beat, next->first);
    seconds += (until - tempo->first) * 60 / tempo->second;
  }
  return seconds;
}

Score readScore(std::istream& text, const std::string& name) { return Reader(name).read(text); }

}  // namespace plorx::tune
