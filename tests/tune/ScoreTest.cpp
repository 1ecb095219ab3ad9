/*
 * Checks how a score in number notation becomes notes with key, start, length and force, and how
 * beats become seconds. The tests hand a few bars to scoreOf, which puts a voice and a section
 * before them, and look at the notes of that one voice. Without a head a bar has four beats.
 */
#include "tune/Score.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <sstream>

namespace plorx::tune {
namespace {

using testing::DoubleNear;
using testing::ElementsAre;
using testing::HasSubstr;

// One voice, whose 1 is middle D, and a section with that text.
Score scoreOf(const std::string& bars, const std::string& head = "") {
  std::istringstream text(head + "\nvoice zheng 0:107\nsection\n" + bars);
  return readScore(text, "a.txt");
}

TEST(ScoreTest, SignsSayPitchAndLength) {
  struct Case {
    const char* sign;
    int key;
    double length;
  };
  // With 1 at key 62, 5 is 69 and 5' an octave higher 81; 6, is 71 - 12 = 59, 4# is 67 + 1 and 7b
  // is 73 - 1. Each _ halves the beat, each - adds one, a dot makes it 1.5 and t two thirds. @87
  // gives the key itself.
  for (const Case& c : {Case{"1", 62, 1},
                        {"5'", 81, 1},
                        {"6,_", 59, 0.5},
                        {"4#__", 68, 0.25},
                        {"7b--", 72, 3},
                        {"3.", 66, 1.5},
                        {"2t", 64, 2 / 3.},
                        {"@87", 87, 1}}) {
    // The sign fills its bar.
    const Score score =
        scoreOf(fmt::format("zheng: {} |", c.sign), fmt::format("beats {}", c.length));
    ASSERT_EQ(score.voices[0].notes.size(), 1) << c.sign;
    EXPECT_EQ(score.voices[0].notes[0].key, c.key) << c.sign;
    EXPECT_NEAR(score.voices[0].notes[0].length, c.length, 1e-9) << c.sign;
  }
}

TEST(ScoreTest, ChordsGracesAndHeldNotes) {
  const Score score = scoreOf("zheng: 1 {35}5+1 - 0 | - 0 0 2 |");
  std::vector<double> lengths;
  std::vector<int> keys;
  for (const Note& note : score.voices[0].notes) {
    keys.push_back(note.key);
    if (!note.isGrace) lengths.push_back(note.length);
  }
  // The graces 66 and 69 come before their chord, and the chord 5+1 is listed from its lower key
  // up, 62 before 69. The - after it makes both its notes 2 beats long, while the - after the rest
  // only prolongs the silence.
  EXPECT_THAT(keys, ElementsAre(62, 66, 69, 62, 69, 64));
  EXPECT_THAT(lengths, ElementsAre(1, 2, 2, 1));
  const Note& grace = score.voices[0].notes[1];
  EXPECT_TRUE(grace.isGrace);
  EXPECT_LT(grace.at, 1);  // out of the note before
}

TEST(ScoreTest, ForceLeadsToTheNextMarkAcrossLines) {
  const Score score = scoreOf("zheng: p < 1 1 1 1 |\nzheng: 1 1 1 1 | f 1--- |");
  const std::vector<Note>& notes = score.voices[0].notes;
  EXPECT_DOUBLE_EQ(notes[0].force, 54);
  // From 54 at p to 92 at f in 8 beats: after 4 beats the force is 54 + 38 / 2 = 73. The last note
  // of the swell ends at the 92 where the next begins.
  EXPECT_DOUBLE_EQ(notes[4].force, 73);
  EXPECT_DOUBLE_EQ(notes[7].forceAtEnd, 92);
  EXPECT_DOUBLE_EQ(notes[8].force, 92);
}

TEST(ScoreTest, ForceSwellsBetweenTwoMarksThatAreAlike) {
  const Score score = scoreOf("zheng: p < 1 1 > 1 1 | p 1--- |");
  std::vector<double> forces;
  for (const Note& note : score.voices[0].notes) forces.push_back(note.force);
  // With the same force at both ends, the turn at > is set 12 above it: 6 more per beat up to 66,
  // then 6 less per beat back to 54.
  EXPECT_THAT(forces, ElementsAre(54, 60, 66, 60, 54));
}

TEST(ScoreTest, TheNumbersOfABarShareItsTempo) {
  const Score score =
      scoreOf("tempo: 60 | 60 30 | 120 |\nzheng: 1--- | 1--- | 1--- | 1--- |", "tempo 90");
  // Bar 1 has 4 beats at 60, which is 4 s. Bar 2 has two beats at 60 and two at 30, 2 + 4 s. Bars
  // 3 and 4 take 2 s each, as 120 stays in force. The 90 of the head is never heard.
  EXPECT_DOUBLE_EQ(score.seconds(4), 4);
  EXPECT_DOUBLE_EQ(score.seconds(8), 4 + 2 + 4);
  EXPECT_DOUBLE_EQ(score.seconds(16), 10 + 4);
}

TEST(ScoreTest, SaysInWhichLineSomethingIsWrong) {
  // A last bar without its | is measured too. Rests alone count as nothing to play, and that
  // message names no line.
  const std::pair<const char*, const char*> kCases[] = {
      {"zheng: 1 2 3 |", "a.txt:4: zheng: a bar of 3 beats"},
      {"zheng: 1 2 3 4 5", "a.txt:4: zheng: a bar of 5 beats"},
      {"zheng: 1 2 8 4 |", "a.txt:4: what is 8"},
      {"zheng: 1 2 3x 4 |", "a.txt:4: what is 3x"},
      {"zheng: 1 {2", "a.txt:4: what is {2"},
      {"flute: 1 2 3 4 |", "a.txt:4: what is flute:"},
      {"tempo: 0 |", "a.txt:4: what is 0"},
      {"length 1e9", "a.txt:4: 0.1 to 3600 are possible"},
      {"tempo 0", "a.txt:4: 10 to 1000 are possible"},
      {"# nothing", "there is nothing to play"},
      {"zheng: 0 0 0 0 |", "there is nothing to play"},
  };
  for (const auto& [bars, message] : kCases) {
    try {
      scoreOf(bars);
      ADD_FAILURE() << bars;
    } catch (const std::runtime_error& error) {
      EXPECT_THAT(error.what(), HasSubstr(message));
    }
  }
}

}  // namespace
}  // namespace plorx::tune
