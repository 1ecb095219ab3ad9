#include "tune/Recipe.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace plorx::tune {
namespace {

TEST(RecipeTest, TheFirstLineSaysWhatHasToComeOut) {
  const Recipe plain = readRecipe("; 0.25 s, -14 dB\ni \"air\" 0 1");
  EXPECT_DOUBLE_EQ(plain.length, 0.25);
  EXPECT_DOUBLE_EQ(plain.peak, -14);
  EXPECT_EQ(plain.variants, 1);
  EXPECT_FALSE(plain.loops);
  EXPECT_EQ(readRecipe("; 1 s, -9 dB, 3 variants\n").variants, 3);
  EXPECT_TRUE(readRecipe("; 1 s, -9 dB, loop\n").loops);
  for (const char* wrong : {"", "i \"air\" 0 1", "; 1 s", "; 1, -9", "; 1 s, -9 dB, 3 variant\n",
                            "; 1 s, -9 dB, often\n"}) {
    EXPECT_THROW(readRecipe(wrong), std::runtime_error) << wrong;
  }
}

// A layer that nothing defines would be missing without a word.
TEST(RecipeTest, AnUnknownLayerIsAFault) {
  const std::string bodies =
      "sr = 44100\nksmps = 8\nnchnls = 2\n0dbfs = 1\ninstr air\naA oscili .5, 440\nouts aA, "
      "aA\nendin\n";
  const auto cooked = [&](const char* layer) {
    return cook(readRecipe("; 0.1 s, -9 dB, 2 variants\ni \"" + std::string(layer) + "\" 0 .2\n"),
                bodies, "");
  };
  const std::vector<Sound> sounds = cooked("air");
  ASSERT_EQ(sounds.size(), 2);
  EXPECT_EQ(sounds[0].length(), samples(0.1));
  EXPECT_NEAR(decibels(sounds[0].peak()), -9, 0.01);
  EXPECT_THROW(cooked("hair"), std::runtime_error);
}

}  // namespace
}  // namespace plorx::tune
