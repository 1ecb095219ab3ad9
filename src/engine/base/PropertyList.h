#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <string_view>

namespace plorx {

// Reads a property list (.plist) as plain values. Throws ScriptError with file and line.
nlohmann::json readPropertyList(std::string_view text, const std::string& file);

}  // namespace plorx
