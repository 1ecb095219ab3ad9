/*
 * Gives pictureSize() the bare headers of PNG, JPEG and three kinds of WebP and compares the width
 * and height it reads without decoding a picture. Cut or unsuitable files must give no size.
 */
#include "platform/PictureFile.h"

#include <gtest/gtest.h>

#include <string>

namespace plorx {
namespace {

using namespace std::string_literals;

// The s suffix keeps the zero bytes. The sizes need more than one byte, so a wrong order shows: 0,
// 1, 0, 2 is 0x10002 = 65538.
TEST(PictureFileTest, TheHeaderTellsTheSize) {
  const struct {
    std::string file;
    int64_t width, height;
  } cases[] = {
      {"\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\x4e\x20\0\1\0\2.........\0\0\0\0IEND...."s, 20000, 65538},
      // A jpg's preview and colour tables stand before its frame, and fill bytes between them.
      {"\xff\xd8\xff\xe0\0\4ab\xff\xff\xff\xc4\0\2\xff\xc2\0\x0b\x08\1\2\3\4\3\xff\xd9"s, 0x304,
       0x102},
      {"RIFF....WEBPVP8 ....\0\0\0\x9d\1\x2a\x20\x4e\2\1"s, 0xE20, 0x102},
      {"RIFF....WEBPVP8L....\x2f\x1f\xce\x7f\0"s, 0xE20, 0x200},
      {"RIFF....WEBPVP8X....\0\0\0\0\x1f\x4e\0\1\0\1"s, 20000, 65538},
  };
  for (const auto& [file, width, height] : cases) {
    const auto size = pictureSize(file);
    ASSERT_TRUE(size) << file;
    EXPECT_EQ(size->width, width) << file;
    EXPECT_EQ(size->height, height) << file;
    // A shortened file may or may not have a size; it just must not be read past its end.
    for (size_t length = 0; length < file.size(); ++length) pictureSize(file.substr(0, length));
  }
  // The first two lack their end marker. The third has one, but four colour components instead of
  // three.
  const std::string cutOff = "\xff\xd8\xff\xc0\0\x0b\x08\1\2\3\4\3"s,
                    withoutEnd = "\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\0\1\0\0\0\1........."s,
                    forPrint = "\xff\xd8\xff\xc0\0\x0b\x08\1\2\3\4\4\xff\xd9"s;
  for (const std::string& other :
       {""s, "BM6"s, "GIF89a"s, "\xff\xd8\xff"s, "RIFF....WAVEfmt "s, cutOff, withoutEnd, forPrint})
    EXPECT_FALSE(pictureSize(other)) << other;
}

}  // namespace
}  // namespace plorx
