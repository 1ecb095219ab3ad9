#pragma once

#include <map>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/SpriteFrame.h"

namespace plorx {

class Art;

// Pictures by the names that sheets give them. A sheet stays as long as it has users; afterwards a
// sweep takes those of its frames that nothing shows.
class SpriteFrameCache {
 public:
  explicit SpriteFrameCache(Art& art) : m_art(art) {}

  // A sheet's frame, else the picture file of that name or its stand-in; null when there is none.
  Ref<SpriteFrame> get(std::string_view name);

  // False when the sheet or its picture is missing. A sheet that is there is not read twice; a
  // damaged one throws ScriptError.
  bool addSheet(std::string_view file);
  void retainSheet(std::string_view file);
  void releaseSheet(std::string_view file);
  // At once, whatever its users.
  void removeSheet(std::string_view file);
  void sweep();
  void clear();

 private:
  struct Sheet {
    int users = 0;
    bool loaded = false;
    std::vector<std::string> frames;
  };

  void read(Sheet& sheet, const nlohmann::json& list, const std::string& file);

  Art& m_art;
  std::map<std::string, Sheet, std::less<>> m_sheets;
  std::map<std::string, Ref<SpriteFrame>, std::less<>> m_frames;
};

}  // namespace plorx
