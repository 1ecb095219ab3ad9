#pragma once

#include <array>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/standins/Figure.h"
#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/draw/BrushStroke.h"

namespace plorx {

class Texture;

// How a figure is built and how it moves: one file, shared by all that look alike.
//
//   like: another figure, from which it takes all that it does not say itself; its own bones and
//     movements replace those of their names
//   fps, size [w h], origin [x y]: where it stands, from the lower left corner of its size
//   bones: name, parent, at [x y], turn, scale, z, picture (around the bone's point),
//     strokes [{color, alpha, soft, line [[x y radius] ...]}];
//     the colours "robe", "trim" and "hair" are each figure's own
//   movements: names, length in frames, speed, loop, events [[frame, name, bone] ...],
//     tracks {bone: {x y turn scaleX scaleY alpha: [[frame, value] ...]}}, on top of the bone's
//     rest; like: an earlier movement, from which it takes what it does not say, but no event, or a
//     list of them, played in turn; their tracks are fitted to its length
// A movement called "*" takes every name that no other has; in the name of an event, * stands for
// the movement's name.
class ArmatureData : public Counted {
 public:
  struct Stroke {
    std::vector<BrushPoint> line;
    Color color;
    Color FigureColors::* own = nullptr;  // in place of the colour
    float soft = 0;
    Rect box;     // around the line and its rim, in the bone's space
    Rect source;  // in the picture of all strokes
  };
  struct Pose {
    float x = 0, y = 0, turn = 0, scaleX = 1, scaleY = 1, alpha = 1;
  };
  struct Bone {
    std::string name;
    int parent = -1;  // always before its child
    int z = 0;
    Pose rest;
    std::vector<Stroke> strokes;
    std::optional<Rect> box;  // around its strokes
    std::string picture;
    bool measures = true;  // what looks bring does not
  };
  struct Event {
    int frame;
    std::string name, bone;
  };
  struct Track {
    int bone;
    float Pose::* what;
    std::vector<Vec2> keys;  // frame, value
  };
  struct Movement {
    std::string name;
    int length = 1;
    double speed = 1;
    bool loop = false;
    std::vector<Event> events;  // by frame
    std::vector<Track> tracks;
  };

  using Lookup = std::function<Ref<ArmatureData>(const std::string& figure)>;
  // Throws ScriptError with the file's name when this is no such figure.
  ArmatureData(const nlohmann::json& root, const std::string& file, const Lookup& others = {});
  ~ArmatureData() override;

  double framesPerSecond() const { return m_framesPerSecond; }
  Size size() const { return m_size; }
  Vec2 origin() const { return m_origin; }
  const std::vector<Bone>& bones() const { return m_bones; }
  // Positions in bones(), from below.
  const std::vector<int>& drawOrder() const { return m_drawOrder; }
  // -1: none of that name.
  int findBone(std::string_view name) const;
  const Movement* findMovement(std::string_view name) const;
  // The same without the help of "*".
  const Movement* ownMovement(std::string_view name) const;

  // The bones' places in the figure's space and how far each is to be seen, at a frame of the
  // movement, or at rest without one.
  void pose(const Movement* movement, double frame, std::vector<Transform>& places,
            std::vector<float>& alphas) const;
  // All strokes side by side, in white; also with twice the detail, for who is shown close up.
  const Texture& strokes(bool closeUp = false) const { return *m_strokes[closeUp]; }

 private:
  struct Reader;
  void layStrokesOut(const std::string& file);

  double m_framesPerSecond = 30;
  Size m_size;
  Vec2 m_origin;
  std::vector<Bone> m_bones;
  std::vector<int> m_drawOrder;
  std::map<std::string, Movement, std::less<>> m_movements;
  mutable std::map<std::string, Movement, std::less<>> m_madeUp;  // out of "*"
  std::array<Ref<Texture>, 2> m_strokes;
};

}  // namespace plorx
