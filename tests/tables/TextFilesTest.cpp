/*
 * Scans the source tree itself to keep the player's texts in the tables of res/text. One test
 * collects the names used in code and layouts and looks them up among the worded ones; the other
 * searches the arguments of calls that show text for Chinese characters. Both treat code as plain
 * text without parsing it, so what stands in comments counts too.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "runtime/TableData.h"

namespace plorx {
namespace {

namespace fs = std::filesystem;

const fs::path root = PLORX_SOURCE_DIR;

std::string readFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  text << file.rdbuf();
  return text.str();
}

// Name to the file that words it. A name that two files word would show whichever was read last.
std::map<std::string, std::string> wordedNames() {
  std::map<std::string, std::string> names;
  for (const auto& entry : fs::directory_iterator(root / "res/text")) {
    const std::string file = entry.path().filename();
    const auto table = TableData::parse(readFile(entry.path()), file);
    for (int row = 0; row < table->rows(); ++row) {
      const std::string name(table->cell(row, 0));
      // emplace leaves an entry that is already there as it is, so known then points to the file
      // that worded the name first.
      const auto [known, added] = names.emplace(name, file);
      EXPECT_TRUE(added) << name << " stands in " << known->second << " and " << file;
      EXPECT_FALSE(table->cell(row, 1).empty()) << file << ": " << name;
    }
  }
  return names;
}

// Names in quotes. One that ends in "_" is the beginning of several.
std::set<std::string> usedNames(const std::string& text, std::string_view quote) {
  std::set<std::string> names;
  for (size_t at = text.find(quote); at != text.npos; at = text.find(quote, at + 1)) {
    // The search text begins either with the quote itself, as for code, or some characters before
    // it, as for layouts. Looking for a quote from its start on finds the beginning of the name in
    // both cases.
    const size_t begin = text.find('"', at) + 1;
    const std::string name = text.substr(begin, text.find('"', begin) - begin);
    if (!name.ends_with('_')) names.insert(name);
  }
  return names;
}

TEST(TextFiles, EveryNameThatCodeAndLayoutsUseHasOneWording) {
  const std::map<std::string, std::string> worded = wordedNames();
  // Stops here if the tables were hardly read, instead of reporting one used name after another.
  ASSERT_GT(worded.size(), 1000u);
  // Of layouts, not texts.
  const std::set<std::string> nodes{"txt_1", "txt_2", "txt_levelindex", "txt_levelname",
                                    "txt_percent"};
  const std::pair<const char*, const char*> uses[] = {{"src", "\"txt_"},
                                                      {"res/layout", " t=\"txt_"}};
  for (const auto& [folder, quote] : uses) {
    // The iterator below would throw on a folder that does not exist.
    if (!fs::exists(root / folder)) continue;
    for (const auto& entry : fs::recursive_directory_iterator(root / folder)) {
      if (!entry.is_regular_file()) continue;
      for (const std::string& name : usedNames(readFile(entry.path()), quote)) {
        EXPECT_TRUE(worded.contains(name) || nodes.contains(name))
            << entry.path() << " uses " << name;
      }
    }
  }
}

// Names of operations, for the log, may stand there.
TEST(TextFiles, NoCodeWordsWhatThePlayerReads) {
  constexpr std::string_view kShowing[] = {"setText(",           "setChoiceText(", "setRichText(",
                                           "createPopTipsView(", "askToRecharge(", "showMsgBox("};
  const std::string forDevelopers = "FightDisplays.cpp";
  for (const auto& entry : fs::recursive_directory_iterator(root / "src")) {
    if (entry.path().extension() != ".cpp" || entry.path().filename() == forDevelopers) continue;
    const std::string code = readFile(entry.path());
    for (const std::string_view call : kShowing) {
      for (size_t at = code.find(call); at != code.npos; at = code.find(call, at)) {
        const size_t begin = at += call.size();
        // Starts behind the call's own parenthesis and walks to the one that closes it: for
        // setText(f(x)) the count goes 1, 2, 1, 0. The outer search goes on from there.
        for (int open = 1; open > 0 && at < code.size(); ++at) {
          open += code[at] == '(' ? 1 : code[at] == ')' ? -1 : 0;
        }
        // The bounds in the check below are of type char like c, so the range holds whether char
        // is signed or not. The later bytes of a UTF-8 character lie below C0 and cannot match.
        const std::string words = code.substr(begin, at - begin);
        // Chinese characters begin with these bytes, punctuation does not.
        EXPECT_TRUE(std::ranges::none_of(words, [](char c) { return c >= '\xE4' && c <= '\xE9'; }))
            << entry.path() << ": " << words;
      }
    }
  }
}

}  // namespace
}  // namespace plorx
