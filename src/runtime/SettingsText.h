#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace plorx {

// The text form in which small tables lie in the device's storage:
//
//   {[1] = 1,[2] = 0,["name"] = "text",[4] = {[1] = 2.5,},}
//
// Texts are not escaped, so one that holds a double quote makes the whole unreadable. A false or
// absent value is simply left out.
struct SettingsValue;
using SettingsKey = std::variant<double, std::string>;
using SettingsTable = std::map<SettingsKey, SettingsValue>;

struct SettingsValue : std::variant<double, std::string, SettingsTable> {
  using variant::variant;
};

std::string serialize(const SettingsValue& value);
// Nothing for what does not follow the form, such as a text that was cut.
std::optional<SettingsValue> unserialize(std::string_view text);

}  // namespace plorx
