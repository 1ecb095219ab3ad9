#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "drive/Play.h"

namespace plorx::drive {
namespace {

// Every road in this folder, each with a client that was just installed and a new player.
std::vector<std::string> roads() {
  std::vector<std::string> names;
  for (const auto& file : std::filesystem::directory_iterator(PLORX_SOURCE_DIR "/tests/roads")) {
    if (file.path().extension() == ".road") names.push_back(file.path().stem().string());
  }
  std::ranges::sort(names);
  return names;
}

struct Roads : testing::TestWithParam<std::string> {};

TEST_P(Roads, AreOpen) {
  std::ostringstream text;
  text << std::ifstream(PLORX_SOURCE_DIR "/tests/roads/" + GetParam() + ".road").rdbuf();
  Play play({.source = PLORX_SOURCE_DIR, .server = {}, .players = {}, .data = {}});
  EXPECT_NO_THROW(play.driver().play(text.str(), GetParam() + ".road")) << play.log();
}

INSTANTIATE_TEST_SUITE_P(, Roads, testing::ValuesIn(roads()),
                         [](const auto& road) { return road.param; });

}  // namespace
}  // namespace plorx::drive
