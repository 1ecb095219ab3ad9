#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace plorx {

class TableData;

// Reads each sheet's file once, whoever asks for it, until it is told to forget: an update may have
// replaced the files.
class TableCache {
 public:
  // Gives a resource's bytes, or nothing when it is not there.
  using ReadFile = std::function<std::optional<std::string>(const std::string& path)>;

  // From the device's files.
  TableCache();
  explicit TableCache(ReadFile readFile) : m_readFile(std::move(readFile)) {}

  // "item_main_conf" is res/tables/item_main_conf.csv. A file that is missing or bad throws and is
  // tried again on the next call.
  std::shared_ptr<const TableData> get(const std::string& sheet);
  void reset() { m_tables.clear(); }

  static std::string path(const std::string& sheet);

 private:
  ReadFile m_readFile;
  std::map<std::string, std::shared_ptr<const TableData>> m_tables;  // by path
};

}  // namespace plorx
