/*
 * Checks how Files finds a name in its search folders and how it writes below its writable
 * directory. Each test builds real folders in a temporary directory and passes Files an installed
 * folder and a data folder. Reading goes through the search order and remembers what it found
 * until forgetResolved() is called, while writing, appending and removing stay inside the data
 * folder.
 */
#include "platform/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include "engine/base/Guard.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

TEST(FilesTest, TheFolderPutInFrontLastWins) {
  const TempDir dir;
  for (const char* root : {"installed", "kit", "pack"}) dir.put(root + std::string("/a.txt"), root);
  dir.put("installed/b.txt", "installed");
  dir.put("kit/b.txt", "kit");
  Files files(dir / "installed", dir / "data");
  EXPECT_EQ(files.read("a.txt"), "installed");

  files.searchFirst(dir / "kit");
  files.searchFirst(dir / "pack/");
  EXPECT_EQ(files.read("a.txt"), "pack");
  EXPECT_EQ(files.read("b.txt"), "kit");
  EXPECT_EQ(files.fullPath("b.txt"), dir / "kit/b.txt");
  EXPECT_EQ(files.read("c.txt"), std::nullopt);
  EXPECT_EQ(files.read(dir / "kit/a.txt"), "kit");

  // Naming a folder again moves it to the front instead of listing it twice, so there are still
  // three paths.
  files.searchFirst(dir / "kit");
  EXPECT_EQ(files.read("a.txt"), "kit");
  EXPECT_EQ(files.searchPaths().size(), 3u);
}

TEST(FilesTest, ANewerFileIsFoundOnceResolvedNamesAreForgotten) {
  const TempDir dir;
  dir.put("installed/a.txt", "old");
  Files files(dir / "installed", dir / "data");
  files.searchFirst(dir / "kit");
  // One name is found and the other is not before the new files come, so a remembered answer of
  // either kind would show up below.
  EXPECT_EQ(files.read("a.txt"), "old");
  EXPECT_EQ(files.read("res/b.txt"), std::nullopt);
  dir.put("kit/a.txt", "new");
  dir.put("kit/res/b.txt", "new");
  files.forgetResolved();
  EXPECT_EQ(files.read("a.txt"), "new");
  EXPECT_EQ(files.read("res/b.txt"), "new");
}

// As when too many files are open for a moment.
TEST(FilesTest, AFolderThatCannotBeListedStillHasItsFiles) {
  const TempDir dir;
  dir.put("res/a.txt", "here");
  const Files files(dir.path(), dir / "data");
  rlimit usual{};
  ::getrlimit(RLIMIT_NOFILE, &usual);
  // With a soft limit of 0 no further file can be opened, so a folder cannot be listed, though a
  // name can still be asked for. The hard limit stays, or the usual one could not be restored.
  const rlimit none{0, usual.rlim_max};
  ::setrlimit(RLIMIT_NOFILE, &none);
  const bool found = files.exists("res/a.txt"), other = files.exists("res/b.txt");
  ::setrlimit(RLIMIT_NOFILE, &usual);
  EXPECT_TRUE(found);
  EXPECT_FALSE(other);
  EXPECT_EQ(files.read("res/a.txt"), "here");
}

TEST(FilesTest, WritesReplaceAppendAndRemove) {
  const TempDir dir;
  Files files(dir.path(), dir / "deep/data");
  // The length is given because the text has a zero byte in the middle, at which a plain literal
  // would end.
  EXPECT_TRUE(files.write("a.txt", std::string("one\0two", 7)));
  EXPECT_TRUE(files.write("a.txt", "1"));
  EXPECT_TRUE(files.append("a.txt", "2"));
  EXPECT_TRUE(files.append("new.txt", "3"));
  EXPECT_EQ(files.readWritten("a.txt"), "12");
  EXPECT_EQ(files.readWritten("new.txt"), "3");
  EXPECT_FALSE(files.isWritten("a.txt.new"));

  // write does not make missing folders inside the data folder; createDirectory has to come first.
  EXPECT_FALSE(files.write("none/a.txt", "x"));
  EXPECT_TRUE(files.createDirectory("kit/res/layout"));
  EXPECT_TRUE(files.createDirectory("kit/res"));
  EXPECT_TRUE(files.write("kit/res/a.txt", "x"));
  EXPECT_TRUE(files.remove("kit"));
  // Removing what is no longer there counts as success.
  EXPECT_TRUE(files.remove("kit"));
  EXPECT_EQ(files.readWritten("kit/res/a.txt"), std::nullopt);
}

TEST(FilesTest, NoPathLeavesTheWritableDirectory) {
  const TempDir dir;
  Files files(dir.path(), dir / "data");
  for (const char* path : {"../a", "kit/../../a", "/etc/passwd", ".."}) {
    EXPECT_THROW(std::ignore = files.write(path, "x"), ScriptError) << path;
    EXPECT_THROW(files.remove(path), ScriptError) << path;
  }
  // Dots are allowed as long as the resolved path stays inside.
  EXPECT_EQ(files.writablePath("kit/../a"), dir / "data/a");
}

}  // namespace
}  // namespace plorx
