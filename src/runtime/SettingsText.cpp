#include "runtime/SettingsText.h"

#include <charconv>

#include "runtime/Values.h"

namespace plorx {

namespace {

std::string quoted(const std::string& text) { return "\"" + text + "\""; }

std::string keyText(const SettingsKey& key) {
  const auto* number = std::get_if<double>(&key);
  return number ? numberText(*number) : quoted(std::get<std::string>(key));
}

class Reader {
 public:
  explicit Reader(std::string_view text) : m_text(text) {}

  // An absent value is read as one that holds nothing.
  using Read = std::optional<SettingsValue>;

  bool readAll(Read& value) { return readValue(value, 0) && (skipSpace(), m_text.empty()); }

 private:
  static constexpr int kDeepest = 50;

  void skipSpace() {
    m_text.remove_prefix(std::min(m_text.find_first_not_of(" \t\r\n\v\f"), m_text.size()));
  }

  bool take(std::string_view mark) {
    skipSpace();
    if (!m_text.starts_with(mark)) return false;
    m_text.remove_prefix(mark.size());
    return true;
  }

  bool readText(std::string& text) {
    if (!take("\"")) return false;
    const size_t end = m_text.find('"');
    if (end == m_text.npos) return false;
    text = m_text.substr(0, end);
    m_text.remove_prefix(end + 1);
    return true;
  }

  bool readNumber(double& number) {
    skipSpace();
    const size_t sign = m_text.starts_with('-') || m_text.starts_with('+');
    if (m_text.size() <= sign || m_text[sign] < '0' || m_text[sign] > '9') return false;
    const char* const begin = m_text.data() + (m_text[0] == '+');
    const auto [end, error] = std::from_chars(begin, m_text.data() + m_text.size(), number);
    if (error != std::errc()) return false;
    m_text.remove_prefix(end - m_text.data());
    return true;
  }

  template <class Value>
  bool readPlain(Value& value) {
    std::string text;
    double number = 0;
    if (readText(text)) {
      value = std::move(text);
    } else if (readNumber(number)) {
      value = number;
    } else {
      return false;
    }
    return true;
  }

  bool readValue(Read& value, int depth) {
    if (take("nil")) return true;
    if (!take("{")) {
      return readPlain(value.emplace());
    }
    SettingsTable table;
    while (!take("}")) {
      SettingsKey key;
      Read entry;
      if (depth == kDeepest || !take("[") || !readPlain(key) || !take("]") || !take("=") ||
          !readValue(entry, depth + 1) || !take(",")) {
        return false;
      }
      table.erase(key);
      if (entry) table.emplace(std::move(key), std::move(*entry));
    }
    value = std::move(table);
    return true;
  }

  std::string_view m_text;
};

}  // namespace

std::string serialize(const SettingsValue& value) {
  if (const auto* number = std::get_if<double>(&value)) return numberText(*number);
  if (const auto* text = std::get_if<std::string>(&value)) return quoted(*text);
  std::string all = "{";
  for (const auto& [key, entry] : std::get<SettingsTable>(value)) {
    all += "[" + keyText(key) + "] = " + serialize(entry) + ",";
  }
  return all + "}";
}

std::optional<SettingsValue> unserialize(std::string_view text) {
  Reader::Read value;
  if (!Reader(text).readAll(value)) value.reset();
  return value;
}

}  // namespace plorx
