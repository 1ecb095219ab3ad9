/*
 * Unpacks small zip archives into a kit folder below a temporary directory and compares the files
 * found there before and after. Each test writes the archive's bytes as kit.zip, hands them to an
 * Archive with an announced size, and reads the outcome through files(). The mkdir defined here
 * lets a test decide at which new folder the disk is full. A refused archive must leave the same
 * map of files as before, even when good entries stood ahead of the bad one.
 */
#include "platform/Archive.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cerrno>
#include <map>
#include <random>

#include "support/TempDir.h"
#include "support/ZipBytes.h"

namespace {
// Counted down by mkdir below. Whoever sets it must put -1 back, or later folders made anywhere in
// the program fail with ENOSPC.
int foldersWithRoom = -1;  // as many more can be made; -1 for any number
}

// In place of the system's, which all of this program calls.
extern "C" int mkdir(const char* path, mode_t mode) noexcept {
  if (foldersWithRoom == 0) {
    errno = ENOSPC;
    return -1;
  }
  if (foldersWithRoom > 0) --foldersWithRoom;
  // mkdirat with AT_FDCWD does what mkdir does, without calling this function again.
  return ::mkdirat(AT_FDCWD, path, mode);
}

namespace plorx {
namespace {

class ArchiveTest : public testing::Test {
 protected:
  bool unpack(const std::string& bytes, int64_t size) {
    // The size is passed apart from the bytes, so that a test can announce a wrong one.
    return Archive(m_dir.put("kit.zip", bytes), size).unpackInto(m_dir / "kit");
  }
  bool unpack(const std::string& bytes) {
    return unpack(bytes, static_cast<int64_t>(bytes.size()));
  }

  // Everything in and around the kit folder, apart from the archives themselves.
  std::map<std::string, std::string> files() const {
    std::map<std::string, std::string> found;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(m_dir.path())) {
      const std::string name = entry.path().lexically_relative(m_dir.path());
      // Folders are not recorded, so an empty one left behind makes no difference between two
      // maps.
      if (entry.is_regular_file() && !name.ends_with(".zip")) found[name] = m_dir.get(name);
    }
    return found;
  }

  const TempDir m_dir;
};

TEST_F(ArchiveTest, ReplacesAndAddsFiles) {
  m_dir.put("kit/res/a.txt", "old");
  m_dir.put("kit/res/kept.txt", "kept");
  const std::string large(300'000, 'l');
  ASSERT_TRUE(unpack(zipBytes({{"res/a.txt", "new"}, {"res/deep/文.txt", large}, {"empty", ""}})));
  EXPECT_EQ(files(), (std::map<std::string, std::string>{{"kit/empty", ""},
                                                         {"kit/res/a.txt", "new"},
                                                         {"kit/res/deep/文.txt", large},
                                                         {"kit/res/kept.txt", "kept"}}));
}

TEST_F(ArchiveTest, ARefusedArchiveChangesNoFile) {
  m_dir.put("kit/res/a.txt", "old");
  m_dir.put("kit/folder/b.txt", "old");
  const auto before = files();
  const std::string good = zipBytes({{"res/a.txt", "new"}, {"b.txt", std::string(5000, 'b')}});

  EXPECT_FALSE(unpack(good, static_cast<int64_t>(good.size()) + 1)) << "shorter than announced";
  // The announced size is that of the shortened bytes, so the refusal must come from the missing
  // end of the zip itself.
  EXPECT_FALSE(unpack(good.substr(0, good.size() - 30))) << "cut at the end";
  EXPECT_FALSE(unpack("no archive at all"));
  EXPECT_FALSE(Archive(m_dir / "none.zip", 0).unpackInto(m_dir / "kit"));
  std::string damaged = zipBytes({{"res/a.txt", "new"}, {"b.txt", "0123456789"}});
  // Needs the content to stand in the archive uncompressed, or find would give no usable index.
  // Lengths stay the same; only the checksum no longer fits.
  damaged[damaged.find("0123456789")] = 'x';
  EXPECT_FALSE(unpack(damaged)) << "wrong checksum";

  const std::vector<ZipEntry> bad = {
      {"res/./a.txt", "x"}, {"res//a.txt", "x"},      {"huge", std::string(20 << 20, '0')},
      {"../a.txt", "x"},    {"res/../../a.txt", "x"}, {"/tmp/outside.txt", "x"},
      {"..\\a.txt", "x"},   {"folder", "x"},          {"link", "/etc/passwd", S_IFLNK}};
  // Each bad entry follows a good one, so unpacking straight into the kit would already have
  // replaced res/a.txt. The entry "folder" clashes with the directory that holds b.txt.
  for (const ZipEntry& entry : bad)
    EXPECT_FALSE(unpack(zipBytes({{"res/a.txt", "new"}, entry}))) << entry.name;
  EXPECT_EQ(files(), before);
}

// A folder takes room, too: first beside the others, then in its place.
TEST_F(ArchiveTest, AFullDiskIsNamedAlsoWhereAFolderFindsNoRoom) {
  const std::string bytes = zipBytes({{"res/a.txt", "new"}});
  m_dir.put("kit/b.txt", "old");
  const auto before = files();
  for (int folders = 0; folders < 3; ++folders) {
    Archive archive(m_dir.put("kit.zip", bytes), static_cast<int64_t>(bytes.size()));
    // Set only after put has written the archive, and taken back before the checks, so that just
    // the unpacking runs short.
    foldersWithRoom = folders;
    const bool done = archive.unpackInto(m_dir / "kit");
    foldersWithRoom = -1;
    EXPECT_FALSE(done) << folders;
    EXPECT_TRUE(archive.diskFull()) << archive.error();
    EXPECT_EQ(files(), before);
  }
}

// Any scribbled archive is either refused or gives exactly the files that it held.
TEST_F(ArchiveTest, ScribbledArchivesAreRefusedWhole) {
  const std::string good = zipBytes({{"a.txt", std::string(200, 'a')}, {"b.txt", "0123456789"}});
  ASSERT_TRUE(unpack(good));
  const auto whole = files();
  std::mt19937 random(3);
  int refused = 0;
  for (int i = 0; i < 100; ++i) {
    std::string bytes = good;
    // The mask lies between 1 and 255 and is never 0, so one byte really changes in each round.
    bytes[random() % bytes.size()] ^= static_cast<char>(1 + random() % 255);
    std::filesystem::remove_all(m_dir / "kit");
    const bool done = unpack(bytes);
    EXPECT_EQ(files(), done ? whole : (std::map<std::string, std::string>())) << i;
    refused += !done;
  }
  // Keeps the loop from passing when hardly any scribble is noticed.
  EXPECT_GT(refused, 30);
}

}  // namespace
}  // namespace plorx
