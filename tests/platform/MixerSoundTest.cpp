/*
 * Plays files of constant level through a MixerSound and reads the result back from the file that
 * SDL's disk driver writes in place of a loudspeaker. As the levels are known beforehand, the sum
 * at the end of that file tells which sounds are running and at what volume. A test makes a call
 * and then waits with becomes() until the sum fits, because the mixing goes on in a thread of its
 * own. Tests that care about the way there mark a place with heardSoFar() and search heardSince()
 * later. The clock is moved by hand through m_clocks.
 */
#include "platform/MixerSound.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <SDL2/SDL.h>
#include <stdlib.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <thread>
#include <utility>
#include <vector>

#include "platform/Clocks.h"
#include "platform/Files.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

using namespace std::string_literals;

// Every sample of a second has the same value, so that its loudness can be read off anywhere.
std::string wave(std::initializer_list<int16_t> seconds) {
  constexpr uint32_t kRate = 44100;
  // Two bytes a sample in one channel: eight seconds make 8 * 44100 * 2 = 705600 bytes.
  const auto size = static_cast<uint32_t>(seconds.size() * kRate * 2);
  std::string bytes;
  // The type of the argument decides how many bytes are written, so the header's numbers must be
  // given with their exact width. They go out in the machine's own byte order, which has to be
  // little-endian for a WAV file.
  const auto put = [&](auto number) {
    bytes.append(reinterpret_cast<char*>(&number), sizeof number);
  };
  bytes += "RIFF", put(size + 36), bytes += "WAVEfmt ", put(uint32_t{16});
  put(uint16_t{1}), put(uint16_t{1}), put(kRate), put(kRate * 2), put(uint16_t{2}),
      put(uint16_t{16});
  bytes += "data", put(size);
  for (const int16_t value : seconds) {
    for (uint32_t i = 0; i < kRate; ++i) put(value);
  }
  return bytes;
}
// The braces choose the overload with the list, so this does not call itself.
std::string wave(int16_t value) { return wave({value}); }

// What goes to the loudspeaker goes into a file here.
class MixerSoundTest : public testing::Test {
 protected:
  // The members are built before this body runs, m_sound among them. The driver set here therefore
  // counts only because the device is opened later than the constructor, and a test can still
  // choose another driver before its first sound.
  MixerSoundTest() {
    ::setenv("SDL_DISKAUDIOFILE", m_speaker.c_str(), 1);
    ::setenv("SDL_DISKAUDIODELAY", "5", 1);
    useDriver("disk");
    m_dir.put("one.wav", wave(8000));
    m_dir.put("two.wav", wave(1000));
  }
  // This runs before m_sound is destroyed, and the variable stays set for the tests that follow in
  // the same process.
  ~MixerSoundTest() override { useDriver("dummy"); }

  static void useDriver(const char* name) { ::setenv("SDL_AUDIODRIVER", name, 1); }

  // The newest sample, in the units of the files.
  int loudness() const {
    std::ifstream heard(m_speaker, std::ios::binary | std::ios::ate);
    float value = -1;
    // A frame is two floats, 8 bytes, and the last one may be half written: at 8005 bytes the
    // reading starts at 8005 / 8 * 8 - 8 = 7992. With an empty or missing file the seek fails,
    // value stays -1, and the result of -32768 matches no expected level.
    heard.seekg(heard.tellg() / 8 * 8 - 8);
    heard.read(reinterpret_cast<char*>(&value), sizeof value);
    return static_cast<int>(std::lround(value * 32768));
  }
  // Waits up to ten seconds for the level, give or take 2 for rounding. It returns at the first
  // match, so a level that already holds is accepted at once.
  testing::AssertionResult becomes(int value) const {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (std::abs(loudness() - value) > 2) {
      if (std::chrono::steady_clock::now() > end)
        return testing::AssertionFailure() << loudness() << " is heard, not " << value;
      std::this_thread::yield();
    }
    return testing::AssertionSuccess();
  }

  // The place is rounded down to a whole frame, or heardSince() would take its floats from the
  // middle of one.
  std::streamoff heardSoFar() const {
    return static_cast<std::streamoff>(std::filesystem::file_size(m_speaker) / 8 * 8);
  }
  // The left samples since then, in the units of the files.
  std::vector<float> heardSince(std::streamoff from) const {
    std::ifstream heard(m_speaker, std::ios::binary);
    heard.seekg(from);
    std::vector<float> samples;
    float frame[2];
    while (heard.read(reinterpret_cast<char*>(frame), sizeof frame)) {
      samples.push_back(frame[0] * 32768);
    }
    return samples;
  }

