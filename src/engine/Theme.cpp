/*
 * Turns a theme's XML into skins, name rules and picture rules, and finds the one that fits a node
 * or a picture. Elements take effect from top to bottom: a skin copies the text style or the base
 * skin as known at that point, so fonts and base skins must come before the skins that build on
 * them. Rules are tried in the order of the file and the first match wins.
 */
#include "engine/Theme.h"

#include "engine/Guard.h"
#include "engine/XmlFile.h"

namespace plorx {
namespace {

void readText(Attributes& from, TextStyle& style) {
  style.size = from.number("font", style.size);
  style.color = from.color("color", style.color);
  from.line("stroke", style.stroke, style.strokeWidth);
}

Skin readSkin(Attributes& from, Skin skin) {
  skin.id = from.text("id");
  skin.size = from.size("size", skin.size);
  // A fill of its own also replaces an inherited `to`, which would otherwise mix with the new
  // colour; a `to` given beside it still wins on the next line.
  if (from.has("fill")) skin.fill = skin.to = from.color("fill", {});
  skin.to = from.color("to", skin.to);
  from.line("edge", skin.edge, skin.edgeWidth);
  skin.radius = from.number("radius", skin.radius);
  skin.line = from.color("line", skin.line);
  skin.shine = static_cast<int>(from.number("shine", static_cast<float>(skin.shine)));
  from.line("shadow", skin.shadow, skin.shadowBlur);
  skin.shadowDrop = from.number("drop", skin.shadowDrop);
  skin.pressed = from.integer("pressed", skin.pressed);
  skin.glyph = from.text("glyph", skin.glyph);
  skin.glyphSize = from.number("glyphsize", skin.glyphSize);
  readText(from, skin.text);
  return skin;
}

}  // namespace

Theme::Theme(std::string_view xml, const std::string& file) {
  const XmlFile source(xml, file, "theme");
  for (const pugi::xml_node& node : source.root().children()) {
    const std::string kind = node.name();
    Attributes from(source, node);
    if (kind == "font") {
      m_text.font = from.text("file");
      m_text.size = from.number("size", m_text.size);
      m_text.color = from.color("color", m_text.color);
    } else if (kind == "skin") {
      Skin base;
      base.text = m_text;
      // With `like`, the text style comes from the base skin and not from the theme's font. A base
      // that has not been read yet makes skin() throw.
      if (const std::string like = from.text("like"); !like.empty()) base = skin(like);
      Skin skin = readSkin(from, std::move(base));
      if (skin.id.empty()) from.fail("has no id");
      for (const std::string& match : from.words("names")) {
        m_names.push_back({from.text("of"), match, skin.id});
      }
      m_skins[skin.id] = std::move(skin);
    } else if (kind == "picture") {
      m_pictures.push_back({from.text("match"), from.size("size"), from.text("draw"),
                            from.text("tone"), from.text("label")});
    } else {
      from.fail("is no part of a theme");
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
  // With no rule that fits, the kind itself serves as the skin's id; null if there is no such skin
  // either.
  return findSkin(kind);
}

const PictureRule* Theme::pictureRule(std::string_view picture) const {
  for (const PictureRule& rule : m_pictures) {
    if (matchesWildcards(rule.match, picture)) return &rule;
  }
  return nullptr;
}

// On a mismatch it returns to the last star and lets that star take one character more. With "a*c"
// and "abcc", the star first takes nothing, then "b", and after the first "c" has left text over,
// "bc"; then the match succeeds. Earlier stars need no second try.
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
  // Only stars may be left over, as they can stand for nothing: "ab*" fits "ab", but "ab?" does
  // not.
  return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

}  // namespace plorx
