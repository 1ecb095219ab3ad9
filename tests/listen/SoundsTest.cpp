/*
 * Checks the shipped sounds against what code and tables ask for. Names are collected from the
 * constants and from table columns, each is widened to its numbered variants, and each file is
 * decoded and measured. The limits come from the first entry of kKinds whose prefix fits the name.
 * Tables are read from the source folder, sounds from the program's own folder, so both must be in
 * place.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "listen/Ear.h"
#include "names/audio_background.h"
#include "names/audio_effect.h"
#include "names/audio_sys.h"
#include "platform/Folders.h"
#include "tables/columns/Skills.h"
#include "tables/columns/Stages.h"
#include "tables/columns/Units.h"
#include "tables/GameTables.h"
#include "tables/TableCache.h"
#include "tune/Loudness.h"

namespace plorx::listen {
namespace {

// Serves as the loader of the TableCache. An empty optional means that the file could not be
// opened, which differs from a file without content.
std::optional<std::string> shipped(const std::string& path) {
  std::ifstream file(PLORX_SOURCE_DIR "/" + path, std::ios::binary);
  if (!file) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}

// All that code and tables name, below audio/.
std::set<std::string> named() {
  std::set<std::string> names;
  // An empty cell or a 0 in a table stands for no sound. The set drops names that several rows
  // share.
  const auto add = [&names](const std::string& folder, std::string_view file) {
    if (!file.empty() && file != "0") names.insert(folder + std::string(file));
  };
// Cuts off the leading "audio/": "audio/sys/Click.mp3" becomes "sys/Click.mp3", the form that the
// prefixes in kKinds expect.
#define ADD(name, value) add("", std::string_view(value).substr(6));
  RES_AUDIO_SYS(ADD, ADD)
  RES_AUDIO_EFFECT(ADD, ADD)
#undef ADD
#define ADD(name, value) add("background/", value);
  RES_AUDIO_BACKGROUND(ADD, ADD)
#undef ADD
  TableCache cache(shipped);
  GameTables tables(cache);
  const auto addAll = [&](const std::string& folder, const QKCSVFile& table, int column) {
    for (int i = 0; i < table.getRows(); ++i) add(folder, *table.getData(i, column));
  };
  addAll("effect/", tables.getJiNengCSVFile(), JNCSV_ShiFangMusic);
  addAll("effect/", tables.getJiNengCSVFile(), JNCSV_JiZhongMusic);
  addAll("effect/", tables.getKapaiJiChuCSVFile(), KPJC_DeathMusic);
  addAll("background/", QKCSVFile(cache.get("instance_main_conf")), CHAPTER_level_music);
  addAll("background/", tables.getMusicConfigCSVFile(), 1);
  // The screens of victory and defeat play effects, nobody asks for these two.
  names.erase("background/win.mp3");
  names.erase("background/lose.mp3");
  return names;
}

struct Kind {
  std::string_view start;    // of the names
  double shortest, longest;  // seconds
  double peak;               // dBFS, at most
  double softest, loudest;   // LUFS, of all music and of the loudest moment of others
};

// The first that fits. What is heard often is softer.
constexpr Kind kKinds[] = {
    {"sys/Click", 0.05, 0.1, -12, -37, -32},
    {"sys/win", 4, 5, -4, -18, -8},
    {"sys/lose", 3, 4, -6, -22, -10},
    {"sys/levelup", 2, 2, -4, -20, -11},
    {"sys/startfight", 0.8, 0.8, -5, -20, -14},
    {"sys/jilian", 1, 1, -8, -24, -17},
    {"sys/shengjie", 1, 2, -6, -22, -14},
    {"sys/", 0.6, 0.8, -8, -25, -17},
    {"effect/chengqiang1", 2, 3, -10, -27, -20},
    {"effect/gongji", 0.2, 0.3, -14, -32, -27},
    {"effect/shouji_heal", 0.4, 0.8, -16, -32, -25},
    {"effect/shouji", 0.15, 0.25, -12, -34, -26},
    {"effect/siwang", 0.6, 0.8, -9, -28, -20},
    {"effect/skill", 0.4, 1.3, -7, -28, -16},
    {"effect/", 0.05, 3, -4, -34, -14},
    {"background/music001", 180, 400, -0.9, -14.3, -13.7},
    {"background/", 55, 100, -0.9, -14.3, -13.7},
};

std::string folder() { return programFolder() + "audio/"; }

// The file and its variants: x.mp3, x-2.mp3, ...
std::vector<std::string> variantsOf(const std::string& name) {
  // The name itself goes in unchecked, so a missing file fails later at decoding instead of
  // vanishing here.
  std::vector<std::string> files{name};
  for (int i = 2;; ++i) {
    std::filesystem::path path = name;
    path.replace_filename(
        fmt::format("{}-{}{}", path.stem().string(), i, path.extension().string()));
    // The first gap ends the search: with x-2 and x-4 present but no x-3, x-4 is not tested.
    // Variants must be numbered without holes.
    if (!std::filesystem::exists(folder() + path.string())) return files;
    files.push_back(path);
  }
}

TEST(SoundsTest, EachThatIsNamedIsThereAndKeepsToItsKind) {
  for (const std::string& name : named()) {
    const auto fits = [&name](const Kind& kind) { return name.starts_with(kind.start); };
    // A narrow prefix must stand before a wider one in kKinds: "effect/shouji_heal" would
    // otherwise get the limits of "effect/shouji". The result is used unchecked, so every folder
    // needs a closing entry such as "sys/".
    const Kind& kind = *std::ranges::find_if(kKinds, fits);
    const bool isMusic = name.starts_with("background/");
    // Start values beyond the expected levels, so the first measured file sets both.
    double softest = 0, loudest = -100;
    for (const std::string& file : variantsOf(name)) {
      SCOPED_TRACE(file);
      tune::Sound sound;
      EXPECT_NO_THROW(sound = decoded(folder() + file));
      // After a failed decoding the sound is still empty. Skipping it keeps the one failure from
      // causing more, and the other variants are still measured.
      if (sound.length() == 0) continue;
      const double length = static_cast<double>(sound.length()) / tune::kRate;
      const double loudness = isMusic ? tune::loudnessOf(sound) : tune::loudestOf(sound);
      softest = std::min(softest, loudness);
      loudest = std::max(loudest, loudness);
      // The margin matters where both bounds are equal: "sys/levelup" with 2 and 2 may last from
      // just over 1.999 to just under 2.001 seconds.
      EXPECT_GT(length, kind.shortest - 0.001);
      EXPECT_LT(length, kind.longest + 0.001);
      EXPECT_LT(tune::decibels(sound.peak()), kind.peak + 0.4);  // MP3 moves it a little
      EXPECT_GT(loudness, kind.softest);
      EXPECT_LT(loudness, kind.loudest);
      if (isMusic || name == "effect/chengqiang1.mp3") EXPECT_LT(stepAtJoin(sound), 1.2);
    }
    // Variants must also match each other: clicks at -33 and -36 both fit their kind, yet differ
    // by 3 and fail.
    EXPECT_LT(loudest - softest, 1) << name;
  }
}

}  // namespace
}  // namespace plorx::listen
