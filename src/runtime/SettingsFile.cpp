#include "runtime/SettingsFile.h"

#include <nlohmann/json.hpp>

#include "engine/base/Guard.h"

namespace plorx {

using nlohmann::json;

SettingsFile::SettingsFile(const std::string& file, std::string_view text)
    : SettingsFile(file + ": ", std::make_shared<json>(json::parse(text, nullptr, false))) {
  if (m_content->is_discarded()) throw ScriptError(file + " is not valid JSON");
  if (!m_content->is_object()) throw ScriptError(file + " is not a JSON object");
}

SettingsFile::SettingsFile(std::string where, std::shared_ptr<const json> content)
    : m_where(std::move(where)), m_content(std::move(content)) {}

bool SettingsFile::has(const std::string& key) const { return m_content->contains(key); }

std::string SettingsFile::text(const std::string& key, std::optional<std::string> fallback) const {
  const json* value = find(key, !fallback);
  if (!value) return *fallback;
  if (!value->is_string()) fail(key, "must be a text");
  return value->get<std::string>();
}

double SettingsFile::number(const std::string& key, std::optional<double> fallback) const {
  const json* value = find(key, !fallback);
  if (!value) return *fallback;
  if (!value->is_number()) fail(key, "must be a number");
  return value->get<double>();
}

int64_t SettingsFile::whole(const std::string& key, Bounds bounds,
                            std::optional<int64_t> fallback) const {
  if (fallback && !has(key)) return *fallback;
  const double value = number(key);
  if (!bounds.hold(value)) fail(key, "is too small or too large");
  return static_cast<int64_t>(value);
}

bool SettingsFile::isOn(const std::string& key) const {
  const json* value = find(key, false);
  return value && value->is_number() && *value == 1;
}

SettingsFile SettingsFile::object(const std::string& key) const {
  const json* value = find(key, true);
  if (!value->is_object()) fail(key, "must be an object");
  return {m_where + key + ".", std::shared_ptr<const json>(m_content, value)};
}

const json* SettingsFile::find(const std::string& key, bool required) const {
  const auto found = m_content->find(key);
  if (found != m_content->end()) return &*found;
  if (required) fail(key, "is missing");
  return nullptr;
}

void SettingsFile::fail(const std::string& key, const char* problem) const {
  throw ScriptError(m_where + key + " " + problem);
}

}  // namespace plorx
