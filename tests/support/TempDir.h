#pragma once

#include <stdlib.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>

namespace plorx {

// A directory of the test's own, gone with it. In memory where there is such a place: the client
// waits for the disk after each setting.
class TempDir {
 public:
  TempDir() {
    const std::filesystem::path memory = "/dev/shm";
    const bool usable = ::access(memory.c_str(), W_OK) == 0;
    std::string name =
        ((usable ? memory : std::filesystem::temp_directory_path()) / "plorx-test-XXXXXX").string();
    if (!::mkdtemp(name.data())) throw std::runtime_error("no temporary directory");
    m_path = name + "/";
  }
  ~TempDir() {
    std::error_code ignored;
    std::filesystem::remove_all(m_path, ignored);
  }
  TempDir(const TempDir&) = delete;
  TempDir& operator=(const TempDir&) = delete;

  // Ends in "/".
  const std::string& path() const { return m_path; }
  std::string operator/(const std::string& name) const { return m_path + name; }

  std::string put(const std::string& name, const std::string& text) const {
    std::filesystem::create_directories(std::filesystem::path(m_path + name).parent_path());
    std::ofstream(m_path + name, std::ios::binary) << text;
    return m_path + name;
  }
  std::string get(const std::string& name) const {
    std::ifstream file(m_path + name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

 private:
  std::string m_path;
};

}  // namespace plorx
