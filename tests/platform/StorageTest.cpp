/*
 * Writes values through one Storage and reads them through another on the same file, with some
 * mishap in between: a killed process, a full disk, a disk without room for new files, or a
 * damaged file. The blocks in the tests matter, since their end closes one Storage before the next
 * opens. Values should survive what can be survived; a file that cannot be read is set aside, and
 * without a usable one they live in memory. The last test covers FolderLock.
 */
#include "platform/Storage.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Guard.h"
#include "platform/FolderLock.h"
#include "support/TempDir.h"

namespace plorx {
namespace {

class StorageTest : public testing::Test {
 protected:
  const TempDir m_dir;
  const std::string m_path = m_dir / "storage.db";
};

TEST_F(StorageTest, ValuesOutliveTheProcess) {
  {
    Storage storage(m_path);
    storage.setBool("flag", true);
    // Too large for 32 bits, and replaced by the 7 below: a key holds one value, the latest.
    storage.setInteger("integer", -5'000'000'000);
    storage.setDouble("real", 0.5);
    storage.setString("text", "仙'\"; DROP");
    storage.setInteger("gone", 1);
    storage.setInteger("integer", 7);
    storage.remove("gone");
  }
  const Storage storage(m_path);
  EXPECT_TRUE(storage.getBool("flag"));
  EXPECT_EQ(storage.getInteger("integer"), 7);
  EXPECT_EQ(storage.getDouble("real"), 0.5);
  EXPECT_EQ(storage.getString("text"), "仙'\"; DROP");
  EXPECT_FALSE(storage.has("gone"));
  // A missing key answers with false, zero or an empty text, so has() is what tells it from a
  // stored zero.
  EXPECT_FALSE(storage.getBool("gone"));
  EXPECT_EQ(storage.getInteger("gone"), 0);
  EXPECT_EQ(storage.getDouble("gone"), 0.0);
  EXPECT_EQ(storage.getString("gone"), "");
}

// The child dies right after a write, without closing anything.
TEST_F(StorageTest, AKilledProcessKeepsWhatItWrote) {
  const pid_t child = ::fork();
  if (child == 0) {
    Storage storage(m_path);
    // No destructor runs after this, so each value must have left the process by the time
    // setInteger() returns.
    for (int i = 1; i <= 50; ++i) storage.setInteger("count", i);
    ::raise(SIGKILL);
  }
  int status = 0;
  ASSERT_EQ(::waitpid(child, &status, 0), child);
  ASSERT_TRUE(WIFSIGNALED(status));
  EXPECT_EQ(Storage(m_path).getInteger("count"), 50);
}

// No file of this process can grow meanwhile.
class FullDisk {
 public:
  // The signal is ignored before the limit falls, because by default SIGXFSZ would end the process
  // at the first write instead of letting the write fail.
  FullDisk() : m_handler(::signal(SIGXFSZ, SIG_IGN)) {
    ::getrlimit(RLIMIT_FSIZE, &m_usual);
    // Only the soft limit goes to zero. A lowered hard limit could not be raised again without
    // privileges, and the destructor has to undo this.
    const rlimit none{0, m_usual.rlim_max};
    ::setrlimit(RLIMIT_FSIZE, &none);
  }
  ~FullDisk() {
    ::setrlimit(RLIMIT_FSIZE, &m_usual);
    ::signal(SIGXFSZ, m_handler);
  }

 private:
  rlimit m_usual{};
  sighandler_t m_handler;
};

TEST_F(StorageTest, WhatAFullDiskRefusedIsWrittenOnceThereIsRoom) {
  Storage(m_path).setString("role", "old");
  std::string lost, read;
  int reports = 0;
  {
    const ErrorTrap trap([&](const std::string&) { ++reports; });
    // Held by a pointer so that the disk can get room again while the Storage is still open.
    auto disk = std::make_unique<FullDisk>();
    Storage storage(m_path);
    read = storage.getString("role");
    lost = storage.lostFile();
    storage.setString("guest", "new");
    storage.remove("role");
    disk.reset();
    // This one write brings the two refused changes along: the guest's value and the removal of
    // the role are in the file afterwards.
    storage.setInteger("volume", 1);
  }
  EXPECT_EQ(read, "old");
  EXPECT_EQ(lost, "");
  // Two writes were refused, but the trouble is reported once.
  EXPECT_EQ(reports, 1);
  const Storage next(m_path);
  EXPECT_EQ(next.getString("guest"), "new");
  EXPECT_EQ(next.getInteger("volume"), 1);
  EXPECT_FALSE(next.has("role"));
}

// Without O_CREAT an existing file opens as usual and a new one, such as a journal, fails.
int openOnlyWhatIsThere(const char* path, int flags, int) { return ::open(path, flags & ~O_CREAT); }

// As one that is read-only since a fault, or that has no room for another name.
TEST_F(StorageTest, ADiskThatTakesNoNewFileIsReadAllTheSame) {
  Storage(m_path).setString("role", "old");
  const ErrorTrap trap([](const std::string&) {});
  sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
  // This replaces the call for SQLite in the whole process, so it is undone with nullptr as soon
  // as the Storage is open.
  system->xSetSystemCall(system, "open",
                         reinterpret_cast<sqlite3_syscall_ptr>(openOnlyWhatIsThere));
  {
    Storage storage(m_path);
    system->xSetSystemCall(system, "open", nullptr);
    EXPECT_EQ(storage.getString("role"), "old");
    EXPECT_EQ(storage.lostFile(), "");
    storage.setInteger("volume", 1);
  }
  const Storage next(m_path);
  EXPECT_EQ(next.getString("role"), "old");
  EXPECT_EQ(next.getInteger("volume"), 1);
}

// Such a file comes out of a backup.
TEST_F(StorageTest, AFullDiskHidesNoFileWithAnotherJournal) {
  Storage(m_path).setString("role", "old");
  sqlite3* file = nullptr;
  // The Storage above was a temporary and is closed by now, so this connection is alone with the
  // file, as a change of the journal needs.
  ASSERT_EQ(sqlite3_open(m_path.c_str(), &file), SQLITE_OK);
  ASSERT_EQ(sqlite3_exec(file, "PRAGMA journal_mode = DELETE", nullptr, nullptr, nullptr),
            SQLITE_OK);
  sqlite3_close(file);
  {
    const ErrorTrap trap([](const std::string&) {});
    auto disk = std::make_unique<FullDisk>();
    Storage storage(m_path);
    EXPECT_EQ(storage.getString("role"), "old");
    disk.reset();
    storage.setInteger("volume", 1);
  }
  EXPECT_EQ(Storage(m_path).getString("role"), "old");
}

TEST_F(StorageTest, OnlyTheOwnerReadsTheFiles) {
  // The file exists beforehand and others may read it, so setting the rights on creation alone
  // would not do.
  m_dir.put("storage.db", "");
  ::chmod(m_path.c_str(), 0644);
  Storage storage(m_path);
  storage.setString("code", "1");
  int files = 0;
  for (const auto& entry : std::filesystem::directory_iterator(m_dir.path())) {
    ++files;
    EXPECT_EQ(static_cast<int>(entry.status().permissions()), 0600) << entry.path();
  }
  EXPECT_GE(files, 2);  // the journal too
}

TEST_F(StorageTest, ADamagedFileIsSetAside) {
  {
    Storage storage(m_path);
    for (int i = 0; i < 20; ++i)
      storage.setString("key" + std::to_string(i), std::string(1000, 'k'));
  }
  const std::string whole = m_dir.get("storage.db");
  // There must be enough behind the first 4096 bytes for the damage below to hit.
  ASSERT_GT(whole.size(), 16000u);
  std::string scribbled = whole;
  // The beginning stays whole, so the file still looks like a database when it is opened and the
  // damage lies further in.
  for (size_t i = 4096; i < scribbled.size(); i += 3) scribbled[i] = 'x';
  for (const std::string& damaged :
       {std::string("not a database at all"), whole.substr(0, whole.size() / 2), scribbled}) {
    m_dir.put("storage.db", damaged);
    {
      Storage storage(m_path);
      EXPECT_EQ(storage.getString("key7"), "");
      storage.setInteger("after", 1);
    }
    // The damaged file is kept byte for byte, and each round replaces the one set aside before.
    EXPECT_EQ(m_dir.get("storage.db.damaged"), damaged);
    const Storage next(m_path);
    EXPECT_EQ(next.getInteger("after"), 1);
    EXPECT_EQ(next.lostFile(), "");
  }
}

TEST_F(StorageTest, WithoutAUsableFileTheValuesLastAsLongAsTheProcess) {
  int reports = 0;
  const ErrorTrap trap([&](const std::string&) { ++reports; });
  Storage storage(m_dir / "no/such/folder/storage.db");
  storage.setInteger("key", 3);
  EXPECT_EQ(storage.getInteger("key"), 3);
  // One report for the file that could not be opened, and none for the write that followed.
  EXPECT_EQ(reports, 1);
  EXPECT_EQ(storage.lostFile(), m_dir / "no/such/folder/storage.db");
}

TEST(FolderLock, RefusesASecondClientUntilTheFirstHasEnded) {
  const TempDir dir;
  {
    const FolderLock first(dir / "new");
    EXPECT_FALSE(first.refused());
    // The lock belongs to the object, not to the process: a second one is refused here too.
    // Another folder is not affected.
    EXPECT_TRUE(FolderLock(dir / "new").refused());
    EXPECT_FALSE(FolderLock(dir / "other").refused());
  }
  EXPECT_FALSE(FolderLock(dir / "new").refused());
}

}  // namespace
}  // namespace plorx
