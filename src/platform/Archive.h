#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct zip;

namespace plorx {

// A zip archive whose files are to replace those of a folder.
class Archive {
 public:
  // `size` is what the file should have, in bytes.
  Archive(std::string path, int64_t size);
  ~Archive();

  // Replaces and adds all files of the archive, or changes nothing: when it is damaged or
  // incomplete, when a path in it leads out of the folder or stands there twice, when it unpacks to
  // far more than any real one, or when the disk is full. Killed in between, it may be called
  // again. The file `last` comes only after all others.
  [[nodiscard]] bool unpackInto(const std::string& folder, std::string_view last = {});
  // Why it did not.
  const std::string& error() const { return m_error; }
  bool diskFull() const { return m_diskFull; }

 private:
  struct Close {
    void operator()(zip* archive) const;
  };

  bool open();
  bool readNames();
  bool extract(const std::string& staging);
  bool extractFile(uint64_t index, const std::string& path);
  bool replace(const std::string& staging, const std::string& folder, std::string_view last);
  bool fail(const std::string& why);
  bool failToWrite(const std::string& what, int error);

  std::string m_path, m_error;
  int64_t m_size, m_room = 0;
  bool m_diskFull = false;
  std::unique_ptr<zip, Close> m_zip;
  std::vector<std::string> m_names;  // by index, normalised; folders end in "/"
};

}  // namespace plorx