  // The order matters: the paths below are made from m_dir, and m_sound is given m_files and
  // m_clocks. Being last, it is destroyed before them.
  const TempDir m_dir;
  const std::string m_speaker = m_dir / "speaker.raw";
  Files m_files{m_dir.path(), m_dir / "data"};
  HandClocks m_clocks;
  MixerSound m_sound{m_files, m_clocks};
};

TEST_F(MixerSoundTest, MusicAndEffectsAreHeardAtTheirVolumes) {
  m_sound.setMusicVolume(0.25f);
  // The levels add up: 8000 * 0.25 = 2000 of music, then 1000 * 0.5 = 500 for each of the two
  // loops, together 3000.
  m_sound.playMusic("one.wav", true);
  EXPECT_TRUE(becomes(2000));
  m_sound.setEffectsVolume(0.5f);
  const int first = m_sound.playEffect("two.wav", true),
            second = m_sound.playEffect("two.wav", true);
  EXPECT_NE(first, second);
  EXPECT_TRUE(becomes(3000));
  m_sound.stopEffect(first);
  EXPECT_TRUE(becomes(2500));
  m_sound.setMusicVolume(0);
  EXPECT_TRUE(becomes(500));
  m_sound.setMusicVolume(0.5f);
  EXPECT_TRUE(becomes(4500));
  // The next piece keeps the music's volume: 1000 * 0.5 and the remaining loop's 500 give 1000.
  m_sound.playMusic("two.wav", true);
  EXPECT_TRUE(becomes(1000));
  m_sound.stopMusic();
  EXPECT_TRUE(becomes(500));
  m_sound.stopEffect(second);
  EXPECT_TRUE(becomes(0));
}

TEST_F(MixerSoundTest, NeitherTheNextPieceNorAnotherVolumeCracks) {
  m_sound.playMusic("one.wav", true);
  EXPECT_TRUE(becomes(8000));
  const std::streamoff before = heardSoFar();
  m_sound.playMusic("two.wav", true);
  EXPECT_TRUE(becomes(1000));
  m_sound.setMusicVolume(0);
  EXPECT_TRUE(becomes(0));
  m_sound.setMusicVolume(1);
  EXPECT_TRUE(becomes(1000));
  // The search begins in a steady 8000. A hard change of piece would be a step of 7000 between
  // neighbouring samples, and a hard change of volume one of 1000; below 20, the way from 8000 to
  // 1000 takes at least 350 samples.
  float last = 8000, greatest = 0;
  for (const float sample : heardSince(before)) {
    greatest = std::max(greatest, std::abs(sample - std::exchange(last, sample)));
  }
  EXPECT_LT(greatest, 20);
}

// Between two battles one hears more of the city than its first bars.
TEST_F(MixerSoundTest, APieceGoesOnWhereItWasLeftUnlessThatIsLongAgo) {
  // The first second is loud and the rest is not, so the level tells whether the piece began anew
  // or went on from a later place.
  m_dir.put("long.wav", wave({8000, 1000, 1000, 1000, 1000, 1000, 1000, 1000}));
  m_sound.playMusic("long.wav", true);
  EXPECT_TRUE(becomes(8000));
  EXPECT_TRUE(becomes(1000));
  m_sound.stopMusic();
  EXPECT_TRUE(becomes(0));
  const std::streamoff before = heardSoFar();
  m_clocks.advance(300);
  m_sound.playMusic("long.wav", true);
  EXPECT_TRUE(becomes(1000));
  // No 8000 since the stop means that the first second was skipped. The small surplus is for
  // rounding.
  EXPECT_LT(std::ranges::max(heardSince(before)), 1010);
  m_sound.playMusic("two.wav", true);
  // Here the piece was left for another one instead of being stopped, and 900 is too long ago
  // where 300 was not.
  m_clocks.advance(900);
  m_sound.playMusic("long.wav", true);
  EXPECT_TRUE(becomes(8000));
}

TEST_F(MixerSoundTest, ALoopEndsAlsoWhileEffectsAreMuted) {
  const int loop = m_sound.playEffect("one.wav", true);
  EXPECT_TRUE(becomes(8000));
  m_sound.setEffectsVolume(0);
  EXPECT_TRUE(becomes(0));
  // The stop must take hold at volume 0 too; otherwise the loop would come back at 8000 with the
  // volume.
  m_sound.stopEffect(loop);
  m_sound.setEffectsVolume(1);
  EXPECT_TRUE(becomes(0));
}

