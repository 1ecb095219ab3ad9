#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace plorx {

class GameLayer;
class Sprite;

// The numbers and captions over the fighters. They stand on the map, so they follow the camera.
class FloatingTexts : public Owner {
 public:
  explicit FloatingTexts(GameLayer& field);
  ~FloatingTexts() override;

  void piaoZi(const std::string& text, std::string_view colour, Vec2 start, Vec2 end, float scale);
  void lifeLimitPiaoZi(const std::string& text, std::string_view colour, Vec2 start, Vec2 end);
  // For a second; nothing when there is no such picture.
  void showCaption(std::string_view picture, Vec2 start, float rise);

 private:
  // Puts it on the map at its start, or as near to it as other texts leave room. Gives the shift.
  Vec2 place(Node& text, Vec2 start, float scale, int z);

  GameLayer& m_field;
  std::vector<Weak<Node>> m_shown;
  std::map<std::string, std::vector<Ref<Sprite>>, std::less<>> m_spareCaptions;
};

}  // namespace plorx
