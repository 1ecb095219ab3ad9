#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>

namespace plorx {

class FillValue {
 public:
  template <std::integral T>
  FillValue(T value) : m_value(static_cast<int64_t>(value)) {}
  template <std::floating_point T>
  FillValue(T value) : m_value(static_cast<double>(value)) {}
  FillValue(std::string_view value) : m_value(value) {}
  FillValue(const std::string& value) : m_value(std::string_view(value)) {}
  FillValue(const char* value) : m_value(std::string_view(value)) {}

  const std::variant<int64_t, double, std::string_view>& get() const { return m_value; }

 private:
  std::variant<int64_t, double, std::string_view> m_value;
};

std::string fillText(std::string_view text, std::span<const FillValue> values);

// Puts the values in place of the text's placeholders: %d, %s, %f with an optional width and
// precision (%02d, %.2f), %% for the sign itself.
// Texts come from files that anyone may edit, so a misfit never fails: a value takes the form that
// it has, a placeholder without a value and any other % stay as they are, and values left over are
// dropped. Each misfit writes a line to the log.
template <class... Values>
std::string fill(std::string_view text, const Values&... values) {
  const std::array<FillValue, sizeof...(Values)> list{FillValue(values)...};
  return fillText(text, list);
}

}  // namespace plorx
