#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Skin.h"

namespace plorx {

// How a picture that is missing is drawn in its place.
struct PictureRule {
  // The name, or its end after a "/", with the wildcards * and ?; any one of these.
  std::vector<std::string> match;
  Size size;
  std::string draw;                 // a kind of stand-in, or "skin"
  std::string skin;                 // of that kind
  std::string tone;                 // RRGGBB, or a list of tones
  std::vector<std::string> labels;  // the number in the picture's name chooses
  std::string caption;              // what is written of the thing's own name: first, last, all
};

// The one look of the client, read from one file: fonts, skins and rules for missing pictures.
class Theme {
 public:
  Theme() = default;
  // Throws ScriptError with the file's name for what it does not know.
  Theme(std::string_view xml, const std::string& file);

  // Font, size and colour of a text that says nothing else.
  const TextStyle& text() const { return m_text; }
  // Null when there is none of that id.
  const Skin* findSkin(std::string_view id) const;
  // Throws ScriptError for an unknown id.
  const Skin& skin(std::string_view id) const;
  // The skin of a node that names none: the first whose `names` match the node's name, else the one
  // that is called like the node's kind ("button"); null without either.
  const Skin* skinFor(std::string_view kind, std::string_view nodeName) const;
  // The first rule that matches; null for names that stay missing.
  const PictureRule* pictureRule(std::string_view picture) const;
  // Of the letters in place of a missing bitmap font.
  const TextStyle& letters(std::string_view fontFile) const;
  // The colour and the letters of a picture by its rule.
  Color toneOf(const PictureRule& rule, std::string_view picture) const;
  std::string labelOf(const PictureRule& rule, std::string_view picture) const;

  const std::map<std::string, Skin, std::less<>>& skins() const { return m_skins; }
  const std::vector<PictureRule>& pictures() const { return m_pictures; }

 private:
  struct NameRule {
    std::string kind, match, skin;
  };

  TextStyle m_text;
  std::map<std::string, Skin, std::less<>> m_skins;
  std::vector<NameRule> m_names;
  std::vector<std::pair<std::string, std::string>> m_letters;  // font files and their skins
  std::vector<PictureRule> m_pictures;
  std::map<std::string, std::vector<Color>, std::less<>> m_tones;
  std::map<std::string, std::string, std::less<>> m_labels;  // by file name without its ending
};

// Whether `text` as a whole fits `pattern`, in which * stands for any letters and ? for one.
bool matchesWildcards(std::string_view pattern, std::string_view text);

}  // namespace plorx
