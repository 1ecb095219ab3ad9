/*
 * Unpacks a zip archive over a folder in two stages, so that bad contents are found before a file
 * in the folder is replaced. unpackInto() runs open(), readNames(), extract() and replace() in
 * this order and stops at the first that fails; each relies on what the one before has left in the
 * members. The files are first written to a staging folder, forced to the disk and then renamed
 * into place. A failing step returns through fail(), which keeps the reason for error().
 */
#include "platform/Archive.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <fstream>
#include <set>
#include <system_error>

#include "platform/Files.h"

namespace fs = std::filesystem;

namespace plorx {
namespace {

// What an archive may unpack to: tables and texts pack to a tenth or a twentieth.
constexpr int64_t kRoom = 16 << 20, kRoomForEachByte = 50;

struct CloseEntry {
  void operator()(zip_file_t* entry) const { zip_fclose(entry); }
};

// Parts are compared whole: "a..b" passes, while "a/../b" is refused although it would end up
// inside.
bool staysInside(const std::string& name) {
  if (name.empty() || name.front() == '/' || name.find('\\') != std::string::npos) return false;
  for (const fs::path& part : fs::path(name)) {
    if (part == "..") return false;
  }
  return true;
}

// A link could lead a later entry, or a later archive, out of the folder.
bool isPlain(zip_t* archive, zip_uint64_t index) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  if (zip_file_get_external_attributes(archive, index, 0, &system, &attributes) != 0) return false;
  // For an entry made on Unix the upper 16 bits hold the file mode. A kind of 0 means that none
  // was recorded, and passes.
  const mode_t kind = attributes >> 16 & S_IFMT;
  return system != ZIP_OPSYS_UNIX || kind == 0 || S_ISREG(kind) || S_ISDIR(kind);
}

}  // namespace

// Closes the archive without writing anything back to it.
void Archive::Close::operator()(zip* archive) const { zip_discard(archive); }

Archive::Archive(std::string path, int64_t size) : m_path(std::move(path)), m_size(size) {}
Archive::~Archive() = default;

bool Archive::unpackInto(const std::string& folder, std::string_view last) {
  // Within the target folder, hence normally on the same file system, which rename() needs. What a
  // killed run has left here is removed first.
  const std::string staging = (fs::path(folder) / ".unpacking").string();
  std::error_code ignored;
  fs::remove_all(staging, ignored);
  const bool done = open() && readNames() && extract(staging) && replace(staging, folder, last);
  fs::remove_all(staging, ignored);
  return done;
}

bool Archive::fail(const std::string& why) {
  m_error = m_path + ": " + why;
  return false;
}

bool Archive::failToWrite(const std::string& what, int error) {
  m_diskFull = diskIsFull(error);
  return fail("cannot write " + what + ": " + std::generic_category().message(error));
}

bool Archive::open() {
  std::error_code missing;
  const auto size = fs::file_size(m_path, missing);
  if (missing) return fail("is missing");
  // A download that was cut short shows here, before its contents are read.
  if (static_cast<int64_t>(size) != m_size)
    return fail("has " + std::to_string(size) + " bytes, not " + std::to_string(m_size));
  int code = 0;
  m_zip.reset(zip_open(m_path.c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &code));
  return m_zip || fail("is no whole archive");
}

bool Archive::readNames() {
  m_names.clear();
  std::set<std::string> files;
  const zip_int64_t count = zip_get_num_entries(m_zip.get(), 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    const auto index = static_cast<zip_uint64_t>(i);
    const char* name = zip_get_name(m_zip.get(), index, 0);
    if (!name || !staysInside(name) || !isPlain(m_zip.get(), index))
      return fail("holds a path that is not allowed: " + std::string(name ? name : ""));
    // Each entry adds one name, even a folder, so that a position here is also the entry's index
    // in the archive. Normalising makes "a" and "./a" equal, and the second is then refused as a
    // double.
    const std::string& path = m_names.emplace_back(fs::path(name).lexically_normal());
    // The folder itself loses its slash in normalising and would pass for a file.
    if (path == ".") m_names.back() = "./";
    if (path.back() != '/' && !files.insert(path).second)
      return fail("holds a file twice: " + path);
  }
  return true;
}

bool Archive::extract(const std::string& staging) {
  std::error_code error;
  fs::create_directories(staging, error);
  // One allowance for all files together: an archive of 1 MiB may unpack to 66 MiB.
  m_room = kRoom + kRoomForEachByte * m_size;
  for (size_t i = 0; i < m_names.size(); ++i) {
    const fs::path path = fs::path(staging) / m_names[i];
    // The parent of "a/b/" is "a/b", so for a folder's entry this makes the folder itself.
    fs::create_directories(path.parent_path(), error);
    if (error) return failToWrite(m_names[i], error.value());
    if (m_names[i].back() != '/' && !extractFile(i, path.string())) return false;
  }
  // What is renamed next has to be on the disk, or a power cut leaves empty files under good names.
  const int disk = ::open(staging.c_str(), O_RDONLY | O_CLOEXEC);
  // The error is read before close(), which may overwrite it.
  const int failure = disk >= 0 && ::syncfs(disk) == 0 ? 0 : errno;
  if (disk >= 0) ::close(disk);
  return failure == 0 || failToWrite("to the disk", failure);
}

bool Archive::extractFile(uint64_t index, const std::string& path) {
  const std::unique_ptr<zip_file_t, CloseEntry> entry(zip_fopen_index(m_zip.get(), index, 0));
  if (!entry) return fail("is damaged at " + m_names[index]);
  // Cleared so that an older error is not reported as the reason for a failed write.
  errno = 0;
  std::ofstream out(path, std::ios::binary);
  char bytes[65536];
  zip_int64_t count = 0;
  while (out && (count = zip_fread(entry.get(), bytes, sizeof bytes)) > 0) {
    // Counts the bytes that really come out, and before they are written, so the sizes stated in
    // the archive do not matter.
    m_room -= count;
    if (m_room < 0) return fail("unpacks to too much");
    out.write(bytes, count);
  }
  out.close();
  // Asked before the count: a failed write leaves the loop with a positive count, which would look
  // like damage.
  if (!out) return failToWrite(m_names[index], errno);
  return count == 0 || fail("is damaged at " + m_names[index]);  // the last read checks the sum
}

bool Archive::replace(const std::string& staging, const std::string& folder,
                      std::string_view last) {
  const auto isFolder = [&](const std::string& name) { return name.back() == '/'; };
  // What can be found out beforehand is checked for all names before the first rename.
  for (const std::string& name : m_names) {
    std::error_code error;
    const fs::path place = fs::path(folder) / name;
    fs::create_directories(place.parent_path(), error);
    if (error) return failToWrite(name, error.value());
    if (!isFolder(name) && fs::is_directory(place))
      return fail("cannot put a file in the place of a folder: " + name);
  }
  // From here on the positions no longer match the archive's indices, so extraction must be over.
  // `last` has to be spelled as normalised; if it is empty, no name equals it and the order stays.
  std::ranges::stable_partition(m_names, [&](const std::string& name) { return name != last; });
  for (const std::string& name : m_names) {
    if (isFolder(name)) continue;
    std::error_code error;
    fs::rename(fs::path(staging) / name, fs::path(folder) / name, error);
    if (error) return failToWrite(name, error.value());
  }
  return true;
}

}  // namespace plorx
