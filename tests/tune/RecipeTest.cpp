/*
 * Checks how the text of a recipe is read and then cooked into sounds. Its first line fixes length
 * and peak and may add variants or a loop; the layers follow. Mistakes must end in an exception,
 * and those found while reading name file and line.
 */
#include "tune/Recipe.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <stdexcept>
#include <utility>

namespace plorx::tune {
namespace {

TEST(RecipeTest, TheFirstLineSaysWhatHasToComeOut) {
  const Recipe plain = readRecipe("; 0.25 s, -14 dB\ni \"air\" 0 1", "a.sco");
  EXPECT_DOUBLE_EQ(plain.length, 0.25);
  EXPECT_DOUBLE_EQ(plain.peak, -14);
  EXPECT_EQ(plain.variants, 1);
  EXPECT_FALSE(plain.loops);
  EXPECT_EQ(readRecipe("; 1 s, -9 dB, 3 variants\n", "a.sco").variants, 3);
  EXPECT_TRUE(readRecipe("; 1 s, -9 dB, loop\n", "a.sco").loops);
}

TEST(RecipeTest, SaysInWhichLineSomethingIsWrong) {
  const std::pair<std::string, const char*> kCases[] = {
      {"", "a.sco:1: the first line"},
      {"i \"air\" 0 1", "a.sco:1: the first line"},
      {"; 1 s", "a.sco:1: the first line"},
      {"; 1, -9", "a.sco:1: the first line"},
      {"; 1 s, -9 dB, 3 variant", "a.sco:1: the first line"},
      {"; 1 s, -9 dB, often", "a.sco:1: the first line"},
      {"; 1e9 s, -9 dB", "a.sco:1: the first line"},
      {"; -1 s, -9 dB", "a.sco:1: the first line"},
      {"; 1 s, -9 dB\n\ni \"air 0 1", "a.sco:3: what is \"air"},
      {"; 1 s, -9 dB\n#include \"b.sco\"", "a.sco:2: what is #include"},
      {"; 1 s, -9 dB\ni \"air\" 0 1 }", "a.sco:2: what is }"},
  };
  for (const auto& [text, message] : kCases) {
    try {
      readRecipe(text, "a.sco");
      // Reached only if readRecipe accepted the text; without this such a case would pass
      // unnoticed.
      ADD_FAILURE() << text;
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr(message));
    }
  }
}

// A layer that nothing defines would be missing without a word.
TEST(RecipeTest, AnUnknownLayerIsAFault) {
  const std::string bodies =
      "sr = 44100\nksmps = 8\nnchnls = 2\n0dbfs = 1\ninstr air\naA oscili .5, 440\nouts aA, "
      "aA\nendin\n";
  // Only the layer's name varies, so the failure of "hair" cannot come from the rest of the
  // recipe.
  const auto cooked = [&](const char* layer) {
    return cook(
        readRecipe("; 0.1 s, -9 dB, 2 variants\ni \"" + std::string(layer) + "\" 0 .2\n", "a.sco"),
        bodies, "");
  };
  const std::vector<Sound> sounds = cooked("air");
  ASSERT_EQ(sounds.size(), 2);
  // The layer plays 0.2 s at amplitude 0.5, about -6 dB, but the recipe's first line decides: 0.1
  // s and -9 dB come out.
  EXPECT_EQ(sounds[0].length(), samples(0.1));
  EXPECT_NEAR(decibels(sounds[0].peak()), -9, 0.01);
  EXPECT_THROW(cooked("hair"), std::runtime_error);
}

}  // namespace
}  // namespace plorx::tune