TEST_F(MixerSoundTest, AVolumeThatChangesWhileASoundFadesHoldsForTheNext) {
  const int loop = m_sound.playEffect("one.wav", true);
  EXPECT_TRUE(becomes(8000));
  m_sound.stopEffect(loop);
  // The fade of the stopped loop is still under way, or has hardly begun, when the volume changes.
  // The next sound must start at 8000 * 0.5 = 4000, neither at the old volume nor at one left over
  // from the fade.
  m_sound.setEffectsVolume(0.5f);
  EXPECT_TRUE(becomes(0));
  m_sound.playEffect("one.wav", true);
  EXPECT_TRUE(becomes(4000));
}

TEST_F(MixerSoundTest, WhatIsUnloadedSoundsToItsEnd) {
  const int sound = m_sound.playEffect("one.wav", true);
  EXPECT_TRUE(becomes(8000));
  // The loop is still being read by the mixer, so unloading may not take its samples away before
  // it has ended.
  m_sound.unloadEffect("one.wav");
  EXPECT_EQ(m_sound.playEffect("none.wav", false), 0);
  EXPECT_TRUE(becomes(8000));
  m_sound.stopEffect(sound);
  EXPECT_TRUE(becomes(0));
}

TEST_F(MixerSoundTest, AmongManyOthersASoundGoesOnAndIsHeardAgain) {
  std::vector<std::string> others;
  for (int i = 0; i < 20; ++i) {
    others.push_back(std::to_string(i) + ".wav");
    m_dir.put(others.back(), wave(0));
  }
  const int sound = m_sound.playEffect("one.wav", true);
  // The others are silent, so the sum stays that of the one loop. Twenty more sounds must each get
  // a number without pushing it out.
  for (const std::string& other : others) EXPECT_GT(m_sound.playEffect(other, false), 0);
  EXPECT_TRUE(becomes(8000));
  m_sound.stopEffect(sound);
  EXPECT_TRUE(becomes(0));
  m_sound.playEffect("one.wav", true);
  EXPECT_TRUE(becomes(8000));
}

TEST_F(MixerSoundTest, WhileNobodyListensMusicWaitsAndEffectsPassUnheard) {
  m_sound.playMusic("one.wav", true);
  EXPECT_TRUE(becomes(8000));
  m_sound.rest(true);
  EXPECT_TRUE(becomes(0));
  m_sound.playMusic("two.wav", true);
  m_sound.playEffect("one.wav", true);
  // Gives a sound that was wrongly started the time to reach the file, as becomes(0) would be
  // content with the silence from before.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  EXPECT_TRUE(becomes(0));
  m_sound.rest(false);
  // The piece chosen during the rest and the loop begun in it are both there: 1000 + 8000.
  EXPECT_TRUE(becomes(9000));
  m_sound.rest(true);
  EXPECT_TRUE(becomes(0));
  const std::streamoff before = heardSoFar();
  // Music stopped during the rest must not return with its end. Only the loop's 8000 may be heard,
  // never 9000, not even for the length of a fade.
  m_sound.stopMusic();
  m_sound.rest(false);
  EXPECT_TRUE(becomes(8000));
  EXPECT_LT(std::ranges::max(heardSince(before)), 8010) << "the old piece is heard once more";
}

