#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Geometry.h"

namespace plorx {

class FileSource;

// What a figure's file and its parts say of who it is (docs/figures.md).
struct Outfit {
  std::set<std::string, std::less<>> parts;
  std::map<std::string, Color, std::less<>> colors;
  // Of a creature or a thing, from where it stands; a person has none.
  std::optional<Rect> face;

  bool wears(std::string_view part) const { return parts.contains(part); }
  Color color(std::string_view name, Color otherwise) const;
};

std::string figureFile(std::string_view figure);

// A figure's file with the looks and gestures of all that it wears, in its own colours. Throws
// ScriptError with the file's name for a part that is missing or faulty.
nlohmann::json withParts(const FileSource& files, const std::string& text, const std::string& file);

// Nothing for a figure that has no file or wears nothing.
std::optional<Outfit> outfitOf(std::string_view figure);

}  // namespace plorx
