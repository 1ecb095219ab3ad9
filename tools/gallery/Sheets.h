#pragma once

#include <string>

#include "engine/base/Geometry.h"
#include "engine/nodes/Sprite.h"
#include "engine/scene/Scene.h"

namespace plorx {
class Director;
}

namespace plorx::gallery {

// Places nodes from left to right and from the top down, on as many sheets as it takes.
class Sheets {
 public:
  Sheets(Director& director, std::string folder, std::string name);

  void add(const Ref<Node>& node, const std::string& caption);
  void save();

 private:
  void begin();

  Director& m_director;
  std::string m_folder, m_name;
  Ref<Scene> m_scene;
  Vec2 m_pen;
  float m_rowHeight = 0;
  int m_count = 0;
};

// A picture no larger than that; null when there is none.
Ref<Sprite> fitted(const std::string& picture, float side);

}  // namespace plorx::gallery