// A headset is pulled out and put in again, or the sound server ends and starts anew.
TEST_F(MixerSoundTest, ADeviceThatComesLaterTakesOverWithASoundSomeSecondsLater) {
  const auto remove = [](Uint32 device) {
    SDL_Event event{.adevice = {.type = SDL_AUDIODEVICEREMOVED, .which = device}};
    SDL_PushEvent(&event);
  };
  // Whether one is heard by and by: nobody waits for a slow search.
  const auto isFound = [&] {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (std::chrono::steady_clock::now() < end) {
      if (m_sound.playEffect("two.wav", true) > 0) return true;
      std::this_thread::yield();
    }
    return false;
  };
  useDriver("no such driver");
  // The search fails here, but the piece is remembered: it is part of the 9000 below without being
  // asked for again.
  m_sound.playMusic("one.wav", true);
  useDriver("disk");
  EXPECT_EQ(m_sound.playEffect("two.wav", true), 0) << "one does not search at each sound";
  m_clocks.advance(5);
  // isFound() leaves one loop running, the first that got a number, which adds 1000 to the music's
  // 8000.
  EXPECT_TRUE(isFound());
  EXPECT_TRUE(becomes(9000));
  remove(0);  // not ours
  const int old = m_sound.playEffect("two.wav", true);
  EXPECT_TRUE(becomes(10000));
  // SDL keeps the id 1 for SDL_OpenAudio, so 2 is the first that an opened device gets.
  remove(2);
  useDriver("no such driver");
  EXPECT_EQ(m_sound.playEffect("two.wav", true), 0);
  useDriver("disk");
  m_clocks.advance(5);
  EXPECT_TRUE(isFound());
  // The music has moved to the new device by itself, while the two loops of the old one are gone:
  // 8000 and one new loop.
  EXPECT_TRUE(becomes(9000));
  // Numbers must not be given out again after a change of device, or these two calls would end a
  // new loop and 8000 would remain.
  m_sound.stopEffect(old);
  m_sound.stopEffect(old - 1);
  EXPECT_TRUE(becomes(9000)) << "what has ended with the old device is none of the new sounds";
}

TEST_F(MixerSoundTest, WhatCannotBePlayedIsSilence) {
  m_dir.put("broken.mp3", "no sound at all");
  // Spoils one byte of a good header. Place 25 is the second byte of the rate: 44100 is 0xAC44,
  // and without the 0xAC it is 0x44, a rate of 68.
  const auto changed = [](size_t place, char value) {
    std::string file = wave(8000);
    file[place] = value;
    return file;
  };
  m_dir.put("mute.wav", changed(22, 0));  // its channels
  m_dir.put("crowd.wav", changed(23, '\x80'));
  m_dir.put("slow.wav", changed(25, 0));  // its rate
  // The s keeps the zero bytes, at the first of which a plain literal would end as a string. The
  // chunk's length, 0x24, is the 36 bytes that follow.
  m_dir.put("loops.wav", wave(8000) + "smpl\x24\0\0\0"s + std::string(36, '\1'));
  m_dir.put("mute.aiff",
            "FORM\0\0\0\x36"
            "AIFFCOMM\0\0\0\x12\0\0\0\0\0\4\0\x10\x40\x0e\xac\x44\0\0\0\0\0\0"
            "SSND\0\0\0\x10\0\0\0\0\0\0\0\0samples."s);
  // Each file goes through the whole round of calls, so unloading must also bear what was never
  // loaded.
  for (const char* file : {"none.mp3", "broken.mp3", "mute.wav", "crowd.wav", "slow.wav",
                           "loops.wav", "mute.aiff", ""}) {
    m_sound.playMusic(file, true);
    m_sound.preloadEffect(file);
    EXPECT_EQ(m_sound.playEffect(file, false), 0) << file;
    m_sound.unloadEffect(file);
  }
}

// Each visit to the city begins its piece anew.
TEST_F(MixerSoundTest, ADamagedPieceIsNamedOnceAndHeardOnceItIsMended) {
  const std::string path = m_dir.put("bad.wav", "no sound");
  m_sound.playMusic("two.wav", true);
  EXPECT_TRUE(becomes(1000));  // the device has told of itself
  testing::internal::CaptureStderr();
  // Three attempts may give one line only, so the damage is remembered beyond stopMusic().
  for (int i = 0; i < 3; ++i) {
    m_sound.playMusic("bad.wav", true);
    m_sound.stopMusic();
  }
  EXPECT_EQ(testing::internal::GetCapturedStderr(), path + " is damaged\n");
  // The memory of the damage must not keep the file from being read again, or the mended piece
  // would stay silent.
  m_dir.put("bad.wav", wave(8000));
  m_sound.playMusic("bad.wav", true);
  EXPECT_TRUE(becomes(8000));
}

TEST_F(MixerSoundTest, WithoutASoundDeviceEverythingIsSilenceAndIsSaidOnce) {
  useDriver("no such driver");
  testing::internal::CaptureStderr();
  m_sound.playMusic("one.wav", true);
  // The clock moves on so that the next sound searches for a device again. That second failure
  // must add nothing: the pattern has to match the whole output and allows a single line.
  m_clocks.advance(5);
  EXPECT_EQ(m_sound.playEffect("one.wav", false), 0);
  m_sound.setMusicVolume(0.5f);
  m_sound.stopMusic();
  EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::MatchesRegex("no sound: [^\n]+\n"));
}

}  // namespace
}  // namespace plorx
