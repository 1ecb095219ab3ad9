/*
 * Packs named texts into a zip archive in a temporary directory and returns the archive's bytes.
 */
#pragma once

#include <sys/stat.h>
#include <zip.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "support/TempDir.h"

namespace plorx {

struct ZipEntry {
  std::string name, text;
  mode_t kind = S_IFREG;
};

// An archive as an update server would send it, good or bad.
inline std::string zipBytes(const std::vector<ZipEntry>& entries) {
  const TempDir dir;
  zip_t* archive = zip_open((dir / "made.zip").c_str(), ZIP_CREATE, nullptr);
  for (const ZipEntry& entry : entries) {
    // The last 0 leaves the text's memory with the entry. libzip reads it only in zip_close, so
    // entries must live until then.
    zip_source_t* text = zip_source_buffer(archive, entry.text.data(), entry.text.size(), 0);
    const auto index = zip_file_add(archive, entry.name.c_str(), text, ZIP_FL_ENC_UTF_8);
    // A Unix mode stands in the upper 16 bits: S_IFREG gives 0100644, a plain file.
    zip_file_set_external_attributes(archive, static_cast<zip_uint64_t>(index), 0, ZIP_OPSYS_UNIX,
                                     (entry.kind | 0644u) << 16);
  }
  if (zip_close(archive) != 0) throw std::runtime_error("the test cannot pack its archive");
  return dir.get("made.zip");
}

}  // namespace plorx
