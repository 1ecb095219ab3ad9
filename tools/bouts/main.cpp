/*
 * Turns the words of the command line into one kind of run and the result into an exit code. The
 * words are checked first; then a single Field is built and handed to the mode that was asked for.
 * Single battles, long series and the choice of a few telling battles are handled here, while the
 * campaign, levels, worth and modes are left to functions from other headers. Each battle fought
 * here follows from a type and a seed.
 */
#include <fmt/format.h>

#include <filesystem>
#include <iostream>
#include <map>
#include <set>
#include <thread>

#include "bouts/Balance.h"
#include "bouts/Bout.h"
#include "bouts/Field.h"
#include "bouts/MatchUps.h"
#include "bouts/Reach.h"
#include "bouts/Worth.h"
#include "engine/base/Usage.h"
#include "modes/Modes.h"

namespace plorx::bouts {
namespace {

constexpr const char* kHelp = R"(plorx-battle fights without a window.

  --type T --seed S   one random battle of that fight type, 1 to 19
      --speed N         at x1 to x3, and without the player's random inputs
      --trace           lists its hits, states and deaths
      --shots DIR       takes a picture each second
  --many N            that many, of all types in turn, before a referee
      --seed S          from this seed on
      --type T          of one type only
      --reach           names the mechanisms that none of them has shown
      --fewest          picks a few short ones that together show every mechanism
  --campaign          the story and the elite stages, five times each
      --every N         only every Nth stage
  --levels            the level, and the power, that each stage wants
      --chapter C       of one chapter only
  --heroes LEVEL      what each hero, protagonist and treasure is worth: how often a side wins when
                      he replaces an average one, with the error of the figure
      --many N          by N arena fights of random teams with equal gear, 20000 if not given
      --jobs J          by so many processes, as many as there are cores if not given
  --modes             which share of fights an ordinary player wins in each mode, from the level on
                      at which it opens
      --mode NAME       in one mode only
      --jobs J          as above
)";

// Keeps each option by name, with its value as text. A switch has an empty value, and an option
// given twice keeps the last one. Numbers are converted when they are asked for, so std::stoi
// throws only then if a word is no number.
class Options {
 public:
  Options(int count, char** words) {
    constexpr std::string_view kSwitches[] = {"--trace",    "--reach",  "--fewest",
                                              "--campaign", "--levels", "--modes"};
    constexpr std::string_view kValued[] = {"--type", "--seed",  "--speed",   "--shots",
                                            "--many", "--every", "--chapter", "--heroes",
                                            "--jobs", "--mode"};
    for (int i = 1; i < count; ++i) {
      const std::string name = words[i];
      // An option that wants a value but stands last finds none, so it counts as unknown and ends
      // in the help text. Where there is a value, the ++i below steps over it, or it would be read
      // as an option.
      const bool valued = std::ranges::count(kValued, name) > 0 && i + 1 < count;
      if (!valued && std::ranges::count(kSwitches, name) == 0) throw ScriptError(kHelp);
      m_given[name] = valued ? words[++i] : "";
    }
    const int type = number("--type", 1);
    if (m_given.empty() || type < 1 || type > kFightTypes || number("--every", 1) < 1) {
      throw ScriptError(kHelp);
    }
  }

  bool has(const std::string& name) const { return m_given.contains(name); }
  std::string text(const std::string& name) const { return has(name) ? m_given.at(name) : ""; }
  int number(const std::string& name, int otherwise) const {
    return has(name) ? std::stoi(m_given.at(name)) : otherwise;
  }

