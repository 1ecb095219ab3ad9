/*
 * Puts a figure together from its own JSON file and the parts named under `wears`. Dresser walks
 * those parts depth first, so a figure's own colours, looks and gestures come after those of what
 * it wears. withParts reads the parts whole and dyes the strokes once everything is gathered;
 * outfitOf reads a reduced form, cached by part name, and tells just the parts, colours and face.
 * Either way an error comes out with the name of the figure's file.
 */
#include "engine/art/Wardrobe.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/art/Art.h"
#include "engine/base/FileNumber.h"
#include "engine/base/FileSource.h"
#include "engine/base/Guard.h"

namespace plorx {
namespace {

using nlohmann::json;

constexpr const char* kInk = "1a1620";

// Who somebody is takes a fraction of the time that his strokes and gestures take to read.
bool tellsWho(int depth, json::parse_event_t event, const json& key) {
  // Depth 1 means the keys of the file's outermost object. Returning false there drops the key
  // with its whole value; whatever lies inside a kept value passes.
  return depth != 1 || event != json::parse_event_t::key || key == "wears" || key == "colors" ||
         key == "face";
}

json readPart(const FileSource& files, const std::string& name, json::parser_callback_t wanted) {
  const std::optional<std::string> text = files.read(figureFile("parts/" + name));
  if (!text) throw ScriptError("no part '" + name + "'");
  return json::parse(*text, std::move(wanted));
}

// What the parts tell of their wearers. A list of heads asks for the same few again and again.
struct KnownParts : Art::Cache {
  void clear() override { byName.clear(); }
  const json& get(const FileSource& files, const std::string& name) {
    if (!byName.contains(name)) byName.emplace(name, readPart(files, name, tellsWho));
    return byName.at(name);
  }
  std::map<std::string, json> byName;
};

// Gathers a figure's parts, each once and after those that it wears itself. What comes later is
// drawn later, and its colours and gestures hold.
struct Dresser {
  std::function<json(const std::string& name)> partCalled;
  std::set<std::string, std::less<>> worn;
  json colors = json::object(), looks = json::array(), gestures = json::array(), face;

  // Takes the looks and gestures out of the part.
  void putOn(json& part) {
    // A name goes into `worn` before its part is opened, so parts that wear each other do not go
    // round for ever. For a figure that wears boots and a coat, where the coat wears a shirt, the
    // order is boots, shirt, coat, figure.
    for (const std::string name : part.value("wears", json::array())) {
      if (!worn.insert(name).second) continue;
      json under = partCalled(name);
      putOn(under);
    }
    colors.update(part.value("colors", json::object()));
    face = part.value("face", face);
    for (json& look : part["looks"]) {
      if (look.contains("strokes")) outline(look["strokes"], part.value("outline", 0.f));
      looks.push_back(std::move(look));
    }
    for (json& gesture : part["gestures"]) gestures.push_back(std::move(gesture));
  }

  // Lays a wider line of ink under the solid strokes of one look.
  static void outline(json& strokes, float width) {
    json under = json::array();
    for (const json& stroke : strokes) {
      if (width <= 0 || stroke.contains("alpha") || stroke.contains("soft")) continue;
      json& wider = under.emplace_back(stroke);
      wider["color"] = kInk;
      for (json& point : wider.at("line")) point[2] = point.at(2).get<float>() + width;
    }
    // The ink goes in front of the first stroke, so it does not cover any stroke of the same look.
    // With outline 2 a point [0, 10, 6] has the ink point [0, 10, 8] below it.
    strokes.insert(strokes.begin(), under.begin(), under.end());
  }

  // To be called after the outermost putOn: a colour set by a later part also holds for strokes
  // gathered earlier. A colour that is no known name stays as it is.
  void dye() {
    for (json& look : looks) {
      if (!look.contains("strokes")) continue;
      for (json& stroke : look["strokes"]) {
        const std::string color = stroke.at("color");
        stroke["color"] = colors.value(color, color);
      }
    }
  }
};

template <class Work>
auto inFile(const std::string& file, Work work) {
  try {
    return work();
  } catch (const std::exception& error) {
    throw ScriptError(file + ": " + error.what());
  }
}

}  // namespace

Color Outfit::color(std::string_view name, Color otherwise) const {
  const auto found = colors.find(name);
  return found == colors.end() ? otherwise : found->second;
}

std::string figureFile(std::string_view figure) {
  return "res/armature/" + std::string(figure) + ".json";
}

json withParts(const FileSource& files, const std::string& text, const std::string& file) {
  return inFile(file, [&] {
    json root = json::parse(text);
    Dresser dresser{[&](const std::string& name) { return readPart(files, name, nullptr); }};
    dresser.putOn(root);
    dresser.dye();
    // putOn has moved the figure's own looks out of root, so they are put back here together with
    // those of the parts.
    root["looks"] = std::move(dresser.looks);
    root["gestures"] = std::move(dresser.gestures);
    return root;
  });
}

std::optional<Outfit> outfitOf(std::string_view figure) {
  const FileSource* files = Art::get().files();
  const std::string file = figureFile(figure);
  const std::optional<std::string> text = files ? files->read(file) : std::nullopt;
  if (!text) return std::nullopt;
  return inFile(file, [&]() -> std::optional<Outfit> {
    KnownParts& parts = Art::get().cache<KnownParts>();
    // Hands out a copy: putOn changes the part it is given, and the cached one has to stay whole.
    Dresser dresser{[&](const std::string& name) { return parts.get(*files, name); }};
    json root = json::parse(*text, tellsWho);
    dresser.putOn(root);
    if (dresser.worn.empty()) return std::nullopt;
    Outfit outfit{.parts = dresser.worn};
    for (const auto& [name, color] : dresser.colors.items()) {
      outfit.colors[name] = readColor(color.get<std::string>());
    }
    if (!dresser.face.is_null()) {
      const auto number = [&](size_t i, Bounds bounds) {
        return static_cast<float>(bounds.check(dresser.face.at(i).get<double>()));
      };
      const float x = number(0, kAnyPlace), y = number(1, kAnyPlace), radius = number(2, {1, 1000});
      // A face of [0, 50, 10] becomes a square from (-10, 40) with sides of 20.
      outfit.face = Rect{x - radius, y - radius, 2 * radius, 2 * radius};
    }
    return outfit;
  });
}

}  // namespace plorx
