#pragma once

#include "battle/fighters/FighterConst.h"
#include "engine/base/Geometry.h"

namespace plorx {

class Node;

// An effect of the tables that stands in the scene: frames, an armature or a countdown. Its tag is
// its id, on the map times the sign of its caster's camp.
class SkillEffect {
 public:
  virtual Node& node() = 0;
  // Ends it; it may come back as another effect of its id at once.
  virtual void removeSkillAnim() = 0;
  // Of its picture, in the window's space.
  virtual Rect getSkillSpriteBoundingBox() const = 0;

 protected:
  ~SkillEffect() = default;
};

// The effect of that id below a node, or null.
SkillEffect* effectOn(const Node& parent, int effectId);
// The effect of that id that a caster of this camp has put on the map, or null.
SkillEffect* mapEffect(int effectId, Camp camp);
// Its picture's box in the map's space.
Rect boxOnMap(const SkillEffect& effect);

}  // namespace plorx