 private:
  std::map<std::string, std::string> m_given;
};

bool fightOne(Field& field, const Options& options) {
  BattleSetup setup = randomBattle(static_cast<FightType>(options.number("--type", 1)),
                                   options.number("--seed", 1));
  // The command line counts speeds from 1, the setup from 0: `--speed 3` becomes 2. Without the
  // option the + 1 and - 1 cancel, and the setup keeps its own speed.
  setup.speed = options.number("--speed", setup.speed + 1) - 1;
  if (options.has("--shots")) std::filesystem::create_directories(options.text("--shots"));
  const Outcome outcome = fight(field, setup,
                                {.restless = !options.has("--speed"),
                                 .trace = options.has("--trace") ? &std::cout : nullptr,
                                 .pictures = options.text("--shots")});
  if (!outcome.fault.empty()) {
    fmt::print("frame {}: {}\n", outcome.frames, outcome.fault);
    return false;
  }
  fmt::print("{}, {} frames, {} draws, hash {:016x}\n", outcome.won ? "won" : "lost",
             outcome.frames, outcome.draws, outcome.hash);
  return true;
}

// Goes on after a fault, so that one battle does not hide the rest. The result is false after a
// fault and, with --reach, also when a mechanism never fired; lost battles do not matter.
bool fightMany(Field& field, const Options& options) {
  Reach reach;
  const int count = options.number("--many", 0);
  int wins = 0, faults = 0;
  int64_t frames = 0;
  uint64_t hash = 0;
  for (int i = 0; i < count; ++i) {
    const int seed = options.number("--seed", 1) + i;
    const int type = options.number("--type", typeOfSeed(seed));
    const Outcome outcome = fight(field, randomBattle(static_cast<FightType>(type), seed),
                                  {.reach = options.has("--reach") ? &reach : nullptr});
    wins += outcome.won;
    frames += outcome.frames;
    // Depends on the order, too: hashes 2 and 3 give 2 * 31 + 3 = 65, but 3 and 2 give 95.
    // Overflow wraps, as the type is unsigned.
    hash = hash * 31 + outcome.hash;
    if (outcome.fault.empty()) continue;
    ++faults;
    std::cout << fmt::format("plorx-battle --type {} --seed {}  # frame {}: {}", type, seed,
                             outcome.frames, outcome.fault)
              << std::endl;
  }
  fmt::print("{} battles, {} won, {} frames, {} faults, hash {:016x}\n", count, wins, frames,
             faults, hash);
  if (!options.has("--reach")) return faults == 0;
  const std::vector<std::string> missing = reach.missing();
  fmt::print("rows that did nothing: {}\n", fmt::join(reach.idleRows(), ", "));
  fmt::print("{} mechanisms never fired: {}\n", missing.size(), fmt::join(missing, ", "));
  return faults == 0 && missing.empty();
}

// Takes, again and again, the battle that shows the most that is new for its length.
bool pickFewest(Field& field, int count) {
  struct Candidate {
    int seed, frames;
    std::set<std::string> shown;
  };
  const std::vector<std::string> all = Reach().missing();
  std::set<std::string> left(all.begin(), all.end());
  std::vector<Candidate> candidates;
  for (int seed = 1; seed <= count; ++seed) {
    Reach reach;
    const Outcome outcome = fight(field, randomBattle(typeOfSeed(seed), seed), {.reach = &reach});
    // Starts from the full list; the next line strikes out what this battle missed. The extra
    // frame keeps worth() from dividing by 0.
    candidates.push_back({seed, outcome.frames + 1, left});
    for (const std::string& mechanism : reach.missing()) candidates.back().shown.erase(mechanism);
    candidates.back().shown.insert(fmt::format("type {}", int{typeOfSeed(seed)}));
  }
  // The types must wait until here: each candidate began as a copy of left and would otherwise
  // claim to have shown all of them.
  for (int type = 1; type <= kFightTypes; ++type) left.insert(fmt::format("type {}", type));
  // 6 new ones in 2,000 frames (0.003) beat 10 in 5,000 (0.002).
  const auto worth = [&left](const Candidate& one) {
    const auto isNew = [&left](const std::string& mechanism) { return left.contains(mechanism); };
    return static_cast<double>(std::ranges::count_if(one.shown, isNew)) / one.frames;
  };
  std::set<int> seeds;
  // No candidate is removed: once chosen, it has nothing new left and is worth 0, and the loop
  // ends when the best is worth 0. The test for empty matters because max_element would then
  // return the end, which must not be read.
  while (!candidates.empty()) {
    const Candidate& best = *std::ranges::max_element(candidates, {}, worth);
    if (worth(best) == 0) break;
    seeds.insert(best.seed);
    for (const std::string& mechanism : best.shown) left.erase(mechanism);
  }
  fmt::print("seeds: {}\nnot shown: {}\n", fmt::join(seeds, ", "), fmt::join(left, ", "));
  return left.empty();
}

// When several modes are given, the order of these tests decides. --heroes and --fewest must come
// before --many, whose number they use for themselves. For home, canonical() follows the link
// before it applies the "..", so the result is the folder that holds the real res/, not the one of
// the program.
bool run(const Options& options) {
  namespace fs = std::filesystem;
  // Beside the program lies a link to res/.
  const fs::path home = fs::canonical(fs::canonical("/proc/self/exe").parent_path() / "res" / "..");
  Field field(home, options.has("--shots"));
  if (options.has("--campaign"))
    return playCampaign(field, options.number("--every", 1), std::cout);
  if (options.has("--levels")) {
    tellLevels(field, options.number("--chapter", 0), std::cout);
    return true;
  }
  const int cores = static_cast<int>(std::thread::hardware_concurrency());
  // hardware_concurrency() may return 0 when it cannot tell; that, like a --jobs below 1, becomes
  // one process.
  const int jobs = std::max(1, options.number("--jobs", cores));
  if (const int level = options.number("--heroes", 0); level > 0) {
    constexpr int kFights = 20000;
    tellWorth(field, std::min(level, KP_MAX_LEVEL), options.number("--many", kFights), jobs,
              std::cout);
    return true;
  }
  if (options.has("--modes")) {
    modes::tellModes(field, home, options.text("--mode"), jobs, std::cout);
    return true;
  }
  if (options.has("--fewest")) return pickFewest(field, options.number("--many", 0));
  return options.has("--many") ? fightMany(field, options) : fightOne(field, options);
}

}  // namespace
}  // namespace plorx::bouts

// Returns 0 for success, 1 when run() reports failure and 2 after an exception. The options are
// built inside the try, so a bad number ends there, too.
int main(int count, char** words) {
  const std::string first = count > 1 ? words[1] : "";
  if (first == "--help" || first == "-h") return plorx::tellUsage(first, plorx::bouts::kHelp);
  try {
    return plorx::bouts::run({count, words}) ? 0 : 1;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 2;
  }
}
