/*
 * Reads a theme from XML once and then answers how missing pictures, bitmap fonts and nodes
 * without a skin are to look. The constructor takes the elements in file order and fills the lists
 * that the const lookups read later; `like` and the skins of rules are looked up among what stands
 * above them. A picture first finds its rule by wildcards, and the number in its name then chooses
 * among the rule's tones and labels. A name without a number gets one from its letters, so the
 * choice does not change from run to run.
 */
#include "engine/art/Theme.h"

#include <algorithm>

#include "engine/art/Letters.h"
#include "engine/art/standins/Dice.h"
#include "engine/base/Guard.h"
#include "engine/base/XmlFile.h"

namespace plorx {
namespace {

// The last number in a picture's name, counted from 0; without one a number that follows from it.
int numberIn(std::string_view picture) {
  // For "items/gem12.png" the digits are 12 and the result is 11. Digits behind the last dot or in
  // a folder's name do not count: "set2/gem.png" goes to the dice.
  const size_t end = picture.rfind('.');
  const size_t last = picture.find_last_of("0123456789", end);
  if (last == picture.npos || picture.rfind('/') + 1 > last + 1) {
    return Dice(picture).pick(997);
  }
  const size_t before = picture.find_last_not_of("0123456789", last);
  // Nine digits at most, so that the number fits an int and stoi cannot throw. Both 0 and 1 give
  // 0.
  const std::string digits(picture.substr(before + 1, std::min<size_t>(last - before, 9)));
  return std::max(0, std::stoi(digits) - 1);
}

// `skin` comes in as the one to build on, and its values serve as defaults for what the element
// leaves out. The id and the off skin are not inherited.
Skin readSkin(Attributes& from, Skin skin) {
  skin.id = from.text("id");
  skin.off = from.text("off");
  skin.size = from.size("size", skin.size);
  // A new fill replaces the second colour too, or it would be paired with the inherited one. `to`
  // is read afterwards and can still set its own.
  if (from.has("fill")) skin.fill = skin.to = from.color("fill", {});
  skin.to = from.color("to", skin.to);
  from.line("edge", skin.edge, skin.edgeWidth);
  skin.radius = from.number("radius", skin.radius, {0, 1000});
  skin.line = from.color("line", skin.line);
  skin.shine = from.integer("shine", skin.shine, {0, 100});
  from.line("shadow", skin.shadow, skin.shadowBlur);
  skin.shadowDrop = from.number("drop", skin.shadowDrop, {-100, 100});
  skin.pressed = from.integer("pressed", skin.pressed, {-100, 100});
  skin.glyph = from.text("glyph", skin.glyph);
  skin.glyphSize = from.number("glyphsize", skin.glyphSize, {0, 1});
  if (from.has("face")) skin.text.font = from.text("face") + ';' + skin.text.font;
  readLetters(from, skin.text);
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
      m_text.size = from.number("size", m_text.size, {1, kLargestFont});
      m_text.color = from.color("color", m_text.color);
    } else if (kind == "skin") {
      // Starts from the font as read so far, so a font element further down does not reach this
      // skin. `like` replaces the text style along with the rest.
      Skin base;
      base.text = m_text;
      if (const std::string like = from.text("like"); !like.empty()) base = skin(like);
      Skin skin = readSkin(from, std::move(base));
      if (skin.id.empty()) from.fail("has no id");
      if (m_skins.contains(skin.id)) from.fail("repeats the id of another skin");
      for (const std::string& match : from.words("names")) {
        m_names.push_back({from.text("of"), match, skin.id});
      }
      m_skins[skin.id] = std::move(skin);
    } else if (kind == "picture") {
      m_pictures.push_back({from.words("match"), from.size("size"), from.text("draw", "skin"),
                            from.text("skin"), from.text("tone"), from.words("label"),
                            from.text("caption")});
      const PictureRule& rule = m_pictures.back();
      if ((rule.draw == "skin" || !rule.skin.empty()) && !findSkin(rule.skin)) {
        from.fail("names no known skin");
      }
      // Read here just as a check; toneOf reads the colour again when it is wanted. A list of
      // tones has to stand above the pictures that name it, or its id is taken for a colour.
      if (!rule.tone.empty() && !m_tones.contains(rule.tone)) from.toColor(rule.tone);
    } else if (kind == "letters") {
      m_letters.emplace_back(from.text("match"), from.text("skin"));
      if (!findSkin(m_letters.back().second)) from.fail("names no known skin");
    } else if (kind == "tones") {
      // A second element with the same id adds to the list. An empty list is refused, as toneOf
      // divides by its size.
      std::vector<Color>& tones = m_tones[from.text("id")];
      for (const std::string& color : from.words("colors")) tones.push_back(from.toColor(color));
      if (tones.empty()) from.fail("has no colours");
    } else if (kind == "label") {
      m_labels[from.text("of")] = from.text("text");
    } else {
      from.fail("is no part of a theme");
    }
    from.text("of");
    from.finish();
  }
  for (const auto& [id, skin] : m_skins) {
    if (!skin.off.empty() && !findSkin(skin.off)) {
      throw ScriptError(file + ": skin '" + id + "' has no off skin '" + skin.off + "'");
    }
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
  // Where a pattern may begin: hundreds are tried for each picture.
  std::vector<std::string_view> parts{picture};
  for (size_t end; (end = parts.back().find('/')) != picture.npos;) {
    parts.push_back(parts.back().substr(end + 1));
  }
  const auto matches = [&](const std::string& match) {
    // A leading * can swallow the folders by itself, so the whole name is enough. Otherwise a look
    // at the first letter spares the longer match.
    if (match.starts_with('*')) return matchesWildcards(match, picture);
    return std::ranges::any_of(parts, [&](std::string_view part) {
      return (match[0] == '?' || part.starts_with(match[0])) && matchesWildcards(match, part);
    });
  };
  for (const PictureRule& rule : m_pictures) {
    // A rule that draws nothing ends the search, so it can keep names from a wider rule below it.
    if (std::ranges::any_of(rule.match, matches)) return rule.draw == "nothing" ? nullptr : &rule;
  }
  return nullptr;
}

const TextStyle& Theme::letters(std::string_view fontFile) const {
  for (const auto& [match, skin] : m_letters) {
    if (matchesWildcards("*" + match, fontFile)) return this->skin(skin).text;
  }
  return m_text;
}

Color Theme::toneOf(const PictureRule& rule, std::string_view picture) const {
  const auto list = m_tones.find(rule.tone);
  if (list == m_tones.end()) {
    return rule.tone.empty() ? m_text.color : readColor(rule.tone);
  }
  const std::vector<Color>& tones = list->second;
  // With three tones "gem5.png" has the number 4 and gets tone 4 % 3 = 1, the second.
  return tones[static_cast<size_t>(numberIn(picture)) % tones.size()];
}

std::string Theme::labelOf(const PictureRule& rule, std::string_view picture) const {
  const size_t start = picture.rfind('/') + 1;  // npos + 1 is 0
  const auto own = m_labels.find(picture.substr(start, picture.rfind('.') - start));
  if (own != m_labels.end()) return own->second;
  if (rule.labels.empty()) return {};
  return rule.labels[static_cast<size_t>(numberIn(picture)) % rule.labels.size()];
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
      // Goes back to the last * and lets it take one letter more. With "a*b" and "abcb" the star
      // takes nothing, then "b", then "bc", and now the last b fits.
      p = star + 1;
      t = ++resume;
    } else {
      return false;
    }
  }
  return pattern.find_first_not_of('*', p) == std::string_view::npos;
}

}  // namespace plorx
