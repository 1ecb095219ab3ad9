/*
 * Turns the text of a sound effect into finished variants. readRecipe() takes length, peak,
 * looping and the number of variants from the first line and refuses layers that are not plainly
 * written. cook() then has Csound render the layers once for each variant, lets cookOne() shape
 * the result and evens out the loudness between them. What Csound says gathers in g_said, which
 * synthesize() empties before a run and searches for faults after it.
 */
#include "tune/Recipe.h"

#include <csound/csound.h>
#include <fmt/format.h>

#include <charconv>
#include <memory>
#include <sstream>
#include <stdexcept>

#include "tune/Loudness.h"

namespace plorx::tune {
namespace {

constexpr double kOverlap = 0.5;  // seconds in which a loop's end sounds over its beginning
constexpr double kLongest = 60;   // seconds

// What the synthesizer has to say, by the last one that spoke.
thread_local std::string g_said;  // NOLINT: its callback has no other way

void remember(CSOUND*, int, const char* format, va_list values) {
  char line[1000];
  std::vsnprintf(line, sizeof line, format, values);
  g_said += line;
}

Sound synthesize(const std::string& bodies, const std::string& layers, size_t length,
                 std::initializer_list<std::string> options) {
  csoundSetDefaultMessageCallback(remember);
  csoundInitialize(CSOUNDINIT_NO_SIGNAL_HANDLER | CSOUNDINIT_NO_ATEXIT);
  const std::unique_ptr<CSOUND, void (*)(CSOUND*)> owner(csoundCreate(nullptr), csoundDestroy);
  CSOUND* synth = owner.get();
  // What an earlier variant said must go, or its fault would fail this one too.
  g_said.clear();
  for (const char* option : {"-n", "-d", "-m0"}) csoundSetOption(synth, option);
  // The macros have to be set before the orchestra is compiled, as its text is expanded then.
  for (const std::string& option : options) csoundSetOption(synth, option.c_str());
  // The last statement keeps it going until all is heard.
  const std::string score = fmt::format("{}\nf 0 {}\n", layers, length / double{kRate} + 1);
  bool good = csoundCompileOrc(synth, bodies.c_str()) == 0 &&
              csoundReadScore(synth, score.c_str()) == 0 && csoundStart(synth) == 0;
  Sound sound(length);
  const size_t step = good ? csoundGetKsmps(synth) : 1;
  for (size_t at = 0; good && at < length; at += step) {
    // A result other than 0 also means that the score is over. The extra second in the score keeps
    // that end beyond the last block wanted here.
    good = csoundPerformKsmps(synth) == 0;
    const MYFLT* heard = csoundGetSpout(synth);
    // A block holds left and right in turn, so the orchestra needs two output channels. The last
    // block may reach past the length and is cut there.
    for (size_t i = at; i < std::min(at + step, length); ++i) {
      sound.left[i] = static_cast<float>(*heard++);
      sound.right[i] = static_cast<float>(*heard++);
    }
  }
  // It goes on without a layer whose name it does not know.
  for (const char* fault : {"error in", "ERROR in", "not found", "deleted"}) {
    good = good && g_said.find(fault) == g_said.npos;
  }
  if (!good) throw std::runtime_error(g_said);
  return sound;
}

Sound cookOne(const Recipe& recipe, int variant, const std::string& bodies,
              const std::string& notes) {
  const size_t length = samples(recipe.length), overlap = recipe.loops ? samples(kOverlap) : 0;
  Sound sound = synthesize(bodies, recipe.layers, length + overlap,
                           {fmt::format("--omacro:V={}", variant), "--omacro:NOTES=" + notes});
  // Sample 0 becomes sample `length` at full strength, which follows on from the last one kept, so
  // the seam is not heard. The roots keep the power even: halfway both parts have a factor of
  // 0.71, and their squares add up to 1.
  for (size_t i = 0; i < overlap; ++i) {
    const double part = static_cast<double>(i) / static_cast<double>(overlap);
    sound.scale(i, std::sqrt(part));
    sound.left[i] += sound.left[length + i] * static_cast<float>(std::sqrt(1 - part));
    sound.right[i] += sound.right[length + i] * static_cast<float>(std::sqrt(1 - part));
  }
  sound.resize(length);
  // What ends fades over its last fifth, down to 0 at the last sample: of 0.25 s, or 11025
  // samples, the last 2205.
  const size_t fade = recipe.loops ? 0 : length / 5;
  for (size_t i = 0; i < fade; ++i) {
    sound.scale(length - 1 - i, static_cast<double>(i) / static_cast<double>(fade));
  }
  // This comes last, since the overlap and the fade both change the peak.
  sound.raiseTo(recipe.peak);
  return sound;
}

bool isNumber(std::string_view word) {
  double value = 0;
  const char* const end = word.data() + word.size();
  const auto [read, error] = std::from_chars(word.data(), end, value);
  return error == std::errc() && read == end;
}
bool isName(std::string_view word) {
  return word.size() > 2 && word.front() == '"' && word.find('"', 1) == word.size() - 1;
}

// The synthesizer has a language of its own there, in which much goes wrong without a word.
void checkLayers(const std::string& text, const std::string& name) {
  std::istringstream lines(text);
  int number = 0;
  for (std::string line; std::getline(lines, line);) {
    ++number;
    std::istringstream words(line.substr(0, line.find(';')));
    std::string word;
    // Blank lines and remarks pass. The i has to stand alone: i "hit" 0 0.5 is good, i1 0 0.5 is
    // not.
    bool good = !(words >> word) || word == "i";
    while (good && words >> word) good = isName(word) || isNumber(word);
    if (!good) throw std::runtime_error(fmt::format("{}:{}: what is {}", name, number, word));
  }
}

}  // namespace

Recipe readRecipe(const std::string& text, const std::string& name) {
  Recipe recipe;
  // The first line can stay in, as its semicolon makes it a remark to the synthesizer and to
  // checkLayers().
  recipe.layers = text;
  std::istringstream line(text.substr(0, text.find('\n')));
  char sign = 0;
  std::string seconds, decibels;
  bool good = bool(line >> sign >> recipe.length >> seconds >> recipe.peak >> decibels);
  good = good && sign == ';' && seconds == "s," && decibels.starts_with("dB");
  good = good && recipe.length > 0 && recipe.length <= kLongest && recipe.peak <= 0;
  for (std::string word; good && line >> word;) {
    if (word.starts_with("loop")) {
      recipe.loops = true;
    } else {
      // A word that is no number gives 0 here and so is refused.
      recipe.variants = std::atoi(word.c_str());
      good = recipe.variants > 0 && line >> word && word == "variants";
    }
  }
  if (!good) {
    throw std::runtime_error(
        name + ":1: the first line is not: ; LENGTH s, PEAK dB[, loop][, N variants]");
  }
  checkLayers(text, name);
  return recipe;
}

std::vector<Sound> cook(const Recipe& recipe, const std::string& bodies, const std::string& notes) {
  std::vector<Sound> sounds;
  // With variants at -16, -18 and -17 LUFS this ends at -18, and they change by -2, 0 and -1 dB.
  // The gain is not above 0, so the recipe's peak still holds.
  double softest = 0;
  for (int i = 1; i <= recipe.variants; ++i) {
    sounds.push_back(cookOne(recipe, i, bodies, notes));
    softest = std::min(softest, loudestOf(sounds.back()));
  }
  // A stray peak may have held one back: none is louder.
  for (Sound& sound : sounds) sound.amplify(softest - loudestOf(sound));
  return sounds;
}

}  // namespace plorx::tune
