#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace plorx {

// What a battle wants to know of a figure beside its movements.
struct AnimPosition {
  std::string yinying, attack, xuetiao;  // bones: its shadow, where it is hit, its life bar
  bool nonArmature = false;              // only effects go by this name
  // Sheets of effects, "<name>0.plist" and on.
  int eff_resources_num = 0;
  std::string eff_resources_name;
  std::vector<std::string> subKey;  // figures that are loaded with it
};

class AnimPositions {
 public:
  // The shipped ones, read on the first call. Without the file no figure is known.
  static const AnimPositions& getInstance();

  AnimPositions();
  // Throws ScriptError for what is no property list.
  AnimPositions(std::string_view text, const std::string& file) { read(text, file); }

  // That of the figure's stand-in when it has no entry.
  const AnimPosition& of(std::string_view figure) const;

 private:
  void read(std::string_view text, const std::string& file);

  std::map<std::string, AnimPosition, std::less<>> m_figures;
};

}  // namespace plorx
