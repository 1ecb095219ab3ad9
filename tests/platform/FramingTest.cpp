/*
 * Packs heads and bodies into a byte stream and takes them out again, whole, cut into pieces or
 * damaged. Bytes go in through take(), and next() is called until it has no package left. Once a
 * length above the limit has come, the stream is broken for good.
 */
#include "platform/Framing.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/base/Guard.h"

namespace plorx {
namespace {

TEST(FramingTest, LengthsStandInFrontWithTheHighestByteFirst) {
  const std::string bytes = Framing::pack("ab", std::string(258, 'c'));
  // Four bytes each for head and body: 0 0 0 2 is 2, and 0 0 1 2 is 256 + 2 = 258. The explicit 10
  // keeps the zero bytes in the expected string.
  EXPECT_EQ(bytes.substr(0, 10), std::string("\0\0\0\2\0\0\1\2ab", 10));
  EXPECT_EQ(bytes.size(), 8u + 2 + 258);
}

TEST(FramingTest, PackagesComeWholeInPiecesOfAnySize) {
  const std::string large(100'000, 'z');
  const std::string stream =
      Framing::pack("h1", "b1") + Framing::pack("", "") + Framing::pack("h2", large);
  // Pieces of 1 and 7 bytes cut through the eight bytes of lengths, while the last size brings all
  // three packages in a single take.
  for (const size_t piece : {size_t{1}, size_t{7}, size_t{4096}, stream.size()}) {
    Framing framing;
    std::vector<Package> packages;
    for (size_t at = 0; at < stream.size(); at += piece) {
      framing.take(std::string_view(stream).substr(at, piece));
      while (auto package = framing.next()) packages.push_back(*package);
    }
    ASSERT_EQ(packages.size(), 3u) << piece;
    EXPECT_EQ(packages[0].head + packages[0].body, "h1b1");
    EXPECT_EQ(packages[1].head + packages[1].body, "");
    EXPECT_EQ(packages[2].body, large);
  }
}

TEST(FramingTest, APackageAboveTheLimitEndsTheStream) {
  // The limit counts head and body together: a head of 1 byte just fits, and one of 2 goes a byte
  // beyond.
  const std::string most(Framing::kLargest - 1, 'x');
  Framing framing;
  framing.take(Framing::pack("h", most));
  EXPECT_EQ(framing.next()->body.size(), most.size());
  EXPECT_THROW(Framing::pack("hh", most), ScriptError);

  for (const std::string& lengths : {std::string("\1\0\0\0\0\0\0\1", 8), std::string(8, '\xff')}) {
    Framing refused;
    refused.take(lengths);
    EXPECT_EQ(refused.next(), std::nullopt);
    EXPECT_TRUE(refused.isBroken());
    // A good package after the bad lengths must not revive the stream, as nobody can tell where
    // the next one begins.
    refused.take(Framing::pack("h", "b"));
    EXPECT_EQ(refused.next(), std::nullopt);
  }
}

// Whatever comes, what is handed over was in the bytes, and never more than came.
TEST(FramingTest, MutatedPackagesDoNoHarm) {
  std::mt19937 random(7);
  // Includes both ends, so upTo(7) picks one of the eight length bytes.
  const auto upTo = [&](size_t most) { return random() % (most + 1); };
  size_t whole = 0, refused = 0, waiting = 0;
  for (int i = 0; i < 100'000; ++i) {
    std::string bytes = Framing::pack(std::string(upTo(20), 'h'), std::string(upTo(60), 'b')) +
                        Framing::pack("h", "b");
    switch (i % 4) {
      case 0:
        bytes.resize(upTo(bytes.size()));
        break;
      case 1:
        bytes[upTo(7)] = static_cast<char>(random());
        break;
      case 2:
        bytes.insert(upTo(bytes.size()), std::string(upTo(9), static_cast<char>(random())));
        break;
      default:
        for (char& byte : bytes) byte = static_cast<char>(random());
    }
    Framing framing;
    // Bytes not yet accounted for by a package. The check before the subtraction keeps it from
    // wrapping below zero.
    size_t left = bytes.size();
    for (std::string_view rest = bytes; !rest.empty();) {
      // Between 1 and all that is left; the loop ends on an empty rest, so size() - 1 cannot wrap.
      const size_t piece = 1 + upTo(rest.size() - 1);
      framing.take(rest.substr(0, piece));
      rest.remove_prefix(piece);
      while (const auto package = framing.next()) {
        const size_t size = 8 + package->head.size() + package->body.size();
        ASSERT_LE(size, left);
        left -= size;
        ++whole;
      }
    }
    framing.isBroken() ? ++refused : ++waiting;
  }
  // Each outcome must be frequent, or the mutations would leave one of the paths nearly untried.
  EXPECT_GT(whole, 10'000u);
  EXPECT_GT(refused, 10'000u);
  EXPECT_GT(waiting, 10'000u);
}

}  // namespace
}  // namespace plorx
