#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/FileNumber.h"

namespace plorx {

// One JSON object that somebody wrote by hand. A key that is missing or of the wrong kind throws a
// ScriptError that names the file and the key. A fallback stands in for a missing key only.
class SettingsFile {
 public:
  SettingsFile(const std::string& file, std::string_view json);

  bool has(const std::string& key) const;
  std::string text(const std::string& key, std::optional<std::string> fallback = {}) const;
  double number(const std::string& key, std::optional<double> fallback = {}) const;
  // The same without its fraction, in its bounds.
  int64_t whole(const std::string& key, Bounds bounds, std::optional<int64_t> fallback = {}) const;
  // A switch is on only when its value is the number 1.
  bool isOn(const std::string& key) const;
  SettingsFile object(const std::string& key) const;

 private:
  SettingsFile(std::string where, std::shared_ptr<const nlohmann::json> content);
  const nlohmann::json* find(const std::string& key, bool required) const;
  [[noreturn]] void fail(const std::string& key, const char* problem) const;

  std::string m_where;  // the file and, for an inner object, its key and a dot
  std::shared_ptr<const nlohmann::json> m_content;
};

}  // namespace plorx
