// plorx-tune makes sounds from their texts. docs/sound.md tells how they are written.
#include <fmt/format.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <span>
#include <sstream>

#include "tune/Band.h"
#include "tune/Loudness.h"
#include "tune/Recipe.h"
#include "tune/Score.h"
#include "tune/SoundFile.h"

namespace plorx::tune {
namespace {

constexpr const char* kHelp =
    R"(plorx-tune SCORE.txt OUT           plays a score into an .mp3 or .wav
plorx-tune RECIPE.sco OUT BODIES NOTES    a recipe and its variants, OUT-2, OUT-3, ...
plorx-tune --voices SCORE.txt             each voice's compass, bars that repeat, and loudness by section
plorx-tune --notes SCORE.txt              beat, length, key, force and voice of each note
)";

std::string textOf(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error("cannot read " + path);
  return {std::istreambuf_iterator<char>(file), {}};
}

Score scoreOf(const std::string& path) {
  std::istringstream text(textOf(path));
  // The path serves as the name, so a fault reads as path, line number and what is wrong.
  return readScore(text, path);
}

// What is wrong shows itself in the making, too: then the text is named.
void make(const std::string& source, const std::function<void()>& render) {
  try {
    render();
  } catch (const std::exception& error) {
    throw std::runtime_error(source + ": " + error.what());
  }
}

void renderScore(const std::string& source, const std::string& target) {
  // Read outside make(), because these faults carry the path already and would name it twice.
  const Score score = scoreOf(source);
  make(source, [&] {
    Sound sound = played(score);
    // What sounds once is only brought to its peak. What goes round is brought to a loudness, for
    // which mastered() may hold peaks back.
    if (score.once) {
      sound.raiseTo(score.peak);
    } else {
      sound = mastered(sound, score.loudness).sound;
    }
    write(sound, target);
  });
}

void renderRecipe(const std::string& source, const std::string& target, const std::string& bodies,
                  const std::string& notes) {
  // The synthesizer writes blanks there, past every option.
  if (!std::freopen("/dev/null", "w", stdout)) throw std::runtime_error("no /dev/null");
  const Recipe recipe = readRecipe(textOf(source), source);
  // From hit.mp3 and 2 this makes hit-2.mp3. The ending has to stay last, as write() chooses the
  // format by it.
  const auto pathOf = [&target](size_t variant) {
    const size_t ending = target.rfind('.');
    return fmt::format("{}-{}{}", target.substr(0, ending), variant, target.substr(ending));
  };
  make(source, [&] {
    // All variants are ready before the first is written, so a fault in the third does not leave
    // new files beside old ones. There is at least one, as readRecipe() refuses 0.
    const std::vector<Sound> variants = cook(recipe, textOf(bodies), notes);
    write(variants[0], target);
    // The index counts from 0 and the names from 1: variants[1] goes to OUT-2. If three are
    // written where five lay before, the loop after this one removes OUT-4 and OUT-5 and stops at
    // OUT-6, which does not exist.
    for (size_t i = 1; i < variants.size(); ++i) write(variants[i], pathOf(i + 1));
    // There may have been more of them.
    for (size_t i = variants.size(); std::filesystem::remove(pathOf(i + 1)); ++i) {
    }
  });
}

// The loudness of each section, in LUFS.
std::string sectionsOf(const Score& score, const Sound& sound) {
  std::string told;
  for (size_t i = 0; i < score.sections.size(); ++i) {
    // The sample at which a beat begins. A sound may be shorter than its score, as with a piece
    // that has a set length, so the place is kept within it and the iterators below stay valid.
    const auto place = [&](double beat) {
      return static_cast<std::ptrdiff_t>(std::min(samples(score.seconds(beat)), sound.length()));
    };
    const auto from = place(score.sections[i]);
    // The last section ends with the last written beat: what rings on after it is not measured.
    const auto to = place(i + 1 < score.sections.size() ? score.sections[i + 1] : score.end);
    Sound part;
    part.left.assign(sound.left.begin() + from, sound.left.begin() + to);
    part.right.assign(sound.right.begin() + from, sound.right.begin() + to);
    const double loudness = loudnessOf(part);
    constexpr double kSilence = -60;
    // Both forms are four characters wide, so the columns of the voices stay in line.
    told += loudness > kSilence ? fmt::format(" {:3.0f}", loudness) : "   .";
  }
  return told;
}

void tellVoices(const Score& score) {
  for (size_t i = 0; i < score.voices.size(); ++i) {
    const Voice& voice = score.voices[i];
    // A voice without notes has no lowest key: minmax() must not get an empty range.
    if (voice.notes.empty()) continue;
    const auto [lowest, highest] = std::ranges::minmax(voice.notes, {}, &Note::key);
    std::map<std::string, int> bars;
    int count = 0;
    for (const std::string& bar : voice.bars) {
      // Bars of nothing but rests and holds do not count. Marks such as p or < are not part of the
      // text of a bar, so two that differ only in these are the same here.
      if (bar.find_first_not_of("0-_. ") == bar.npos) continue;
      ++count;
      ++bars[bar];
    }
    const Sound alone = played(score, i);
    // Of the bars A A B A, four are counted and two are different, so two repeat.
    fmt::print("{:10} keys {:3} to {:3}, {:2} bars, {:2} of them repeat, {:.1f} LUFS:{}\n",
               voice.name, lowest.key, highest.key, count, count - std::ssize(bars),
               loudnessOf(alone), sectionsOf(score, alone));
  }
  const Sound sound = played(score);
  fmt::print("{:.1f} s", static_cast<double>(sound.length()) / kRate);
  if (!score.once) {
    fmt::print(", peaks held back for {:.1f} % of the time",
               100 * mastered(sound, score.loudness).held);
  }
  fmt::print("\n");
}

// Goes voice by voice, not through the piece in time. The force is that at the note's beginning.
void tellNotes(const Score& score) {
  for (const Voice& voice : score.voices) {
    for (const Note& note : voice.notes) {
      fmt::print("{:8.3f} {:6.3f} {:3} {:3.0f} {}\n", note.at, note.length, note.key, note.force,
                 voice.name);
    }
  }
}

void run(std::span<char*> words) {
  const std::vector<std::string> given(words.begin() + 1, words.end());
  // The options come before the plain pair of paths, or --voices would be taken for the name of a
  // score.
  if (given.size() == 2 && given[0] == "--voices") return tellVoices(scoreOf(given[1]));
  if (given.size() == 2 && given[0] == "--notes") return tellNotes(scoreOf(given[1]));
  if (given.size() == 2) return renderScore(given[0], given[1]);
  if (given.size() == 4) return renderRecipe(given[0], given[1], given[2], given[3]);
  // Any other number of words ends here: main() prints the help as an error and returns 1.
  throw std::runtime_error(kHelp);
}

}  // namespace
}  // namespace plorx::tune

int main(int count, char** words) {
  const std::string first = count > 1 ? words[1] : "";
  // Help that was asked for goes to the standard output and counts as success.
  if (first == "--help" || first == "-h") {
    std::cout << plorx::tune::kHelp;
    return 0;
  }
  try {
    plorx::tune::run({words, static_cast<size_t>(count)});
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
