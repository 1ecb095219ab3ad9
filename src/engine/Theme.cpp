#include "engine/Theme.h"

#include <pugixml.hpp>

#include <charconv>
#include <set>
#include <sstream>

#include "engine/Guard.h"

namespace plorx {
namespace {

// One element's attributes. Each must be asked for: what is left over is an error.
class Attributes {
 public:
  Attributes(const pugi::xml_node& node, std::string file) : m_node(node), m_file(std::move(file)) {
    for (const auto& attribute : node.attributes()) m_unread.insert(attribute.name());
  }

  bool has(const char* name) const { return !m_node.attribute(name).empty(); }
  std::string text(const char* name, const std::string& otherwise = "") {
    m_unread.erase(name);
    return m_node.attribute(name).as_string(otherwise.c_str());
  }
  float number(const char* name, float otherwise) {
    return has(name) ? toFloat(text(name)) : otherwise;
  }
  Color color(const char* name, Color otherwise) {
    return has(name) ? toColor(text(name)) : otherwise;
  }
  std::vector<std::string> words(const char* name) {
    std::istringstream stream(text(name));
    return {std::istream_iterator<std::string>(stream), {}};
  }
  // "RRGGBB width"
  void line(const char* name, Color& color, float& width) {
    if (!has(name)) return;
    const std::vector<std::string> parts = words(name);
    if (parts.size() != 2) fail("wants a colour and a width", name);
    color = toColor(parts[0]);
    width = toFloat(parts[1]);
  }
  Size size(Size otherwise) {
    if (!has("size")) return otherwise;
    const std::vector<std::string> parts = words("size");
    if (parts.size() != 2) fail("wants a width and a height", "size");
    return {toFloat(parts[0]), toFloat(parts[1])};
  }

  float toFloat(const std::string& text) const {
    float value = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, value).ptr != end) fail("is no number", text);
    return value;
  }
  // RRGGBB or RRGGBBAA
  Color toColor(const std::string& text) const {
    uint32_t value = 0;
    const char* end = text.data() + text.size();
    if ((text.size() != 6 && text.size() != 8) ||
        std::from_chars(text.data(), end, value, 16).ptr != end) {
      fail("is no colour", text);
    }
    return text.size() == 6 ? Color::rgb(value)
                            : Color::rgb(value >> 8, static_cast<uint8_t>(value));
  }

  void finish() const {
    if (!m_unread.empty())
      fail("is unknown to <" + std::string(m_node.name()) + ">", *m_unread.begin());
  }
  [[noreturn]] void fail(const std::string& what, const std::string& subject) const {
    throw ScriptError(m_file + ": '" + subject + "' " + what + " at offset " +
                      std::to_string(m_node.offset_debug()));
  }

 private:
  pugi::xml_node m_node;
  std::string m_file;
  std::set<std::string> m_unread;
};

void readText(Attributes& from, TextStyle& style) {
  style.size = from.number("font", style.size);
  style.color = from.color("color", style.color);
  from.line("stroke", style.stroke, style.strokeWidth);
}

Skin readSkin(Attributes& from, Skin skin) {
  skin.id = from.text("id");
  skin.size = from.size(skin.size);
  if (from.has("fill")) skin.fill = skin.to = from.color("fill", {});
  skin.to = from.color("to", skin.to);
  from.line("edge", skin.edge, skin.edgeWidth);
  skin.radius = from.number("radius", skin.radius);
  skin.line = from.color("line", skin.line);
  skin.shine = from.color("shine", skin.shine);
  from.line("shadow", skin.shadow, skin.shadowBlur);
  skin.shadowDrop = from.number("drop", skin.shadowDrop);
  skin.pressed = static_cast<int>(from.number("pressed", static_cast<float>(skin.pressed)));
  skin.glyph = from.text("glyph", skin.glyph);
  skin.glyphSize = from.number("glyphsize", skin.glyphSize);
  readText(from, skin.text);
  return skin;
}

}  // namespace

Theme::Theme(std::string_view xml, const std::string& file) {
  pugi::xml_document document;
  const auto result = document.load_buffer(xml.data(), xml.size());
  if (!result) {
    throw ScriptError(file + ": " + result.description() + " at offset " +
                      std::to_string(result.offset));
  }
  for (const pugi::xml_node& node : document.child("theme").children()) {
    const std::string kind = node.name();
    Attributes from(node, file);
    if (kind == "font") {
      m_text.font = from.text("file");
      m_text.size = from.number("size", m_text.size);
      m_text.color = from.color("color", m_text.color);
    } else if (kind == "skin") {
      Skin base;
      base.text = m_text;
      if (const std::string like = from.text("like"); !like.empty()) base = skin(like);
      Skin skin = readSkin(from, std::move(base));
      if (skin.id.empty()) from.fail("has no id", kind);
      for (const std::string& match : from.words("names")) {
        m_names.push_back({from.text("of"), match, skin.id});
      }
      m_skins[skin.id] = std::move(skin);
    } else if (kind == "picture") {
      m_pictures.push_back({from.text("match"), from.size({}), from.text("draw"), from.text("tone"),
                            from.text("label")});
    } else {
      from.fail("is no part of a theme", kind);
    }
    from.text("of");
    from.finish();
  }
}

const Skin* Theme::findSkin(std::string_view id) const {
  const auto found = m_skins.find(id);
  return found == m_skins.end() ? nullptr : &found->second;
}

const Skin& Theme::skin(std::string_view id) const {
  if (const Skin* skin = findSkin(id)) return *skin;
  throw ScriptError("the theme has no skin '" + std::string(id) + "'");
}

const Skin* Theme::skinFor(std::string_view kind, std::string_view nodeName) const {
  for (const NameRule& rule : m_names) {
    if ((rule.kind.empty() || rule.kind == kind) && matchesWildcards(rule.match, nodeName)) {
      return findSkin(rule.skin);
    }
  }
  return findSkin(kind);
}

const PictureRule* Theme::pictureRule(std::string_view picture) const {
  for (const PictureRule& rule : m_pictures) {
    if (matchesWildcards(rule.match, picture)) return &rule;
  }
  return nullptr;
}

bool matchesWildcards(std::string_view pattern, std::string_view text) {
  size_t p = 0, t = 0, star = std::string_view::npos, resume = 0;
  while (t < text.size()) {
    if (p < pattern.size() && pattern[p] == '*') {
      star = p++;
      resume = t;
    } else if (p < pattern.size() && (pattern[p] == '?' || pattern[p] == text[t])) {
      ++p;
      ++t;
    } else if (star != std::string_view::npos) {
      p = star + 1;
      t = ++resume;
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

}  // namespace plorx
