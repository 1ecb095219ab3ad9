#include "AllModules.h"

#include <filesystem>
#include <random>

#include "drive/Driver.h"
#include "drive/Modules.h"
#include "drive/Road.h"

namespace plorx::drive {
namespace {

std::deque<std::string> stepsOf(const std::string& road) {
  std::deque<std::string> steps;
  playRoad(readFile(PLORX_SOURCE_DIR "/tests/roads/" + road + ".road"), road,
           [&](const std::string& step, Words& words) {
             const std::string rest = words.rest();
             steps.push_back(step == "shot" ? "wait 0.3" : step + " " + rest);
           });
  return steps;
}

bool isTap(const std::string& step) { return step.starts_with("tap "); }

}  // namespace

std::vector<std::string> modulesOf(int share) {
  const char* only = std::getenv("MODULE");
  std::vector<std::string> some;
  for (int place = 0; const std::string& module : moduleOpenings(PLORX_SOURCE_DIR)) {
    if (only ? share == 0 && module.starts_with(only) : place++ % kShares == share) {
      some.push_back(module);
    }
  }
  return some;
}

std::vector<std::string> screensOf(int share) {
  std::vector<std::string> some = modulesOf(share);
  std::erase(some, "MODULE_COMMON_BAR ");
  return some;
}

std::unique_ptr<Play> arrive(const std::string& road) {
  auto play = std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
  play->playOther(road);
  play->driver().calm();
  return play;
}

std::vector<std::string> roads() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/tests/roads")) {
    if (file.path().extension() == ".road") names.push_back(file.path().stem().string());
  }
  std::ranges::sort(names);
  return names;
}

std::vector<std::string> Detour::roadsOf(int share) {
  const auto leavesTheGame = [](const std::string& step) {
    return step.starts_with("server ") || step.starts_with("restart ") ||
           step == "road parts/resume";
  };
  const char* only = std::getenv("ROAD");
  std::vector<std::string> some;
  for (int place = 0; const std::string& road : roads()) {
    const std::deque<std::string> steps = stepsOf(road);
    if (steps.front() != "road city" && steps.front() != "road veteran") continue;
    if (std::ranges::any_of(steps, leavesTheGame) || std::ranges::none_of(steps, isTap)) continue;
    if (only ? share == 0 && road.starts_with(only) : place++ % kShares == share) {
      some.push_back(road);
    }
  }
  return some;
}

Detour::Detour(const std::string& road, unsigned seed) : m_steps(stepsOf(road)) {
  play = std::make_unique<Play>(Play::Options{.source = PLORX_SOURCE_DIR, .pictures = false});
  auto taps = std::mt19937(seed)() % static_cast<size_t>(std::ranges::count_if(m_steps, isTap));
  for (; !isTap(m_steps.front()) || taps-- > 0; m_steps.pop_front()) {
    play->playSteps(m_steps.front(), road);
  }
}

bool Detour::goOn(Play& on) {
  if (m_steps.empty()) return false;
  m_last = m_steps.front();
  m_steps.pop_front();
  try {
    // What the road expects to read need not hold any more.
    if (!m_last.starts_with("expect ") && !m_last.starts_with("item ")) on.playSteps(m_last, "");
    return true;
  } catch (const ScriptError& error) {
    if (std::string_view(error.what()).find("the client reports") != std::string_view::npos) throw;
    return false;
  }
}

}  // namespace plorx::drive
